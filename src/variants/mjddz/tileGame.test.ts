/*
 * Checks the rules of the game with hands written as text: which plays some tiles form, what the
 * hints and dragging select, when a player passes automatically and which tiles are given away.
 * `hand` turns the text into records, the rules work on these, and `describePlay` turns a play
 * back into text for comparison.
 */
import { expect, test } from 'vitest';
import { isForced } from '../../cards/rules/CardGame.ts';
import { idsOf } from '../../cards/rules/cardIds.ts';
import { cardsOf, type pokerPlay, pokerHandType as t } from '../../cards/rules/patterns.ts';
import { tileName, tileValues } from '../../table/board/notation.ts';
import { faceOfTile, leastNeeded, tileAnalyser, tileGame, tileOfFace } from './tileGame.ts';

/** Parses a hand such as '123筒 中中 花花', in which each 花 is the next wild tile. */
function hand(text: string) {
  let flower = 46;
  // `tileValues` yields faces, which differ from the values in messages: 1筒 has face 32 but value
  // 1.
  const values = text
    .split(' ')
    .flatMap((group) => (group.startsWith('花') ? [...group].map(() => flower++) : tileValues(group).map(tileOfFace)));
  return idsOf(values).map((id) => tileGame.recordOf(id, { level: 0, wild: [] }));
}
const codes = new Map(Object.entries(t).map(([name, code]) => [code, name]));
/**
 * Marks wild tiles with an asterisk. `laival` is 0 for natural tiles, so these fall back to their
 * own value.
 */
const describePlay = (play: pokerPlay) =>
  `${codes.get(play.res)} ${cardsOf(play)
    .map(({ lai, laival, realval }) => (lai ? '*' : '') + tileName(faceOfTile(laival || realval)))
    .join('')}`;

// A row without readings can't be played at all. 6789筒 1条 has the consecutive values 6 to 10 but
// crosses into another suit, so it is no straight. 999筒 111条 crosses too, yet runs of triples may
// do that.
test.each([
  ['555筒 6筒'],
  ['中中中 花', '_4_r 中中中*中'],
  ['白白', '_2_w 白白'],
  ['白白白'],
  ['白', '_1_0 白'],
  ['花', '_1_0 *1筒'],
  ['5筒 花', '_2_0 5筒*5筒'],
  ['花花'],
  ['6789筒 1条'],
  ['12345万', '_1n0 1万2万3万4万5万'],
  ['56789万', '_1n0 5万6万7万8万9万'],
  ['8899筒 11条'],
  ['99筒 1122条'],
  ['999筒 111条', '_3n0 9筒9筒9筒1条1条1条'],
  ['777筒 花花', '_5_r 7筒7筒7筒*7筒*7筒', '_4_1 7筒7筒7筒*7筒*1筒'],
  ['111筒 花花', '_5_r 1筒1筒1筒*1筒*1筒', '_3_2 1筒1筒1筒*2筒*2筒', '_4_1 1筒1筒1筒*1筒*2筒'],
  [
    '3条 花花花花',
    '_1n0 3条*4条*5条*6条*7条',
    '_5_r 3条*3条*3条*3条*3条',
    '_3_2 *1筒*1筒*1筒3条*3条',
    '_4_1 *1筒*1筒*1筒*1筒3条',
  ],
  ['111222筒 花花花花', '_3n2 2筒2筒2筒*3筒*3筒*3筒1筒1筒1筒*1筒'],
])('the tiles %s can be played as %s', (text, ...readings) => {
  expect(tileAnalyser.checkPokerHands(hand(text)).map(describePlay).slice(0, 4)).toEqual(readings);
});

test('hints for beating a pair list natural pairs first, then pairs taken from a triple, then bombs', () => {
  const hints = tileAnalyser.beginCueFilter(t._2_0, 2, 5, hand('777筒 99筒 3333条'), false);
  expect(hints.map(describePlay)).toEqual(['_2_0 9筒9筒', '_2_0 7筒7筒', '_4_y 3条3条3条3条']);
});

test('dragging over a straight of five tiles and one more tile only selects the straight', () => {
  const play = tileAnalyser.selectPokerTip(hand('12345筒 9条'))!;
  expect(describePlay(play)).toBe('_1n0 1筒2筒3筒4筒5筒');
});

// `isUnbeatable` decides these cases: it needs a player with one tile, and a last play that has
// several tiles or is a white dragon (34).
test.each([
  ['has time to think if larger bombs could beat it', { res: t._2_w, num: 2, minpai: 34 }, '12筒'],
  ['has time to think if another last tile could beat it', { res: t._1_0, num: 1, minpai: 17 }, '1筒'],
  ['passes automatically if no last tile could beat it', { res: t._1_0, num: 1, minpai: 34 }, '1筒'],
  ['passes automatically if it has more tiles than they hold', { res: t._2_0, num: 2, minpai: 17 }, '1筒'],
])('a player who can’t beat the last play %s', (outcome, last, text) => {
  // The expected result comes from the row's title, so the wording matters.
  const passesAutomatically = outcome.startsWith('passes');
  expect(isForced(tileGame, hand(text), { ...last, site: 1 }, false)).toBe(passesAutomatically);
});

// 1万 is rated 8 + 2 + 21 / 5 = 14.2, 3万 14.6 and 8万 17.6, as it has 9万 beside it. The white dragon
// gets 100 extra.
test('the tiles given away if the player doesn’t choose any are low single ones, but never a white dragon', () => {
  const given = leastNeeded(hand('11223344筒 6789条 1389万 白 花'));
  expect(given.map(({ realval }) => tileName(faceOfTile(realval))).join(' ')).toBe('1万 3万 8万');
});
