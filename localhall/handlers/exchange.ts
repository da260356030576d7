import { sum } from '../../src/core/tools/sum.ts';
import { addressFields, type DefaultAddr, type ExchangeRecord } from '../../src/core/wire/hall/exchange.ts';
import { isShipped, lockReason, UNLIMITED } from '../../src/hall/shop/exchange/awards.ts';
import { checkFields } from '../checkFields.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, type Handlers, refuse } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { type Award, awardList } from '../tables/awardList.ts';
import { ExchangeError } from '../tables/exchangeErrors.ts';
import { countOf, dressGrantedBy, giveItems, ownsDress, takeItems } from './bagItems.ts';
import { currentPeriod } from './shop.ts';
import { vipLevelOf } from './userVip.ts';

declare module '../../src/hall/shop/exchange/awards.ts' {
  interface AwardRow {
    /** How many of the prize there are. If this is missing, there is no limit. */
    stock?: number;
  }
}

interface PastExchange {
  prize_id: number;
  create_time: number;
  num: number;
  /** 1 if the player has received the exchanged prize, 0 if it still has to be sent. */
  state: number;
}

interface Exchanges {
  /**
   * For each prize that the player has taken: the latest period, such as a month, in which they took it, and how many
   * they took in that period.
   */
  counts: Record<number, { period: number; count: number } | undefined>;
  /** Past exchanges, the newest first. */
  past: PastExchange[];
  address?: DefaultAddr;
}

const UNLIMITED_STOCK = -1;

export const exchangesOf = (player: Player) =>
  playerData<Exchanges>(player, 'exchanges', () => ({ counts: {}, past: [] }));

const periodOf = ({ personal_limit_type = 0 }: Award) => currentPeriod(personal_limit_type % UNLIMITED);

function countInPeriod(player: Player, award: Award): number {
  const saved = exchangesOf(player).counts[award.prize_id];
  return saved?.period === periodOf(award) ? saved.count : 0;
}

/**
 * How many pieces of a prize players can still exchange; `UNLIMITED_STOCK` if there is no limit. What they have taken is
 * counted from their saved lists, so that a restart of the server doesn't fill up the stock.
 */
function stockOf(hall: HallServer, { prize_id, stock }: Award): number {
  if (stock === undefined) return UNLIMITED_STOCK;
  const allExchanges = hall.players.ids.flatMap((uid) => exchangesOf(hall.players.find(uid)!).past);
  const exchangesOfPrize = allExchanges.filter((exchange) => exchange.prize_id === prize_id);
  return Math.max(0, Number(stock) - sum(exchangesOfPrize.map(({ num }) => num)));
}

function isOwned(player: Player, { item_id }: Award): boolean {
  const dress = dressGrantedBy(item_id);
  return !!dress && ownsDress(player, dress);
}

/**
 * Returns the error id if the player may not exchange this many of a prize, and 0 if they may. Doesn't check whether
 * they can pay the price.
 */
function findError(hall: HallServer, player: Player, award: Award, count: number): number {
  const levels = { account_level: player.user.account_level ?? 1, vip_level: vipLevelOf(player) };
  if (lockReason(award, levels)) return ExchangeError.LOCKED;

  const isSecondSkin = !!dressGrantedBy(award.item_id) && count > 1;
  if (isOwned(player, award) || isSecondSkin) return ExchangeError.OWNED;

  const stock = stockOf(hall, award);
  if (stock !== UNLIMITED_STOCK && stock < count) return ExchangeError.OUT_OF_STOCK;

  const { personal_limit = 0 } = award;
  const isAboveLimit = personal_limit > 0 && countInPeriod(player, award) + count > personal_limit;

  return isAboveLimit ? ExchangeError.AT_LIMIT : 0;
}

function recordOf(hall: HallServer, player: Player, award: Award): ExchangeRecord {
  return {
    prize_id: award.prize_id,
    sale_status: 1,
    remain_stock: stockOf(hall, award),
    current_ex_count: countInPeriod(player, award),
    can_ex: Number(!findError(hall, player, award, 1)),
    possess: Number(isOwned(player, award)),
  };
}

/** Returns the address to which a prize is sent; undefined if it is incomplete. */
function readAddress(received: unknown): DefaultAddr | undefined {
  try {
    return checkFields(addressFields, received) as DefaultAddr;
  } catch {
    return undefined;
  }
}

/** Counts an exchange towards the player's limit and the stock, and adds it to the player's list. */
function recordExchange(player: Player, award: Award, count: number): void {
  const { prize_id } = award;
  const { counts, past } = exchangesOf(player);
  counts[prize_id] = { period: periodOf(award), count: countInPeriod(player, award) + count };
  past.unshift({ prize_id, create_time: seconds(), num: count, state: Number(!isShipped(award)) });
}

/** Takes the price from the player and gives them the prize. Prizes that are shipped are only recorded. */
function exchange(
  hall: HallServer,
  player: Player,
  award: Award,
  { count, isShown }: { count: number; isShown: boolean },
): Answer<'exchangePrize'> {
  const { item_id, item_num, cost_item_id, cost_item_num } = award;
  const errorId = findError(hall, player, award, count);
  if (errorId) return refuse(errorId);

  const cost = cost_item_num * count;
  if (countOf(player, cost_item_id) < cost) return refuse(ExchangeError.TOO_EXPENSIVE);

  takeItems(hall, player, [{ prop_id: cost_item_id, prop_num: cost }]);
  recordExchange(player, award, count);
  if (isShipped(award)) return { reward: [] };

  const props = [{ prop_id: item_id, prop_num: item_num * count }];
  giveItems(hall, player, props, { isShown });

  return { reward: props };
}

export const handlers: Handlers = {
  getPrizes: ({ hall, player }) => ({
    award_list: awardList.rows.map((award) => recordOf(hall, player, award)),
    default_addr: exchangesOf(player).address,
  }),

  exchangePrize: ({ hall, player, fields }) => {
    const { prize_id, fromType, address, window_flag, multiple = 1 } = fields;
    const award = awardList.rows.find((row) => (fromType ? row.item_id : row.prize_id) === prize_id);
    if (!award || multiple < 1) return refuse(ExchangeError.NO_SUCH_PRIZE);

    const validAddress = readAddress(address);
    if (isShipped(award) && !validAddress) return refuse(ExchangeError.NO_ADDRESS);

    const answer = exchange(hall, player, award, { count: multiple, isShown: window_flag === 1 });
    const isExchanged = !!answer && 'reward' in answer;
    if (isExchanged && isShipped(award)) exchangesOf(player).address = validAddress;

    return answer;
  },

  saveAddress: ({ player, fields }) => {
    exchangesOf(player).address = fields.address;
    return {};
  },
};
