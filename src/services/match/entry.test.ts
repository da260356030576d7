/*
 * Checks what a player is told about a tournament's fee and conditions for enrolling. Each case
 * builds a small tournament record and compares the resulting texts with the expected ones. The
 * player's balances and levels are set up again before each case, and the expected results depend
 * on them.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import type { EntryCost, MatchRecord } from '../../core/wire/matchTypes.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { feeOf, feeShortage, freeText, signUpFault } from './entry.ts';

const [DIAMONDS, COINS, TICKET, KEY] = [1, 2, 904, 911];
/**
 * In these cases, type 0 demands all the listed items, type 1 any one of them, and type 2 nothing.
 */
const fee = (type: number, ...cost: [number, number][]): EntryCost => ({
  type,
  cost: cost.map(([prop_id, num]) => ({ prop_id, num })),
});

function record(cost: EntryCost | null, options: { is_free?: number; free_num?: number; sign_up?: object } = {}) {
  const { is_free = 0, free_num = 0, sign_up = { type: '0' } } = options;
  // The fee and the conditions are stored as JSON text inside the record, so they have to be
  // serialized here.
  const entry = { join_deduct_id: JSON.stringify(cost), free_num, sign_up: JSON.stringify(sign_up) };
  return { ret: 1, is_free, match_entry_conf: entry } as unknown as MatchRecord;
}

beforeEach(() => {
  setSession({ myUid: 500001 });

  const item = (itemId: number, itemName: string, getInfo?: string) => ({ itemId, itemName, itemType: 1, getInfo });
  // `KEY` is left out on purpose, for the case with an unknown item. The ticket's source is the
  // text 'null', which must not appear as a source in the result.
  D.itemList = {
    [DIAMONDS]: item(DIAMONDS, '钻石'),
    [COINS]: item(COINS, '金币', '商城'),
    [TICKET]: item(TICKET, '福券', 'null'),
  };

  // With 500 coins, a fee of 500 can be paid but one of 1000 can't. Likewise, the 3 tickets set
  // below cover a fee of 3 but not of 9.
  const me = { gold_bean: 500, holy_bean: 20, vip_level: 2, account_level: 5 };
  Object.assign(hub, {
    userManager: { getLocalUserData: () => me },
    userBagManager: { getValidItemCountById: (id: number) => (id === TICKET ? 3 : 0) },
  });
});

const feeLine = (what: string) => `<color=#3e5692>报名费用:</c><color=#FF0000>${what}</c>`;
/**
 * Currencies are shown with their amount, whereas other items such as the ticket are only named.
 */
const COIN_LINE = `${feeLine('1000金币')}\n<color=#3e5692>获取途径:商城</c>`;

test.each<[string, MatchRecord, free: string, fee: number | undefined, lack: string | null]>([
  ['shows no fee for a tournament that is always free', record(fee(2)), '免费', undefined, null],
  [
    'shows no fee for a tournament that is free for this player',
    record(fee(0, [COINS, 1000]), { is_free: 1 }),
    '免费',
    undefined,
    null,
  ],
  [
    'shows how many free entries the player has left',
    record(fee(0, [COINS, 1000]), { free_num: 3 }),
    '免费x3',
    undefined,
    null,
  ],
  ['shows the first item of a fee that the player can pay', record(fee(0, [COINS, 500], [TICKET, 3])), '', COINS, null],
  [
    'names the missing item of a fee that consists of two items',
    record(fee(0, [DIAMONDS, 1], [COINS, 1000])),
    '',
    DIAMONDS,
    COIN_LINE,
  ],
  [
    'shows the second of two alternative items as the fee if the player only has that one',
    record(fee(1, [COINS, 1000], [TICKET, 1])),
    '',
    TICKET,
    null,
  ],
  [
    'names both alternative items of a fee if the player has neither',
    record(fee(1, [COINS, 1000], [TICKET, 9])),
    '',
    COINS,
    `${COIN_LINE}\n${feeLine('福券')}`,
  ],
  [
    'shows the ID of an unknown item in a fee',
    record(fee(0, [KEY, 1])),
    '',
    undefined,
    '<color=#3e5692>报名费用:911</c>',
  ],
])('%s', (_, match, free, item, lack) => {
  // Without a fee to show, the second value is undefined rather than null, which is why the table
  // uses both.
  expect([freeText(match), feeOf(match)?.prop_id, feeShortage(match)?.text ?? null]).toEqual([free, item, lack]);
});

// VIP levels are shown one higher than they are stored, so 3 to 9 reads 4-10, while account levels
// stay as they are. Both ends of a range are included: account level 5 fits 1 to 5.
test.each([
  [{ type: '0', vip: [5, 9] }, ''],
  [{ type: '1,2', vip: [2, 9], exp: [1, 5] }, ''],
  [{ type: '1,2', vip: [3, 9], exp: [6, 9] }, '报名条件:vip等级4-10\n报名条件:账户等级6-9'],
  [{ type: '1,2', vip: [3, 9], exp: [6, 9], sign_varied: '1' }, '报名条件:vip等级4-10'],
])('for a tournament with the conditions %o, names only conditions that the player doesn’t meet', (sign_up, fault) => {
  expect(signUpFault(record(fee(2), { sign_up }))).toBe(fault);
});
