// The random source of the game. A seeded sequence comes out the same on every device and in every run.
// It takes no lock: whoever shares one between threads guards it.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace library {

class JRandom {
public:
    // Which of its generators a JRandom asks, read at every draw.
    enum class Logics : int32_t { Default, Nexa2018, Xorshift128 };
    static Logics Logic() { return logic_; }
    static void SetLogic(Logics logic) { logic_ = logic; }

    static inline bool fix_ = false;  // from now on every seed counts as 0: recorded input is in play

    JRandom() : JRandom(DefaultSeed()) {}
    explicit JRandom(int64_t seed) : random_(ToSeed(seed)), random2018_(ToSeed(seed)), randomXor_(ToSeed(seed)) {}
    void SetSeed(int64_t seed) { *this = JRandom(seed); }

    int32_t NextInt() {  // not negative, unless Logic is Xorshift128
        switch (logic_) {
        case Logics::Nexa2018: return random2018_.Next();
        case Logics::Xorshift128: return randomXor_.Next();
        default: return random_.Next();
        }
    }
    int32_t NextInt(int32_t n);               // the remainder of a draw by n
    int64_t NextLong() { return NextInt(); }  // no wider than the others

    // Another one at each call, but the same ones in each run with the same --seed.
    static int64_t DefaultSeed();

    // Knuth's subtractive generator. It makes as many numbers at a time as it remembers.
    class SubtractiveRandom {
    public:
        explicit SubtractiveRandom(int32_t seed = static_cast<int32_t>(DefaultSeed()));
        int32_t Next() {  // 0 to 2147483646
            if (next_ == table_.size()) Renew();
            return table_[next_++];
        }

    protected:
        std::size_t lag_ = 21;

    private:
        void Renew();

        std::array<int32_t, 55> table_{};
        std::size_t next_ = table_.size();
    };

    class Random2018 : public SubtractiveRandom {
    public:
        explicit Random2018(int32_t seed = static_cast<int32_t>(DefaultSeed())) : SubtractiveRandom(seed) { Init(); }
        void Init() { lag_ = 31; }
    };

    // Marsaglia's xorshift128.
    class Xorshift128 {
    public:
        explicit Xorshift128(int32_t seed = static_cast<int32_t>(DefaultSeed())) { SetSeed(seed); }
        void SetSeed(int32_t seed);
        void SetSeed(uint32_t seedX, uint32_t seedY, uint32_t seedZ, uint32_t seedW);  // throws when all are 0
        int32_t Next();                                                                // any number

    private:
        uint32_t x_, y_, z_, w_;
    };

private:
    static int32_t ToSeed(int64_t seed) { return fix_ ? 0 : static_cast<int32_t>(seed); }

    static inline Logics logic_ = Logics::Default;

    SubtractiveRandom random_;
    Random2018 random2018_;
    Xorshift128 randomXor_;
};

}  // namespace library
