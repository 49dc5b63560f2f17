#include "match/results/last_match.h"

#include "engine/core/per_run.h"

#include <utility>

namespace {

std::optional<NormalMatchSnapshotV181> last;
const engine::PerRun run(last);

} // namespace

void LastMatch::Leave(NormalMatchSnapshotV181 match) { last = std::move(match); }
std::optional<NormalMatchSnapshotV181> LastMatch::Take() { return std::exchange(last, std::nullopt); }
