// Finds the objects near a place without asking all of them: it knows in which cells of a grid each one lies.
#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "library/types/errors.h"
#include "library/types/geometry/rect.h"

namespace library {

struct BspRange {
    int32_t X1 = 0, Y1 = 0, X2 = 0, Y2 = 0;  // the last cells included

    bool operator==(const BspRange&) const = default;
    bool Contains(int32_t x, int32_t y) const { return X1 <= x && x <= X2 && Y1 <= y && y <= Y2; }
};

class IBspObject;

struct BspContents {
    std::shared_ptr<IBspObject> contents_;
    BspRange range_;
    bool check_ = false;  // already found by the query that runs
};

using BspKey = std::weak_ptr<BspContents>;

class IBspObject {
public:
    virtual ~IBspObject() = default;
    virtual bool GetBspRect(RectF& rect) const = 0;  // false while it is nowhere
    // Keeps what the map gives it.
    virtual BspKey GetBspKey() const = 0;
    virtual void SetBspKey(const BspKey& key) = 0;
};

// T is an IBspObject.
template <class T>
class BspMap {
public:
    BspMap(int32_t width, int32_t height) : bspWidth_(width), bspHeight_(height) {}  // of a cell

    // An object that is nowhere is ignored.
    void Add(const std::shared_ptr<T>& contents) {
        RectF rect;
        if (!contents->GetBspRect(rect)) return;
        const auto entry = std::make_shared<BspContents>(BspContents{contents, GetBspPoints(rect)});
        contents->SetBspKey(entry);
        Enter(entry, entry->range_, nullptr);
        list_.push_back(contents);
    }

    void Remove(const std::shared_ptr<T>& contents) {
        const auto entry = contents->GetBspKey().lock();
        if (!entry) return;
        Leave(entry, entry->range_, nullptr);
        const auto place = std::find(list_.begin(), list_.end(), contents);
        if (place != list_.end()) list_.erase(place);
    }

    // After it has moved. One that is nowhere stays where it was; a new one is added.
    void Update(const std::shared_ptr<T>& contents) {
        const auto entry = contents->GetBspKey().lock();
        if (!entry) return Add(contents);
        RectF rect;
        if (!contents->GetBspRect(rect)) return;
        const BspRange range = GetBspPoints(rect);
        Leave(entry, entry->range_, &range);
        Enter(entry, range, &entry->range_);
        entry->range_ = range;
    }

    // The objects in all cells that the rectangle touches, row by row.
    std::vector<std::shared_ptr<T>> GetRange(float x, float y, float width, float height) const {
        const BspRange range = GetBspPoints({x, y, width, height});
        std::vector<BspContents*> found;
        for (auto cell = nodes_.lower_bound({range.Y1, range.X1}); cell != nodes_.end(); ++cell) {
            if (cell->first.first > range.Y2) break;
            if (!range.Contains(cell->first.second, cell->first.first)) continue;
            for (const auto& entry : cell->second) {
                if (!std::exchange(entry->check_, true)) found.push_back(entry.get());
            }
        }
        std::vector<std::shared_ptr<T>> objects;
        for (BspContents* entry : found) {
            entry->check_ = false;
            objects.push_back(std::static_pointer_cast<T>(entry->contents_));
        }
        return objects;
    }

    BspRange GetBspPoints(const RectF& rect) const {
        return {GetCell(rect.X, bspWidth_), GetCell(rect.Y, bspHeight_), GetCell(rect.Right() - 1, bspWidth_),
                GetCell(rect.Bottom() - 1, bspHeight_)};
    }

    int32_t Count() const { return static_cast<int32_t>(list_.size()); }
    const std::shared_ptr<T>& operator[](int32_t index) const { return At(list_, index); }

private:
    using Entry = std::shared_ptr<BspContents>;

    static int32_t GetCell(float place, int32_t size) {
        const int32_t c = ToInt(place);
        return c >= 0 ? Div(c, size) : -Div(-c, size) - 1;
    }

    template <class Change>
    static void ForEachCell(const BspRange& range, const BspRange* except, Change change) {
        for (int32_t y = range.Y1; y <= range.Y2; ++y) {
            for (int32_t x = range.X1; x <= range.X2; ++x) {
                if (!except || !except->Contains(x, y)) change(std::pair(y, x));
            }
        }
    }
    void Enter(const Entry& entry, const BspRange& range, const BspRange* except) {
        ForEachCell(range, except, [&](const auto& cell) { nodes_[cell].push_back(entry); });
    }
    void Leave(const Entry& entry, const BspRange& range, const BspRange* except) {
        ForEachCell(range, except, [&](const auto& cell) { std::erase(nodes_[cell], entry); });
    }

    int32_t bspWidth_, bspHeight_;
    std::map<std::pair<int32_t, int32_t>, std::vector<Entry>> nodes_;  // by row and column
    std::vector<std::shared_ptr<T>> list_;                             // in the order of adding
};

}  // namespace library
