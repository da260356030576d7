import { GAME_ID } from '../../src/core/constants/GAME_ID.ts';
import type { Ranked } from '../../src/core/wire/hall/puzzles.ts';
import { c10_prop_id } from '../../src/puzzles/maketen/c10_prop_id.ts';
import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import { floorOf, passFloor } from '../elimination/floors.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { own, type Player, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { propsOf } from '../rewards.ts';
import { csclearanceConfig } from '../tables/csclearanceConfig.ts';
import { PROP_ITEMS } from '../tables/itemList.maketenProps.ts';
import { levelConfig } from '../tables/levelConfig.ts';
import { MakeTenError } from '../tables/makeTenErrors.ts';
import { strengthConfig } from '../tables/strengthConfig.ts';
import { countOf, give, type Prop } from './bagItems.ts';

interface Played {
  /** When the last point of stamina came. */
  since: number;
  floor: number;
  /** Uses of each prop since the last game was paid. */
  uses: Record<number, number>;
  /** By kind of ranking: 1 points, 2 seconds. */
  best: Record<number, number>;
}

/** From one point of stamina to the next. */
const POINT = 300;
const FIRST_PROPS = [
  c10_prop_id.exchange,
  c10_prop_id.tip,
  c10_prop_id.look,
  ...Object.keys(PROP_ITEMS).map(Number),
].map((prop_id) => ({
  prop_id,
  prop_num: 3,
}));
/** What others have reached; their ids are those of computer players. */
const RIVALS = [1, 2, 3, 4, 5, 6, 7, 8].map((n) => ({
  uid: 100_000 + n,
  layers: 17 - 2 * n,
  best: { 1: 5200 - 560 * n, 2: 150 + 45 * n } as Record<number, number>,
}));
const byTime = (kind: number) => kind === 2;

const most = () => strengthConfig.rows.find(({ game_id }) => game_id === GAME_ID.c10ttl)!.max;

function played(hall: HallServer, player: Player): Played {
  return own<Played>(player, 'makeTen', () => {
    give(hall, player, [{ prop_id: STAMINA, prop_num: most() - countOf(player, STAMINA) }, ...FIRST_PROPS]);
    return { since: seconds(), floor: 1, uses: {}, best: {} };
  });
}

/** Brings the stamina up to now. Gives when the next point comes, 0 when it is full. */
function recover(hall: HallServer, player: Player): number {
  const mine = played(hall, player);
  const missing = most() - countOf(player, STAMINA);
  const points = Math.min(Math.floor((seconds() - mine.since) / POINT), missing);
  if (points > 0) give(hall, player, [{ prop_id: STAMINA, prop_num: points }]);
  mine.since = points < missing ? mine.since + Math.max(0, points) * POINT : seconds();
  return points < missing ? mine.since + POINT : 0;
}

function note(hall: HallServer, player: Player, props: readonly Prop[]): void {
  const mine = played(hall, player);
  for (const { prop_id, prop_num } of props) {
    if (prop_id === STAMINA) mine.uses = {};
    else mine.uses[prop_id] = (mine.uses[prop_id] ?? 0) + prop_num;
  }
}

function ranking(player: Player, mine: Played, kind: number): Ranked[] {
  const all = RIVALS.map(({ uid, best }) => ({ uid, score: best[kind]! }));
  if (mine.best[kind]) all.push({ uid: player.user_id, score: mine.best[kind] });
  all.sort((a, b) => (byTime(kind) ? a.score - b.score : b.score - a.score));
  return all.map((one, at) => ({ ...one, rank: at + 1 }));
}

export const events: PlayerEvents = {
  using: (hall, player, props) => {
    if (props.some(({ prop_id }) => prop_id === STAMINA)) recover(hall, player);
  },
  used: note,
};

export const handlers: Handlers = {
  105020: ({ hall, player, fields: { prop_id } }) => {
    note(hall, player, [{ prop_id, prop_num: 1 }]);
    return {};
  },

  105021: ({ hall, player, fields: { prop_id, room_id } }) => {
    const limit = levelConfig.rows.find(({ levelId }) => levelId === room_id)?.upperlimit?.[prop_id];
    return { flag: limit === undefined || (played(hall, player).uses[prop_id] ?? 0) < limit ? 1 : 0 };
  },

  117089: ({ hall, player }) => {
    const add_energy_time = recover(hall, player);
    return { energy_num: countOf(player, STAMINA), add_energy_time };
  },

  117090: ({ hall, player, fields: { rank_type = 1, max_score = 0, play_time = 0 } }) => {
    const { best } = played(hall, player);
    const [now, before] = [byTime(rank_type) ? play_time : max_score, best[rank_type]];
    const isNew = now > 0 && (!before || (byTime(rank_type) ? now < before : now > before));
    if (isNew) best[rank_type] = now;
    return { is_new: isNew ? 2 : 1 };
  },

  117091: ({ hall, player, fields: { rank_type, rank_max } }) => {
    const all = ranking(player, played(hall, player), rank_type);
    const own = all.find(({ uid }) => uid === player.user_id);
    return { rank_list: all.slice(0, rank_max), user_rank_info: own ?? { rank: 0, uid: player.user_id, score: 0 } };
  },

  155021: ({ hall, player, fields: { game_id } }) => {
    if (game_id === GAME_ID.mjxxl) return floorOf(hall, player);
    const { floor } = played(hall, player);
    const all = [...RIVALS.map(({ uid, layers }) => ({ uid, layers })), { uid: player.user_id, layers: floor }];
    return {
      current_layers: floor,
      rank: all.sort((a, b) => b.layers - a.layers),
      current_layers_users: RIVALS.filter(({ layers }) => layers === floor).map(({ uid }) => uid),
    };
  },

  // Said again it changes nothing, and brings nothing.
  155022: ({ hall, player, fields: { game_id, layer } }) => {
    if (game_id === GAME_ID.mjxxl) return passFloor(hall, player, layer);
    const mine = played(hall, player);
    if (layer > mine.floor || layer < 1) return refuse(MakeTenError.NOT_YOUR_FLOOR);
    if (layer === mine.floor) {
      const { rewardItem, rewardNum } = csclearanceConfig.rows[Math.min(layer, csclearanceConfig.rows.length) - 1]!;
      mine.floor++;
      give(hall, player, propsOf(rewardItem, rewardNum));
    }
    const passed = RIVALS.filter(({ layers }) => layers === layer).map(({ uid }) => uid);
    return { current_layers: mine.floor, transcend_user: passed, transcend_user_cnt: passed.length };
  },
};
