// What the balloons say.
#include "game/shared/fukidashi.h"
#include "library/types/errors.h"

namespace game {

// Registers a balloon for each Kind, in the order of the enum, since a kind's value must equal the
// number that Regist returns. The first row therefore has to get 0, so this must come before
// anything else that would take up a number.
void Fukidashi::RegistKinds() {
    using library::Balloon;
    using enum framework::BalloonStyles;
    // Most rows give only a kind and a text and take the defaults for the rest. The colour stands
    // last, so a row that wants another one must write out style and priority too, as INN_FULL
    // does with its 0.
    struct Entry {
        Kind kind;
        std::string_view text;
        Styles style = Normal;
        int32_t priority = 0;
        Colors color = Balloon::Blue;
    };
    // Sized by END, so one row too many does not compile. Rows missing at the end would be filled
    // with kind 0, which the check below notices. Some texts are empty or get replaced, because
    // OnMakeBalloon puts an amount or a strip in their place.
    static constexpr Entry ENTRIES[END] = {
        {MANZOKU1, "微妙でした…"},
        {MANZOKU2, "うーむ…"},
        {MANZOKU3, "まあまあかな"},
        {MANZOKU4, "来て良かった!!"},
        {MANZOKU5, "素晴らしい!!"},
        {MANZOKU6, "ﾊﾟｰﾌｪｸﾄ!!"},
        {YOROSIKU, "よろしく"},
        {KAEROU, "帰ろ…"},
        {KANRYOU, "完了", Shake},
        {UMAI, "うまい!!"},
        {TANOSII, "楽しい"},
        {IIYUDA, "いい湯だ"},
        {FOO, "ふー"},
        {MATTARI, "まったり"},
        {MOGUMOGU, "もぐもぐ"},
        {MATA_KOYOU, "また来よう"},
        {AAA, "あ゛あ゛あ゛"},
        {RACK_MONEY, "お金無い"},
        {MICHIGANAI, "道がない…", Shake, 10, Balloon::Red},
        {KORENISIYOU, "これにしよう"},
        {SUTEKI, "素敵だ"},
        {OCHA, "結構なおてまえで"},
        {MEISAKUDA, "名作だ"},
        {SIBUI, "しぶい"},
        {HOROYOI, "ほろ酔い"},
        {YATTA, "やったー"},
        {MOOD_UP, "景色 ", Up, 1},
        {MOOD_DOWN, "景色 ", Down, 1},
        {AFFINITY_UP, "相性 ", Up, 2},
        {AFFINITY_DOWN, "相性 ", Down, 2},
        {EFFICACY_UP, "効能 ", Up, 3},
        {EFFICACY_DOWN, "効能 ", Down, 3},
        {CHARGE_UP, "", Up, 1},
        {CHARGE_DOWN, "", Down, 1, Balloon::Red},
        {POINT_UP, "", Up, 1},
        {POINT_DOWN, "", Down, 1, Balloon::Red},
        {OMIGOTO, "お見事!!"},
        {GOYUKKURI, "ごゆっくり"},
        {KONNICHIWA, "こんにちは"},
        {SERVICE_GOOD, "いいね"},
        {SERVICE_BAD, "うーん…"},
        {HUMU, "ふむふむ"},
        {NARUHODO, "なるほど"},
        {DOT3, "…"},
        {SERVICE_IINE, "いいね"},
        {TANOSIMI, "楽しみ"},
        {OMOSIROI, "面白い"},
        {GOODBYE, "ありがとうございました!!"},
        {GOKUGOKU, "ｺﾞｸｺﾞｸ"},
        {GO, "GO!"},
        {WAKUWAKU, "わくわく"},
        {ZAWAZAWA, "ｻﾞﾜｻﾞﾜ"},
        {MADAKANA, "まだかな"},
        {ZYURURI, "じゅるり"},
        {TAMARAN, "たまらん"},
        {IINE, "いいね"},
        {ARIGATOU, "ありがとう"},
        {TSUYATSUYA, "ﾂﾔﾂﾔ"},
        {KIMOCHIII, "気持ち良い"},
        {NAMUNAMU, "ﾅﾑﾅﾑ"},
        {MUNYAMUNYA, "むにゃむにゃ"},
        {PIKAPIKA, "ﾋﾟｶﾋﾟｶ"},
        {KANDOU, "感動した!!"},
        {NAKERU, "泣ける"},
        {SUBARASII, "素晴らしい!!"},
        {OHAYOU, "おはよう!!"},
        {LANDVALUE_UP, "地価", Up, 11},
        {LANDVALUE_DOWN, "地価", Down, 11},
        {SPECIALTY_TOWN, "小路", Shake, 20},
        {STATUS_UP, ""},
        {STATUS_UP2, ""},
        {INN_FULL, "宿が無い…", Shake, 0, Balloon::Red},
        {REFORM, "建て替え", Shake},
        {FARM_UP, "収穫量", Up, 11},
        {FARM_DOWN, "収穫量", Down, 11},
        {UPGRADE_KANRYOU, "改装完了", Shake},
        {HAJIME, "来ました"},
        {HOUSE_LOST, "家が無い…", Shake, 0, Balloon::Red},
        {ITTEKIMASU, "行ってきます!!"},
        {SYOBON, "しょぼん"},
        {MATANE, "またね"},
        {TANOSIKATTA, "楽しかった"},
        {KAWAII, "かわいい"},
        {ORYA, "おりゃ"},
        {IYASARERU, "癒される"},
        {UWA, "うわー"},
        {IIHEYADA, "良い部屋だ"},
        {AKIYA, "空き家", Shake, 10, Balloon::Red},
    };
    for (const Entry& entry : ENTRIES) {
        // Catches a row that was moved, left out or added in only one of the two places. If
        // KAEROU, which is 7, stood before YOROSIKU, Regist would return 6 for it and this would
        // throw, instead of people saying the wrong words. The rows before it are registered by
        // then.
        if (Regist(entry.text, entry.color, entry.style, entry.priority) != entry.kind) {
            throw library::StateError("the kinds of balloons are out of order");
        }
    }
}

}  // namespace game
