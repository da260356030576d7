import { ItemType } from '../../src/core/constants/items.ts';
import { sum } from '../../src/core/tools/sum.ts';
import type { SummonState } from '../../src/core/wire/hall/bag.ts';
import { ChangeReason } from '../changeReasons.ts';
import { midnight, today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { withItemRecords } from '../itemRecords.ts';
import { COINS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { randomBelow, randomItem } from '../random.ts';
import { sendDots } from '../redDots.ts';
import { DressCall } from '../tables/DressCall.ts';
import { itemList } from '../tables/itemList.ts';
import { HALL_MODULE } from '../tables/redPoint.ts';
import { SummonError } from '../tables/summonErrors.ts';
import { addAndShowItems, addItems, dressGrantedBy, ownsDress, type Prop, takeItems } from './bagItems.ts';

/** The player's pulls (drawn prizes) in one summon, which is a period with skins of its own. */
interface Summons {
  /** The number of the day to which `free` belongs. */
  day: number;
  /** How many of that day's free pulls the player has used. */
  free: number;
  /** The number of all pulls in this summon so far. */
  pulls: number;
  /** Whether the player has drawn ten prizes at once in this summon. The first time, a skin is guaranteed. */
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
/** On average, one in this many pulls wins the best prize, even before it is guaranteed. */
const PULLS_PER_BEST = 200;
const BONUS_FRAGMENTS = 10;

/** Prizes other than skins, with their chances in percent. The remaining pulls give a skin. */
const PRIZE_POOL: readonly { chance: number; prize: Prop }[] = [
  { chance: 35, prize: { prop_id: 10042, prop_num: 5 } },
  { chance: 15, prize: { prop_id: 10042, prop_num: 10 } },
  { chance: 15, prize: { prop_id: COINS, prop_num: 3000 } },
  { chance: 10, prize: { prop_id: DOUBLE_CARD, prop_num: 1 } },
  { chance: 10, prize: { prop_id: 10011, prop_num: 1 } },
  { chance: 5, prize: { prop_id: MEGAPHONE, prop_num: 1 } },
];

function summonsOf(player: Player, call: Call): Summons {
  const stored = playerData<Record<number, Summons>>(player, 'summons', () => ({}));
  stored[call.Callid] ??= { day: today(), free: 0, pulls: 0, hadTen: false, hasBest: false };
  const summons = stored[call.Callid]!;
  if (summons.day !== today()) Object.assign(summons, { day: today(), free: 0 });
  return summons;
}

function isRunning({ starttime, endtime }: Call): boolean {
  const now = seconds();
  return starttime <= now && now <= endtime;
}

/** Updates the red dot on the hall's button for summons, which is shown while the player has free pulls left today. */
export function sendSummonDot(hall: HallServer, player: Player): void {
  const freePulls = DressCall.rows.filter(isRunning).map((call) => FREE_PULLS - summonsOf(player, call).free);
  sendDots(hall, player, HALL_MODULE, { summon: sum(freePulls) });
}

/** Whether the player has the best skin. They may also have exchanged fragments for it. */
const hasBestSkin = (player: Player, call: Call) =>
  summonsOf(player, call).hasBest || ownsDress(player, call.preview_reward[0]!);

function stateOf(player: Player, call: Call): SummonState {
  const { free, pulls, hadTen } = summonsOf(player, call);
  return {
    free_call_num_max: FREE_PULLS,
    free_call_num: free,
    ...(free >= FREE_PULLS && { left_time: midnight() - seconds() }),
    first: Number(hadTen),
    all_num: pulls,
    need_call_num: PULLS_PER_BONUS - (pulls % PULLS_PER_BONUS),
    prop: [{ prop_id: call.reward_itemid, prop_num: BONUS_FRAGMENTS }],
    add_call_time: Math.min(pulls, GUARANTEED_PULL),
    add_call: Number(hasBestSkin(player, call)),
    max_num: GUARANTEED_PULL,
  };
}

// ---- drawing prizes

/** The item that grants a skin. */
const itemOfDress = (dress: number) =>
  itemList.rows.find((row) => row.itemType === ItemType.DRESS && row.effectParameter === dress)!;

/** Draws prizes and counts the pulls. The first draw of ten contains at least one skin. */
function drawPrizes(player: Player, call: Call, count: number): Prop[] {
  const summons = summonsOf(player, call);
  const [bestDress = 0, ...otherDresses] = call.preview_reward;

  const prizes: Prop[] = [];
  while (prizes.length < count) {
    summons.pulls++;
    if (drawBest(player, call)) prizes.push({ prop_id: itemOfDress(bestDress).itemId, prop_num: 1 });
    else prizes.push(drawCommonPrize() ?? drawDress(player, otherDresses, prizes));
  }

  const isFirstTen = count === 10 && !summons.hadTen;
  if (isFirstTen) {
    summons.hadTen = true;
    const hasDress = prizes.some(({ prop_id }) => dressGrantedBy(prop_id));
    // A skin replaces a random prize.
    if (!hasDress) prizes.splice(randomBelow(count), 1, drawDress(player, otherDresses, prizes));
  }

  return prizes;
}

/** Returns whether this pull wins the best skin. Players who already have it only win other prizes. */
function drawBest(player: Player, call: Call): boolean {
  if (hasBestSkin(player, call)) return false;

  const summons = summonsOf(player, call);
  const isGuaranteed = summons.pulls >= GUARANTEED_PULL;
  summons.hasBest = isGuaranteed || randomBelow(PULLS_PER_BEST) === 0;
  return summons.hasBest;
}

/** Draws a prize that isn't a skin. Returns null if the player wins a skin instead. */
function drawCommonPrize(): Prop | null {
  let roll = randomBelow(100);
  for (const { chance, prize } of PRIZE_POOL) {
    if (roll < chance) return prize;
    roll -= chance;
  }
  return null;
}

/** Draws a skin, preferably one that the player neither owns nor has won in the same draw. */
function drawDress(player: Player, dresses: readonly number[], drawnPrizes: readonly Prop[]): Prop {
  const items = dresses.map(itemOfDress);
  const remaining = items.filter(({ itemId }) => !drawnPrizes.some(({ prop_id }) => prop_id === itemId));
  const missing = remaining.filter(({ effectParameter = 0 }) => !ownsDress(player, effectParameter));
  // In a draw of ten, all skins may already have been drawn. Then they can repeat.
  const pool = [missing, remaining].find(({ length }) => length) ?? items;
  return { prop_id: randomItem(pool).itemId, prop_num: 1 };
}

// ---- requests

/** How many times a player has received additional fragments after this number of pulls. */
const bonusesFor = (pulls: number) => Math.floor(pulls / PULLS_PER_BONUS);
const callOf = (id: number) => DressCall.rows.find(({ Callid }) => Callid === id);

export const handlers = withItemRecords(ChangeReason.SUMMON, {
  getSummon: ({ player, fields }) => {
    const call = callOf(fields.dress_id);
    return call ? stateOf(player, call) : refuse(SummonError.OVER);
  },

  drawFromSummon: ({ hall, player, fields: { num: count, dress_id } }) => {
    const call = callOf(dress_id);
    if (!call || !isRunning(call)) return refuse(SummonError.OVER);
    if (count !== 1 && count !== 10) return refuse(SummonError.NO_TOKENS);

    const summons = summonsOf(player, call);
    const isFree = count === 1 && summons.free < FREE_PULLS;
    const cost = { prop_id: call.cost_item, prop_num: count === 1 ? call.cost_num_1 : call.cost_num_10 };
    if (isFree) summons.free++;
    else if (!takeItems(hall, player, [cost])) return refuse(SummonError.NO_TOKENS);

    const previousBonuses = bonusesFor(summons.pulls);
    addAndShowItems(hall, player, drawPrizes(player, call, count), PRIZE_WINDOW);
    sendSummonDot(hall, player);

    const newBonuses = bonusesFor(summons.pulls) - previousBonuses;
    const addup_prop = newBonuses ? [{ prop_id: call.reward_itemid, prop_num: BONUS_FRAGMENTS * newBonuses }] : [];
    addItems(hall, player, addup_prop);

    return { ...stateOf(player, call), addup_prop };
  },
});
