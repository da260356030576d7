/** The coin room of the story for new players, in which they take over a hand that has already begun. */
export const STORY_ROOM = 50106;
/** The `target_type` for requesting other players as they appear in the story for new players. */
export const STORY_TARGET_TYPE = 2;
