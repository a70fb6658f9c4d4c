/*
 * Keeps a list of guides and marks one of them as shown. Add and Remove change the list and then
 * call UpdateVisibility, which drops dead guides and chooses anew; the queries only read the
 * resulting marks. Kinds live apart in a list shared by all instances, which only GetData and
 * IsShowFlag consult. Saves hold the guides and counters but not the kinds, so the program has to
 * register those itself.
 */
#include "framework/ui/view/vf_touch_guide.h"

#include <algorithm>

#include "framework/ui/r.h"
#include "library/app/application.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::StreamUtil;

namespace {

// Constant initialisation makes the list ready before any dynamic initialiser runs, so kinds can
// be registered even that early.
constinit std::vector<VfTouchGuide::Data> kinds;

}  // namespace

// For a guide with the numbers {3, 7}, the single number 7 matches, the list {7} does not, and {3,
// 7} does; order and length count in a list. A target with neither matches every guide.
bool VfTouchGuide::Target::Matches(const Args& args) const {
    if (arg_) return std::ranges::find(args, *arg_) != args.end();
    return !args_ || *args_ == args;
}

// --- Kinds --------------------------------------------------------------------------------------------------

void VfTouchGuide::InitClass() { kinds.clear(); }

// Ids are not checked for duplicates; GetData finds the first entry, so a second one with the same
// id has no effect.
int32_t VfTouchGuide::Regist(int32_t id, int32_t flag) {
    kinds.push_back({id, flag});
    return id;
}

std::optional<VfTouchGuide::Data> VfTouchGuide::GetData(int32_t id) {
    const auto found = std::ranges::find(kinds, id, &Data::Id);
    return found == kinds.end() ? std::nullopt : std::optional(*found);
}

// --- Guides -------------------------------------------------------------------------------------------------

void VfTouchGuide::Add(int32_t id, Args args, bool prioritize) {
    // The same kind with the same numbers is ignored even if prioritize differs, so a plain guide
    // cannot be raised by adding it again.
    if (std::ranges::any_of(items_, [&](const auto& item) { return item.id_ == id && item.args_ == args; })) return;
    TouchGuideItem& item = items_.emplace_back();
    item.id_ = id;
    item.count_ = makeCount_++;
    item.args_ = std::move(args);
    item.prioritize_ = prioritize;
    // This may erase the new guide at once if IsAlive refuses it, so the reference to it must not
    // be used after this call.
    UpdateVisibility();
}

void VfTouchGuide::Remove(int32_t id, const Target& target) {
    std::erase_if(items_, [&](const auto& item) { return item.id_ == id && target.Matches(item.args_); });
    UpdateVisibility();
}

// Leaves exactly one guide marked as shown, or none when the list is empty. While IsAlive runs,
// the marks are still those of the previous choice. The hook must not add or remove guides, since
// that would change the list under this loop.
void VfTouchGuide::UpdateVisibility() {
    for (std::size_t i = 0; i < items_.size();) {  // the hook may ask about the others
        if (IsAlive(items_[i].id_, items_[i].args_)) {
            ++i;
        } else {
            items_.erase(items_.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
    // Priority decides first, then being shown already, then the newer count. A shown plain guide
    // with count 0 beats a waiting one with count 1, but a prioritised one beats both. Once the
    // shown guide is gone, the newest of the highest priority follows.
    const auto best = std::ranges::max_element(
        items_, {}, [](const TouchGuideItem& item) { return std::tuple(item.prioritize_, item.show_, item.count_); });
    // With an empty list there is no best to dereference, but then the body never runs.
    for (TouchGuideItem& item : items_) item.show_ = &item == &*best;
}

// The pointer leads into items_ and holds only until the list changes.
const TouchGuideItem* VfTouchGuide::FindShown() const {
    const auto found = std::ranges::find_if(items_, &TouchGuideItem::show_);
    return found == items_.end() ? nullptr : &*found;
}

bool VfTouchGuide::IsExist(int32_t id, const Target& target) const {
    return id != -1 &&
           std::ranges::any_of(items_, [&](const auto& item) { return item.id_ == id && target.Matches(item.args_); });
}

bool VfTouchGuide::IsExist(std::span<const int32_t> ids) const {
    return std::ranges::any_of(ids, [this](int32_t id) { return IsExist(id); });
}

bool VfTouchGuide::IsShow(int32_t id, const Target& target) const {
    // GetShowId gives -1 when nothing is shown, so without the first test an id of -1 would pass
    // the comparison and FindShown() would be null.
    return id != -1 && GetShowId() == id && target.Matches(FindShown()->args_);
}

bool VfTouchGuide::IsShow(std::span<const int32_t> ids) const {
    return std::ranges::any_of(ids, [this](int32_t id) { return IsShow(id); });
}

bool VfTouchGuide::IsShowFlag(int32_t flag, const Target& target) const {
    const std::optional<Data> kind = GetData(GetShowId());
    // One common bit is enough: a kind with flag 6 answers to 2 but not to 1. A shown guide whose
    // kind was never registered gives false.
    return kind && (kind->Flag & flag) != 0 && IsShow(kind->Id, target);
}

int32_t VfTouchGuide::GetShowId() const {
    const TouchGuideItem* const shown = FindShown();
    return shown ? shown->id_ : -1;
}

std::optional<VfTouchGuide::Args> VfTouchGuide::GetShowArgs() const {
    const TouchGuideItem* const shown = FindShown();
    return shown ? std::optional(shown->args_) : std::nullopt;
}

std::optional<VfTouchGuide::Args> VfTouchGuide::GetArgs(int32_t id) const {
    // Guides are appended and erased without reordering, so the first match is the oldest.
    const auto found = std::ranges::find(items_, id, &TouchGuideItem::id_);
    return found == items_.end() ? std::nullopt : std::optional(found->args_);
}

std::vector<int32_t> VfTouchGuide::GetList() const {
    std::vector<int32_t> ids;
    for (const TouchGuideItem& item : items_) ids.push_back(item.id_);
    return ids;
}

void VfTouchGuide::DrawTouchGuide(library::Graphics& g, int32_t x, int32_t y) {
    library::Seb& seb = R::Component::TouchGuide();
    showFrames_ = library::IApplication::TotalFrames();
    g.PushMatrix(library::Matrix::Scale(0.67F, 0.67F));
    // The frame follows the application's counter and not the guide's age, so the animation loops
    // without a start of its own.
    seb.Draw(g, x, y, library::Mod(showFrames_, seb.Length()), -1);
    g.PopMatrix();
}

// --- Saves --------------------------------------------------------------------------------------------------

void TouchGuideItem::Serialize(library::OutputStream& stream) {
    StreamUtil::WriteInt(stream, id_);
    StreamUtil::WriteBoolean(stream, show_);
    StreamUtil::WriteInt(stream, count_);
    StreamUtil::WriteArray(stream, args_, 4);
    StreamUtil::WriteBoolean(stream, prioritize_);
}

void TouchGuideItem::Deserialize(library::InputStream& stream) {
    id_ = StreamUtil::ReadInt(stream);
    show_ = StreamUtil::ReadBoolean(stream);
    count_ = StreamUtil::ReadInt(stream);
    args_ = StreamUtil::ReadArray<VfTouchGuide::Args>(stream, 4);
    prioritize_ = StreamUtil::ReadBoolean(stream);
}

void VfTouchGuide::Serialize(library::OutputStream& stream) {
    StreamUtil::WriteInt(stream, makeCount_);
    StreamUtil::WriteInt(stream, showFrames_);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(items_.size()));
    for (TouchGuideItem& item : items_) item.Serialize(stream);
}

void VfTouchGuide::Deserialize(library::InputStream& stream) {
    // Two ints, two booleans and the length of an empty list: 4 + 4 + 1 + 1 + 4. It has to follow
    // any change to the fields of a guide.
    constexpr int32_t SMALLEST = 14;  // bytes of a guide
    makeCount_ = StreamUtil::ReadInt(stream);
    showFrames_ = StreamUtil::ReadInt(stream);
    std::vector<TouchGuideItem> items(static_cast<std::size_t>(StreamUtil::ReadCount(stream, SMALLEST)));
    for (TouchGuideItem& item : items) item.Deserialize(stream);
    // The list is read aside first, so a read that throws leaves the present guides in place. The
    // shown mark comes from the save; IsAlive is not asked until the next UpdateVisibility.
    items_ = std::move(items);
}

}  // namespace framework
