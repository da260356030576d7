/*
 * Checks how a payment's scores and text become lines for each seat, how those lines are added up
 * by reason, and which winning patterns are announced. The later tests call the `play` functions
 * of the steps directly, with small client objects that hold only what the step needs. Windows are
 * replaced through the shared `hub`, so what a test assigns there stays in place for the tests
 * after it unless it is put back.
 */
import { expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { paymentLines, sumByReason } from './flow.ts';
import { flowData } from './flowData.ts';
import { flowArrivalHandlers, flowSteps } from './flowSteps.ts';
import { messages } from './messages.ts';
import { AnnouncementLevel, kindsToAnnounce, WIN_KINDS, winKindIds } from './winKinds.ts';

// Each row has the scores by seat, the payment text and the expected lines by seat. In the row
// with the halved loss, the winners got 20 and 40 but the payer lost only 30, so the shares are
// -30 × 20 / 60 = -10 and the remaining -20, with the last winner listed first. In the row with
// decimals, the loss matches the gains, so -0.1 and -0.2 stay unrounded.
test.each<[string, number[], string, string[][]]>([
  [
    'a win on a discard is listed for the winner and for the player who discarded the tile',
    [-50, 50, 0, 0],
    ';0;1,接炮 七对;4;1,;0;1,;0;1',
    [['点炮 七对 4 -50 <1'], ['接炮 七对 4 50 <0'], [], []],
  ],
  [
    'a self-drawn win is listed for the winner and for each of the other players',
    [60, -20, -20, -20],
    '自摸;1;1,,,',
    [['自摸 1 60 <123'], ['被自摸 1 -20 <0'], ['被自摸 1 -20 <0'], ['被自摸 1 -20 <0']],
  ],
  [
    'a player who pays two winners has a line for each of them',
    [-80, 50, 30, 0],
    ';0;1,接炮;2;1,接炮;1;1,;0;1',
    [['点炮 1 -30 <2', '点炮 2 -50 <1'], ['接炮 2 50 <0'], ['接炮 1 30 <0'], []],
  ],
  [
    'amounts with decimals, which the second currency can have, aren’t rounded if a player pays two winners',
    [-0.3, 0.1, 0.2, 0],
    ',胡;1;1,胡;2;1,',
    [['被胡 2 -0.2 <2', '被胡 1 -0.1 <1'], ['胡 1 0.1 <0'], ['胡 2 0.2 <0'], []],
  ],
  [
    'a player whose card halves what they pay two winners sees the halved amounts',
    [-30, 20, 40, 0],
    ',胡;4;1,胡;8;1,',
    [['被胡 8 -20 <2', '被胡 4 -10 <1'], ['胡 4 20 <0'], ['胡 8 40 <0'], []],
  ],
  [
    'a penalty that a player pays to several other players is listed as one line',
    [-80, 50, 30, 0],
    ';0;3,查大叫;2;3,查大叫;1;3,;0;3',
    [['被查大叫 2 -80 <12'], ['查大叫 2 50 <0'], ['查大叫 1 30 <0'], []],
  ],
  [
    'if a payment’s text describes only the first seat, only that seat gets a list of payments',
    [10, -10, 0, 0],
    '刮风',
    [['刮风 0 10 <']],
  ],
])('%s', (_, scores, text, expected) => {
  // The seats after `<` are the other side of the payment: the payers for a winner, the winners
  // for a payer.
  const shown = paymentLines(scores, text).map((lines) =>
    lines.map(({ detail, beishu, score, from }) => `${detail} ${beishu} ${score} <${from.join('')}`),
  );
  expect(shown).toEqual(expected);
});

test('a player who pays two winners pays no more to the one who has doubled the hand', () => {
  // Seat 1 has doubled the hand, so its 100 counts as 50 paid. With the other 30, this matches the
  // loss of 80 exactly. If the full 100 counted, the loss would be split in proportion, as -62 and
  // -18.
  const lines = paymentLines([-80, 100, 30], ';0;1,接炮;2;1,接炮;1;1', [false, true, false]);
  expect(lines.map((seatLines) => seatLines.map(({ score }) => score))).toEqual([[-30, -50], [100], [30]]);
});

test('adds up wins, kongs and penalties separately, in the order in which they first occurred', () => {
  const paid: [number[], string][] = [
    [[100, -100], '刮风;2;0,'],
    [[300, -300], '自摸 七对;4;1,'],
    [[-50, 50], ',接炮;1;1'],
    [[75, -75], '自摸;1;1,'],
    [[-1600, 1600], ',查花猪;32;2'],
  ];

  // `sumByReason` expects the newest line first and reads from the end, so the payments, written
  // here from oldest to newest, are reversed.
  const lines = paid.flatMap(([scores, text]) => paymentLines(scores, text)[0]!).reverse();
  expect(sumByReason(lines).map(({ name, count, sum }) => `${name} ${count} ${sum}`)).toEqual([
    '杠 1 100',
    '胡 2 375',
    '点炮 1 -50',
    '查花猪 1 -1600',
  ]);
});

test.each([
  ['the patterns of a winning hand are announced', [21, 9], '清一色 对对胡'],
  ['a special way of winning is announced instead of the first pattern', [0, 17], '杠上开花'],
  ['no pattern is announced for a hand that is worth nothing by itself', [63], ''],
])('%s', (_, ids, expectedText) => {
  const names = kindsToAnnounce(ids, WIN_KINDS).map(({ name }) => name);
  expect(names.join(' ')).toBe(expectedText);
});

test('only the most valuable patterns are celebrated for the whole table', () => {
  const ids = winKindIds(['七对', '清一色', '豪华七对', '天胡', '自摸'], WIN_KINDS);
  const celebrated = kindsToAnnounce(ids, WIN_KINDS).filter(({ level }) => level === AnnouncementLevel.largeForAll);
  expect(celebrated.map(({ name }) => name)).toEqual(['豪华七对', '天胡']);
});

test('the client doesn’t confirm a win for which there are no effects to show', async () => {
  // A number to confirm is already there, so a missing request can only be due to the empty
  // effects.
  const client = { data: { data_318: 7 }, sendRequest: vi.fn() };
  await flowSteps[messages.WIN_EFFECTS]!.play!(client as never, { site: 0, texiao: [{ idxArr: [] }, { idxArr: [] }] });
  expect(client.sendRequest).not.toHaveBeenCalled();
});

test('confirms a win with the number that the server gave it, even if the number only arrives while the effects of the win are being shown', async () => {
  const main = hub.uiManager;
  const client = { data: new flowData(), sendRequest: vi.fn() };
  // The number arrives while the step is waiting for the effects. A step that read it before
  // waiting would send the initial 0.
  const showEffects = async () => void flowArrivalHandlers[messages.WIN_EFFECTS_INDEX]!(client as never, { idx: 8 });

  hub.uiManager = { getUiFrmPromise: async () => ({ show: () => {}, showEffects }) } as never;
  await flowSteps[messages.WIN_EFFECTS]!.play!(client as never, { site: 0, texiao: [{ idxArr: [12] }] });
  // Put back before the check, so that a failing check doesn't leave the replaced manager behind
  // for later tests.
  hub.uiManager = main;
  expect(client.sendRequest).toHaveBeenCalledWith(318, { idx: 8 });
});

test('at the end of a hand, a winner’s tiles are shown together with the tile that they won with', () => {
  const data = new flowData();
  const playerEntry = (txt: string, lpaiVal1_add: number) => ({ txt, lpaiVal1_add, lpaiflg1_add: 0 });
  flowSteps[messages.WINNING_HANDS]!.play!({ data } as never, {
    player_n: [playerEntry('', 0), playerEntry('平胡', 11)],
  });
  // Seat 0 has the tile value 0, which counts as no winning tile, so nothing is added to its hand.
  expect([0, 1].map((seat) => data.tilesOf(seat)!.drawn)).toEqual([[], [{ value: 11, flag: 0 }]]);
});

test.each([
  ['a tournament without a winner', 1, [], 1],
  ['a tournament with a winner', 1, [2], 0],
  ['a coin room without a winner', 0, [], 0],
])(
  'the end of a hand is announced as a draw only if nobody has won in a tournament: %s',
  (_, matchID, huSites, times) => {
    const show_sign = vi.fn();
    hub.AudioHelper = { Self: null } as never;
    hub.uiManager = { get_loaded_ui: () => ({ show_sign }) } as never;
    setSession({ matchID });

    const client = { data: Object.assign(new flowData(), { huSites }), paymentsShown: Promise.resolve() };
    // Nothing is awaited before the check, so the sign has to be shown synchronously. A call made
    // after waiting for a promise, even a resolved one, would come too late to be counted.
    flowSteps[messages.Opt_END]!.play!(client as never, { overtype: 1, currJu: 1, maxJu: 1 });
    expect(show_sign).toHaveBeenCalledTimes(times);
  },
);
