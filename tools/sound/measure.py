#!/usr/bin/python3
"""Measures sounds and scores, since nobody may be there to listen.

measure.py                     every sound of the release build: seconds, LUFS as a whole and in the loudest 0.4 s, true peak,
                               ms until it is there, stereo width, jump at the seam, balance of the octaves
measure.py --music [SCORE...]  balance of the parts, melody and consonance; by default of all looping music
measure.py --picture PNG SCORE waveform and spectrogram of one rendered file

Needs ffmpeg and Debian's python3-numpy, python3-matplotlib.
"""
import re
import subprocess
import sys
import tempfile
from pathlib import Path

import numpy as np

ROOT = Path(__file__).resolve().parents[2]
BUILD = ROOT / "build/release"
SOUNDS = BUILD / "assets/Data/sound"
SCORES = ROOT / "content/sounds"
RATE = 44100
OCTAVES = [62.5, 125, 250, 500, 1000, 2000, 4000, 8000]
SLOPE = [0, 0, -1.5, -3, -4.5, -6.5, -10, -15]  # dB: a gentle fall, as in well-balanced recordings


def decode(file):
    raw = subprocess.run(["ffmpeg", "-v", "error", "-i", file, "-f", "f32le", "-ac", "2", "-ar", str(RATE), "-"],
                         capture_output=True, check=True).stdout
    return np.frombuffer(raw, "<f4").reshape(-1, 2)


def octave_levels(sound):
    """Energy of each octave in dB against their mean, and how far each lies from the slope."""
    mono = sound.mean(axis=1)
    power = np.abs(np.fft.rfft(mono)) ** 2
    hz = np.fft.rfftfreq(len(mono), 1 / RATE)
    levels = np.array([10 * np.log10(power[(hz >= o / 2**.5) & (hz < o * 2**.5)].sum() + 1e-9) for o in OCTAVES])
    away = levels - SLOPE
    return away - np.median(away)


def loudness(file):
    """Integrated loudness and true peak, measured by ffmpeg as a second opinion to ours."""
    log = subprocess.run(["ffmpeg", "-nostats", "-i", file, "-af", "ebur128=peak=true", "-f", "null", "-"],
                         capture_output=True, text=True).stderr.rsplit("Summary:", 1)[-1]
    return [float(re.search(key + r":\s+(-?[\d.]+|-inf)", log).group(1)) for key in ("I", "Peak")]


def seam(sound):
    """Jump from the last frame to the first, against the 99.9th percentile of jumps around it."""
    around = np.concatenate([sound[-4000:], sound[:4000]])
    jumps = np.abs(np.diff(around, axis=0)).max(axis=1)
    return jumps[3999] / (np.quantile(jumps, 0.999) + 1e-9)


def measure_files():
    print(f"{'file':24}{'sec':>7}{'LUFS':>7}{'loudest':>8}{'peak':>6}{'attack':>7}{'side':>6}{'seam':>6}   off the slope at " +
          " ".join(f"{o:5g}" for o in OCTAVES))
    total = 0
    for file in sorted(SOUNDS.glob("*.ogg")):
        sound = decode(file)
        whole, peak = loudness(file)
        total += file.stat().st_size
        moments = np.convolve(ear_power(np.pad(sound, ((0, 17640), (0, 0)))), np.ones(4) / 4, "valid")
        level = np.abs(sound).max(axis=1)
        attack = 1000 * np.argmax(level > 0.3 * level.max()) / RATE
        left, right = sound.T
        side = 10 * np.log10(np.square(left - right).sum() / np.square(left + right).sum() + 1e-9)
        print(f"{file.stem:24}{len(sound) / RATE:7.2f}{whole:7.1f}{10 * np.log10(moments.max()) - 0.7:8.1f}{peak:6.1f}{attack:7.0f}"
              f"{side:6.1f}{seam(sound):6.2f}   {'':16} " + " ".join(f"{level:5.1f}" for level in octave_levels(sound)))
    print(f"{total / 1e6:.2f} MB")


class Notes:
    """The notes of a score as soundkit writes them."""

    def __init__(self, file):
        self.chords, self.parts, self.leads = [], {}, []
        for line in file.read_text().splitlines():
            key, *word = line.split()
            if key == "chord":
                self.chords.append((float(word[0]), word[1], int(word[2]), {int(w) for w in word[3:]}))
            elif key == "note":
                self.parts.setdefault(word[0], []).append(tuple(map(float, word[1:])))
            elif key == "lead":
                self.leads.append(word[0])
            elif key == "mode":
                self.mode = {int(w) for w in word}
            else:
                setattr(self, key, float(word[0]))

    def chord_at(self, beat):
        return [c for c in self.chords if c[0] <= beat + 1e-6][-1]


def ear_power(sound):
    """Power in blocks of 0.1 s, weighted like the ear (a curve near that of ITU-R BS.1770)."""
    blocks = sound[:len(sound) // 4410 * 4410].reshape(-1, 4410, 2)
    power = np.abs(np.fft.rfft(blocks, axis=1)) ** 2
    hz = np.fft.rfftfreq(4410, 1 / RATE)
    weight = (hz**2 / (hz**2 + 38**2)) ** 2 * (1 + 1.5 * hz**2 / (hz**2 + 1700**2))
    return 2 * (power * weight[None, :, None]).sum(axis=(1, 2)) / 4410**2


def measure_music(score):
    with tempfile.TemporaryDirectory() as folder:
        subprocess.run([BUILD / "tools/sound/soundkit", "--parts", folder, score], check=True)
        notes = Notes(Path(folder) / "notes.txt")
        power = {wav.stem: ear_power(decode(wav)) for wav in Path(folder).glob("*.wav")}
    print(f"\n== {Path(score).stem}: {notes.beats / notes.meter:g} bars, {notes.beats * 60 / notes.tempo:.1f} s")
    pad = max(map(len, power.values()))
    power = {name: np.pad(p, (0, pad - len(p))) for name, p in power.items()}
    whole = sum(power.values())
    print("share of the loudness: " + ", ".join(f"{n} {10 * np.log10(p.sum() / whole.sum() + 1e-9):.1f}" for n, p in
                                                sorted(power.items(), key=lambda item: -item[1].sum())))

    melody = {}  # several parts may carry it; the highest of them is heard as the tune
    for note in (n for name in notes.leads for n in notes.parts[name]):
        melody[note[0]] = max(note, melody.get(note[0], note), key=lambda n: n[2])
    melody = [note for _, note in sorted(melody.items())]
    lead = sum(power[name] for name in notes.leads)
    over = []  # every four bars in which the melody sounds
    for start in range(0, int(notes.beats), int(notes.meter * 4)):
        a, b = (int(x * 600 / notes.tempo) for x in (start, start + notes.meter * 4))
        sounding = lead[a:b] > lead.max() * 0.02
        if sounding.mean() > 0.3:
            over.append(10 * np.log10(lead[a:b][sounding].sum() / (whole - lead)[a:b][sounding].sum()))
    print("melody over the rest, every 4 bars: " + " ".join(f"{o:.1f}" for o in over) + f"  mean {np.mean(over):.1f} dB")

    pitches = [n[2] for n in melody]
    leaps = np.abs(np.diff(pitches))
    weight = np.array([n[1] for n in melody])
    in_mode = sum(w for n, w in zip(melody, weight) if int(n[2]) % 12 in notes.mode) / weight.sum()
    print(f"melody: range {max(pitches) - min(pitches):.0f} semitones ({min(pitches):.0f}-{max(pitches):.0f}), "
          f"steps up to 4 semitones {np.mean(leaps <= 4):.0%}, leaps over an octave {np.sum(leaps > 12)}, in the mode {in_mode:.0%}")

    # Rough spots: parts a semitone apart for a beat or more, unless the melody resolves it by a step.
    follows = {a[0]: abs(b[2] - a[2]) <= 2 for a, b in zip(melody, melody[1:])}
    tuned = {n: v for n, v in notes.parts.items() if any(p[2] != 60 for p in v)}
    for bar in range(int(notes.beats / notes.meter)):
        low, high = bar * notes.meter, (bar + 1) * notes.meter
        now = [(name, *n) for name, part in tuned.items() for n in part if low <= n[0] < high]
        found = set()
        for i, (name, start, length, pitch) in enumerate(now):
            for other, start2, length2, pitch2 in now[i + 1:]:
                together = min(start + length, start2 + length2) - max(start, start2)
                resolved = (name in notes.leads and follows.get(start)) or (other in notes.leads and follows.get(start2))
                if together >= 0.5 and abs(pitch - pitch2) in (1, 13) and not resolved:
                    found.add(f"{name} {pitch:.0f} - {other} {pitch2:.0f} ({together:g})")
        strong = [n for n in melody if low <= n[0] < high and n[0] % 2 == 0 and n[1] >= 1 and not follows.get(n[0])]
        outside = [f"{n[2]:.0f} on {notes.chord_at(n[0])[1]}" for n in strong if int(n[2]) % 12 not in notes.chord_at(n[0])[3]]
        if found or outside:
            print(f"  bar {bar + 1}: " + "; ".join(sorted(found)) + ("  | melody leaps from a note outside the chord: " + ", ".join(outside) if outside else ""))


def draw(picture, name):
    import matplotlib
    matplotlib.use("Agg")
    import matplotlib.pyplot as plot
    sound = decode(next(SOUNDS.glob(f"{name}*.ogg"))).mean(axis=1)
    figure, (wave, spectrum) = plot.subplots(2, 1, figsize=(16, 9))
    wave.plot(np.arange(len(sound)) / RATE, sound, linewidth=0.3)
    spectrum.specgram(sound + 1e-9, NFFT=4096, Fs=RATE, noverlap=2048, vmin=-130, vmax=-30)
    spectrum.set_yscale("symlog", linthresh=200)
    spectrum.set_ylim(40, 16000)
    figure.tight_layout()
    figure.savefig(picture, dpi=70)


if __name__ == "__main__":
    if sys.argv[1:2] == ["--music"]:
        texts = {score: score.read_text() for score in sorted(SCORES.glob("*.txt"))}
        for score in sys.argv[2:] or [s for s, text in texts.items() if " lead " in text and "\nloop" in text]:
            measure_music(score)
    elif sys.argv[1:2] == ["--picture"]:
        draw(*sys.argv[2:4])
    else:
        measure_files()
