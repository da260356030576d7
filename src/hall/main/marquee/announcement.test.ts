/*
 * Checks how the values of an announcement are put into its template, depending on its kind. Each
 * case gives the kind, the template, the values and the expected text, in which `lit` adds the
 * highlighting that a filled placeholder gets.
 */
import { expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import { announcementText } from './announcement.ts';

const lit = (text: string) => `<color=#ffec70 >${text}</c>`;

test.each([
  ['an announcement of a kind without values shows its template unchanged', 5, '维护公告{$}', ['x'], '维护公告{$}'],
  [
    'the id of a game in an announcement is replaced by the game’s name',
    6,
    '{$}在{$}赢得{$}{$}',
    ['云淡', 3, 88, '金币'],
    `${lit('云淡')}在${lit('斗地主')}赢得${lit('88')}${lit('金币')}`,
  ],
  [
    'missing optional values leave no text in an announcement',
    8,
    '{$}获得{$}{$}!{$}',
    ['云淡', 0, '宝箱', ''],
    `${lit('云淡')}获得${lit('宝箱')}!`,
  ],
  [
    'the values of an announcement can add neither placeholders nor tags',
    13,
    '{$}升到{$}级',
    ['{$}<b>$&', 7],
    `${lit('{$}&lt;b&gt;$&amp;')}升到${lit('7')}级`,
  ],
  [
    'a room that no longer exists leaves an empty name in an announcement',
    10,
    '{$}进入{$}',
    ['云淡', 9],
    `${lit('云淡')}进入${lit('')}`,
  ],
])('%s', (_name, mtype, text1, attr, text) => {
  D.marquee = { 1: { id: 1, text1 } };
  D.gameInfo = { 3: { name: '斗地主' } as any };
  // Without any rooms, the lookup for kind 10 finds nothing.
  D.roomRule = {};
  expect(announcementText({ id: 1, mtype, attr })).toBe(text);
  // There is no template with the id 2, so the text is empty whatever the values are.
  expect(announcementText({ id: 2, mtype, attr })).toBe('');
});
