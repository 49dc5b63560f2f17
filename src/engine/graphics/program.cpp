#include "engine/data/log.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/shaders.h"

namespace engine {

namespace {

GLuint Compile(GLenum kind, std::string_view inputs, std::string_view body)
{
    const GLuint shader = glCreateShader(kind);
    const char* parts[] = {ShaderHead.data(), inputs.data(), body.data()};
    const GLint lengths[] = {GLint(ShaderHead.size()), GLint(inputs.size()), GLint(body.size())};
    glShaderSource(shader, GLsizei(std::size(parts)), parts, lengths);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char text[2048] = {};
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        LogError(std::string("A shader does not compile: ") + text);
    }
    return shader;
}

} // namespace

Program BuildProgram(const ShaderSource& source)
{
    Program program;
    program.name = glCreateProgram();
    program.shades = source.shades;
    const GLuint parts[] = {
        Compile(GL_VERTEX_SHADER, VertexInputs, source.vertex.empty() ? CommonVertex : source.vertex),
        Compile(GL_FRAGMENT_SHADER, "", source.fragment)};
    for (const GLuint part : parts) glAttachShader(program.name, part);
    glLinkProgram(program.name);
    for (const GLuint part : parts) glDeleteShader(part);
    program.view = glGetUniformLocation(program.name, "viewMatrix");
    program.place = glGetUniformLocation(program.name, "placeMatrix");
    program.time = glGetUniformLocation(program.name, "time");
    glUseProgram(program.name);
    int unit = 0;
    for (const ShaderValue& value : source.values) {
        Program::Value v{std::string(value.name)};
        v.location = glGetUniformLocation(program.name, v.name.c_str());
        v.isTexture = value.isTexture;
        if (v.isTexture) {
            v.unit = unit++;
            glUniform1i(v.location, v.unit);
        }
        program.values.push_back(v);
    }
    return program;
}

} // namespace engine
