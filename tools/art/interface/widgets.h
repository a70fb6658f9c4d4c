// The bodies of the controls. Their words are written by the game, so each is a blank of a given size, with the origin
// in its upper left corner. Whatever lies between the two ends of a bar may be repeated or stretched.
#pragma once
#include "tools/art/interface/frames.h"
#include "tools/art/interface/shapes.h"

namespace art {

enum class Tone { Red, Green, Indigo, Wood, Gold, Paper };
enum class Press { Up, Down, Off };  // the three states of a key

// What can be pressed has a lip. A pressed key has the outline of the raised one, which it may have to cover.
Picture Key(int width, int height, Tone, Press = Press::Up, int cut = 3);
Picture Signed(Picture key, const Picture& sign, Press = Press::Up);  // with this in the middle of its face
Picture Studded(Picture key, Press = Press::Up);                      // held by a gilded stud at each end

Picture Framed(Frame, int width, int height);
Picture Highlight(int width, int height, bool touched);  // gold leaf behind the chosen row
Picture Plaque(int width, int height, Colour face);      // with a gilded rim
Picture TitleBar(int width, int height, int ends);       // brocade at the ends, a calm field between them
Picture LacquerBar(int width, int height);               // dark, for light words; a beam runs along its top
Picture Handscroll(int width, int height, const Ramp& mount, int portrait);  // that much at its right end is for a face
Picture Trough(int width, int height);                                       // an empty gauge; two pixels of it are rim
Picture Filling(int height, const Ramp&);                                    // what fills it
Picture Bubble(int width, int height, int cut = 4, Colour line = WoodDeep);
Picture BubbleTail(Way);  // 7 wide; the origin is where it starts on the bubble's outline, which it opens

Picture GoldScreen(int width, int height, int floor);  // a painted folding screen behind that much matting

}  // namespace art
