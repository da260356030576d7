import { defineMessages, push, request } from '../defineMessages.ts';
import type { WinValue } from './coinRooms.ts';

export const beastRoomMessages = defineMessages({
  /** Fetches the divine beast rooms that are open to the player, by room id. */
  getBeastRooms: request(145001).returns<{ data: Record<number, OpenRoom | undefined> }>({
    data: [{ active: 0, ju: 0, win_score: 0, recv_type: [] }],
  }),
  /** Starts a hand in a divine beast room. `players` in the reply is in the order of the seats. */
  playInBeastRoom: request(145002, { room_id: 'int' }).returns<{ desk_id: number; room_id: number; players: number[] }>(
    { players: [] },
  ),
  /** Claims the coins won in a divine beast room, multiplied by `multi`. */
  claimBeastReward: request(145004, { room_id: 'int', multi: 'int' }).returns<{ gold_num: number }>({ gold_num: 0 }),
  /**
   * Fetches the player's history of divine beast rooms: when each room was open to them, and what they have won there.
   */
  getBeastRoomRecords: request(145006).returns<{ data: Opening[] }>({ data: [{ ju: 0, score: 0, recv: 0 }] }),

  /** The result of a hand in a divine beast room. */
  beastHandSettled: push<TreasureRun>(45101, {
    total_score: 0,
    cur_score: 0,
    single_type: 0,
    single_cost: 0,
    multi_n: 0,
    multi_cost: 0,
  }),
  /** Like `winValueChanged`, but in a divine beast room. */
  beastWinValueChanged: push<WinValue>(45102),
  /** The player has won balls, the key items that open a divine beast room. */
  beastBallsWon: push<BallsWon>(45202),
});

interface OpenRoom {
  room_id: number;
  /** 1 if the divine beast room is open to the player. */
  active: number;
  /** When the divine beast room closes, in seconds. */
  expire_at: number;
  /** Number of hands played since the room opened, and the maximum number. */
  ju: number;
  ju_limit: number;
  win_score: number;
  /**
   * How the reward is paid for (0 free, 1 an advertisement, 2 diamonds) and its price. Then the factor by which it can
   * be multiplied at the end, and the price of that in diamonds.
   */
  recv_type: [type: number, cost: number, times: number, timesCost: number];
}

/** A limited time in which a divine beast room is open to the player. It ends early when the reward is claimed. */
export interface Opening {
  room_id: number;
  /** When the room opened, and when it closes at the latest, in seconds. */
  start: number;
  end: number;
  /** Number of hands played while the room was open, and the maximum number. */
  ju: number;
  limit: number;
  score: number;
  /** 1 once the player has claimed the reward. */
  recv: number;
}

/** The balls that a player has won in a hand. They are the key items that open a divine beast room. */
export interface BallsWon {
  room_id: number;
  ball_id: number;
  change_num: number;
  /** How many balls the player has now, and how many are needed to open the divine beast room. */
  ball_num: number;
  limit_num: number;
}

/** The player's results while a divine beast room is open to them. */
export interface TreasureRun {
  room_id: number;
  ju: number;
  ju_limit: number;
  total_score: number;
  /** The coins won in the last hand. */
  cur_score?: number;
  /** What it costs to claim the coins won so far: nothing (0), an advertisement (1), or `single_cost` diamonds (2). */
  single_type: number;
  single_cost: number;
  /** After the last hand, the player can claim `multi_n` times the coins for `multi_cost` diamonds. */
  multi_n: number;
  multi_cost: number;
}
