/*
 * Checks how the background of `gameScreen` adapts to the shape of the window.
 */
import { expect, test } from 'vitest';
import { app } from '../../../../engine/app.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { group } from '../../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../../ui/kit/layout.ts';
import { gameScreen } from './stage.ts';

// At 2340 x 1000, the view is 720 high and 1684.8 wide. A picture of 1600 x 960 grows in
// proportion to 1010.88, while a scene keeps its height of 960.
test.each([
  ['a picture fills a wide screen', 'art://hall-day', 2340, 1000, { width: 1684.8, height: 1010.88 }],
  ['a picture fills an upright window', 'art://hall-day', 1024, 1366, { width: 2845.83, height: 1707.5 }],
  [
    'a scene of the game’s own only gets wider',
    group({ size: [1600, 960] }, {}),
    2340,
    1000,
    { width: 1684.8, height: 960 },
  ],
])('as the background of a game, %s', (_, background, width, height, expected) => {
  const game = buildNode(gameScreen('游戏', background, {}), 'game', app.scene.canvas);
  app.resize(width, height);
  const { worldBox } = transformOf(game.child('ground')!);
  // The size is restored before the checks, so a failed case doesn't affect the next one.
  app.resize(1280, 720);
  game.destroy();

  expect(worldBox.width).toBeCloseTo(expected.width, 1);
  expect(worldBox.height).toBeCloseTo(expected.height, 1);
});
