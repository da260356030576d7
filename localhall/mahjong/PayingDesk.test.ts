/*
 * Checks how a desk moves coins in the middle of a hand: how much changes hands, in which order
 * players learn of payments and draws, and which texts name them. A test usually starts a hand
 * with `beginHand`, queues payments in `game.hand.payments` or gives them straight to a paying
 * method, and then reads the running scores, the history or an intercepted message. The virtual
 * clock is shared by the tests, so the pause after a payment lasts until a test advances the time
 * or continues the hand itself. Apart from the first test, which divides by the stake, expected
 * coins equal the raw scores.
 */
import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import { beginHand, localDesk } from '../../testing/localDesk.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Payment } from './BloodHand.ts';

const time = setClock(new VirtualClock());
const BLOOD_BATTLE = 1071;

test('a player who has doubled the winnings of this hand gets twice the coins of each payment, but loses no more than others, and nobody loses more than their balance', () => {
  const { gameid: gameId, golddeposit: stake } = coinRoomRow(BLOOD_BATTLE);
  const desk = localDesk({ gameId, room: BLOOD_BATTLE, balance: () => 5 * stake });

  // These are player ids, not seats. They belong to seats 0 and 1, whose gains are doubled below.
  desk.doubled = [1, 2];
  desk.beginHand();

  const game = desk.game as any;
  const pay = (to: number, ...scores: number[]) => game.pay({ code: 318, names: [], times: 1, to, scores });

  // Seat 0 receives 3 stakes, doubled to 6. In the next payment, seat 1 receives 2, doubled to 4,
  // while seat 0 still loses only 2. Seat 2 then owes 9, but has only 5 - 1 = 4 left, so seat 3
  // gets 4.
  pay(0, 3, -1, -1, -1);
  pay(1, -2, 2, 0, 0);
  pay(3, 0, 0, -9, 9);

  const times = game.paymentHistory().map(({ scores }: any) => scores.map((score: number) => score / stake));
  expect(times).toEqual([
    [6, -1, -1, -1],
    [-2, 4, 0, 0],
    [0, 0, -4, 4],
  ]);

  // The doubled amounts stay in the totals: 6 - 2 = 4 for seat 0 and -1 + 4 = 3 for seat 1. Seat 2
  // stops at -5, its whole balance.
  expect(game.runningScores().map((sum: number) => sum / stake)).toEqual([4, 3, -5, 3]);
  desk.stop();
});

test.each([4041, 4064])('in game %i, players see the coins for a win before the next player draws', (gameId) => {
  const { desk, game } = beginHand({ gameId });
  const scoresAtDraw: number[][] = [];
  // The scores are copied because `runningScores` returns the live array, which later payments
  // would change.
  desk.send = (_seat, id) => {
    if (id === common.OPT_MO_PAI) scoresAtDraw.push([...game.runningScores()]);
  };

  // The payment has to be queued before the draw: the desk holds back a draw only if a payment is
  // waiting when the draw is reported.
  game.hand.payments.push({ to: 1, scores: [-1, 3, -1, -1], code: Opt_Enum_MJ.OPT_HU, names: ['平胡'], times: 1 });
  game.hand.draw(2);
  game.continueHand();
  // Nobody confirms the win or its payment, so the time limits of both have to pass.
  time.advance(31_000);
  expect(scoresAtDraw[0]).toEqual([-1, 3, -1, -1]);
});

test('after a kong, the list of tiles that would complete the hand arrives after the replacement tile', () => {
  const { desk, game } = beginHand({ gameId: 4041 });
  const ids: readonly number[] = [common.OPT_MO_PAI, common.OPT_TINGDATA];
  const received: number[] = [];
  desk.send = (seat, id) => {
    if (seat === 0 && ids.includes(id)) received.push(id);
  };

  // The waiting payment delays the draw, and the delayed draw in turn delays the list requested
  // below. Without the second delay, the list would overtake the tile.
  game.hand.payments.push({ to: 0, scores: [2, -2, 0, 0], code: Opt_Enum_MJ.OPT_MGANG, names: ['刮风'], times: 2 });
  game.hand.draw(0, true);
  game.continueHand();
  // The client requests the list as soon as it shows the kong.
  game.handleRequest(0, common.OPT_TINGDATA, new Uint8Array());
  time.advance(16_000);
  // `ids` is both the filter and the expected order. Only the first two messages count, as the
  // list may be sent again.
  expect(received.slice(0, 2)).toEqual(ids);
});

// Only one sign is shown per win. The first three rows choose one of the names; the last merges
// two patterns into a single name.
test.each([
  [['平胡', '抢杠胡'], '抢杠胡'],
  [['平胡', '自摸', '根'], '自摸'],
  [['清一色', '自摸', '杠上开花'], '清一色'],
  [['清一色', '对对胡', '自摸'], '清对'],
])('in a blood battle, a win for %s is announced as %s', (names, announced) => {
  const { game } = beginHand({ gameId: 4041 });
  game.payNext([{ to: 1, scores: [-2, 2, 0, 0], code: Opt_Enum_MJ.OPT_HU, names, times: 2 }]);
  // The field joins one text per seat with commas. Only the winner's is filled, so seat 1 has one
  // comma before it and two after it.
  expect(game.paymentHistory()[0].extradata).toBe(`,${announced},,`);
});

test('a plain hand that wins after a kong is also announced as 杠上开花 if the win ends the hand', () => {
  const showScores = vi.fn();
  const { game } = beginHand({ gameId: 4118, showScores });
  game.hand.outcome = { winner: 1, kinds: [{ name: '平胡' }, { name: '自摸' }, { name: '杠上开花' }], times: 2 };
  game.reportWin([-2, 6, -2, -2]);
  // One text per seat, empty for those who didn't win.
  expect(showScores.mock.calls[0]![1]).toEqual(['', '杠上开花', '', '']);
});

test('a player doesn’t learn which tiles others draw, not even whether they are wild', () => {
  const { desk, game } = beginHand({ gameId: 4118 });

  // Both numbers differ from 0, so the zeros expected for a hidden tile can't come from the real
  // one.
  const [value, WILD] = [15, 1];
  const seenDraw = (pSite: number) => {
    const send = vi.spyOn(desk, 'send');
    game.sendRedacted(common.OPT_MO_PAI, { pSite, paiArr: [{ paiVal: value, paiflg: WILD }] });
    const [, , bytes] = send.mock.calls.find(([seat, id]) => seat === 0 && id === common.OPT_MO_PAI)!;
    // Without this, the second call would reuse the same spy and find the message of the first
    // draw again.
    send.mockRestore();
    const [tile] = common.DecodeMsg(common.OPT_MO_PAI, bytes as Uint8Array)!.paiArr;
    return [tile!.paiVal, tile!.paiflg];
  };

  // Seat 0 receives both messages: its own draw in full, and the draw of seat 1 without value and
  // flag.
  expect([seenDraw(0), seenDraw(1)]).toEqual([
    [value, WILD],
    [0, 0],
  ]);
});

test('a penalty that a player owes to several others is shown only once', () => {
  const { game } = beginHand({ gameId: 4064 });
  const penalty = { code: 0, names: ['查大叫'], times: 1 };
  // The two equal penalties of seat 0 are separated by another player's, so merging must not
  // depend on their being neighbours.
  game.hand.payments.push(
    { ...penalty, to: 1, scores: [-1, 1, 0, 0] },
    { code: 0, names: ['查花猪'], times: 4, to: 1, scores: [0, 4, 0, -4] },
    { ...penalty, to: 2, scores: [-1, 0, 1, 0] },
  );
  game.continueHand();
  expect(game.runningScores()).toEqual([-2, 1, 1, 0]);
  // Both parts have left the queue in one step, -1 - 1 = -2 for seat 0. The other penalty still
  // waits, since the clock stands still.
  expect(game.hand.payments.map(({ names }: Payment) => names)).toEqual([['查花猪']]);
});

test.each([
  ['blood battle', 4064],
  ['battle room', 4148],
])('%s: a player who can’t pay both winners of a discard in full pays each of them a part', (_, gameId) => {
  const { game } = beginHand({ gameId, rule: [1, 0, 0, 0, 0], balance: () => 6 });
  const win = { code: Opt_Enum_MJ.OPT_HU, names: ['平胡'] };
  // Seat 0 owes 8 + 4 = 12 coins but has 6. The first winner gets 6 * 8 / 12 = 4, and the
  // remaining 2 go to the second.
  game.payAll([
    { ...win, to: 1, times: 8, scores: [-8, 8, 0, 0] },
    { ...win, to: 2, times: 4, scores: [-4, 0, 4, 0] },
  ]);
  expect(game.runningScores()).toEqual([-6, 4, 2, 0]);
});

test.each([4041, 4064])('game %i: replays name the penalties that each player has paid', (gameId) => {
  const { game } = beginHand({ gameId });
  const kong = { code: Opt_Enum_MJ.OPT_MGANG, names: ['刮风'], times: 2, to: 0, scores: [2, -2, 0, 0] };
  const penalty = { code: 0, names: ['查大叫'], times: 1, to: 1, scores: [0, 2, -1, -1] };
  const refund = { code: 0, names: ['退税'], times: 1, to: 1, scores: [0, 1, 0, -1] };
  game.hand.payments.push(kong, penalty, refund);
  // Continuing the hand directly makes the next payment without waiting for the pause, until the
  // queue is empty.
  while (game.hand.payments.length) game.continueHand();

  // Seat 1 paid for the kong, but that isn't a penalty and gets no entry. Seat 3 paid two
  // penalties, which share one text.
  expect(game.replayData().more.huTexts).toEqual([
    { site: 2, text: '查大叫' },
    { site: 3, text: '查大叫 退税' },
  ]);
});

test('the settlement and the replay name a combination of patterns as it was announced, but tasks count each pattern', () => {
  const { desk, game } = beginHand({ gameId: 4041 });
  const win = { names: ['清一色', '对对胡', '自摸'], times: 8 };
  vi.spyOn(game.hand, 'bestWins', 'get').mockReturnValue(new Map([[0, win]]));
  const sendResult = vi.spyOn(game, 'sendResult');
  game.hand.outcome = { winner: 0, from: null, kinds: [], times: 8 };
  game.revealHands(() => {});

  // The first argument is a list of messages; the content is the second element of its first
  // entry.
  const [[[, { playArr }]]] = sendResult.mock.calls[0] as any;
  expect(playArr[0].huName).toBe('清对 自摸:8倍');
  expect(game.replayData().more.huTexts).toEqual([{ site: 0, text: '清对 自摸:8倍' }]);
  // The names stay separate here, because a merged name would hide two patterns from the tasks.
  expect(desk.wins.get(0)!.names).toEqual(['清一色', '对对胡', '自摸']);
});

test('the options of a friend room apply to its hands', () => {
  const options = { maxDoublings: 3, exchanges: 1, countsEnds: 1 };
  const { game } = beginHand({ gameId: 4041, rule: ruleWith(4041, options), areFriends: true });
  expect(game.hand.roomOptions).toMatchObject(options);
});

/** Returns the texts next to each player's points at the end of a hand between friends. `winTexts` are the best wins. */
function pointTexts(game: any, winTexts: string[]): string[] {
  let texts: string[] = [];
  // Captures the message instead of sending it. `sendScores` has to call this before it returns,
  // or the texts would still be empty.
  game.sendAll = (_id: number, { scoreArr }: any) => {
    texts = scoreArr.map(({ txt }: any) => txt);
  };
  game.sendScores([0, 0, 0, 0], winTexts);
  return texts;
}

test('at the end of a blood battle between friends, each player sees what all their points are for', () => {
  const { game } = beginHand({ gameId: 4041 });
  const kong = { code: Opt_Enum_MJ.OPT_MGANG, names: ['刮风'], times: 2 };
  game.payNext([{ ...kong, to: 1, scores: [-2, 2, 0, 0] }]);
  game.payNext([{ ...kong, to: 1, scores: [0, 2, -2, 0] }]);
  game.payNext([{ code: Opt_Enum_MJ.OPT_HU, names: ['平胡'], times: 1, to: 0, scores: [1, -1, 0, 0] }]);
  game.payNext([{ code: 0, names: ['退税'], times: 2, to: 2, scores: [0, -2, 2, 0] }]);

  const texts = pointTexts(game, ['平胡:1倍', '', '', '']);
  // Equal reasons are added up: the two kongs give seat 1 2 + 2 = 4. Seat 0's win appears only as
  // its win text, while seat 1 sees the same payment as 点炮.
  expect(texts).toEqual(['平胡:1倍 刮风-2', '刮风+4 点炮-1 退税-2', '刮风-2 退税+2', '']);
});

test('friends who have won several times in a hand also see the sum of their wins', () => {
  const { game } = beginHand({ gameId: 4064 });
  const win = { code: Opt_Enum_MJ.OPT_HU, times: 1, to: 0 };
  game.settle([{ ...win, names: ['平胡'], scores: [1, -1, 0, 0] }]);
  game.settle([{ ...win, names: ['平胡', '自摸'], scores: [6, -2, -2, -2] }]);

  const texts = pointTexts(game, ['平胡 自摸:2倍', '', '', '']);
  // The sum covers both wins, 1 + 6 = 7, although the win text names only the best one. Seat 1
  // paid for both, once alone and once together with the others, and sees them separately.
  expect(texts).toEqual(['平胡 自摸:2倍 胡2次+7', '点炮-1 被自摸-2', '被自摸-2', '被自摸-2']);
});
