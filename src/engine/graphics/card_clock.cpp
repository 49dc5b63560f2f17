#include "engine/graphics/card_clock.h"

#include "engine/graphics/gpu.h"

#include <GLES2/gl2ext.h>

#include <cstring>

namespace engine {

namespace {

bool DriverTells()
{
    static const bool tells = [] {
        const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        return extensions && std::strstr(extensions, "GL_EXT_disjoint_timer_query");
    }();
    return tells;
}

} // namespace

CardClock::~CardClock()
{
    if (!query || !Gpu::IsOpen()) return;
    End();
    glDeleteQueries(1, &query);
}

void CardClock::Begin()
{
    if (!Gpu::IsOpen() || !DriverTells()) return;
    if (state == State::Answers) TakeAnswer();
    if (state != State::Idle) return;
    if (!query) glGenQueries(1, &query);
    glBeginQuery(GL_TIME_ELAPSED_EXT, query);
    state = State::Measures;
}

void CardClock::End()
{
    if (state != State::Measures) return;
    glEndQuery(GL_TIME_ELAPSED_EXT);
    state = State::Answers;
}

void CardClock::TakeAnswer()
{
    GLuint isThere = 0, nanoseconds = 0;
    glGetQueryObjectuiv(query, GL_QUERY_RESULT_AVAILABLE, &isThere);
    if (!isThere) return;
    state = State::Idle;
    GLint wasDisturbed = 0; // the card changed its speed meanwhile
    glGetIntegerv(GL_GPU_DISJOINT_EXT, &wasDisturbed);
    if (wasDisturbed) return;
    glGetQueryObjectuiv(query, GL_QUERY_RESULT, &nanoseconds);
    latest = nanoseconds / 1e6;
}

} // namespace engine
