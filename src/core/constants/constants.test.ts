/*
 * Checks lookups over the constant tables, mixing keys that have an entry with keys that take the
 * fallback. The cases share no state, so their order doesn't matter.
 */
import { expect, test } from 'vitest';
import { entrancePrefab } from './ActBtnEntrance.ts';
import { backpackPreview, kOrnamentType, kPreviewType } from './dress.ts';
import { isGameScene } from './GameScence.ts';
import { paiText } from './PaiValDesc.ts';

test.each([
  ['gamemain_hzxl', true],
  ['gamemain_cjwfkwx_guide', true],
  ['hall', false],
  ['', false],
])('the scene "%s" is recognized as the scene of a game: %s', (scene, isTable) => {
  expect(isGameScene(scene)).toBe(isTable);
});

// The number in the prefab name can differ from the activity type: 72 uses the button of 7, and
// 148 that of 149.
test.each([
  [30, 'small', 'act_30_small'],
  [6, 'small', 'act_6'],
  [8, 'user_back', 'act_8_user_back'],
  [63, 'user_back', 'act_63'],
  [72, 'big', 'act_7'],
  [148, 'big', 'act_149'],
] as const)(
  'for activity type %i, the button in the variant %s, or else the normal button, has the prefab %s',
  (type, variant, prefab) => {
    expect(entrancePrefab(type, variant)).toBe(`ui_act://prefab/btnEntarce/${prefab}`);
  },
);

test('an activity without a button has no prefab', () => {
  expect(entrancePrefab(1, 'small')).toBeUndefined();
});

// Suits hold nine values from 10, 21 and 32, so 29 is 21 + 8, the ninth tile, while 19 falls in a
// gap.
test.each([
  [4, '北风'],
  [8, '8'],
  [10, '一条'],
  [18, '九条'],
  [19, '19'],
  [29, '九万'],
  [32, '一筒'],
  [46, '46'],
])('tile %i is called %s', (value, text) => {
  expect(paiText(value)).toBe(text);
});

// `CARD_BACK` has no entry in `backpackPreviews`, so it covers the default.
test.each([
  [kOrnamentType.USER_TITLE, kPreviewType.USER_TITLE],
  [kOrnamentType.CARD_BACK, kPreviewType.WINDOW],
])('the backpack previews skins of type %i (`kOrnamentType`) in the way %i (`kPreviewType`)', (type, kind) => {
  expect(backpackPreview(type)).toBe(kind);
});
