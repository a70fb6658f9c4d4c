// The developer's tool that draws the pictures of styled texts: it works through GraphicsFont::taskList_ and
// writes a picture and a check value for each.
#pragma once

#include <cstdint>

#include "library/app/screens/library_form_base.h"
#include "library/graphics/graphics_font.h"
#include "library/types/geometry/rect.h"

namespace library {

class GraphicsFontForm : public LibraryFormBase {
public:
    GraphicsFontForm() : LibraryFormBase(FORMID_GRAPHICS_FONT) {}
    const char* ClassName() const override { return "GraphicsFontForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    void TakePicture(GraphicsFont::Data& data) const;

    Rect captureRect_;   // where the text was drawn
    int32_t frame_ = 0;  // spent on the present text
};

}  // namespace library
