// Lets the robot play, and prints a line for each half year.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>

#include "engine/system/swallowed_errors.h"
#include "game/save/s.h"
#include "game/state/game_calender.h"
#include "library/types/text.h"
#include "tests/play/robot/chronicle.h"
#include "tests/play/robot/robot.h"
#include "tests/play/robot/transcript.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* HELP = R"(robot [--NAME VALUE]...
  --temper careful|careless|idle
  --land 0,1,2         of each play in turn; 1 and 2 open once a play has been scored
  --seed N
  --until YEAR/MONTH   else it plays to the ending
  --plays N            each later one begins with what was carried over; --until holds for the last
  --language ja|en
  --size WxH
  --out DIR            gets the saves (data), a copy of them from each year (year-NN) and the input files (play-N.txt)
  --from DIR           goes on with the first slot of these saves, or with --land begins another play there
  --shots DIR          gets a picture of each month, and of each stumble
  --told FILE          gets all that the player is told, in order, with what he had done
)";

class Settings {
public:
    Settings(int count, char** arguments) {
        for (int i = 1; i < count; i += 2) {
            const std::string name = arguments[i];
            if (i + 1 == count || std::string_view(HELP).find("  " + name + " ") == std::string::npos)
                throw std::invalid_argument(HELP);
            values_[name.substr(2)] = arguments[i + 1];
        }
    }
    std::string Get(const std::string& name, const std::string& otherwise = "") const {
        return values_.contains(name) ? values_.at(name) : otherwise;
    }
    int GetNumber(const std::string& name, int otherwise) const {
        return std::stoi(Get(name, std::to_string(otherwise)));
    }

private:
    std::map<std::string, std::string> values_;
};

robot::Temper ToTemper(const std::string& name) {
    if (name == "careful") return robot::Temper::Careful;
    if (name == "careless") return robot::Temper::Careless;
    if (name == "idle") return robot::Temper::Idle;
    throw std::invalid_argument(HELP);
}

game::RunningGame::Device MakeDevice(const Settings& settings) {
    game::RunningGame::Device device{.language = settings.Get("language", "ja"), .shots = settings.Get("shots")};
    std::sscanf(settings.Get("size", "1280x720").c_str(), "%dx%d", &device.width, &device.height);
    device.seed = static_cast<uint64_t>(settings.GetNumber("seed", 1));
    if (settings.Get("out").empty()) {
        if (!settings.Get("from").empty()) throw std::invalid_argument("--from needs --out");
        return device;
    }
    device.data = settings.Get("out") + "/data";
    fs::remove_all(device.data);
    fs::create_directories(device.data);
    if (!settings.Get("from").empty()) fs::copy(settings.Get("from"), device.data, fs::copy_options::recursive);
    return device;
}

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

class Session {
public:
    explicit Session(const Settings& settings)
        : settings_(settings),
          game_(MakeDevice(settings)),
          robot_(game_, ToTemper(settings.Get("temper", "careful")),
                 static_cast<uint32_t>(settings.GetNumber("seed", 1))) {
        game_.SetPainting(false);
        if (const std::string told = settings.Get("told"); !told.empty()) {
            told_.open(told);
            transcript_.on_line = [this](const std::string& line) { told_ << line << std::endl; };
        }
        robot_.GetHands().on_frame = [this] { Watch(); };
        robot_.on_stumble = [this](const std::string& what) {
            std::printf("STUMBLE %s\n", what.c_str());
            Shoot("stumble-" + std::to_string(robot_.Stumbles().size()));
        };
    }

    // False: something went wrong on the way.
    bool Run() {
        const int plays = settings_.GetNumber("plays", 1);
        for (play_ = 1; play_ <= plays; ++play_) {
            if (play_ > 1) game_.Restart();
            try {
                Play(play_ == plays ? settings_.Get("until") : "");
            } catch (const std::exception& error) {
                std::printf("FAILED %s\n", error.what());
                WriteSteps();
                Shoot("failure");
                return false;
            }
            WriteSteps();
        }
        std::printf("%ld frames. Not reached:\n%s", game_.Host().host.frame, chronicle_.ListUnreached().c_str());
        return robot_.Stumbles().empty() && swallowed_ == 0;
    }

private:
    void Play(const std::string& until) {
        int last_year = 0, last_month = 0;
        std::sscanf(until.c_str(), "%d/%d", &last_year, &last_month);
        const int64_t end = last_year > 0 ? game::GameCalender(last_year, last_month, 1).GetTimeInMillis() : INT64_MAX;
        if (play_ == 1 && !settings_.Get("from").empty() && settings_.Get("land").empty()) robot_.ContinuePlay();
        else robot_.BeginPlay(GetLand());
        std::puts(robot::Chronicle::GetHeading().c_str());
        std::string money;

        while (game::HotelTime::Time() < end && !robot::Robot::HasEnded()) {
            const int32_t month = game::HotelTime::Calender().Month();
            robot_.PlayUntil([&] { return game::HotelTime::Calender().Month() != month || robot::Robot::HasEnded(); });
            const game::GameCalender now = game::HotelTime::Calender();
            Shoot(std::to_string(play_) + "-" + TwoDigits(now.Year()) + "-" + TwoDigits(now.Month()));
            if (now.Month() == 1 || robot::Robot::HasEnded())
                money += " " + std::to_string(game::S::Money) + "/" + std::to_string(robot::Chronicle::PriceOffers());
            if (now.Month() == 1)
                Keep((play_ > 1 ? "play-" + std::to_string(play_) + "-year-" : "year-") + TwoDigits(now.Year()));
        }
        std::printf("Money/offers at each year's end:%s\n", money.c_str());
        robot_.Save();
    }

    int GetLand() const {
        const std::vector<std::string> lands = library::SplitAll(settings_.Get("land", "0"), ",");
        return std::stoi(lands[std::min(static_cast<std::size_t>(play_), lands.size()) - 1]);
    }

    void Watch() {
        if (const auto line = chronicle_.Watch()) std::puts(line->c_str());
        transcript_.Watch();
        for (const std::string& error : engine::SwallowedErrors::Take()) {
            if (++swallowed_ <= 20) std::printf("SWALLOWED %s\n", error.c_str());
        }
    }

    void Shoot(const std::string& name) {
        if (settings_.Get("shots").empty()) return;
        game_.SetPainting(true);
        robot_.GetHands().Wait(2);
        game_.Shot(name);
        game_.SetPainting(false);
    }

    void Keep(const std::string& name) {
        const std::string out = settings_.Get("out");
        if (out.empty()) return;
        robot_.Save();
        fs::remove_all(out + "/" + name);
        fs::copy(out + "/data", out + "/" + name, fs::copy_options::recursive);
    }

    void WriteSteps() {
        const std::string steps = robot_.GetHands().TakeSteps(), out = settings_.Get("out");
        if (!out.empty()) std::ofstream(out + "/play-" + std::to_string(play_) + ".txt") << steps;
    }

    const Settings& settings_;
    game::RunningGame game_;
    robot::Robot robot_;
    robot::Chronicle chronicle_;
    robot::Transcript transcript_;
    std::ofstream told_;
    int play_ = 1;
    int swallowed_ = 0;
};

}  // namespace

int main(int count, char** arguments) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    try {
        const Settings settings(count, arguments);
        return Session(settings).Run() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
