/*
 * Plays whole hands with bots and checks a few fixed positions. In the simulation, each move
 * chosen for a bot is converted to sent cards and must be found again by `findPlay` before `play`
 * applies it. The fixed hands cover refused plays, the return of the lead and the clearing of the
 * table.
 */
import { expect, test } from 'vitest';
import { autoAnswer, type CardGame, doudizhu, guandan, toSentCards } from '../../src/cards/rules/CardGame.ts';
import { heartOf, idsOf } from '../../src/cards/rules/cardIds.ts';
import { pokerHandType } from '../../src/cards/rules/patterns.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { chooseBotLead } from './botLead.ts';
import { shuffledDeck } from './deck.ts';
import { Tricks } from './Tricks.ts';

const partnerOf = (seat: number) => (seat + 2) % 4;

/**
 * `splice` takes each hand off the deck, so the cards left over after dealing go to seat 0, which
 * also leads.
 */
function dealHands(game: CardGame, random: (end: number) => number) {
  const deck = shuffledDeck(game, random);
  const dealt = Array.from({ length: game.seats }, () => deck.splice(0, game.deal));
  dealt[0]!.push(...deck);
  return dealt;
}

test.each([
  ['Dou-Di-Zhu', doudizhu, 1],
  ['Guandan', guandan, 2],
])('%s: bots finish every hand, and only make plays that a player could make', (_, game, kind) => {
  const random = seededRandom(7 + kind);
  for (let hand = 0; hand < 60; hand++) {
    // Hands run through levels 2 to 14 and then start again, so hand 13 has level 2.
    const level = game === guandan ? 2 + (hand % 13) : 0;
    // Twos have face 15, above the ace, so level 2 needs the heart of 15.
    const heart = heartOf(level === 2 ? 15 : level);
    const ranks = { level, wild: level ? idsOf([heart, heart]) : [] };
    const tricks = new Tricks(game, ranks, dealHands(game, random), 0, partnerOf);
    const isFriend = (a: number, b: number) => (game === guandan ? partnerOf(a) === b : a > 0 && b > 0);
    // Guandan goes on until three of the four seats are out, the other game until the first is.
    for (let move = 0; tricks.out.length < (game === guandan ? 3 : 1); move++) {
      // Makes the test fail instead of looping forever if a hand doesn't end.
      expect(move).toBeLessThan(600);
      const { turn, last } = tricks;
      const ownCards = tricks.currentHand();
      const play = last
        ? autoAnswer(game, ownCards, last, { sparesLast: isFriend(turn, last.site) })
        : chooseBotLead(game, ownCards);
      if (!play) {
        tricks.pass(pokerHandType.guo);
        continue;
      }
      const cards = toSentCards(game, ranks, play);
      // Has to come before `play`, which removes the cards from the hand and moves the turn on.
      expect(tricks.findPlay(play.res, cards), JSON.stringify([level, last, play])).toBeTruthy();
      tricks.play(play);
    }
  }
});

test('refuses cards that aren’t a valid play, don’t beat the last one or aren’t in the hand', () => {
  const card = (paiVal: number) => ({ paiVal, paifrom: 0 });
  // The hands are 3 3 5 5 6 and 4 7.
  const tricks = new Tricks(doudizhu, { level: 0, wild: [] }, [idsOf([9, 10, 17, 18, 21]), idsOf([13, 25])], 0);
  const { _1_0, _2_0 } = pokerHandType;

  expect(tricks.findPlay(_2_0, [card(9), card(17)])).toBeNull();
  // The hand holds card 9 once, and each sent card uses up one match.
  expect(tricks.findPlay(_2_0, [card(9), card(9)])).toBeNull();
  expect(tricks.findPlay(_1_0, [card(13)])).toBeNull();
  expect(tricks.findPlay(_1_0, [])).toBeNull();
  tricks.play(tricks.findPlay(_1_0, [card(21)])!);
  expect(tricks.last).toEqual({ res: _1_0, num: 1, minpai: 6, site: 0 });
  expect(tricks.findPlay(_1_0, [card(13)])).toBeNull();
  expect(tricks.findPlay(_1_0, [card(25)])).toBeTruthy();
  // The turn comes back to seat 0, whose 6 is unbeaten, so it may lead anything.
  tricks.pass(pokerHandType.guo);
  expect([tricks.turn, tricks.last]).toEqual([0, null]);
});

test('the last play of a player without cards stays on the table until it is beaten', () => {
  const tricks = new Tricks(doudizhu, { level: 0, wild: [] }, [idsOf([9]), idsOf([13, 17]), idsOf([21, 25])], 0);
  const play = (paiVal: number) => tricks.play(tricks.findPlay(pokerHandType._1_0, [{ paiVal, paifrom: 0 }])!);
  play(9);
  expect(tricks.shown[0]).toBeTruthy();
  // The 4 beats the 3, so seat 0's play no longer has to stay.
  play(13);
  expect(tricks.shown[0]).toBeNull();
});
