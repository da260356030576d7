/** Kinds of rooms that a player can be in, as reported by the server. */
export const PlayType = { FRIENDS: 1, WATCHING: 5, DIVINE_BEASTS: 6, BATTLE_ROOM: 8 } as const;
