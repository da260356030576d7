/*
 * Plays arranged first hands to their end on 25 shuffled walls per game and expects the player's
 * seat to win each time. The same move chooser acts for all seats, the player's included, so a win
 * depends on the arranged wall together with the chooser's decisions.
 */
import { expect, test } from 'vitest';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { chooseMove } from '../mahjong/ComputerPlayer.ts';
import { presetWall } from '../mahjong/firstHand.ts';
import { Hand } from '../mahjong/Hand.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { fkkdd, kdd } from '../shanxi/games.ts';
import { GAMES } from './games.ts';

// Games that name no `handClass` are played with the plain `Hand`.
test.each([
  ['the player wins in the game where all winds can be wild', GAMES[1079]!],
  ['the player wins in the game where wild tiles make a declared ready hand more valuable', GAMES[1080]!],
  ['the player wins in the game where wins can be passed up', GAMES[4098]!],
  ['the player wins in the game with declared ready hands', kdd],
  ['the player wins in the game with declared ready hands and a wild tile', fkkdd],
])('a new player wins their arranged first hand: %s', (_, { handClass: Referee = Hand, rules, firstHands }) => {
  for (let seed = 1; seed <= 25; seed++) {
    // Seeds 1, 2, 3 and 4 put the player in seats 1, 2, 3 and 0.
    const playerSeat = seed % 4;
    const wall = presetWall(shuffled(PLAIN_VALUES, seededRandom(seed)), firstHands![0]!, playerSeat, 4);
    const hand = new Referee(playerSeat, wall, rules, () => {});
    hand.deal();
    if (rules.turnsUpWild) hand.turnUpWildTile();
    hand.begin();
    while (!hand.outcome) {
      // Several seats may have choices at once. They answer one at a time, and the choices are
      // read again after each answer.
      const [seat] = hand.openChoices.keys();
      const { code, tiles } = chooseMove(hand, seat!);
      hand.answer(seat!, code, tiles);
    }
    expect(hand.outcome.winner, `wall ${seed}`).toBe(playerSeat);
  }
});
