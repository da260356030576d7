/*
 * Plays short scripted hands against the referee and compares the payments, notices and offered
 * moves that result. Most tests build a hand in progress through a shared helper, which fixes the
 * tiles, open sets, wild tile and skins, then begins the hand and keeps what it reports. Moves are
 * then answered seat by seat, and each needs the state left by the one before. The replay test
 * instead begins a game by its id and lets a virtual clock run until the hand has begun.
 */
import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { parseSharedWin } from '../../src/hall/company/anchors/clubs/sharedWin.ts';
import { COVERED_FLAG } from '../../src/table/board/Board.ts';
import { tileName, tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { ReplayOper } from '../../src/table/replay/replayFile.ts';
import { SKIN, WILD } from '../../src/variants/kkf/layingAside.ts';
import { kkf } from '../../src/variants/kkf/messages.ts';
import { beginHand } from '../../testing/localDesk.ts';
import { chooseMove } from '../mahjong/ComputerPlayer.ts';
import { plainGame } from '../mahjong/MahjongGame.ts';
import { KkfHand } from './KkfHand.ts';
import { DoublingReason, type KkfRules } from './SkinHand.ts';
import { greatHandMessages } from './worth.ts';

const { OPT_CHU_PAI, OPT_PENG } = Opt_Enum_MJ;
const RULES: KkfRules = { ...plainGame, turnsUpWild: true, undrawnTiles: 10, doublingReasons: [], paysExtra: true };

/** Creates a hand in progress. It is the first seat's turn. The 3筒 was turned up, so the 4筒 is wild. */
function createHand(hands: readonly string[], melds: readonly string[] = [], rules: Partial<KkfRules> = {}) {
  const told: [id: number, message: any][] = [];
  // These 20 tiles set how long a hand lasts: with `undrawnTiles` at 10, ten draws remain, at 16
  // only four, and at 20 none.
  const wall = { tiles: tileValues('1111222233334444条 东南西北') };
  const hand = new KkfHand(0, wall, { ...RULES, ...rules }, (id, message) => void told.push([id, message]));

  hand.board.wild = tileValues('4筒');
  hand.skins = tileValues('3筒 中');
  for (const [seat, text] of hands.entries()) hand.board.seats[seat]!.hand = tiles(text);
  // The sets are coded as claimed, because the referee refuses a win on a discard to a player
  // without an open set.
  hand.board.seats[1]!.melds = melds.map((text) => ({ code: OPT_PENG, tiles: tiles(text) }));
  hand.begin();

  const sums = () =>
    hand.payments.reduce((sum, { scores }) => sum.map((total, seat) => total + scores[seat]!), [0, 0, 0, 0]);
  // Keeps only the type of each payer notice, in the order of reporting, so an empty list means
  // that nobody was notified.
  const notices = () => told.flatMap(([id, { type }]) => (id === kkf.PAYER_NOTICE ? [type] : []));
  const playMove = (seat: Seat, code: number, text: string) => hand.answer(seat, code, tileValues(text));

  // `do` is a reserved word, so tests that destructure it rename it to `act`.
  return { hand, told, sums, notices, do: playMove };
}

test('three open sets of one suit trigger warnings, and players who ignore them pay for everybody or pay extra', () => {
  const hands = [
    '59万 258条 258筒 东南西北发白',
    '55万 88万',
    '17条 258筒 9万 东南西北发白白',
    '147条 258筒 9筒 东南西北发白',
  ];

  const sets = ['111万', '222万', '333万'];
  const careful = createHand(hands, sets);
  const warned = careful.told.find(([id]) => id === kkf.COSTLY_DISCARDS)![1].pai_Arr;

  // Every tile gets a warning except the 万, which the player should discard first.
  expect(warned.map(({ paiVal, code }: any) => `${tileName(paiVal)}${code}`).join()).toBe(
    '2条1,5条1,8条1,2筒1,5筒1,8筒1,东1,南1,西1,北1,发1,白1',
  );

  // The 5万 carries no warning, so the discarder isn't careless and pays the 32 only once.
  careful.do(0, kkf.OPT_CHU_PAI, '5万');
  careful.do(1, kkf.OPT_HU, '5万');
  expect([careful.sums(), careful.notices()]).toEqual([[-32, 32, 0, 0], []]);

  const careless = createHand(hands, sets);
  // The fifth move is the first seat's again, as 4 % 4 is 0. That seat ignored a warning with the
  // 2条, so it pays 32 for each of three losers, 96 in all. The third seat discards the 西 while
  // holding the 9万, so it pays 32 extra. The fourth seat holds no 万, so it gets no warning and
  // pays nothing.
  for (const [seat, tile] of ['2条', '北', '西', '南', '5万'].entries()) careless.do(seat % 4, kkf.OPT_CHU_PAI, tile);
  careless.do(1, kkf.OPT_HU, '5万');
  expect([careless.sums(), careless.notices()]).toEqual([
    [-96, 128, -32, 0],
    [0, 0],
  ]);
});

test.each([
  ['this is announced and the other players have to pay', true, [96, -32, -32, -32], [10, 13, 20]],
  ['this is neither announced nor paid for if the room doesn’t have that rule', false, [0, 0, 0, 0], [10]],
])(
  'after a player has laid aside seven skin tiles (bonus tiles), %s',
  (_, paysExtra, expectedSums, expectedNotices) => {
    const { hand, sums, notices, do: act } = createHand(['333筒 中中中中 258条 5万 东南西'], [], { paysExtra });
    const skins = () => hand.openChoices.get(0)!.filter(({ code }) => code === SKIN);
    // The choices are read again before each move, because every tile laid aside changes them.
    // Three 3筒 and four 中 make seven.
    while (skins().length) act(0, SKIN, tileName(skins()[0]!.tiles[0]!));
    expect([hand.fans[0], sums(), notices()]).toEqual([7, expectedSums, expectedNotices]);
  },
);

test.each([
  ['lays a wild tile aside if its hand is far from a win', '147条 258万 69筒 东南西北 4筒', WILD],
  ['keeps its wild tile if its hand is close to a win', '123条 456万 789筒 东东西北 4筒', OPT_CHU_PAI],
])('a bot %s', (_, tilesOfBot, code) => {
  const { hand } = createHand([tilesOfBot]);
  expect(chooseMove(hand, 0).code).toBe(code);
});

test('if the others play on after a win until the wall is empty, the hand doesn’t end in a draw', () => {
  // No draw is left after the win, so the hand runs out at once, and the outcome must still name
  // the winner.
  const { hand, do: act } = createHand(['5万 8筒', '55万 88万'], ['111万', '222条', '333万'], {
    playsOn: true,
    undrawnTiles: 20,
  });
  act(0, kkf.OPT_CHU_PAI, '5万');
  act(1, kkf.OPT_HU, '5万');
  expect(hand.outcome?.winner).toBe(1);
});

test('after another player has won, nobody draws twice in the last round, when players can only win or pass', () => {
  const hands = ['5万 8筒', '55万 88万', '123456789万 11筒 23条'];
  const rules = { playsOn: true, undrawnTiles: 16 };
  const { hand, do: act } = createHand(hands, ['111万', '222条', '333万'], rules);
  hand.presetDraws(2, tileValues('东 1条'));
  act(0, kkf.OPT_CHU_PAI, '5万');
  act(1, kkf.OPT_HU, '5万');
  // Four tiles can still be drawn, but only three players are left. So this draw isn't part of the last round.
  expect(act(2, kkf.OPT_CHU_PAI, '东')).toBe(true);
  // No moves are scripted for the two seats in between: in the last round, a player who can't win
  // passes automatically. The 1条 completes the run with 23条.
  expect(act(2, kkf.OPT_HU, '1条')).toBe(true);
});

test('a great hand that a streamer can share includes the winning tile, and shows what its concealed kong consists of', () => {
  const { hand, do: act } = createHand(['1111222333444万 北']);
  act(0, kkf.OPT_AGANG, '1111万');
  act(0, kkf.OPT_HU, '北');

  const [greatHand] = greatHandMessages(hand, hand.wins);
  const { tiles: sharedTiles } = parseSharedWin(JSON.stringify(greatHand![1]));
  // A missing tile becomes an empty text, which shows as the double space after the kong. Three of
  // the kong's tiles are face down and the fourth tells its value.
  const texts = sharedTiles.map((tile) => (tile?.paiflg === COVERED_FLAG ? '?' : tile && tileName(tile.paiVal)));
  expect(texts.join(' ')).toBe('? ? ? 1万  2万 2万 2万 3万 3万 3万 4万 4万 4万 北 北');
});

test.each([4118, 4120])('the replay of a hand in game %s also shows why every win counts double', (gameId) => {
  const time = setClock(new VirtualClock());
  const { game } = beginHand({ gameId });
  // The reason has to be fixed before the clock first advances, since the hand begins during the
  // loop below.
  vi.spyOn(game.hand, 'findDoublingReason').mockReturnValue(DoublingReason.wind);
  while (!game.hand.hasBegun) time.advance(100);

  const notices = game.record.steps.filter(({ operCode }: ReplayOper) => operCode === kkf.PAYER_NOTICE);
  expect(notices).toHaveLength(1);
});
