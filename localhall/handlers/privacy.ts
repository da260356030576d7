import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { ChangeReason } from '../changeReasons.ts';
import type { Handlers } from '../handler.ts';
import { DIAMONDS } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { multiplyProps } from '../rewards.ts';
import type { GivenItem } from './bagItems.ts';
import { currencyOf } from './coinDesks.ts';
import { FEN_PER_YUAN } from './shop.ts';

/**
 * A record of something that the player has done, such as a purchase, with its time in seconds. Its other fields depend
 * on the kind of record.
 */
type Row = [time: number, ...fields: unknown[]];

/** Kinds of records that players can see about themselves. */
const [LOGINS, ITEMS, PAYMENTS, DIAMOND_CHANGES] = [1, 2, 3, 5];
/** The names of a record's fields, by the kind of record. */
const RECORD_COLUMNS: Record<number, string[] | undefined> = {
  [LOGINS]: ['loginTime', 'logoutTime', 'onlineTime'],
  [ITEMS]: ['useTime', 'eventType', 'propName', 'num'],
  [PAYMENTS]: ['payTime', 'reason', 'money'],
  [DIAMOND_CHANGES]: ['useTime', 'eventType', 'num'],
};

const MAX_ROWS = 500;

/** The player's records of one kind, the newest first. */
function recordsOf(player: Player, kind: number): Row[] {
  const records = playerData<Record<number, Row[]>>(player, 'records', () => ({}));
  records[kind] ??= [];
  return records[kind];
}

function addRow(player: Player, kind: number, ...fields: unknown[]): void {
  const records = recordsOf(player, kind);
  const [lastTime] = records[0] ?? [0];
  // Every row gets a time of its own, because the client requests further rows by the time of the last one that it has.
  const time = Math.max(seconds(), lastTime + 1);
  records.unshift([time, ...fields]);
  records.splice(MAX_ROWS);
}

function recordItems(player: Player, reason: ChangeReason, items: readonly GivenItem[]): void {
  for (const item of items) {
    const { prop_id, prop_num } = item.replacement ?? item;
    if (!prop_num) continue;
    addRow(player, ITEMS, reason, prop_id, prop_num);
    if (prop_id === DIAMONDS) addRow(player, DIAMOND_CHANGES, reason, prop_num);
  }
}

/**
 * When the connected players signed in. This isn't saved, because after a crash it is unknown when they were
 * disconnected.
 */
const loginTimes = new WeakMap<Player, number>();

/** The record of the time since the player signed in; an empty list if they aren't connected. */
function currentVisit(player: Player): Row[] {
  const begin = loginTimes.get(player);
  return begin === undefined ? [] : [[begin, seconds(), seconds() - begin]];
}

/** Stores the record of the current visit, if there is one. */
function endVisit(player: Player): void {
  const records = recordsOf(player, LOGINS);
  records.unshift(...currentVisit(player));
  records.splice(MAX_ROWS);
  loginTimes.delete(player);
}

export const events: PlayerEvents = {
  entered: (_, player) => {
    endVisit(player);
    loginTimes.set(player, seconds());
  },
  left: (_, player) => endVisit(player),
  played: (_, player, { room }, score) => {
    if (room) recordItems(player, ChangeReason.PLAYED, [{ prop_id: currencyOf(room), prop_num: score }]);
  },
  sold: (_, player, goods, count) => {
    const { currency, goods_id, goods_price } = goods;
    const price = goods_price * count;
    if (currency === ShopCurrency.money) addRow(player, PAYMENTS, goods_id, price / FEN_PER_YUAN);
    const isPaidWithItems = currency < ShopCurrency.activity;
    if (isPaidWithItems) recordItems(player, ChangeReason.BOUGHT, [{ prop_id: currency, prop_num: -price }]);
  },
  used: (_, player, props) => recordItems(player, ChangeReason.USED, multiplyProps([...props], -1)),
  received: (_, player, reason, props) => recordItems(player, reason, props),
};

export const handlers: Handlers = {
  getPrivacyRecords: ({ player, fields: { type, begin_time, end_time, count } }) => {
    const kind = RECORD_COLUMNS[type] ? type : LOGINS;
    const rows = [...(kind === LOGINS ? currentVisit(player) : []), ...recordsOf(player, kind)];
    const values = rows.filter(([time]) => time >= begin_time && time < end_time).slice(0, Math.max(0, count));
    return { keys: RECORD_COLUMNS[kind], values };
  },
};
