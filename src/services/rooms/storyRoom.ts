/** The coin room in which a new player takes over a hand of the story. */
export const STORY_ROOM = 50106;
/** Asks for a player as he appears in the story (`target_type`). */
export const IN_STORY = 2;
