import { expect, test } from 'vitest';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { chooseMove } from '../mahjong/ComputerPlayer.ts';
import { presetWall } from '../mahjong/firstHand.ts';
import { Hand } from '../mahjong/Hand.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { fkkdd, kdd } from '../shanxi/games.ts';
import { GAMES } from './games.ts';

test.each([
  ['wild winds', GAMES[1079]!],
  ['levels', GAMES[1080]!],
  ['wins that are passed up', GAMES[4098]!],
  ['declared hands', kdd],
  ['declared hands with a wild tile', fkkdd],
])('a player wins their arranged first hand: %s', (_, { handClass: Referee = Hand, rules, firstHands }) => {
  for (let seed = 1; seed <= 25; seed++) {
    const playerSeat = seed % 4;
    const wall = presetWall(shuffled(PLAIN_VALUES, seededRandom(seed)), firstHands![0]!, playerSeat, 4);
    const hand = new Referee(playerSeat, wall, rules, () => {});
    hand.deal();
    if (rules.turnsUpWild) hand.turnUpWildTile();
    hand.begin();
    while (!hand.outcome) {
      const [seat] = hand.openChoices.keys();
      const { code, tiles } = chooseMove(hand, seat!);
      hand.answer(seat!, code, tiles);
    }
    expect(hand.outcome.winner, `wall ${seed}`).toBe(playerSeat);
  }
});
