// soundkit OUT SCORE...         renders scores as Ogg Vorbis files into the folder OUT.
// soundkit --parts OUT SCORE    writes the parts of one score as WAV files, and its notes as text, for measuring.
#include <atomic>
#include <cstdio>
#include <exception>
#include <fstream>
#include <string>
#include <thread>

#include "tools/sound/files.h"

namespace fs = std::filesystem;
using namespace soundkit;

namespace {

constexpr double QUALITY = 0.35;  // of Vorbis, -0.1 .. 1

void WriteNotes(const fs::path& file, const Score& score) {
    std::ofstream out(file);
    out << "tempo " << score.tempo << "\nmeter " << score.meter << "\nbeats " << score.beats << "\nmode";
    for (int tone : score.mode) out << ' ' << tone;
    out << '\n';
    for (const Harmony& h : score.harmony) {
        out << "chord " << h.beat << ' ' << h.chord.name << ' ' << h.chord.bass;
        for (int tone : h.chord.tones) out << ' ' << tone;
        out << '\n';
    }
    for (const Part& part : score.parts)
        if (part.lead) out << "lead " << part.name << '\n';
    for (const Part& part : score.parts)
        for (const Event& event : part.events)
            for (size_t s = 0; s < event.path.size(); ++s) {
                const double end = s + 1 < event.path.size() ? event.path[s + 1].beat : event.length;
                out << "note " << part.name << ' ' << event.beat + event.path[s].beat << ' ' << end - event.path[s].beat
                    << ' ' << event.path[s].pitch << '\n';
            }
}

void WriteParts(const fs::path& folder, const Score& score) {
    std::vector<Stereo> tracks;
    Mix(score, &tracks);
    for (size_t p = 0; p < tracks.size(); ++p) WriteWav(folder / (score.parts[p].name + ".wav"), tracks[p]);
    WriteNotes(folder / "notes.txt", score);
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    const bool parts = !words.empty() && words[0] == "--parts";
    if (words.size() < size_t(parts ? 3 : 2)) {
        std::fprintf(stderr, "usage: soundkit [--parts] OUT SCORE...\n");
        return 2;
    }
    const fs::path folder = words[parts];
    const std::vector<fs::path> files(words.begin() + parts + 1, words.end());
    fs::create_directories(folder);

    std::atomic<size_t> next = 0;
    std::atomic<int> failures = 0;
    {
        std::vector<std::jthread> workers;
        for (unsigned w = 0; w < std::max(1u, std::thread::hardware_concurrency()); ++w)
            workers.emplace_back([&] {
                for (size_t i; (i = next++) < files.size();) try {
                        const Score score = ReadScore(files[i]);
                        if (parts) WriteParts(folder, score);
                        else WriteOgg(folder / (score.name + ".ogg"), Mix(score), QUALITY);
                    } catch (const std::exception& error) {
                        std::fprintf(stderr, "%s: %s\n", files[i].c_str(), error.what());
                        ++failures;
                    }
            });
    }
    return failures ? 1 : 0;
}
