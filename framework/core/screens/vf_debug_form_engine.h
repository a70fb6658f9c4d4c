// A menu for the developer. The form says anew in each frame what is on it, while it draws:
//
//     auto& menu = GetEngine<VfDebugFormEngine>();
//     menu.AddButton("お金を増やす", [] { … });
//     menu.AddIndex("季節", SEASONS[menu.GetIndex("季節")], 4, [](int32_t season) { … });
//     menu.AddValue("人気", "人", 0, 999, 10, [] { return popularity; }, [](int64_t value) { popularity = value; });
//
// Each page, which is known by its rows, keeps its place and the chosen row.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/forms/form_engine.h"
#include "library/types/geometry/rect.h"

namespace framework {

class ScrollComponent;

class VfDebugFormEngine : public FormEngine {
public:
    using OnClick = std::function<void()>;
    using OnIndex = std::function<void(int32_t index)>;
    using GetValue = std::function<int64_t()>;
    using SetValue = std::function<void(int64_t value)>;

    uint32_t BackColor = 0xFF000000, FontColor = 0xFFFFFFFF;

    // --- Rows, from the form's Draw ---------------------------------------------------------------------------

    // One of `maximum`, which the left and right keys change. Without a getter the menu keeps it.
    void AddIndex(const std::string& name, const std::string& indexName, int64_t maximum, OnIndex onIndexChanged);
    void AddIndex(const std::string& name, const std::string& indexName, int64_t maximum, GetValue getter,
                  SetValue setter);
    void AddValue(const std::string& name, const std::string& valueName, int64_t minimum, int64_t maximum,
                  int64_t increment, GetValue getter, SetValue setter);

    // ----------------------------------------------------------------------------------------------------------

    int32_t GetIndex(const std::string& name) const;  // 0: nobody has chosen
    void SetIndex(const std::string& name, int32_t index) { indexTable_[name] = index; }
    std::optional<std::string> Current() const;  // the name of the chosen row
    int32_t ShowNum() const;                     // rows that fit on the screen
    int32_t GetColumnHeight() const { return columns_.empty() ? 0 : 14; }
    void SetNotice(const std::string& text);  // for a moment, at the bottom

    void PostInit() override;
    bool PreUpdate() override;
    bool PreDraw(library::Graphics& g) override;
    void PostDraw(library::Graphics& g) override;
    void PreFinish() override;
    library::TouchValue GetTouchValue(int32_t type, int32_t index) override;
    bool SetTouchValue(int32_t type, int32_t value) override;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void AddIndexButton(const std::string& name, const std::string& indexName, int64_t maximum, GetValue getter,
                        SetValue setter, OnIndex onClick);
    void AddValueButton(const std::string& name, const std::string& valueName, int64_t minimum, int64_t maximum,
                        int64_t increment, GetValue getter, SetValue setter, OnClick onClick);
    void AddColumn(const std::string& label, int32_t width = -1) { columns_.push_back({width, label}); }  // −1: a share
    void ClearColumns() { columns_.clear(); }
    library::Rect SafeArea() const;                  // free below the rows
    void AddLabel(std::vector<std::string> labels);  // one for each column
    void AddButton(const std::string& name, OnClick onClick);
    int32_t CurrentIndex() const { return select_; }

private:
    struct Record {
        enum class Styles : int32_t { Plain, Index, Value, Label };

        Styles Style = Styles::Plain;
        std::string Name;
        std::vector<std::string> Labels;
        std::optional<std::string> Value;  // behind the name
        int64_t Minimum = 0, Maximum = 0, Increment = 1;
        bool Clickable = false;
        VfDebugFormEngine::GetValue GetValue;
        VfDebugFormEngine::SetValue SetValue;
        VfDebugFormEngine::OnClick OnClick;
        OnIndex OnClickIndex, OnIndexChanged;
    };
    struct Column {
        int32_t width_;
        std::string label_;
    };
    struct Page {
        int32_t select_, scroll_;
    };

    Record& Add(Record::Styles style, const std::string& name);
    Record& AddIndex(const std::string& name, const std::string& indexName, int64_t maximum);
    int64_t GetIndexOf(const Record& record) const;
    int32_t GetCount() const { return static_cast<int32_t>(records_.size()); }
    int32_t GetBottom() const;

    void MoveSelection();
    void ChangeIndex(const Record& record);
    static void ChangeValue(const Record& record);
    void Click(const Record& record);

    void TurnToPage(const std::string& key);
    ScrollComponent& PlaceScrollBar();
    std::vector<library::Rect> PlaceColumns() const;
    void DrawRow(library::Graphics& g, int32_t index, int32_t y, const std::vector<library::Rect>& columns) const;
    void AddTouches(library::Graphics& g, int32_t index, int32_t y, int32_t width) const;
    void DrawNotice(library::Graphics& g);

    std::vector<Record> records_;  // of this frame
    std::vector<Column> columns_;
    std::map<std::string, Page> pageTable_;
    std::map<std::string, int32_t> indexTable_;
    std::string noticeText_;
    int32_t noticeWait_ = 0;  // frames that the notice stays
    std::string pageKey_;
    int32_t select_ = 0;
};

}  // namespace framework
