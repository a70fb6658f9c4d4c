// What people and buildings say in balloons. The kinds of values take an int32_t as their argument, those of a status
// a StatusGain.
#pragma once

#include <any>
#include <cstdint>

#include "framework/ui/vf_fukidashi.h"

namespace game {

class Fukidashi : public framework::VfFukidashi {
public:
    // The tables name them by number.
    // clang-format off
    enum Kind : int32_t {
        MANZOKU1, MANZOKU2, MANZOKU3, MANZOKU4, MANZOKU5, MANZOKU6, YOROSIKU, KAEROU, KANRYOU, UMAI, TANOSII,
        IIYUDA, FOO, MATTARI, MOGUMOGU, MATA_KOYOU, AAA, RACK_MONEY, MICHIGANAI, KORENISIYOU, SUTEKI, OCHA,
        MEISAKUDA, SIBUI, HOROYOI, YATTA, MOOD_UP, MOOD_DOWN, AFFINITY_UP, AFFINITY_DOWN, EFFICACY_UP,
        EFFICACY_DOWN, CHARGE_UP, CHARGE_DOWN, POINT_UP, POINT_DOWN, OMIGOTO, GOYUKKURI, KONNICHIWA, SERVICE_GOOD,
        SERVICE_BAD, HUMU, NARUHODO, DOT3, SERVICE_IINE, TANOSIMI, OMOSIROI, GOODBYE, GOKUGOKU, GO, WAKUWAKU,
        ZAWAZAWA, MADAKANA, ZYURURI, TAMARAN, IINE, ARIGATOU, TSUYATSUYA, KIMOCHIII, NAMUNAMU, MUNYAMUNYA, PIKAPIKA,
        KANDOU, NAKERU, SUBARASII, OHAYOU, LANDVALUE_UP, LANDVALUE_DOWN, SPECIALTY_TOWN, STATUS_UP, STATUS_UP2,
        INN_FULL, REFORM, FARM_UP, FARM_DOWN, UPGRADE_KANRYOU, HAJIME, HOUSE_LOST, ITTEKIMASU, SYOBON, MATANE,
        TANOSIKATTA, KAWAII, ORYA, IYASARERU, UWA, IIHEYADA, AKIYA, END
    };
    // clang-format on

    struct StatusGain {
        int32_t status, amount;
    };

    static void RegistKinds();
    void OnMakeBalloon(library::Balloon& balloon, int32_t id, const std::any& arg) override;
};

}  // namespace game
