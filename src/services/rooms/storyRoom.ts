/** The coin room where a new player takes over a hand of the story. */
export const STORY_ROOM = 50106;
/** The `target_type` for requesting players as they appear in the story. */
export const STORY_TARGET_TYPE = 2;
