#pragma once

#include "match/layout/unified_layout.h" // F10

// Each editor of the match screen's layout tells here that an author is at work in it. The table takes no touches then.
struct RuntimeDesignEditor { // F2
    static inline bool IsEditing = false;
};
struct MatchProfileLayoutEditor { // F3
    static inline bool IsEditing = false;
};
struct MatchSummaryLayoutEditor { // F5
    static inline bool IsEditing = false;
};
struct SpinBallF12Editor {
    static constexpr bool IsEditing = false;
};

inline bool IsAnyLayoutEditorOpen()
{
    return RuntimeDesignEditor::IsEditing || MatchProfileLayoutEditor::IsEditing ||
           MatchSummaryLayoutEditor::IsEditing || VantrelGameplayLayoutControllerV26::IsEditing ||
           SpinBallF12Editor::IsEditing;
}
