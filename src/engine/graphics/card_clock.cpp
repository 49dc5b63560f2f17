/*
 * Times the card's work with a single timer query that goes from Idle to Measures to Answers and
 * back. Begin starts it, End closes it, and a later Begin fetches the result; until that is there,
 * pictures go unmeasured, so nobody waits for the card.
 */
#include "engine/graphics/card_clock.h"

#include "engine/graphics/gpu.h"

#include <GLES2/gl2ext.h>

#include <cstring>

namespace engine {

namespace {

enum class State { Idle, Measures, Answers } state = State::Idle;
unsigned query = 0;
double latest = 0;

bool DriverTells()
{
    static const bool tells = [] {
        const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        return extensions && std::strstr(extensions, "GL_EXT_disjoint_timer_query");
    }();
    return tells;
}

void TakeAnswer()
{
    GLuint isThere = 0, nanoseconds = 0;
    glGetQueryObjectuiv(query, GL_QUERY_RESULT_AVAILABLE, &isThere);
    if (!isThere) return;
    state = State::Idle;
    GLint wasDisturbed = 0; // the card changed its speed meanwhile
    glGetIntegerv(GL_GPU_DISJOINT_EXT, &wasDisturbed);
    // A disturbed measurement is dropped, and the previous value stays.
    if (wasDisturbed) return;
    glGetQueryObjectuiv(query, GL_QUERY_RESULT, &nanoseconds);
    // Nanoseconds to milliseconds: 8300000 becomes 8.3.
    latest = nanoseconds / 1e6;
}

} // namespace

double CardClock::Milliseconds() { return latest; }

void CardClock::Begin()
{
    if (users == 0 || !Gpu::IsOpen() || !DriverTells()) return;
    if (!glIsQuery(query)) { // a new window knows nothing of the last one's
        glGenQueries(1, &query);
        // An answer still awaited from the old context would never come.
        state = State::Idle;
    }
    if (state == State::Answers) TakeAnswer();
    if (state != State::Idle) return;
    glBeginQuery(GL_TIME_ELAPSED_EXT, query);
    state = State::Measures;
}

void CardClock::End()
{
    if (state != State::Measures) return;
    glEndQuery(GL_TIME_ELAPSED_EXT);
    state = State::Answers;
}

} // namespace engine
