/*
 * Keeps each player's progress through numbered floors and rewards a floor the first time it is
 * passed. The exported functions reach the progress record through `played`, whose factory hands
 * out the starting props along with the new record. `passFloor` then advances that shared record,
 * which `floorOf` reports.
 */
import type { HallContent } from '../../src/core/wire/hallMessages.ts';
import { mjxxl_prop_id } from '../../src/puzzles/elimination/mjxxl_prop_id.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { give } from '../handlers/bagItems.ts';
import { own, type Player } from '../Players.ts';
import { propsOf } from '../rewards.ts';
import { MakeTenError } from '../tables/makeTenErrors.ts';
import { xxlLevel } from '../tables/xxlLevel.ts';

interface Played {
  floor: number;
  /** By kind of ranking: 1 points, 2 seconds. */
  best: Record<number, number>;
}

const { exchange, undo } = mjxxl_prop_id;

/** Others by what they have reached; their ids are those of computer players. */
export const RIVALS = [1, 2, 3, 4, 5, 6, 7, 8].map((n) => ({
  uid: 100_000 + n,
  floor: 1 + (n % 5) * 2,
  best: { 1: 3400 - 380 * n, 2: 140 + 35 * n } as Record<number, number>,
}));

export const played = (hall: HallServer, player: Player): Played =>
  own<Played>(player, 'elimination', () => {
    give(
      hall,
      player,
      [exchange, undo].map((prop_id) => ({ prop_id, prop_num: 3 })),
    );
    return { floor: 1, best: {} };
  });

export const floorOf = (hall: HallServer, player: Player): HallContent<155021> => ({
  current_layers: played(hall, player).floor,
  rank: [],
  current_layers_users: [],
});

/** Said again it changes nothing, and brings nothing. */
export function passFloor(hall: HallServer, player: Player, layer: number) {
  const mine = played(hall, player);
  // A player on floor 3 may name layers 1 to 3, but not 0 or 4, so no floor can be skipped.
  if (layer > mine.floor || layer < 1) return refuse(MakeTenError.NOT_YOUR_FLOOR);
  if (layer === mine.floor) {
    mine.floor++;
    // Floor 1 uses row 0. Floors beyond the end of the table repeat the reward of its last row.
    const { rewardItem, rewardNum } = xxlLevel.rows[Math.min(layer, xxlLevel.rows.length) - 1]!;
    give(hall, player, propsOf(rewardItem!, rewardNum!));
  }
  // Layer 3 gives 100001 and 100006. Even layers give nobody, because all rivals stand on odd
  // floors.
  const passed = RIVALS.filter(({ floor }) => floor === layer).map(({ uid }) => uid);
  return { transcend_user: passed, transcend_user_cnt: passed.length };
}
