/*
 * Declares the hub's battle room list and supplies an empty array for it.
 */
import type { BattleRoom } from '../services/rooms/otherEntries.ts';

declare module '../hub.ts' {
  interface Hub {
    BattleRoomConfig: { battleRoomInfo: BattleRoom[] };
  }
}

/** There are no rooms. */
export const BattleRoomConfig = { battleRoomInfo: [] };
