/*
 * Steps the scheduler by hand, so each tween can be checked at exact times. Frame lengths add up,
 * and a frame longer than the rest of a tween ends it exactly on its target.
 */
import { expect, test, vi } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { dovTools } from './DovTools.ts';

test('counts up to exactly the target number', () => {
  const updates: number[][] = [];
  dovTools.jumpNumberAction(1, 10, 20, (value, part) => updates.push([value, part]));
  scheduler.frame(0.25);
  scheduler.frame(1);
  // The count has already ended, so this frame must not add a third update.
  scheduler.frame(1);
  expect(updates).toEqual([
    [12.5, 0.25],
    [20, 1],
  ]);
});

test('moves a node along a curve with easing', () => {
  const node = new Node();
  const done = vi.fn();
  const point = (x: number, y: number, z: number) => ({ x, y, z });

  dovTools.bezierTo(node, 1, point(0, 0, 0), point(0, 10, 4), point(10, 10, 0), done, { ease: 'quadIn' });
  // Easing squares √½ to 0.5, where x = 0.25 × 10, y = 0.5 × 10 + 0.25 × 10 and z = 0.5 × 4.
  scheduler.frame(Math.SQRT1_2);
  expect([node.x, node.y, node.z].map((n) => n.toFixed(6))).toEqual(['2.500000', '7.500000', '2.000000']);
  expect(done).not.toHaveBeenCalled();
  scheduler.frame(1);
  expect([node.x, node.y, node.z]).toEqual([10, 10, 0]);
  expect(done).toHaveBeenCalledOnce();
});

test('each hop rises by the given height, and all hops take an equal share of distance and time', () => {
  const node = new Node();
  const jump = dovTools.jumpTo(node, 1, { x: 0, y: 5 }, { x: 20, y: 5 }, 30, 2);

  // Before `start`, not even the start position y = 5 is set.
  scheduler.frame(1);
  expect(node.y).toBe(0);
  jump.start();

  const places = [0.25, 0.25, 0.25, 0.25].map((seconds) => {
    scheduler.frame(seconds);
    return [node.x, node.y].map(Math.round);
  });

  // The control point is at 5 + 2 × 30 = 65, so the middle of a hop is at 0.5 × 5 + 0.5 × 65 = 35.
  expect(places).toEqual([
    [5, 35],
    [10, 5],
    [15, 35],
    [20, 5],
  ]);
});
