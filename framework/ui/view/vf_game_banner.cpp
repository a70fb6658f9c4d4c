/*
 * Fills the banner strip with one of a few bundled pictures until the online services' own banner
 * has loaded. Draw drives it: it frees the picture when the strip is not visible, starts the
 * services' banner once the wait is over, and calls Load when there is no picture or the present
 * one has had its time. LoadNext sets image_ and current_ together and Unload clears both; a
 * missing image_ makes the next frame try again. The picture's index travels as the value of its
 * touch area, by which OnTouchEvent decides whether a click opens the site.
 */
#include "framework/ui/view/vf_game_banner.h"

#include <array>
#include <cstdlib>
#include <vector>

#include "framework/core/forms/form_manager.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/online_services.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/system/jsystem.h"
#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/types/geometry/rect.h"

namespace framework {

using library::Graphics;
using library::JSystem;
using library::OnlineServices;
using BannerStates = OnlineServices::BannerStates;

namespace {

constexpr std::array FILENAMES = {"friend_banner_00.png", "ad_off_banner_00.png", "glade_banner_00.png",
                                  "glade_banner_01.png",  "glade_banner_02.png",  "glade_banner_03.png",
                                  "glade_banner_04.png"};
constexpr int32_t FRIEND = 0, AD_OFF = 1;                     // the others lead to the makers' site
constexpr int64_t START_AFTER = 10000, CHANGE_AFTER = 20000;  // ms
constexpr int32_t ID_PICTURE = 0;

// The player is past the boot and the title screen.
bool IsPlaying() {
    const FormManager& forms = FormManager::GetInstance();
    // Looks through the whole list, so a title form beneath another one still counts. Forms of
    // other types are passed over, and an empty list gives true.
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) {
        const auto* const form = dynamic_cast<const VfFormBase*>(forms.GetForm(i));
        if (form && form->FormStyle() <= FormStyles::Title) return false;
    }
    return true;
}

}  // namespace

VfGameBanner::VfGameBanner() : showBeginTime_(JSystem::CurrentTimeMillis()) { instance_ = this; }

VfGameBanner::~VfGameBanner() {
    // A newer banner may have taken over the pointer, which must then stay.
    if (instance_ == this) instance_ = nullptr;
}

VfGameBanner& VfGameBanner::GetInstance() {
    if (!instance_) throw library::StateError("there is no banner yet");
    return *instance_;
}

bool VfGameBanner::Visible() const {
    return y_ < library::IApplication::GetCurrentApp().GetHeight() && height_ > 0 &&
           OnlineServices::Get().GetBannerState() != BannerStates::Loaded;
}

void VfGameBanner::Load() {
    try {
        LoadNext();
    } catch (const std::exception&) { Unload(); }  // the strip stays black, and the next frame tries again
}

// The first one is always the friend's.
void VfGameBanner::LoadNext() {
    const library::JarInflater archive(
        library::Storage::Read(library::Storage::MEDIA_RESOURCE, false, "banner.dat").value());
    friendBanner_ = library::StringUtil::GetString(archive.GetData("friend_banner.txt").value_or(library::Bytes()));
    std::vector<int32_t> candidates;
    // Without a picture the loop stops after the friend's; with one it goes through all seven and
    // skips the one on show. It must run before Unload, which clears the image_ and current_ it
    // asks about.
    for (int32_t index = FRIEND; index < (image_ ? std::ssize(FILENAMES) : 1); ++index) {
        if (index == current_ || !archive.Exist(library::At(FILENAMES, index))) continue;
        if (index != AD_OFF || IsPlaying()) candidates.push_back(index);
    }
    Unload();
    if (candidates.empty()) return;
    // The remainder may be negative, hence the abs: -7 % 5 is -2, which gives index 2. Taken after
    // the remainder, abs cannot overflow.
    current_ = library::At(candidates, std::abs(random_.NextInt() % static_cast<int32_t>(candidates.size())));
    // If this throws, current_ already names a picture that is not there; the Unload in Load sets
    // it back.
    image_ = library::Image::Load(archive.GetData(library::At(FILENAMES, current_)).value(),
                                  library::Image::Format::Default, library::Image::Filter::Default);
    currentBeginTime_ = JSystem::CurrentTimeMillis();
}

void VfGameBanner::Unload() {
    if (image_) image_->Dispose();
    image_.reset();
    current_ = NONE;
}

void VfGameBanner::Draw(Graphics& g) {
    if (!Visible() || library::Config::NEXA_EDITOR) return Unload();
    OnlineServices& services = OnlineServices::Get();
    const int64_t now = JSystem::CurrentTimeMillis();
    // The wait counts from the constructor, not from when the strip was first seen.
    if (useAdmob_ && services.GetBannerState() == BannerStates::Waiting && now - showBeginTime_ >= START_AFTER) {
        services.StartBanner();
    }
    // From Started on no further picture is loaded, but one that is there stays until the strip
    // stops being Visible.
    if (services.GetBannerState() < BannerStates::Started && (!image_ || now - currentBeginTime_ > CHANGE_AFTER))
        Load();

    const library::RectF strip = library::Rect(x_, y_, width_, height_);
    g.FillRect(strip.X, strip.Y, strip.Width, strip.Height, Graphics::BLACK);
    if (!image_) return;
    // The height fills the strip and the width follows the picture's proportions: 500 by 100 in a
    // strip of 400 by 50 becomes 250 wide, with 75 left free on either side.
    const float width = strip.Height / static_cast<float>(image_->GetHeight()) * static_cast<float>(image_->GetWidth());
    const float left = (strip.Width - width) / 2;
    if (!CheckFirstTouch(ID_PICTURE)) g.SetRenderMode(Graphics::OP_ADD, 240);
    g.DrawScaledImage(image_.get(), {strip.X + left, strip.Y, width, strip.Height},
                      {0, 0, image_->GetWidth(), image_->GetHeight()});
    g.SetRenderMode();
    // Unlike the picture, the area is given without the strip's own X and Y.
    AddTouchComponent(ID_PICTURE, library::ToInt(left), 0, library::ToInt(width), height_, current_);
}

void VfGameBanner::OnTouchEvent(const library::TouchEvent& event) {
    if (event.type != library::TouchEvent::TYPE_CLICK || !event.component || event.component->value <= AD_OFF) return;
    library::Canvas::OpenBrowser(library::Config::URL_SITE);
}

}  // namespace framework
