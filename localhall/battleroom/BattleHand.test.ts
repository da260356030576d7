/*
 * Plays battle hands directly through BattleHand, with the notification callback left empty, and
 * checks the resulting board and payments. One test lets bots finish 30 seeded hands and then
 * accounts for every tile and coin; the others arrange a wall or the seats to isolate a single
 * rule. A hand advances through `answer` until `isCrazy` is set, and through `playCrazyRound` from
 * then on.
 */
import { expect, test } from 'vitest';
import { RED_DRAGON } from '../../src/battleroom/net/moves.ts';
import { COPIED_FLAG, handOf, suitsByLength, wonTilesOf } from '../../src/table/board/Board.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { chooseMove } from '../mahjong/ComputerPlayer.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { BattleHand } from './BattleHand.ts';
import { RULES, TILES } from './rules.ts';

test('bots play every hand to the last tile, and no tiles or coins get lost', () => {
  const seen = { wildKongs: 0, sharedWins: 0 };
  for (let seed = 1; seed <= 30; seed++) {
    const hand = new BattleHand(seed % 4, { tiles: shuffled(TILES, seededRandom(seed)) }, RULES, () => {});
    // Bots normally keep their wild dragons. Here they make every kong that includes one, so that the test covers it.
    hand.findBestMove = (seat) =>
      hand.openChoices.get(seat)!.find(({ tiles }) => tiles.length === 4 && tiles[3] === RED_DRAGON);
    hand.deal();
    const { seats } = hand.board;
    for (const seat of seats) seat.givenUpSuit = suitsByLength(handOf(seat).map(({ value }) => value))[0]!;
    hand.begin();
    while (!hand.outcome) {
      // In the crazy hours nobody needs to have an open choice, so `seat` may be undefined and is
      // used only in the other branch.
      const [seat] = hand.openChoices.keys();
      if (hand.isCrazy) hand.playCrazyRound();
      else {
        const { code, tiles } = chooseMove(hand, seat!);
        expect(hand.answer(seat!, code, tiles)).toBe(true);
      }
    }
    const melds = seats.flatMap((own) => own.melds.map(({ tiles }) => tiles));
    const won = seats.flatMap(wonTilesOf);
    // If several players win with one discard, the first gets the tile itself and the others get
    // copies. Copies would push the count of a tile above four.
    const originals = won.filter(({ flag }) => flag !== COPIED_FLAG);
    const allTiles = [...seats.flatMap((own) => [...handOf(own), ...own.discards]), ...melds.flat(), ...originals];
    expect(allTiles.map(({ value }) => value).sort()).toEqual([...TILES, ...TILES, ...TILES, ...TILES].sort());
    const paid = hand.payments.flatMap(({ scores }) => scores);
    expect(paid.reduce((sum, score) => sum + score, 0)).toBe(0);
    seen.wildKongs += melds.filter((tiles) => tiles.at(-1)!.value === RED_DRAGON).length;
    seen.sharedWins += won.length - originals.length;
  }

  // Both cases must have come up at least once in the 30 hands; otherwise the checks above would
  // pass without covering them.
  expect(Math.min(...Object.values(seen))).toBeGreaterThan(0);
});

test('a player who has discarded a tile no longer wins with the dealt hand, even if another player has claimed the tile', () => {
  const [dot] = tileValues('1筒') as [number];
  const wall = { tiles: shuffled(TILES, seededRandom(1)), draws: { 0: [dot], 1: [dot, dot] } };
  const hand = new BattleHand(0, wall, RULES, () => {});
  const winsWithDealtHand = () => {
    const { kinds } = hand.worthOf(0, tileValues('123456789条 11筒 345万'), { selfDrawn: true });
    return kinds.some(({ name }) => name === '起手叫');
  };

  hand.deal();
  hand.begin();
  expect(winsWithDealtHand()).toBe(true);
  hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, [dot]);
  hand.answer(1, Opt_Enum_MJ.OPT_PENG, [dot, dot, dot]);
  // The claim takes the tile out of seat 0's discards, so an empty pile doesn't prove that the
  // hand is untouched. `worthOf` looks at `discarders` instead. Turn 1 confirms that the claim
  // went through.
  expect([hand.turn, winsWithDealtHand()]).toEqual([1, false]);
});

test('only a win with the very last tile of the wall is worth more for that', () => {
  const winningTiles = Array(32).fill(tileValues('5万')[0]);
  const hand = new BattleHand(0, { tiles: winningTiles }, RULES, () => {});
  for (const seat of hand.board.seats) seat.hand = tiles('123456789条 46万 99筒');
  const namesOfRound = () => {
    hand.playCrazyRound();
    // Emptying `payments` keeps the first round's wins out of the second round's result.
    return hand.payments.splice(0).map(({ names }) => names.includes('海底捞月'));
  };

  // The 32 tiles make two rounds of 16 draws, and each drawer wins with their own tile, which
  // excludes the other seats. In the second round the wall is already empty when all 16 wins are
  // paid, so `tilesLeft` alone would mark each of them as the last.
  const others = Array(15).fill(false);
  expect(namesOfRound()).toEqual([...others, false]);
  expect(namesOfRound()).toEqual([...others, true]);
});

test.each([
  ['can win on the last tile of a kong if they wait for it', '5万', [1, 2]],
  ['can’t win on a red dragon that completes a kong, although it is wild', '中', []],
])('the other players %s', (_, lastTile, winners) => {
  const { OPT_PENG, OPT_BGANG, OPT_HU } = Opt_Enum_MJ;
  const hand = new BattleHand(0, { tiles: shuffled(TILES, seededRandom(1)) }, RULES, () => {});
  const { seats } = hand.board;
  Object.assign(seats[0]!, {
    hand: tiles('147条 258筒 369条 1筒'),
    drawn: tiles(lastTile),
    melds: [{ code: OPT_PENG, tiles: tiles('555万') }],
  });
  // These two hands lack only the 5万 between 4万 and 6万. A wild dragon could fill that gap too, so
  // the second case fails if the kong's dragon is offered to them.
  for (const seat of seats.slice(1, 3)) seat.hand = tiles('123456789条 46万 99筒');
  seats[3]!.hand = tiles('147条 258筒 369条 1筒 147万');

  hand.begin();
  expect(hand.answer(0, OPT_BGANG, tileValues(`555万 ${lastTile}`))).toBe(true);
  const seatsThatCanWin = [...hand.openChoices].filter(([, choices]) => choices.some(({ code }) => code === OPT_HU));
  expect(seatsThatCanWin.map(([seat]) => seat)).toEqual(winners);
});
