import { expect, test } from 'vitest';
import { RED_DRAGON } from '../../src/battleroom/net/moves.ts';
import { COPIED_FLAG, handOf, suitsByLength, wonTilesOf } from '../../src/table/board/Board.ts';
import { tileValues } from '../../src/table/board/notation.ts';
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
      const [seat] = hand.openChoices.keys();
      if (hand.isCrazy) hand.playCrazyRound();
      else {
        const { code, tiles } = chooseMove(hand, seat!);
        expect(hand.answer(seat!, code, tiles)).toBe(true);
      }
    }
    const melds = seats.flatMap((own) => own.melds.map(({ tiles }) => tiles));
    const won = seats.flatMap(wonTilesOf);
    const originals = won.filter(({ flag }) => flag !== COPIED_FLAG);
    const allTiles = [...seats.flatMap((own) => [...handOf(own), ...own.discards]), ...melds.flat(), ...originals];
    expect(allTiles.map(({ value }) => value).sort()).toEqual([...TILES, ...TILES, ...TILES, ...TILES].sort());
    const paid = hand.payments.flatMap(({ scores }) => scores);
    expect(paid.reduce((sum, score) => sum + score, 0)).toBe(0);
    seen.wildKongs += melds.filter((tiles) => tiles.at(-1)!.value === RED_DRAGON).length;
    seen.sharedWins += won.length - originals.length;
  }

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
  expect([hand.turn, winsWithDealtHand()]).toEqual([1, false]);
});
