// Every sprite set, picture and sound by its name, and by a constant that is its number in its package:
//
//     R::Com::FingerL().Draw(…);        R::Com::GetSeb(R::Com::FINGER_L)
//     R::Body::Image::Poem00()          R::Body::GetImage(R::Body::Image::POEM00)
//     R::Sound::Main1()->…              PlayBgm(R::Sound::MAIN1)
//     R::Area::Load();                  R::Area::Dispose();
//
// The build makes the groups out of content/pictures/*/list.txt (cmake/resources.cmake). What they
// return ends with its package: keep the number, not the sprite set.
#pragma once

#include "game/resources/resource.h"
#include "library/media/resource_manager.h"
#include "library/types/errors.h"

namespace game::R {

using ImagePtr = std::shared_ptr<library::Image>;
using SoundPtr = std::shared_ptr<library::SoundBase>;

// The parameter is the package variable itself, not what it points to at the moment. A group
// therefore follows each load and dispose without being told, and two groups on one variable would
// share everything.
template <game::Resource::Package& package>
struct Group {
    using ListName = game::Resource::ListName;

    // The result is a reference even for a gap in the list, where it is an empty set, so callers
    // need no null check.
    static library::Seb& GetSeb(int32_t index) { return game::Resource::GetSeb(package, index); }
    // A gap gives a null pointer here, unlike GetSeb. The reference lies in the package's own
    // list; copy the pointer to hold the picture beyond a reload.
    static const ImagePtr& GetImage(int32_t index) { return game::Resource::GetImage(package, index); }
    static const SoundPtr& GetSound(int32_t index) { return game::Resource::GetSound(package, index); }

    // A NullError while the package is not loaded.
    static auto& seb() { return library::Deref(package).seb; }
    // The whole list, for going through it or asking its size. Single pictures are better asked of
    // GetImage, which checks the index.
    static auto& img() { return library::Deref(package).img; }
    static auto& sound() { return library::Deref(package).sound; }
    // The replacements belong to the loaded package, so a reload starts without them. The package
    // must stay loaded for as long as a BodyPictureScope lives, because its destructor comes here
    // to remove the entry.
    static library::CustomImages& CustomImages() { return library::Deref(package).CustomImages; }

    // A reference to the variable, so it can be passed on to functions of Resource that find the
    // group by address. A copy of the pointer would not be recognised.
    static game::Resource::Package& Resource() { return package; }
    // Works while the package is not loaded, since the variable's address is enough to find the
    // folder.
    static std::string_view Folder() { return game::Resource::GetFolder(package); }
    // What was loaded before is disposed of first, even if the same lists are asked for again. All
    // references taken from the group earlier end here.
    static void Load(const ListName& imgList = {}, const ListName& sebList = {}) {
        game::Resource::Load(package, imgList, sebList);
    }
    static void LoadResource() { Load(); }  // for R::Load, whose own name hides the other
    static void Dispose() { game::Resource::Dispose(package); }
    // Gives access to the raw files and neither needs nor changes the loaded package.
    static auto Open() { return game::Resource::Open(package); }
};

#include "game/resources/groups.inc"

// The scores of content/sounds, whose names begin with these numbers.
struct Sound : Group<Resource::sound> {
    // Each value is an index into the package's sound list, so it must agree with the number at
    // the head of the file's name. The gaps, such as 3, 8, 11 and 12, are numbers without a name
    // here; closing them up would make later names play other sounds.
    enum : int32_t {
        TITLE = 0,
        ITEMGOLD = 1,
        ITEMDATA = 2,
        HAPPY = 4,
        SAD = 5,
        MONEY_NYUUKIN = 6,
        MONEY_SHUKKIN = 7,
        SECCHI = 9,
        TEKKYO = 10,
        SE_01 = 13,
        SE_02 = 14,
        DENKYU = 15,
        CONSTRUCTION2 = 17,
        MAIN1 = 18,
        MAIN2 = 19,
        MAIN3 = 20,
        BOMB = 24,
        SE_STAMP_HP = 25,
        SE_DECIDE = 27,
        SE_D_OY = 28,
        // The numbers do not follow the names: SE_BATTLE2 is 29 and SE_BATTLE1 is 31.
        SE_BATTLE2 = 29,
        SE_ATTACK01_MF = 30,
        SE_BATTLE1 = 31,
        SE_CHARGE = 32,
        WIN = 33,
        SE_PIKO = 35,
        SE_LVUP_YS = 36,
        ARROW = 37,
        KIN = 38,
        SE_4_DO_SP = 39,
        SE_BIRD_OH = 40,
        SE_REGISTER1_DO_YS = 41,
        SE_HEAL = 45,
        SE_PIPOPAPO_AM = 46,
        SE_RUNAWAY = 49,
        SE_WAVE = 50,
        DAMAGE = 51,
        SE_PYUIPYUI_AM = 52,
        HORAGAI = 53,
        WIND = 55,
        LANDING = 59,
        SE_HISSATSU1_1_SK = 61,
        SMOKE = 62,
        BATTLE = 64,
        TOURNAMENT = 66,
        // From here to SE_AURA the numbers run without a gap.
        DAMAGE2 = 69,
        SE_MAGIC = 70,
        BOSS = 71,
        HELD = 72,
        HORSE1 = 73,
        HORSE2 = 74,
        HORSE3 = 75,
        KEMARI1 = 76,
        KEMARI2 = 77,
        KEMARI3 = 78,
        ZAWAMEKI_VICTORY = 79,
        ZAWAMEKI_LOSE = 80,
        ZAWAMEKI_AUDIENCE = 81,
        TAIKO = 82,
        KOTSUZUMI = 83,
        // The highest index, so the list needs at least 85 entries for all the names to work; with
        // fewer, the last ones end in a RangeError.
        SE_AURA = 84,
    };
    // This and the accessors below look the sound up anew on each call, so they stay right after a
    // reload. Before the package is loaded they throw a NullError. Bomb(), for example, asks for
    // index 24 of the list that is loaded at that moment.
    static const SoundPtr& Title() { return GetSound(TITLE); }
    static const SoundPtr& Itemgold() { return GetSound(ITEMGOLD); }
    static const SoundPtr& Itemdata() { return GetSound(ITEMDATA); }
    static const SoundPtr& Happy() { return GetSound(HAPPY); }
    static const SoundPtr& Sad() { return GetSound(SAD); }
    static const SoundPtr& MoneyNyuukin() { return GetSound(MONEY_NYUUKIN); }
    static const SoundPtr& MoneyShukkin() { return GetSound(MONEY_SHUKKIN); }
    static const SoundPtr& Secchi() { return GetSound(SECCHI); }
    static const SoundPtr& Tekkyo() { return GetSound(TEKKYO); }
    static const SoundPtr& Se01() { return GetSound(SE_01); }
    static const SoundPtr& Se02() { return GetSound(SE_02); }
    static const SoundPtr& Denkyu() { return GetSound(DENKYU); }
    static const SoundPtr& Construction2() { return GetSound(CONSTRUCTION2); }
    static const SoundPtr& Main1() { return GetSound(MAIN1); }
    static const SoundPtr& Main2() { return GetSound(MAIN2); }
    static const SoundPtr& Main3() { return GetSound(MAIN3); }
    static const SoundPtr& Bomb() { return GetSound(BOMB); }
    static const SoundPtr& SeStampHp() { return GetSound(SE_STAMP_HP); }
    static const SoundPtr& SeDecide() { return GetSound(SE_DECIDE); }
    static const SoundPtr& SeDOy() { return GetSound(SE_D_OY); }
    static const SoundPtr& SeBattle2() { return GetSound(SE_BATTLE2); }
    static const SoundPtr& SeAttack01Mf() { return GetSound(SE_ATTACK01_MF); }
    static const SoundPtr& SeBattle1() { return GetSound(SE_BATTLE1); }
    static const SoundPtr& SeCharge() { return GetSound(SE_CHARGE); }
    static const SoundPtr& Win() { return GetSound(WIN); }
    static const SoundPtr& SePiko() { return GetSound(SE_PIKO); }
    static const SoundPtr& SeLvupYs() { return GetSound(SE_LVUP_YS); }
    static const SoundPtr& Arrow() { return GetSound(ARROW); }
    static const SoundPtr& Kin() { return GetSound(KIN); }
    // The 4 belongs to the name; the index is 39.
    static const SoundPtr& Se4DoSp() { return GetSound(SE_4_DO_SP); }
    static const SoundPtr& SeBirdOh() { return GetSound(SE_BIRD_OH); }
    static const SoundPtr& SeRegister1DoYs() { return GetSound(SE_REGISTER1_DO_YS); }
    static const SoundPtr& SeHeal() { return GetSound(SE_HEAL); }
    static const SoundPtr& SePipopapoAm() { return GetSound(SE_PIPOPAPO_AM); }
    static const SoundPtr& SeRunaway() { return GetSound(SE_RUNAWAY); }
    static const SoundPtr& SeWave() { return GetSound(SE_WAVE); }
    static const SoundPtr& Damage() { return GetSound(DAMAGE); }
    static const SoundPtr& SePyuipyuiAm() { return GetSound(SE_PYUIPYUI_AM); }
    static const SoundPtr& Horagai() { return GetSound(HORAGAI); }
    static const SoundPtr& Wind() { return GetSound(WIND); }
    static const SoundPtr& Landing() { return GetSound(LANDING); }
    // The two digits are separate in the constant, SE_HISSATSU1_1_SK, and run together here; the
    // index is 61.
    static const SoundPtr& SeHissatsu11Sk() { return GetSound(SE_HISSATSU1_1_SK); }
    static const SoundPtr& Smoke() { return GetSound(SMOKE); }
    static const SoundPtr& Battle() { return GetSound(BATTLE); }
    static const SoundPtr& Tournament() { return GetSound(TOURNAMENT); }
    // Not the neighbour of Damage: that one is 51, this one 69.
    static const SoundPtr& Damage2() { return GetSound(DAMAGE2); }
    static const SoundPtr& SeMagic() { return GetSound(SE_MAGIC); }
    static const SoundPtr& Boss() { return GetSound(BOSS); }
    static const SoundPtr& Held() { return GetSound(HELD); }
    static const SoundPtr& Horse1() { return GetSound(HORSE1); }
    static const SoundPtr& Horse2() { return GetSound(HORSE2); }
    static const SoundPtr& Horse3() { return GetSound(HORSE3); }
    static const SoundPtr& Kemari1() { return GetSound(KEMARI1); }
    static const SoundPtr& Kemari2() { return GetSound(KEMARI2); }
    static const SoundPtr& Kemari3() { return GetSound(KEMARI3); }
    static const SoundPtr& ZawamekiVictory() { return GetSound(ZAWAMEKI_VICTORY); }
    static const SoundPtr& ZawamekiLose() { return GetSound(ZAWAMEKI_LOSE); }
    static const SoundPtr& ZawamekiAudience() { return GetSound(ZAWAMEKI_AUDIENCE); }
    static const SoundPtr& Taiko() { return GetSound(TAIKO); }
    static const SoundPtr& Kotsuzumi() { return GetSound(KOTSUZUMI); }
    static const SoundPtr& SeAura() { return GetSound(SE_AURA); }
};

// These name nothing.
using Atlas = Group<Resource::atlas>;
using Map = Group<Resource::map>;
using Xls = Group<Resource::xls>;

}  // namespace game::R
