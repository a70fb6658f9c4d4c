// The labels of the soft keys, which lie beside or below the game view. A form names them; in a condition a label
// tells whether the player has just pressed its key:
//
//     if (VfSoftLabel::MODORU) Pop(-1);
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace framework {

class SoftButton {
public:
    constexpr SoftButton() = default;  // no key
    constexpr SoftButton(int32_t id, std::string_view name) : id_(id), name_(name) {}

    constexpr int32_t Id() const { return id_; }
    constexpr const std::optional<std::string_view>& Name() const { return name_; }  // before it is translated

    // In this frame, and only for the first who asks. While the label is shown, `key` counts as its key too.
    bool IsPush(int32_t key = 0) const;
    explicit operator bool() const { return IsPush(); }
    bool IsShow() const;
    void Push() const;

    friend constexpr bool operator==(const SoftButton& a, const SoftButton& b) { return a.id_ == b.id_; }

private:
    int32_t id_ = -1;
    std::optional<std::string_view> name_;
};

// The game's own labels derive from it and go on from END, in the order in which it registers them.
class VfSoftLabel {
public:
    static constexpr SoftButton EMPTY{};      // no key
    static constexpr SoftButton NONE{0, ""};  // a key that is switched off
    static constexpr SoftButton KETTEI{1, "決定"};
    static constexpr SoftButton SYURYOU{2, "終了"};
    static constexpr SoftButton MODORU{3, "戻る"};
    static constexpr SoftButton HAI{4, "はい"};
    static constexpr SoftButton IIE{5, "いいえ"};
    static constexpr SoftButton KAKUNIN{6, "確認"};
    static constexpr SoftButton SAVE{7, "セーブ"};
    static constexpr SoftButton MENU{8, "メニュー"};
    static constexpr SoftButton MY{9, "自分"};
    static constexpr SoftButton HIGH_RANK{10, "上位"};
    static constexpr SoftButton SITE{11, "ｻｲﾄ"};
    static constexpr SoftButton HOSOKU{12, "捕捉"};
    static constexpr SoftButton KAIZYO{13, "解除"};
    static constexpr SoftButton SYOUSAI{14, "詳細"};
    static constexpr SoftButton HAZUSU{15, "外す"};
    static constexpr SoftButton KAIMEI{16, "改名"};
    static constexpr SoftButton SKIP{17, "スキップ"};
    static constexpr SoftButton PASSWORD{18, "ﾊﾟｽﾜｰﾄﾞ"};
    static constexpr SoftButton RENAME = KAIMEI;
    static constexpr SoftButton ABORT{19, "中止"};
    static constexpr SoftButton CANCEL{20, "ｷｬﾝｾﾙ"};
    static constexpr SoftButton CLOSE{21, "閉じる"};
    static constexpr SoftButton RESET{22, "ﾘｾｯﾄ"};
    static constexpr SoftButton ROTATE{23, "回転"};
    static constexpr SoftButton RANKING{24, "ﾗﾝｷﾝｸﾞ"};
    static constexpr SoftButton KIRIKAE{25, "切替"};
    static constexpr SoftButton UPDATE{26, "更新"};
    static constexpr SoftButton KIYAKU{27, "規約"};
    static constexpr SoftButton RESTORE{28, "復元"};
    static constexpr SoftButton UEHE{29, "上へ"};
    static constexpr SoftButton KANSEI{30, "完成"};
    static constexpr SoftButton KANRYOU{31, "完了"};
    static constexpr SoftButton HELP{32, "ヘルプ"};
    static constexpr int32_t END = 33;

    static SoftButton Regist(std::optional<std::string_view> label);  // a text has one button
    static SoftButton Get(int32_t labelId);                           // here and below a RangeError for an unknown id

    // The keys are 0 (left), 1 (right), 2 and 3.
    static void SetSoftLabel(int32_t type, int32_t labelId);
    static void SetSoftLabel(int32_t sk1, int32_t sk2, int32_t sk3, int32_t sk4);
    static const std::optional<std::string>& Left();
    static const std::optional<std::string>& Right();

    static bool IsPushSoftLabel(int32_t labelId, int32_t key = 0) { return Get(labelId).IsPush(key); }
    static bool IsShowSoftLabel(int32_t labelId) { return Get(labelId).IsShow(); }
    static void PushSoftLabel(int32_t labelId) { Get(labelId).Push(); }

    static inline uint32_t labelColor = 0xFFFFFFFF;  // ARGB, of the texts
    static inline bool IsNoneHidden = false;         // for the game's own use
};

}  // namespace framework
