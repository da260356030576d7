/*
 * Checks `placeNextTo` with one text size on one screen, so that the rows differ only in the part
 * explained.
 */
import { expect, test } from 'vitest';
import { placeNextTo } from './placeNextTo.ts';

const screen = { width: 1280, height: 720 };
const textSize = { width: 400, height: 100 };

// Here the center may be at most 424 across and 294 up or down. In the second row, above would be
// 320 + 106 = 426, so below is taken: 320 - 106 = 214.
test.each([
  [
    'a tutorial’s text is placed above the part of the screen that it explains',
    { x: 0, y: 0, width: 200, height: 60 },
    { x: 0, y: 106 },
  ],
  [
    'a tutorial’s text is placed below a part at the top of the screen',
    { x: 0, y: 320, width: 200, height: 60 },
    { x: 0, y: 214 },
  ],
  [
    'a tutorial’s text is placed next to a part that is as high as the screen',
    { x: -510, y: 0, width: 210, height: 680 },
    { x: -179, y: 0 },
  ],
  [
    'a tutorial’s text stays within the screen, even if the part that it explains is at the screen’s edge',
    { x: 560, y: 0, width: 100, height: 60 },
    { x: 424, y: 106 },
  ],
])('%s', (_, part, expected) => {
  expect(placeNextTo(part, textSize, screen)).toEqual(expected);
});
