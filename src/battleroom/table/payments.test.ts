/*
 * Checks how settlements from the battle rooms become balances, payment lines and announcements at
 * the table. Tests that settle a hand put the reasons into `model.flow`, then pass coins to
 * `applySettlements`, which changes the shared model and returns one message. `addedLines` runs
 * the lists in that message through the table's own code, so both sides have to agree on the text
 * format. Restored payments and the amounts shown for bonus cards are checked separately.
 */
import { beforeEach, expect, test } from 'vitest';
import { paymentLines as flowOf } from '../../table/flow/flow.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { contentOf } from '../net/schema.ts';
import { applySettlements, type BattleScores, type Pay, paymentHistory } from './payments.ts';
import { scoreLinesFor } from './scoreLines.ts';
import { screenFillingFan } from './screenFillingFan.ts';
import { toTableMessages } from './toTableMessages.ts';

const model = new BattleModel();
// Settlements change the balances in the one model that the tests share, so joining again puts
// them back to 1000. Chairs 1 to 4 get the ids 11 to 14, which `coins` relies on.
beforeEach(() => {
  const pinfos = [1, 2, 3, 4].map((chair) => ({ chair, dbinfo: { id: 10 + chair, gold: 1000 } }));
  model.join(contentOf('S2c_All_join', { pinfos }).pinfos);
});

/**
 * Takes sums in seat order. A seat with 0 gets no entry at all: `coins(40, 0, -40)` lists only the
 * ids 11 and 13.
 */
const coins = (...sums: number[]) => ({
  currencys: sums.flatMap((gold_num, seat) => (gold_num ? { p_id: 11 + seat, gold_num } : [])) as unknown as Pay[],
});
/** The lines that a settlement adds to each player's list of payments, as text. */
const addedLines = ([[, payment]]: any) =>
  payment.players2.map((players: any[]) => {
    const text = players.map(({ name }) => name).join();
    const lines = flowOf(
      players.map(({ real_score }) => real_score),
      text,
    );
    return lines.map((own) => own.map(({ detail, beishu, score }) => `${detail} ${beishu} ${score}`).join('; '));
  });

test('when two players win on one discard, each is paid for their own hand, and all balances change accordingly', () => {
  model.flow = [
    { p_id: 12, ioType: 5, multiple: 16, cTypes: [5, 6] },
    { p_id: 14, ioType: 5, multiple: 1, cTypes: [] },
  ];

  // Two reasons for one settlement, so each seat looks up its reason by id. The loser's 170 has to
  // be divided into the 10 and 160 that the winners receive.
  expect(addedLines(applySettlements(model, [coins(-170, 160, 0, 10)]))).toEqual([
    ['被胡 1 -10; 被胡(清一色 对对胡) 16 -160', '胡(清一色 对对胡) 16 160', '', '胡 1 10'],
  ]);
  expect(model.players.map(({ gold }) => gold)).toEqual([830, 1160, 1000, 1010]);
});

test('in the crazy hours (when several players draw at once), every win has its own line in the list of payments, although all coins are paid at once', () => {
  model.flow = [
    { p_id: 11, ioType: 4, multiple: 2, cTypes: [] },
    { p_id: 11, ioType: 5, multiple: 4, cTypes: [7] },
  ];

  // Player 11 wins twice, so a lookup by id would find the factor 2 both times. With as many
  // settlements as reasons, the reason is picked by position instead.
  const messages = applySettlements(model, [coins(60, -20, -20, -20), coins(40, 0, -40)]);
  expect(addedLines(messages).map(([own]: string[]) => own)).toEqual(['自摸 2 60', '胡(七对) 4 40']);
  expect((messages as any)[0][1].players.map(({ real_score }: any) => real_score)).toEqual([100, -20, -60, -20]);
});

test('players who pay for a win aren’t announced as winners, even if the server lists them with it', () => {
  const won = { ioType: 5, multiple: 4, cTypes: [7] };
  const last = { ioType: 4, multiple: 2, cTypes: [5] };

  model.flow = [
    { p_id: 12, ...won },
    { p_id: 11, ...won },
    { p_id: 12, ...last },
    { p_id: 13, ...last },
  ];

  // Four reasons can't be matched to two settlements by position, so player 12's text names a win
  // although they pay. The expected lines must follow the sign of the amount.
  const messages = applySettlements(model, [coins(40, -40), coins(0, -20, 20)]);
  expect(addedLines(messages).map((lines: string[]) => lines.join(' | '))).toEqual([
    '胡(七对) 4 40 | 被胡(七对) 4 -40 |  | ',
    ' | 被自摸(清一色) 2 -20 | 自摸(清一色) 2 20 | ',
  ]);
  // Player 12 pays 40 and 20 and receives nothing, so both of their reasons are dropped. Players
  // 11 and 13 remain.
  expect((messages as any)[0][1].wins.map(({ site }: any) => site)).toEqual([0, 2]);
});

test('in the crazy hours (when several players draw at once), the name of a great hand fills the screen, but not if others have won on the same discard', () => {
  model.flow = [
    { p_id: 12, ioType: 5, multiple: 64, cTypes: [31] },
    { p_id: 13, ioType: 5, multiple: 2, cTypes: [39] },
  ];

  const nameAfter = (...settlements: ReturnType<typeof coins>[]) => {
    const [[, scores]] = applySettlements(model, settlements) as [[number, BattleScores]];
    return screenFillingFan(scores)?.name;
  };
  // Both calls have the same winners and totals (-660, 640 and 20). What tells separate wins from
  // a shared discard is the division into settlements, so `scores` has to preserve it.
  expect(nameAfter(coins(-640, 640), coins(-20, 0, 20))).toBe('一色双龙会');
  expect(nameAfter(coins(-660, 640, 20))).toBeUndefined();
});

test('ignores a settlement that contains a reason, because it repeats an earlier one, except in the crazy hours (when several players draw at once)', () => {
  const settlement = contentOf('S2c_WlResult', { currencys: [{ p_id: 11, gold_num: 50, ioType: 5 }] });
  toTableMessages(model, 'S2c_WlResult', settlement);
  toTableMessages(model, 'S2c_crazy_wlResult', { currencys_list: [settlement] });
  expect(model.players[0]!.gold).toBe(1050);
});

test.each([
  ['after a reconnect, the list of payments includes those made before it', [30, 10], [-30, -10, 40, 0]],
  [
    'after a reconnect, a payment is split evenly between the payers if the server doesn’t send how much each has paid',
    [0, 0],
    [-20, -20, 40, 0],
  ],
])('%s', (_, sums, scores) => {
  const providers = sums.map((gold, at) => ({ id: 11 + at, gold }));
  const settled = { p_id: 13, ioType: 8, multiple: 2, cTypes: [], gold: 40, providers };
  // Where both sums are 0, the 40 coins are split into 20 each. The text has one entry per seat,
  // empty except for the winner's, the third.
  expect(paymentHistory(model, [settled])[1]).toEqual({ payments: [{ scores, text: ',,刮风;2;1,' }] });
});

test.each<[string, Partial<Pay>[], string[]]>([
  ['a plain win is shown as a single amount', [{ gold_num: 100 }], ['100']],
  [
    'a win increased by bonus cards is shown as the plain amount, followed by the increase',
    [{ gold_num: 500, extra_gold_double: 100, criticalhit_gold: 300, criticalhit_goodsid: 100134 }],
    ['100', '400 100134 100401 100408'],
  ],
  [
    'a loss reduced by a bonus card is shown as the full amount, followed by what the card has saved',
    [{ gold_num: -70, blessing_hit_gold: 30 }],
    ['-100', '30 100305'],
  ],
  [
    'a loss that a winner’s card has raised is shown as a single amount, without the player’s own cards',
    [{ gold_num: -160, extra_gold_double: -80 }],
    ['-160'],
  ],
  [
    'a loss that insurance has covered is shown as its full amount, then the refund',
    [{ gold_num: 0, playouts_gold: 80, playouts_goodsid: 100131 }],
    ['-80', '80 100131'],
  ],
  [
    'several settlements at once are shown as their total',
    [{ gold_num: 100 }, { gold_num: -30, blessing_hit_gold: 30 }],
    ['70 100305'],
  ],
  ['a settlement without any coins isn’t shown', [{ gold_num: 0 }], []],
])('%s', (_, pays, expected) => {
  const none = { blessing_hit_gold: 0, criticalhit_gold: 0, extra_gold_double: 0, playouts_gold: 0 };
  const lines = scoreLinesFor(
    pays.map((own) => ({ ...none, ...own }) as Pay),
    { redouble: 2, upperlimit: 3 },
  );
  // Each expected text is a sum, then its items. In the second row, 500 - 100 - 300 leaves the
  // plain 100, and the increases make up the other 400.
  expect(lines.map(({ sum, items }) => [sum, ...items].join(' '))).toEqual(expected);
});
