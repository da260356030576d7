/** Kinds of rooms in which the server says that a player is. */
export const PlayType = { FRIENDS: 1, WATCHING: 5, DIVINE_BEASTS: 6, BATTLE_ROOM: 8 } as const;
