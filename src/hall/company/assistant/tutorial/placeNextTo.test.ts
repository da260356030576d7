import { expect, test } from 'vitest';
import { placeNextTo } from './placeNextTo.ts';

const screen = { width: 1280, height: 720 };
const textSize = { width: 400, height: 100 };

test.each([
  ['above', { x: 0, y: 0, width: 200, height: 60 }, { x: 0, y: 106 }],
  ['below a part at the top', { x: 0, y: 320, width: 200, height: 60 }, { x: 0, y: 214 }],
  ['next to a part as high as the screen', { x: -510, y: 0, width: 210, height: 680 }, { x: -179, y: 0 }],
  ['within the screen', { x: 560, y: 0, width: 100, height: 60 }, { x: 424, y: 106 }],
])('places the text %s', (_, part, expected) => {
  expect(placeNextTo(part, textSize, screen)).toEqual(expected);
});
