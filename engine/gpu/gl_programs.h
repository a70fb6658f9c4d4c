// The small family of GPU programs: four ways to read a texture, each with and without an alpha test. All are built
// at the start, so that no frame waits for one and the driver can let its compiler go.
#pragma once

#include <GLES3/gl3.h>

#include <array>

#include "engine/gpu/gpu.h"

namespace engine {

enum class Sampling : uint8_t {
    None,      // no texture
    Plain,     // as the texture's filter says
    EvenDots,  // each dot keeps its colour, and a pixel that an edge between dots runs through is mixed of both
    Divided,   // plain, and what PassState::undo_multiply says
};

class GlPrograms {
public:
    GlPrograms();
    ~GlPrograms();
    GlPrograms(const GlPrograms&) = delete;
    GlPrograms& operator=(const GlPrograms&) = delete;

    // Makes the program for the state the current one, with its values. `matrix` maps positions to the
    // GPU's cube.
    void Use(const PassState& state, Sampling sampling, const Matrix4& matrix);

private:
    struct Program {
        GLuint name = 0;
        GLint matrix_place = -1, tint_place = -1, vertex_colour_place = -1, alpha_test_place = -1;
        // What the program holds now; uploaded only when it changes.
        Matrix4 matrix;
        Colour tint;
        bool vertex_colour = false;
        AlphaTest alpha_test = AlphaTest::None;
    };
    static Program Build(Sampling sampling, bool tests_alpha);

    std::array<std::array<Program, 2>, 4> programs_;
    GLuint current_ = 0;
};

}  // namespace engine
