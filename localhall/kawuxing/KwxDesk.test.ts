/*
 * Tests the rules and messages of this family of games, partly on a bare `KwxHand` and partly by
 * letting a desk play. `draws` fixes which tiles a seat receives, while the rest of the wall is
 * random. Tests that play share the virtual clock `time`: they advance it in small steps until the
 * awaited state is reached or the steps run out, and stop the table at the end because later tests
 * use the same clock.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import { emptyBoard, type SeatTiles } from '../../src/table/board/Board.ts';
import { revealHands } from '../../src/table/board/changes.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { FLAGGED_ANSWER_LAYOUT, tableAnswer } from '../../src/table/protocol/requests.ts';
import { bounty } from '../../src/variants/kawuxing/bounty/messages.ts';
import { RED_FACES, RED_FIVE_FLAG } from '../../src/variants/kawuxing/bounty/redFives.ts';
import { crazy, plain } from '../../src/variants/kawuxing/messages.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { BountyDesk } from './BountyDesk.ts';
import { bountyGame } from './bountyGame.ts';
import { crazyWaits } from './crazyWaits.ts';
import { games } from './games.ts';
import { KwxDesk } from './KwxDesk.ts';
import { KwxHand, type KwxRules } from './KwxHand.ts';
import { kwxGame, VALUES } from './kwxGame.ts';

const time = setClock(new VirtualClock());

const deskWith = (rule: number[]) => localDesk({ gameId: 4117, rule, players: [1, 2, 3] });

// An outcome consists of the multiplier of one very valuable hand and whether seat 0 could keep
// tiles face down. Equal dice double the win after the cap has been applied: a cap of 32 gives 32
// × 2 = 64.
test.each([
  [
    'by default, a win multiplies the stake by 64 at most, or by 128 with equal dice, and revealed hands can keep triplets face down',
    {},
    [128, true],
  ],
  ['with a cap of 32, a win with equal dice multiplies the stake by 64 at most', { cap: 0 }, [64, true]],
  ['with a cap of 128, a win with equal dice multiplies the stake by 256 at most', { cap: 2 }, [256, true]],
  ['equal dice don’t double the win if the room excludes this', { countsDice: 0 }, [64, true]],
  ['revealed hands can’t keep triplets face down if the room excludes this', { showsAll: 1 }, [128, false]],
])('a friend room’s options change the rules: %s', (_, options, outcome) => {
  const rule = ruleWith(4117, { cap: 1, countsDice: 1, ...options });
  // This table is built just to get the rules that the game derives from the room's options, so it
  // is stopped at once.
  const table = games[4117]!(deskWith(rule)) as any;
  table.stop();

  const rules: KwxRules = table.game.rules;
  // These tiles form two triplets, two runs and a pair. After a discard such as 9筒, the hand is
  // still ready and has triplets that could be covered.
  const wall = { tiles: shuffled(VALUES), draws: { 0: tileValues('555777条 12345699筒') } };
  const hand = new KwxHand(0, wall, rules, () => {}, 3);

  hand.deal();
  hand.begin();
  hand.dice = [3, 3];

  // This isn't the hand that seat 0 was dealt. Three sets of four equal tiles and a pair, all of
  // one suit, are worth enough to reach even the highest cap in the table above.
  const { times } = hand.worthOf(0, tileValues('11112222333355条'));
  expect([times, hand.readyWaysOf(0).some(({ covered }) => covered.length > 0)]).toEqual(outcome);
});

test('tiles visible in a second revealed hand no longer count as available for the first revealed hand', () => {
  const desk = deskWith([]);
  desk.isBot = (seat) => seat < 2;

  const counts: number[][] = [];
  desk.send = (_seat, id, body) => {
    if (id !== crazy.AWAITED_TILE_COUNTS) return;
    const { playerLiangDataArr } = crazy.DecodeMsg(crazy.AWAITED_TILE_COUNTS, body)!;
    // The list can contain the same counts repeatedly, because `send` is called for several seats.
    // The test therefore looks at the last entry.
    counts.push(playerLiangDataArr.find(({ psite }) => psite === 0)!.hulist.map(({ num }) => num));
  };

  // Seat 0 can discard 9条 and wait for 5条 between 4条 and 6条. Seat 1 can discard 8条 and then shows
  // a pair of 5条, which leaves 4 − 2 = 2 for seat 0.
  const [first, second, third] = ['111条 123789筒 46条 99筒 9条', '222条 55条 123456筒 78筒 8条', '1133447条 447788筒'];
  const draws = { 0: tileValues(first), 1: tileValues(second), 2: tileValues(third) };
  const game = kwxGame({ messages: crazy, rules: { isCrazy: true }, ...crazyWaits });
  const table = new KwxDesk(desk, game, { tiles: shuffled(VALUES), draws });

  // The limit of 600 steps is one minute of virtual time, so a desk that gets stuck fails the test
  // instead of looping forever.
  for (let n = 0; table.hand.turn !== 2 && n < 600; n++) time.advance(100);
  expect(table.hand.shown.size).toBe(2);
  expect(counts.at(-1)).toEqual([2]);
  table.stop();
});

test.each([
  ['a plain hand', '234567条 234筒 99筒', '平胡'],
  ['a hand with several patterns', '234567条 46条 99条 5条', '清一色 卡五星'],
])('the announcement of %s doesn’t mention kongs', (_, winningHand, names) => {
  const { rules, winEffects } = kwxGame({ messages: plain, rules: { isCounted: true }, ...crazyWaits });
  const hand = new KwxHand(0, { tiles: [] }, rules as KwxRules, () => {}, 3);
  // The kong takes the place of one group, which is why the winning hands above have eleven tiles
  // instead of fourteen.
  hand.board.seats[0]!.melds = [{ code: Opt_Enum_MJ.OPT_AGANG, tiles: tiles('1111条') }];
  hand.outcome = { winner: 0, from: null, ...hand.worthOf(0, tileValues(winningHand)) };

  const messages = winEffects!(hand).map(([id, message]) => [id, message]);
  // Comparing the whole list also proves that no message about horses is sent when none were
  // turned up.
  expect(messages).toEqual([[plain.PATTERN_NAMES, { huname: [names, '', ''] }]]);
});

test('horses (bonus tiles) continue from the multiplier that is shown next to the winner, even if the win reaches the limit', () => {
  const { rules, winEffects } = kwxGame({ messages: plain, rules: { isCounted: true }, ...crazyWaits });
  const hand = new KwxHand(0, { tiles: [] }, rules as KwxRules, () => {}, 3);
  hand.horses = tileValues('9条 2筒 中');
  hand.outcome = { winner: 0, from: null, ...hand.worthOf(0, tileValues('11112222333355条')) };

  const [horses] = winEffects!(hand).map(([, message]) => message);
  // The starting number must be the one the hand itself keeps in `doublings`, so that the horses
  // count on from what players already see. The final number is fixed for this hand and these
  // three horses.
  expect(horses).toMatchObject({ init_hufen: hand.doublings[0], hufen: 7 });
});

test('the desk keeps the red five of a player who doesn’t answer, even if another player has just discarded theirs', () => {
  const desk = localDesk({ gameId: 4144, rule: [0], players: [1, 2, 3] });
  // Without bots, the desk moves for a seat only after its time has run out, which is the case to
  // be tested for seat 1.
  desk.isBot = () => false;
  // Both players hold a red and a plain five of the same suit.
  const [redBamboo, redDots] = RED_FACES as [number, number];
  // The values in `RED_FACES` aren't ordinary fives; `takeFromWall` turns them into fives with a
  // mark. In the lists of seats 0 and 1, the fourteenth tile is a plain five, drawn at the seat's
  // first turn.
  const draws = {
    0: [redBamboo, ...tileValues('1379条 1479筒 2468条 5条')],
    1: [redDots, ...tileValues('1133条 1122筒 79条 7筒 中 5筒')],
    2: tileValues('1133条 447788筒 99条 白'),
  };
  const table = new BountyDesk(desk, bountyGame, { tiles: [...RED_FACES, ...shuffled(VALUES)], draws });
  const discardsOf = (seat: number) => table.hand.board.seats[seat]!.discards;

  let operIndex = 0;
  desk.send = (seat, id, body) => {
    // An answer has to name the offer it belongs to, so the index is taken from the list of moves
    // sent to seat 0.
    if (seat === 0 && id === crazy.OPT_OPERLIST) operIndex = crazy.DecodeMsg(crazy.OPT_OPERLIST, body)!.operIndex;
  };
  for (let n = 0; !operIndex && n < 600; n++) time.advance(100);
  // The value alone fits both fives; the flag picks the red one.
  const discard = { pSite: 0, operIndex, paiArr: tileValues('5条'), paiFlgArr: [RED_FIVE_FLAG] };
  const { OPT_CHU_PAI } = Opt_Enum_MJ;
  table.handleRequest(0, OPT_CHU_PAI, tableAnswer(OPT_CHU_PAI, discard, FLAGGED_ANSWER_LAYOUT).Encode());
  expect(discardsOf(0)).toMatchObject([{ flag: RED_FIVE_FLAG }]);

  for (let n = 0; !discardsOf(1).length && n < 600; n++) time.advance(100);
  // If `wantedFlag` were still set from the request of seat 0, `chooseRedOrPlain` would pick the
  // red five here.
  expect(discardsOf(1)).toMatchObject([{ value: tileValues('5筒')[0], flag: 0 }]);
  table.stop();
});

test('when a hand is laid open, the others see its red five, even if its player has won with a plain one', () => {
  const desk = localDesk({ gameId: 4144, rule: [0], players: [1, 2, 3] });
  const viewer = 2;
  desk.isBot = (seat) => seat !== viewer;
  const [redBamboo] = RED_FACES as [number];
  // The hand is complete as soon as the last 5条 is drawn: 555条, 456条, 123筒, 789筒 and a pair of 9条.
  // The winning tile is a plain five, while the red one stays in the hand.
  const draws = { 0: [redBamboo, ...tileValues('5546条 123789筒 99条 5条')] };
  const table = new BountyDesk(desk, bountyGame, { tiles: [...RED_FACES, ...shuffled(VALUES)], draws });

  // The viewer only knows the winning tile.
  const board = emptyBoard(3);
  const winner = board.seats[0]!;
  Object.assign(winner, { hand: tiles('???? ???? ???? ?'), drawn: tiles('5条') });
  // Keeps the tiles in the order in which they arrive, because the test doesn't depend on sorting.
  const handOrder = { sortTiles: ({ hand }: SeatTiles) => hand };
  const redFives = () => winner.hand.filter(({ flag }) => flag === RED_FIVE_FLAG);
  desk.send = (_seat, id, body) => {
    if (id === bounty.OPT_DAOPAI) revealHands(board, bounty.DecodeMsg(bounty.OPT_DAOPAI, body)!, handOrder);
  };
  for (let n = 0; !winner.hand[0]!.value && n < 1200; n++) time.advance(100);
  // The match also checks the length, so exactly one tile may be marked. Its value must be that of
  // a normal 5条, not the special value from the wall.
  expect(redFives()).toMatchObject([{ value: tileValues('5条')[0] }]);
  table.stop();
});
