import { BATTLE_ROOM_GAME } from '../../core/constants/GameScence.ts';
import type { BattleRoom } from '../../services/rooms/otherEntries.ts';

declare module '../../services/rooms/otherEntries.ts' {
  interface BattleRoom {
    /** Id of the room, the same as `room_id`. */
    id: number;
    name: string;
    /** How many coins a point of a hand's score is worth in the room. */
    base_score: number;
    /** The highest multiplier of a win; 0 for no limit. */
    cap: number;
  }
}

/** Id of the room with the lowest stake. */
export const LOWEST_ROOM = 1;

const createRoom = (id: number, name: string, base_score: number, cap: number, need_max: number): BattleRoom => ({
  id,
  room_id: id,
  game_id: BATTLE_ROOM_GAME,
  playerCount: 4,
  name,
  base_score,
  cap,
  need_min: 500 * base_score,
  need_max,
});

/**
 * The battle rooms, from the lowest to the highest stake. The limits of neighboring rooms overlap, so that a good hand
 * doesn't force players to move.
 */
export const BattleRoomConfig = {
  battleRoomInfo: [
    createRoom(LOWEST_ROOM, '新手场', 10, 32, 200_000),
    createRoom(2, '初级场', 100, 32, 2_000_000),
    createRoom(3, '中级场', 1000, 64, 20_000_000),
    createRoom(4, '高级场', 10_000, 64, 200_000_000),
    createRoom(5, '大师场', 100_000, 128, 2_000_000_000),
    createRoom(6, '至尊场', 1_000_000, 128, 0),
  ],
};

export const battleRoom = (id: number): BattleRoom | undefined =>
  BattleRoomConfig.battleRoomInfo.find((candidate) => candidate.id === id);

/** Whether a player with this balance can enter the room. Both limits are inclusive. */
export const isBalanceAllowed = ({ need_min, need_max }: BattleRoom, balance: number): boolean =>
  balance >= need_min && (need_max <= 0 || balance <= need_max);
