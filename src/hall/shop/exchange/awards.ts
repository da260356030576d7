import { D, rowsOf } from '../../../core/config/D.ts';
import type { ExchangeRecord } from '../../../core/wire/hall/exchange.ts';
import { COINS, DIAMONDS } from '../../../services/player/items.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    awardList: AwardRow;
  }
}

/** A prize and its price. */
export interface AwardRow {
  prize_id: number;
  /** Pages of the exchange count from 1; a summon (a prize draw) has its own page with a much higher number. */
  page_id: number;
  /** A value of `PrizeType`. */
  prize_type: number;
  prize_name: string;
  prize_icon: string;
  item_id: number;
  item_num: number;
  cost_item_id: number;
  cost_item_num: number;
  /** 4 (`UNLIMITED`) means that stock is unlimited. */
  global_limit_type?: number;
  /** How many each player can get in the period given by `personal_limit_type`; 0 means no limit. */
  personal_limit?: number;
  personal_limit_type?: number;
  /** Account level and VIP level needed to get the prize. */
  level_unlock?: number;
  members_unlock?: number;
}

/** The `window_flag` of an exchange after which the server sends the push message that shows the reward. */
export const SHOWN_BY_SERVER = 1;

/** GOODS and RARE are sent by post. */
export const PrizeType = { VIRTUAL: 1, GOODS: 2, RARE: 3 } as const;

export const isShipped = ({ prize_type }: AwardRow): boolean =>
  prize_type === PrizeType.GOODS || prize_type === PrizeType.RARE;

export const awardsOf = (page: number): AwardRow[] => rowsOf(D.awardList).filter(({ page_id }) => page_id === page);

const PERIOD_TEXTS = ['永久限兑', '今日可兑', '本周可兑', '本月可兑', '不限兑换次数'];
/** Value of `personal_limit_type` and `global_limit_type` that means no limit. */
export const UNLIMITED = 4;

/** Value of `remain_stock` for prizes that never run out. */
const UNLIMITED_STOCK = -1;

const isOnSale = ({ sale_status = 1 }: ExchangeRecord) => sale_status === 1;

/** Text for the remaining stock, as shown in the prize's cell. */
export function remainingStockText(record: ExchangeRecord): string {
  if (!isOnSale(record)) return '未上架';
  const { remain_stock: remaining } = record;
  if (remaining === 0) return '剩余份数:补货中';
  return `剩余份数:${remaining > 0 ? remaining : '充足'}`;
}

const coloredLine = (label: string, count: string | number, suffix: string) =>
  `<color=#5073F3>${label}</color><color=#E0463F>${count}</color><color=#5073F3>${suffix}</color>`;

/** Rich-text lines for the stock, how many the player has exchanged, and how many more they may exchange. */
export function limitLines(
  row: AwardRow,
  record: ExchangeRecord,
): [stock: string, exchanged: string, personal: string] {
  const { remain_stock: stock, current_ex_count: exchangedCount } = record;
  const hasUnlimitedStock = row.global_limit_type === UNLIMITED || stock < 0;
  const stockLine = hasUnlimitedStock ? coloredLine('库存充足', '', '') : coloredLine('剩：', stock, '份');

  const exchangedLine = coloredLine('已兑：', exchangedCount, '份');

  // The limit applies to a period such as a week, or forever.
  const { personal_limit: limit = 0, personal_limit_type: limitType = 0 } = row;
  const isLimited = limit > 0;
  const remaining = Math.max(0, limit - exchangedCount);
  const period = PERIOD_TEXTS[limitType] ?? '';
  const personalLine = isLimited ? coloredLine(`${period}：`, remaining, `/${limit}份`) : coloredLine(period, '', '');

  return [stockLine, exchangedLine, personalLine];
}

/** Text naming the level that the player still lacks; empty if their levels are high enough. */
export function lockReason(
  { level_unlock: neededLevel = 0, members_unlock: neededVipLevel = 0 }: AwardRow,
  player: { account_level: number; vip_level: number },
): string {
  if (player.account_level < neededLevel) return `${neededLevel}级解锁`;
  return player.vip_level < neededVipLevel ? `会员${vipNumber(neededVipLevel)}级解锁` : '';
}

const SHORTAGE_TEXTS: Record<number, string | undefined> = { [DIAMONDS]: '钻石不足~', [COINS]: '金币不足~' };

/** Message if the prize isn't on sale, is out of stock or costs more than the player owns; otherwise empty. */
export function exchangeFault(
  { cost_item_id, cost_item_num }: AwardRow,
  record: ExchangeRecord,
  owned: number,
): string {
  if (!isOnSale(record)) return '商品未上架~';

  const { remain_stock: stock } = record;
  const isSoldOut = stock <= 0 && stock !== UNLIMITED_STOCK;
  if (isSoldOut) return '商品补货中~';

  const isTooExpensive = owned < cost_item_num;
  if (isTooExpensive) return SHORTAGE_TEXTS[cost_item_id] ?? '道具不足~';

  return '';
}
