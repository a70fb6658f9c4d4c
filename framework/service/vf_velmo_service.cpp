/*
 * Holds the shop, coins and notifications together, runs their start and saves, and queues gifts
 * for the player. A gift is first promised in the ledger and joins gifts_ only while a game is
 * played; otherwise AddPromisedGifts fetches it when a game is begun or loaded. The notice shows
 * the queue, and TakeGift settles the first entry. Each module writes its own block, marked with
 * its tag, into the system save and the game's save. Gifts with an id rest on the ledger, those
 * without one on the game's save.
 */
#include "framework/service/vf_velmo_service.h"

#include "engine/host.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/core/types.h"
#include "framework/core/screens/vf_notice_form_engine.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_coin.h"
#include "framework/service/vf_notify.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/streams/stream_util.h"
#include "library/io/system/jthread.h"
#include "library/online/random_id.h"
#include "library/online/service_settings.h"

namespace framework {

using library::Bytes;
using library::InputStream;
using library::OutputStream;
using library::StreamUtil;

namespace {
std::shared_ptr<VfVelmoService> the_service;

// Version 123 reads "1.23".
std::string VersionText(int32_t version) { return std::to_string(version / 100) + "." + std::to_string(version % 100); }

// A notice that will take all gifts that wait.
bool IsNoticeOpen() {
    // Looks through all open forms, not just the top one, and ignores those that are no longer
    // usable, so that a closing notice does not hold back the next.
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) {
        const auto* const form = dynamic_cast<const VfFormBase*>(forms.GetForm(i));
        if (!form || !form->CheckUsable()) continue;
        const auto* const notice = dynamic_cast<const VfNoticeFormEngine*>(&form->Engine());
        if (notice && notice->Mode == VfNoticeFormEngine::Modes::Gift) return true;
    }
    return false;
}

}  // namespace

// The id is not written, so a gift read from a save comes back without one. OnWriteGame relies on
// this and passes only gifts that have none.
void Gift::Serialize(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(Creator));
    StreamUtil::WriteString(stream, std::string_view(Data));
}

void Gift::Deserialize(InputStream& stream) {
    Creator = static_cast<Creators>(StreamUtil::ReadInt(stream));
    Data = StreamUtil::ReadString(stream).value_or("");
}

// The modules are created through Types, so a game can put its own classes in their place.
VfVelmoService::VfVelmoService()
    : billing_(Types::Billing.Create()), coin_(Types::Coin.Create()), notify_(Types::Notify.Create()) {
    instance_ = this;
}

VfVelmoService::~VfVelmoService() = default;

VfVelmoService& VfVelmoService::GetInstance() {
    // the_service is set only after Create has returned. The constructors of the service and its
    // modules must not call GetInstance, or they would begin another service.
    if (!the_service) the_service = Types::VelmoService.Create();
    return *the_service;
}

// --- Gifts --------------------------------------------------------------------------------------------------

void VfVelmoService::AddGift(Gift::Creators creator, const std::string& data) { AddGifts({{creator, data}}); }

void VfVelmoService::AddGifts(std::vector<Gift> gifts) {
    constexpr std::size_t ID_DIGITS = 16;
    library::IApplication::RunOnUiThread([&] {
        for (Gift& gift : gifts) {
            // The ledger needs an id for each promise, so a gift that comes without one gets a
            // random one here.
            if (gift.Id.empty()) gift.Id = library::MakeRandomId(ID_DIGITS);
            // This makes a repeated call harmless: a gift whose id the ledger has already met is
            // neither promised nor queued again.
            if (billing_->GetLedger().Knows(gift.Id)) continue;
            PromiseGift(gift);
            // Comes after the promise because the move empties the gift. Without a game the
            // promise alone remains, and AddPromisedGifts queues it later.
            if (IsGamePlaying()) gifts_.push_back(std::move(gift));
        }
        try {
            Save();
        } catch (const std::exception& error) { library::Log::Info("Saving gifts", error); }  // the next save has them
        ShowGifts();
    });
}

void VfVelmoService::PromiseGift(const Gift& gift) {
    // A gift made during a game belongs to that play; one made outside is open to whichever game
    // comes next.
    billing_->GetLedger().Add({.id = gift.Id,
                               .giver = static_cast<int32_t>(gift.Creator),
                               .goods = gift.Data,
                               .play = IsGamePlaying() ? Ledger::GetPresentPlay() : Promise::ANY_PLAY});
}

void VfVelmoService::TakeGift() {
    if (gifts_.empty()) return;
    // The ledger is told first, while the front gift still has its id; erasing it moves the next
    // one up.
    billing_->GetLedger().Keep(gifts_.front().Id);
    gifts_.erase(gifts_.begin());
}

void VfVelmoService::ShowGifts() {
    // One open notice takes all waiting gifts, those added since included, so a second would have
    // nothing to show. Outside a game the gifts stay queued.
    if (gifts_.empty() || !IsGamePlaying() || IsNoticeOpen()) return;
    const std::shared_ptr<VfNoticeFormEngine> notice = Types::FormEngine::Notice.Create();
    notice->Mode = VfNoticeFormEngine::Modes::Gift;
    notice->ShowForm(FormStyles::Dialog);
}

// To the game that has just begun or been loaded.
void VfVelmoService::AddPromisedGifts() {
    // Gifts with an id are dropped and built anew from the ledger; otherwise those still queued
    // would appear twice. The ones without an id stay, since the ledger cannot bring them back.
    std::erase_if(gifts_, [](const Gift& gift) { return !gift.Id.empty(); });
    for (const Promise& promise : billing_->GetLedger().GetDue()) {
        // Promises of the shop are purchases, not gifts, and do not belong in this queue.
        if (promise.giver == Promise::SHOP) continue;
        gifts_.push_back({static_cast<Gift::Creators>(promise.giver), promise.goods, promise.id});
    }
}

void VfVelmoService::Release() { the_service.reset(); }

void VfVelmoService::ReadSettings() {
    const std::optional<Bytes> text = engine::GetHost().files->Read(SETTINGS_FILE);
    // Without the file the hosts and flags of the build stay as they are.
    if (!text) return;
    library::ServiceSettings& settings = library::ServiceSettings::Get();
    settings.Load(library::ReplyText(*text));
    library::Config::INTERNET = true;
    // A file without a game host still switches INTERNET on, but leaves the default hosts and the
    // offline mode alone.
    if (settings.game.Current().empty()) return;
    DefaultPubHost = settings.game.production;
    DefaultDevHost = settings.game.development;
    SetOfflineMode(false);
}

// The pointers are borrowed from the three members. This order is also the order of Init, Finish
// and the blocks in a save.
std::array<IVelmoServiceData*, 3> VfVelmoService::Modules() const {
    return {billing_.get(), coin_.get(), notify_.get()};
}

// --- The start ----------------------------------------------------------------------------------------------

void VfVelmoService::OnInit() {
    AddStartProcess("version");
    // With the store off, the step is not even registered, so OnStartProcess does not reach
    // StartBilling.
    if (StoreBase::On) AddStartProcess("billing");
    for (IVelmoServiceData* const module : Modules()) module->Init();
}

void VfVelmoService::OnStartProcess(const std::string& processName) {
    if (processName == "version" && GetAppliVersion() < GetLatestVersion()) {
        library::IApplication::RunOnUiThread([this] { AskToUpdate(); }, true);
    }
    if (processName == "billing") StartBilling();
}

// An old version cannot go on.
void VfVelmoService::AskToUpdate() const {
    library::Dialog dialog(library::Dialog::DIALOG_WARNING,
                           VersionText(GetAppliVersion()) + " => " + VersionText(GetLatestVersion()));
    dialog.SetText("ｱﾌﾟﾘのﾊﾞｰｼﾞｮﾝｱｯﾌﾟを行います");
    dialog.Show([](int32_t) {
        // The button's number is ignored: whatever the answer, the store page opens and all forms
        // close, which ends the old version's run.
        library::Canvas::OpenBrowser("market://details?id=" + PackageName());
        FormManager::GetInstance().RemoveAllForms();
    });
}

// The game starts also without its shop.
void VfVelmoService::StartBilling() {
    constexpr int32_t TRIES = 3, PAUSE = 1000;
    // The pause belongs to the loop's step, so it follows each failure, the last one too, while
    // success returns at once. If UpdateApplyTask fails, the next try fetches the items again as
    // well. After three failures the start simply goes on.
    for (int32_t left = TRIES; left > 0; --left, library::JThread::Sleep(PAUSE)) {
        try {
            billing_->UpdateBillingItems(false);
            return billing_->UpdateApplyTask(false);
        } catch (const std::exception& error) { library::Log::Info("billing", error); }
    }
}

void VfVelmoService::Finish() {
    VelmoBase::Finish();
    for (IVelmoServiceData* const module : Modules()) module->Finish();
}

// --- Saves --------------------------------------------------------------------------------------------------

void VfVelmoService::Save() {
    const auto save = [] {
        // Does nothing while there is no save manager or no system save yet, as early in the
        // start. A promise made then is only in memory until a later save.
        if (VfSaveManager* const saves = VfSaveManager::GetInstance(); saves && saves->system()) saves->SaveSystem();
    };
    library::IApplication::RunOnUiThread(save, true);
}

void VfVelmoService::SaveAll() {
    VfSaveManager* const saves = VfSaveManager::GetInstance();
    saves && saves->IsInitialized ? saves->SaveGame(false) : Save();  // the first writes the system save too
}

void VfVelmoService::WriteModules(OutputStream& stream, Bytes (IVelmoServiceData::*write)()) {
    StreamUtil::WriteVersion(stream, 0);
    // The count and the tags let ReadModules find its way without relying on the order of the
    // modules.
    StreamUtil::WriteInt(stream, static_cast<int32_t>(Modules().size()));
    for (IVelmoServiceData* const module : Modules()) {
        StreamUtil::WriteString(stream, module->TAG());
        StreamUtil::Write(stream, (module->*write)(), true);
    }
}

// What no module knows is passed over.
void VfVelmoService::ReadModules(InputStream& stream, void (IVelmoServiceData::*load)(std::span<const uint8_t>)) {
    // The version is not used, but must be read to bring the stream to the count.
    const auto version = StreamUtil::ReadVersion(stream);
    for (int32_t left = StreamUtil::ReadCount(stream, 8); left > 0; --left) {
        const std::string tag = StreamUtil::ReadString(stream).value_or("");
        // The block is read whole before its tag is compared, so an unknown one leaves the stream
        // at the next tag. Changing a module's TAG would make its data in existing saves unknown
        // in this way.
        const Bytes data = StreamUtil::Read(stream, true).value_or(Bytes());
        for (IVelmoServiceData* const module : Modules()) {
            if (module->TAG() == tag) (module->*load)(data);
        }
    }
}

void VfVelmoService::OnLoad(InputStream& stream) { ReadModules(stream, &IVelmoServiceData::LoadSystem); }

void VfVelmoService::OnWrite(OutputStream& stream) { WriteModules(stream, &IVelmoServiceData::WriteSystem); }

void VfVelmoService::OnNewGame(bool take) {
    for (IVelmoServiceData* const module : Modules()) module->NewGame(take);
    // Follows the modules' reset, so that the gifts meet a game that is set up.
    AddPromisedGifts();
}

void VfVelmoService::OnLoadGame(InputStream& stream) {
    ReadModules(stream, &IVelmoServiceData::LoadGame);
    // Replaces the whole queue, so the promised gifts can only be added afterwards.
    gifts_ = StreamUtil::ReadArray<std::vector<Gift>>(stream, 4);
    AddPromisedGifts();
}

void VfVelmoService::OnWriteGame(OutputStream& stream) {
    WriteModules(stream, &IVelmoServiceData::WriteGame);
    // Works on a copy, because the gifts with an id must stay in the running queue. Written here,
    // they would lose their id and return beside the ledger's own, so the player would get them
    // twice.
    std::vector<Gift> others = gifts_;
    std::erase_if(others, [](const Gift& gift) { return !gift.Id.empty(); });
    StreamUtil::WriteArray(stream, others, 4);
}

}  // namespace framework
