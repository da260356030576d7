import { zeroDefaults } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { WinValue } from './coinRooms.ts';

export const beastRoomMessages = defineMessages({
  /** Fetches the rooms that are open to the player, by room id. */
  getBeastRooms: request(145001).returns<{ data: Record<number, OpenRoom | undefined> }>({
    data: [{ active: 0, ju: 0, win_score: 0, recv_type: [] }],
  }),
  /** Starts a hand. `players` in the reply is in the order of the seats. */
  playInBeastRoom: request(145002, { room_id: 'int' }).returns<{ desk_id: number; room_id: number; players: number[] }>(
    { players: [] },
  ),
  /** Claims the coins won in a room, multiplied by `multi`. */
  claimBeastReward: request(145004, { room_id: 'int', multi: 'int' }).returns<{ gold_num: number }>({ gold_num: 0 }),
  /** Fetches the times at which rooms were open to the player. */
  getBeastRoomRecords: request(145006).returns<{ data: Opening[] }>({ data: [{ ju: 0, score: 0, recv: 0 }] }),

  /** The result of a hand. */
  beastHandSettled: push<TreasureRun>(
    45101,
    zeroDefaults('total_score cur_score single_type single_cost multi_n multi_cost'),
  ),
  /** Like `winValueChanged`, but in a beast room. */
  beastWinValueChanged: push<WinValue>(45102),
  /** The player has won key items, which open a beast room. */
  beastBallsWon: push<BallsWon>(45202),
});

interface OpenRoom {
  room_id: number;
  /** 1 if the room is open. */
  active: number;
  /** In seconds. */
  expire_at: number;
  /** Number of hands played, and the total number of hands. */
  ju: number;
  ju_limit: number;
  win_score: number;
  /**
   * How the reward is paid for (0 free, 1 an advertisement, 2 diamonds) and its price. Then the factor by which it can
   * be multiplied at the end, and the price of that in diamonds.
   */
  recv_type: [type: number, cost: number, times: number, timesCost: number];
}

/** A limited time in which a room is open to the player. It ends early when the reward is taken. */
export interface Opening {
  room_id: number;
  /** In seconds. */
  start: number;
  end: number;
  /** Number of hands played, and the total number of hands. */
  ju: number;
  limit: number;
  score: number;
  /** 1 once the reward has been taken. */
  recv: number;
}

/** The balls that a hand has won for a divine beast room. */
export interface BallsWon {
  room_id: number;
  ball_id: number;
  change_num: number;
  /** Balls held now, and balls needed. */
  ball_num: number;
  limit_num: number;
}

/** Progress of a player's run in a divine-beast room. */
export interface TreasureRun {
  room_id: number;
  ju: number;
  ju_limit: number;
  total_score: number;
  /** The winnings of the last hand. */
  cur_score?: number;
  /** Price of the reward: type 0 is free, 1 costs an advertisement, 2 diamonds. */
  single_type: number;
  single_cost: number;
  /** After the run, the reward can be claimed `multi_n` times over for `multi_cost` diamonds. */
  multi_n: number;
  multi_cost: number;
}
