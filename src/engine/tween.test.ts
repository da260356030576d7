/*
 * Checks tweens, easing curves and shakes by advancing the shared scheduler by hand, so no test
 * waits for real time. Starting a tween only registers it; its fields change once
 * `scheduler.frame` is called with the seconds that pass. Tests that trace exact times use a few
 * long frames, while others play sixty frames per second to include rounding errors. The scheduler
 * is shared by all tests here, so a tween still running at the end of one would go on in the next.
 */
import { expect, test, vi } from 'vitest';
import { type EaseName, easingOf } from './easing.ts';
import { log } from './log.ts';
import { Node } from './Node.ts';
import { scheduler } from './scheduler.ts';
import { shake } from './shake.ts';
import { bezier, stopTweens, tween } from './tween.ts';

const runFrames = (seconds: number) => {
  // Rounds to whole frames, because a product slightly above a whole number would play one frame
  // too many.
  for (let i = 0; i < Math.round(seconds * 60); i++) scheduler.frame(1 / 60);
};

test('the steps of a tween follow each other without losing time', () => {
  const node = new Node().setPosition(100, 0);
  const seen: number[] = [];

  tween(node)
    .to(0.5, { x: 200, scale: 3 })
    .delay(0.25)
    .call(() => seen.push(node.x))
    .by(0.25, { x: -50, angle: 720 })
    .set({ opacity: 10 })
    .start();

  scheduler.frame(0.25);
  expect([node.x, node.scaleZ]).toEqual([150, 2]);
  // This frame ends at 0.875 s and spans several steps: the movement ends at 0.5, the pause at
  // 0.75, and `by` is halfway through its 0.25 s, so x is 200 - 25 = 175.
  scheduler.frame(0.625);
  expect([...seen, node.x, node.angle, node.opacity]).toEqual([200, 175, 360, 255]);
  scheduler.frame(0.125);
  expect([node.x, node.angle, node.opacity]).toEqual([150, 720, 10]);
});

test('a tween of one second ends after sixty frames, exactly at its goal', () => {
  const counter = { size: 0.1 };
  const done = vi.fn();
  tween(counter).to(1, { size: 0.7 }, { ease: 'elasticOut' }).call(done).start();
  runFrames(1);
  // Exact equality holds because the last progress is 1, for which `interpolate` returns the goal
  // itself. Sixty added frames may fall just short of a second, which `timedStep` tolerates.
  expect(counter.size).toBe(0.7);
  expect(done).toHaveBeenCalledOnce();
});

test('a tween repeats the given number of times, and an endless tween without duration runs only once a frame', () => {
  const counter = { turns: 0, ticks: 0 };
  tween(counter).by(0.1, { turns: 1 }).repeat(3).start();

  const endless = tween(counter)
    .call(() => counter.ticks++)
    .forever()
    .start();

  // 0.25 s hold two and a half turns of 0.1 s, but the callback takes no time and therefore has to
  // wait for the next frame to repeat.
  scheduler.frame(0.25);
  expect(counter).toEqual({ turns: expect.closeTo(2.5), ticks: 1 });
  scheduler.frame(1);
  endless.stop();
  scheduler.frame(1);
  expect(counter).toEqual({ turns: 3, ticks: 2 });
});

test('a tween plays other tweens in parallel and waits for the longest', async () => {
  const [a, b] = [new Node(), new Node()];
  const done = vi.fn();

  tween(a)
    .play(tween(a).to(0.2, { x: 10 }), tween(b).to(0.4, { x: 10 }))
    .to(0.1, { y: 10 })
    .ended()
    .then(done);

  scheduler.frame(0.3);
  expect([a.x, b.x, a.y]).toEqual([10, expect.closeTo(7.5), 0]);
  // The longer tween ends at 0.4 s, within this frame. The y movement starts from there, not from
  // the frame's end, and so reaches its goal at 0.5 s.
  scheduler.frame(0.2);
  // The promise is resolved during the frame, but `done` runs only as a microtask.
  await Promise.resolve();
  expect([b.x, a.y]).toEqual([10, 10]);
  expect(done).toHaveBeenCalledOnce();
});

test.each<[string, (node: Node) => void]>([
  ['all tweens end when their target is destroyed, even by one of their own steps', (node) => node.destroy()],
  ['stopTweens ends all tweens of a target, even if one of their own steps calls it', stopTweens],
])('%s', (_, end) => {
  const node = new Node();
  const late = vi.fn();

  tween(node)
    .to(0.1, { x: 1 })
    .call(() => end(node))
    .set({ x: 5 })
    .call(late)
    .start();

  // Still pausing when the first tween ends everything at 0.1 s, so its callback must not run
  // either.
  tween(node).delay(0.2).call(late).start();
  runFrames(0.5);
  expect(node.x).toBe(1);
  expect(late).not.toHaveBeenCalled();
});

test('a tween goes on when the target of a tween inside it is destroyed', () => {
  const [owner, coin] = [new Node(), new Node()];
  const done = vi.fn();

  tween(owner)
    .play(tween(coin).to(1, { x: 1 }))
    .call(done)
    .start();

  scheduler.frame(0.1);
  coin.destroy();
  // The child would need a full second, but a child that is over no longer counts, so `play` ends
  // in this frame.
  scheduler.frame(0.1);
  expect(done).toHaveBeenCalledOnce();
});

test('a callback that throws an error is logged and stops neither its own tween nor others', () => {
  const write = vi.spyOn(log, 'write').mockImplementation(() => {});
  const counter = { a: 0, b: 0 };

  tween(counter)
    .call(() => {
      throw new Error('no');
    })
    .to(0.1, { a: 1 })
    .start();

  tween(counter).to(0.1, { b: 1 }).start();
  scheduler.frame(0.1);
  expect(counter).toEqual({ a: 1, b: 1 });
  expect(write).toHaveBeenCalledOnce();
});

test('a tween can count through numbers or follow a curved path', () => {
  const node = new Node();
  const shown: number[] = [];
  const point = (x: number, y: number) => ({ x, y, z: 0 });

  tween(node)
    .path(1, bezier(point(0, 0), point(50, 100), point(100, 0)))
    .start();

  tween(node)
    .count(1, 100, 200, (value) => shown.push(value))
    .start();

  scheduler.frame(0.5);
  // At half the way the points weigh 0.25, 0.5 and 0.25, so y is 0.5 * 100 = 50.
  expect(node.position).toEqual(point(50, 50));
  scheduler.frame(0.5);
  expect(shown).toEqual([150, 200]);
});

test.each<[EaseName, number, number]>([
  // Eased progress after a quarter and after three quarters of the time.
  ['linear', 0.25, 0.75],
  ['easeOut', 0.4375, 0.9375],
  ['quadOut', 0.4375, 0.9375],
  ['quartIn', 0.0039, 0.3164],
  ['quartInOut', 0.03125, 0.96875],
  ['sineIn', 0.0761, 0.6173],
  ['backIn', -0.0641, 0.1826],
  ['backOut', 0.8174, 1.0641],
  ['bounceOut', 0.4727, 0.9727],
  ['elasticOut', 0.9116, 1.0055],
])('the easing %s follows its curve from 0 to 1', (name, quarter, threeQuarters) => {
  const ease = easingOf(name);
  expect([ease(0), ease(1)]).toEqual([0, 1]);
  expect(ease(0.25)).toBeCloseTo(quarter, 3);
  expect(ease(0.75)).toBeCloseTo(threeQuarters, 3);
});

test('a node that is shaken again before the first shake has ended returns to its place', () => {
  const node = new Node().setPosition(100, 0);
  const shakeNode = () =>
    shake(node, ({ x }) =>
      tween(node)
        .to(0.1, { x: x + 8 })
        .by(0.1, { x: -8 }),
    );
  shakeNode();
  runFrames(0.1);
  expect(node.x).toBeCloseTo(108);
  // Begins at the peak of 108. Taking that as the resting place would leave the node 8 too far
  // right.
  shakeNode();
  runFrames(1);
  expect(node.x).toBe(100);
});
