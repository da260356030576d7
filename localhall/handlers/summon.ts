import { ItemType } from '../../src/core/constants/items.ts';
import type { SummonState } from '../../src/core/wire/hall/bag.ts';
import { midnight, today } from '../days.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { randomBelow, randomItem } from '../random.ts';
import { DressCall } from '../tables/DressCall.ts';
import { itemList } from '../tables/itemList.ts';
import { SummonError } from '../tables/summonErrors.ts';
import { addAndShowItems, addItems, dressGrantedBy, ownsDress, type Prop, takeItems } from './bagItems.ts';

interface Summons {
  /** The day for which the free pulls are counted. */
  day: number;
  free: number;
  pulls: number;
  hadTen: boolean;
  hasBest: boolean;
}

type Call = (typeof DressCall.rows)[number];

const FREE_PULLS = 1;
/** The window that shows the drawn prizes one by one. */
const PRIZE_WINDOW = 80;
/**
 * Every `PULLS_PER_BONUS` pulls give additional fragments. The player wins the best prize with pull number
 * `GUARANTEED_PULL` at the latest.
 */
const PULLS_PER_BONUS = 10;
const GUARANTEED_PULL = 50;
const BONUS_FRAGMENTS = 10;

/** Chances in percent. The remaining pulls give a skin. */
const PRIZE_POOL: readonly [weight: number, prop: Prop][] = [
  [35, { prop_id: 10042, prop_num: 5 }],
  [15, { prop_id: 10042, prop_num: 10 }],
  [15, { prop_id: COINS, prop_num: 3000 }],
  [10, { prop_id: DOUBLE_CARD, prop_num: 1 }],
  [10, { prop_id: 10011, prop_num: 1 }],
  [5, { prop_id: MEGAPHONE, prop_num: 1 }],
];

function summonsOf(player: Player, call: Call): Summons {
  const stored = playerData<Record<number, Summons>>(player, 'summons', () => ({}));
  stored[call.Callid] ??= { day: today(), free: 0, pulls: 0, hadTen: false, hasBest: false };
  const summons = stored[call.Callid]!;
  if (summons.day !== today()) Object.assign(summons, { day: today(), free: 0 });
  return summons;
}

function stateOf(player: Player, call: Call): SummonState {
  const { free, pulls, hadTen, hasBest } = summonsOf(player, call);
  return {
    free_call_num_max: FREE_PULLS,
    free_call_num: free,
    ...(free >= FREE_PULLS && { left_time: midnight() - seconds() }),
    first: Number(hadTen),
    all_num: pulls,
    need_call_num: PULLS_PER_BONUS - (pulls % PULLS_PER_BONUS),
    prop: [{ prop_id: call.reward_itemid, prop_num: BONUS_FRAGMENTS }],
    add_call_time: Math.min(pulls, GUARANTEED_PULL),
    add_call: Number(hasBest),
    max_num: GUARANTEED_PULL,
  };
}

const itemOf = (drawDress: number) =>
  itemList.rows.find((row) => row.itemType === ItemType.DRESS && row.effectParameter === drawDress)!;

function drawPrize(): Prop | null {
  let roll = randomBelow(100);
  for (const [weight, prop] of PRIZE_POOL) {
    if (roll < weight) return prop;
    roll -= weight;
  }
  return null;
}

function prizesFor(player: Player, call: Call, count: number): Prop[] {
  const summons = summonsOf(player, call);
  const [best = 0, ...others] = call.preview_reward;
  const props: Prop[] = [];
  // Draws a skin, preferably one that the player doesn't own, and none twice in the same draw.
  const drawDress = (): Prop => {
    const remaining = others
      .map((id) => itemOf(id))
      .filter(({ itemId }) => !props.some(({ prop_id }) => prop_id === itemId));
    const missing = remaining.filter(({ effectParameter = 0 }) => !ownsDress(player, effectParameter));
    // In a draw of ten, all skins may already have been drawn. Then they can repeat.
    const pool = [missing, remaining].find(({ length }) => length) ?? others.map((id) => itemOf(id));
    return { prop_id: randomItem(pool).itemId, prop_num: 1 };
  };
  for (let pull = 1; pull <= count; pull++) {
    summons.pulls++;
    const isBest = !summons.hasBest && (summons.pulls >= GUARANTEED_PULL || !randomBelow(200));
    if (isBest) summons.hasBest = true;
    props.push(isBest ? { prop_id: itemOf(best).itemId, prop_num: 1 } : (drawPrize() ?? drawDress()));
  }
  const hasDress = props.some(({ prop_id }) => dressGrantedBy(prop_id));
  if (count === 10 && !summons.hadTen && !hasDress) props.splice(randomBelow(count), 1, drawDress());
  if (count === 10) summons.hadTen = true;
  return props;
}

const callOf = (id: number) => DressCall.rows.find(({ Callid }) => Callid === id);

export const handlers: Handlers = {
  getSummon: ({ player, fields }) => {
    const call = callOf(fields.dress_id);
    return call ? stateOf(player, call) : refuse(SummonError.OVER);
  },

  drawFromSummon: ({ hall, player, fields: { num, dress_id } }) => {
    const call = callOf(dress_id);
    const now = seconds();
    if (!call || now < call.starttime || now > call.endtime) return refuse(SummonError.OVER);
    if (num !== 1 && num !== 10) return refuse(SummonError.NO_TOKENS);
    const summons = summonsOf(player, call);
    const isFree = num === 1 && summons.free < FREE_PULLS;
    const cost = { prop_id: call.cost_item, prop_num: num === 1 ? call.cost_num_1 : call.cost_num_10 };
    if (isFree) summons.free++;
    else if (!takeItems(hall, player, [cost])) return refuse(SummonError.NO_TOKENS);
    const bonusCount =
      Math.floor((summons.pulls + num) / PULLS_PER_BONUS) - Math.floor(summons.pulls / PULLS_PER_BONUS);
    addAndShowItems(hall, player, prizesFor(player, call, num), PRIZE_WINDOW);
    const addup_prop = bonusCount ? [{ prop_id: call.reward_itemid, prop_num: BONUS_FRAGMENTS * bonusCount }] : [];
    addItems(hall, player, addup_prop);
    return { ...stateOf(player, call), addup_prop };
  },
};
