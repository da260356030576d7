/*
 * Runs the Dou-Di-Zhu and Guandan analysers on small hands and compares the plays they return with
 * expected ones written as text. parseCards turns a hand into card records, an analyser method
 * picks plays from them, and formatPlay turns these back into words. Lists are compared with
 * toEqual, so the order of the plays matters as well as their content.
 */
import { expect, test } from 'vitest';
import { GuandanAlgorithm } from './GuandanAlgorithm.ts';
import type { HandAnalyser } from './HandAnalyser.ts';
import { formatPlay, parseCards } from './notation.ts';
import { type pokerPlay, pokerHandType as t } from './patterns.ts';
import { pokerHandAnalyzer } from './pokerHandAnalyzer.ts';

const codes = new Map(Object.entries(t).map(([name, code]) => [code, name]));
/**
 * After a "w", a parsed hand has the card's own face, but a spelled play has the value that the
 * card stands for: 5 5 5 w8 becomes 5 5 5 w5.
 */
const spellPlays = (plays: pokerPlay[]) => plays.map((play) => `${codes.get(play.res)} ${formatPlay(play)}`);

// In 3 3 3 w8, the wild kicker can't repeat the 3, so it takes the next free value, 4. 5 5 5 w8 is
// only a bomb, because `wildGroupValues.sets` allows purely wild kickers just for 3 and 15. The
// cards 10 to 15 give nothing, since a run of six can start at 9 at most.
test.each([
  ['3 4 5 6 7', '_1n0 3 4 5 6 7'],
  ['5 5 5 9 9', '_3_2 5 5 5 + 9 9'],
  ['6 6 6 6', '_4_y 6 6 6 6'],
  ['5 5 5 w8', '_4_r 5 5 5 w5'],
  ['15 15 15 w8', '_4_r 15 15 15 w15', '_3_1 15 15 15 + w3'],
  ['3 3 3 w8', '_4_r 3 3 3 w3', '_3_1 3 3 3 + w4'],
  ['16 17', '_2_w 16 17'],
  ['16 w8'],
  ['4 5 6 7 w9', '_1n0 4 5 6 7 w8'],
  ['3 3 3 4 4 4 5 w9', '_3n1 3 3 3 4 4 4 + 5 w5'],
  ['w5 w6 w7 w8', '_4_l w5 w6 w7 w8'],
  ['10 11 12 13 14 15'],
])('in Dou-Di-Zhu, the analyzer finds the patterns that the cards %s can form', (hand, ...readings) => {
  expect(spellPlays(pokerHandAnalyzer.checkPokerHands(parseCards(hand)))).toEqual(readings);
});

// At level 7, a 7 gets the rank 15 but keeps its face. Runs compare faces, so 5 6 7 8 9 is still a
// straight. In 14 2 3 4 5, the ace counts as 1.
test.each([
  ['16 16', '_2_w 16 16', '_2_0 16 16'],
  ['16 17', '_2_w 16 17'],
  ['16 16 17 17', '_4_w 16 16 17 17'],
  ['5 5 5 5', '_4_y 5 5 5 5'],
  ['5 5 5 w w', '_5_r 5 5 5 w5 w5'],
  ['10 11 12 13 14', '_1n0 10 11 12 13 14'],
  ['14 2 3 4 5', '_1n0 14 2 3 4 5'],
  ['14 14 2 2 3 3', '_2n0 14 14 2 2 3 3'],
  ['5 6 7 8 9', '_1n0 5 6 7 8 9'],
  ['2 2', '_2_0 2 2'],
  ['3 3 3 4'],
  ['3 4 5 6 7 8'],
])('in Guandan at level 7, the analyzer finds the patterns that the cards %s can form', (hand, ...readings) => {
  expect(spellPlays(GuandanAlgorithm.checkPokerHands(parseCards(hand, 7)))).toEqual(readings);
});

/**
 * `count` and `from` are the number of cards and the start value of the play to beat.
 */
const ddz = (res: number, count: number, from: number, hand: string, plain = true) =>
  spellPlays(pokerHandAnalyzer.beginCueFilter(res, count, from, parseCards(hand), plain));
const guandan = (res: number, count: number, from: number, hand: string) =>
  spellPlays(GuandanAlgorithm.beginCueFilter(res, count, from, parseCards(hand, 7), true));

// The hints are computed while this table is built, before the tests run. Against a single 5, the
// lone 7 is expected before a 6 from the pair and a 9 from the triple. A play of 34 cards exceeds
// `maxCards`, which is 33.
test.each([
  ['finds the plays that beat a single 5', ddz(t._1_0, 1, 5, '6 6 7 9 9 9'), ['_1_0 7', '_1_0 6', '_1_0 9']],
  [
    'finds the plays that beat a straight',
    ddz(t._1n0, 5, 3, '4 5 6 7 8 9 9 9 9'),
    ['_1n0 4 5 6 7 8', '_4_y 9 9 9 9', '_1n0 5 6 7 8 9'],
  ],
  [
    'finds the plays that beat a pair',
    ddz(t._2_0, 2, 7, '3 8 8 9 9 9 15 16 17'),
    ['_2_0 8 8', '_2_0 9 9', '_2_w 16 17'],
  ],
  [
    'finds plays that beat a single, without breaking up the rocket (two jokers)',
    ddz(t._1_0, 1, 10, '13 16 17'),
    ['_1_0 13', '_2_w 16 17'],
  ],
  [
    'finds only a bomb that beats a four with two kickers if fours with kickers are excluded',
    ddz(t._4_2, 6, 3, '4 4 4 4 5 6'),
    ['_4_y 4 4 4 4'],
  ],
  [
    'finds a higher four with two kickers and a bomb that beat a four with two kickers',
    ddz(t._4_2, 6, 3, '4 4 4 4 5 6', false),
    ['_4_2 4 4 4 4 + 5 6', '_4_y 4 4 4 4'],
  ],
  [
    'finds the plays that beat a pair, with wild cards listed last',
    ddz(t._2_0, 2, 4, '5 8 8 w9'),
    ['_2_0 8 8', '_2_0 5 w5'],
  ],
  ['finds no plays if there is no play to beat', ddz(t._1_0, 0, 0, '5 8'), []],
  ['finds no plays that beat a play with too many cards', ddz(t._1_0, 34, 0, '5 8'), []],
  ['finds the plays that beat an ace in Guandan', guandan(t._1_0, 1, 14, '2 7 9 16'), ['_1_0 7', '_1_0 16']],
  ['finds the plays that beat a pair of aces in Guandan', guandan(t._2_0, 2, 14, '2 2 7 7 13'), ['_2_0 7 7']],
  [
    'finds the plays that beat a straight from ace to five in Guandan',
    guandan(t._1n0, 5, 1, '2 3 4 5 6 7'),
    ['_1n0 2 3 4 5 6', '_1n0 3 4 5 6 7'],
  ],
  [
    'finds the plays that beat a pair in Guandan, including pairs and bombs of jokers',
    guandan(t._2_0, 2, 5, '6 6 16 16 17 17'),
    ['_2_0 6 6', '_2_0 16 16', '_2_0 17 17', '_2_w 16 16', '_3_w 16 16 17', '_4_w 16 16 17 17'],
  ],
])('the analyzer of a hand of cards %s', (_, hints, expected) => {
  expect(hints).toEqual(expected);
});

// In the Guandan hand, 3 to 7 would also be a straight of five cards, but the higher one is
// expected.
test.each<[string, HandAnalyser, string, string | undefined]>([
  ['a straight', pokerHandAnalyzer, '3 4 5 6 7 8 9 9', '3 4 5 6 7 8 9'],
  ['a straight completed by a wild card', pokerHandAnalyzer, '3 4 5 6 11 12 w9', '3 4 5 6 w7'],
  ['a straight of five cards in Guandan', GuandanAlgorithm, '3 4 5 6 7 8 8 8', '4 5 6 7 8'],
  ['nothing if the cards contain no pattern', pokerHandAnalyzer, '3 5 7 9 11', undefined],
])(
  'dragging over a hand of cards selects the pattern that the player most likely wants: %s',
  (_, analyser, hand, expected) => {
    const tip = analyser.selectPokerTip(parseCards(hand));
    expect(tip ? formatPlay(tip) : undefined).toBe(expected);
  },
);

// The lead starts from the lowest cards: 4 4 goes before the single 8. If a hand has only bombs,
// the four is led and the rocket kept.
test.each([
  ['3 4 4 5 5 5 9', '3'],
  ['4 4 5 5 5 8', '4 4'],
  ['3 4 5 6 7 9 9 9', '3 4 5 6 7'],
  ['3 3 3 4 4 5 5 6 6', '3 3 3'],
  ['14 15 15 15', '14'],
  ['6 6 6 6 16 17', '6 6 6 6'],
  ['w5 w6', undefined],
])('if a player doesn’t choose a lead from the hand %s, the automatic lead is %s', (hand, expected) => {
  const play = pokerHandAnalyzer.autoDiscard(parseCards(hand));
  expect(play ? formatPlay(play) : undefined).toBe(expected);
});

test('in Guandan, the automatic lead doesn’t add two jokers to a triple, because the server would refuse it', () => {
  const play = GuandanAlgorithm.autoDiscard(parseCards('13 13 13 17 17'));
  expect(formatPlay(play!)).toBe('13 13 13');
});

test('four equal cards and a wild one contain a bomb of four and a bomb of five', () => {
  for (const largest of [false, true]) {
    // The same list is expected for both values of `largest`, with the weaker bomb first.
    expect(spellPlays(pokerHandAnalyzer.getBombInPokerHands(parseCards('7 7 7 7 w10'), largest))).toEqual([
      '_4_y 7 7 7 7',
      '_5_r 7 7 7 7 w7',
    ]);
  }
});
