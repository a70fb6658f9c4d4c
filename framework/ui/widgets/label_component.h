// A line of text. Without a width it is placed around its position by the anchor; with one it is aligned within it,
// and shrinks to fit.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/widgets/component_base.h"
#include "library/types/geometry/rect.h"

namespace framework {

class LabelComponent : public ComponentBase {
public:
    LabelComponent(std::string name, std::string text);
    const char* ClassName() const override { return "LabelComponent"; }

    std::string Text;
    int32_t Anchor = 0;
    int32_t FontSize = 12;
    bool IsBold = false;  // outlined
    uint32_t BoldColor = 0;
    bool IsShadow = false;
    library::RectF BackMargin{-1, -1, 2, 2};  // added to the text's box for the background

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;

private:
    void Write(library::Graphics& g, float x, float y, float width, bool is_bold) const;
};

}  // namespace framework
