/*
 * Builds every shader program from two shared sources, whose #define switches choose how a texture
 * is read and whether alpha is tested. The constructor compiles and links them all; from then on
 * Use picks one by sampling and alpha test and uploads only the uniforms that differ. Each program
 * remembers the values it holds and the class remembers which program is current, so these records
 * hold only while nothing else changes them.
 */
#include "engine/gpu/gl_programs.h"

#include <stdexcept>
#include <string>

namespace engine {

namespace {

// What lies before the near or behind the far plane is drawn at that plane, never cut off: long batches
// step past both.
constexpr const char* VERTEX_SOURCE = R"(
uniform highp mat4 matrix;
uniform bool vertex_colour;
layout(location = 0) in highp vec3 position;
layout(location = 1) in highp vec2 texture_position;
layout(location = 2) in lowp vec4 colour;
layout(location = 3) in highp vec4 texture_bounds;
out highp vec2 place;
out highp vec4 bounds;
out lowp vec4 shade;
void main() {
    highp vec4 p = matrix * vec4(position, 1.0);
    gl_Position = vec4(p.xy, clamp(p.z, -p.w, p.w), p.w);
    place = texture_position;
    bounds = texture_bounds;
    shade = vertex_colour ? colour : vec4(1.0);
}
)";

// Without TEXTURED the result is the shade alone, and the tint plays no part. For EVEN_DOTS, take
// four pixels to a dot: fwidth is 0.25 and the divisor 0.175. A place at 10.3 dots has its edge at
// 10; 0.3 / 0.175 is cut to 0.5, which gives 10.5, the middle of dot 10. At 10.05 it becomes about
// 10.29, so dots 9 and 10 are mixed. The lower limit on fwidth prevents a division by zero.
constexpr const char* FRAGMENT_SOURCE = R"(
uniform lowp sampler2D picture;
uniform mediump vec4 tint;
#ifdef TESTS_ALPHA
const lowp int VISIBLE = 1, OPAQUE = 2;  // of AlphaTest
uniform lowp int alpha_test;
#endif
in highp vec2 place;
in highp vec4 bounds;
in lowp vec4 shade;
out mediump vec4 result;
void main() {
    result = shade;
#ifdef TEXTURED
    highp vec2 at = place;
#ifdef EVEN_DOTS
    // The sampler mixes linearly. Away from an edge the place moves to the middle of its dot, where nothing is mixed;
    // and it never leaves the piece that is drawn, whose neighbours on the sheet are other pictures.
    highp vec2 size = vec2(textureSize(picture, 0));
    highp vec2 dots = place * size;
    highp vec2 edge = floor(dots + 0.5);
    // Less than a pixel is mixed, so that at whole scales none is.
    dots = edge + clamp((dots - edge) / (0.7 * clamp(fwidth(dots), 0.0001, 1.0)), -0.5, 0.5);
    at = min(max(dots, floor(bounds.xy * size + 0.5) + 0.5), floor(bounds.zw * size + 0.5) - 0.5) / size;
#endif
    mediump vec4 texel = texture(picture, at);
#if defined(EVEN_DOTS) && defined(TESTS_ALPHA)
    // A pixel that is drawn hides what is drawn behind it later. Half covered, it would be a chink through all of that.
    if (alpha_test == VISIBLE && texel.a < 1.0) texel = texelFetch(picture, ivec2(at * size), 0);
#endif
#ifdef DIVIDED
    texel.rgb /= max(texel.a, 0.002);
#endif
    result *= vec4(mix(texel.rgb, tint.rgb, tint.a), texel.a);
#endif
#ifdef TESTS_ALPHA
    if (alpha_test == VISIBLE ? result.a < 0.01 : alpha_test == OPAQUE ? result.a <= 0.99 : result.a > 0.99) discard;
#endif
}
)";

// In the order of Sampling.
constexpr std::array SAMPLING_SWITCHES = {"", "#define TEXTURED\n", "#define TEXTURED\n#define EVEN_DOTS\n",
                                          "#define TEXTURED\n#define DIVIDED\n"};

// The version must be the first line of a shader, so the switches go between it and the source.
GLuint Compile(GLenum kind, const std::string& head, const char* source) {
    const std::string whole = "#version 300 es\n" + head + source;
    const char* const text = whole.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    std::string message(1024, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, 1024, &length, message.data());
    message.resize(static_cast<std::size_t>(length));
    glDeleteShader(shader);
    throw std::runtime_error("The GPU refuses a program: " + message);
}

}  // namespace

GlPrograms::GlPrograms() {
    for (std::size_t sampling = 0; sampling < programs_.size(); ++sampling) {
        // The bool is also the index, the same one that Use gets by comparing with
        // AlphaTest::None.
        for (const bool tests_alpha : {false, true})
            programs_[sampling][tests_alpha] = Build(static_cast<Sampling>(sampling), tests_alpha);
    }
    glReleaseShaderCompiler();  // seven megabytes with Mesa
}

GlPrograms::~GlPrograms() {
    for (const auto& pair : programs_) {
        for (const Program& program : pair) glDeleteProgram(program.name);
    }
}

GlPrograms::Program GlPrograms::Build(Sampling sampling, bool tests_alpha) {
    std::string head = SAMPLING_SWITCHES[static_cast<std::size_t>(sampling)];
    if (tests_alpha) head += "#define TESTS_ALPHA\n";
    const GLuint vertex_shader = Compile(GL_VERTEX_SHADER, "", VERTEX_SOURCE);
    const GLuint fragment_shader = Compile(GL_FRAGMENT_SHADER, head, FRAGMENT_SOURCE);
    Program program;
    program.name = glCreateProgram();
    glAttachShader(program.name, vertex_shader);
    glAttachShader(program.name, fragment_shader);
    glLinkProgram(program.name);
    // The linked program no longer needs them. While attached they are only marked, and they go
    // when the program is deleted.
    glDeleteShader(vertex_shader);
    glDeleteShader(fragment_shader);
    GLint linked = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &linked);
    if (!linked) throw std::runtime_error("The GPU cannot link a program");
    // A uniform that the program does not use gets place -1, and OpenGL ignores uploads to it. So
    // Use needs no special case for a tint without a texture.
    program.matrix_place = glGetUniformLocation(program.name, "matrix");
    program.tint_place = glGetUniformLocation(program.name, "tint");
    program.vertex_colour_place = glGetUniformLocation(program.name, "vertex_colour");
    program.alpha_test_place = glGetUniformLocation(program.name, "alpha_test");
    return program;
}

// Uploads go to the current program, so glUseProgram must come first. OpenGL keeps uniforms per
// program and starts them at zero after linking, as the defaults of Program do, so even the first
// comparison is right and switching programs loses nothing.
void GlPrograms::Use(const PassState& state, Sampling sampling, const Matrix4& matrix) {
    Program& program = programs_[static_cast<std::size_t>(sampling)][state.alpha_test != AlphaTest::None];
    if (program.name != current_) glUseProgram(program.name);
    current_ = program.name;
    if (program.matrix != matrix) glUniformMatrix4fv(program.matrix_place, 1, GL_FALSE, matrix.cells.data());
    program.matrix = matrix;
    // No tint becomes alpha 0, with which the shader's mix leaves the texel's colour as it is.
    const Colour tint = state.tint.value_or(Colour{});
    if (program.tint != tint) glUniform4f(program.tint_place, tint.r, tint.g, tint.b, tint.a);
    program.tint = tint;
    if (program.vertex_colour != state.vertex_colour) { glUniform1i(program.vertex_colour_place, state.vertex_colour); }
    program.vertex_colour = state.vertex_colour;
    if (program.alpha_test != state.alpha_test) {
        glUniform1i(program.alpha_test_place, static_cast<GLint>(state.alpha_test));
    }
    program.alpha_test = state.alpha_test;
}

}  // namespace engine
