/**
 * The coin room of the story, which is a tutorial for new players. In it, they take over a hand that has already begun.
 */
export const STORY_ROOM = 50106;
/**
 * The `target_type` of requests for player data during the story for new players. The server then returns the names and
 * portraits of the story's characters.
 */
export const STORY_TARGET_TYPE = 2;
