/*
 * Checks when animations send events and where they move nodes, by passing chosen seconds to
 * `scheduler.frame` instead of waiting for real time. One such call advances whatever is playing,
 * whether skeleton, clip or particles. Each test gets a fresh node and skeleton, whose listeners
 * write to `received`, so its order shows what was sent first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { app } from '../app.ts';
import { missingAssets } from '../assets/missingAssets.ts';
import { Node } from '../Node.ts';
import { scheduler } from '../scheduler.ts';
import { Sprite } from '../widgets/Sprite.ts';
import { Clip, registerClips } from './Clip.ts';
import { figureAt, registerAnimations } from './figures.ts';
import { Particles } from './Particles.ts';
import { Skeleton } from './Skeleton.ts';

registerAnimations({
  'ab_test://rider': {
    parts: { horse: { picture: 'art://item-gift', at: [0, -20] }, hat: { picture: 'art://item-coin', at: [5, 40] } },
    animations: {
      throw: { seconds: 0.5, events: { let_go: 0.2 }, parts: { hat: 'rise' } },
      ride: { seconds: 2, motion: 'float' },
    },
  },
});
registerClips({
  test_lift: {
    seconds: 0.4,
    parts: {
      'inner/tile': {
        y: { 0: 0, 1: 40 },
        ease: 'linear',
      },
    },
  },
});

let node: Node;
let skeleton: Skeleton;
let received: string[];
beforeEach(() => {
  node = app.scene.canvas.add(new Node());
  skeleton = node.addComponent(Skeleton, { figure: figureAt('ab_test://rider') });
  received = [];
  skeleton.completed.on((name) => received.push(`${name} over`));
  // With this listener in place, an animation that has no time for `let_go` sends it at its end,
  // just before `completed`.
  skeleton.onEvent('let_go', () => received.push('let_go'));
});
afterEach(() => app.scene.canvas.removeChildren());

test('a figure plays one animation, then loops the next, and sends all events on time', () => {
  skeleton.play('throw').playNext('ride', true);
  scheduler.frame(0.25);
  expect([skeleton.animation, ...received]).toEqual(['throw', 'let_go']);
  // `throw` reaches 0.6 of its 0.5 seconds, so `ride` begins at 0.1, and the 1.9 seconds that
  // follow take it to its end at 2.
  scheduler.frame(0.35);
  expect([skeleton.animation, ...received]).toEqual(['ride', 'let_go', 'throw over']);
  scheduler.frame(1.9);
  // `ride` has no time for the event `let_go`, so this event is sent at the end of each run.
  expect(received.slice(2)).toEqual(['let_go', 'ride over']);
  scheduler.frame(2);
  expect(received.slice(4)).toEqual(['let_go', 'ride over']);
});

test.each<[string, () => void]>([
  [
    'an animation ends even if the address of its animated figure is unknown',
    () => (skeleton.figure = figureAt('ab_test://nobody')),
  ],
  ['an animation ends even if its node is hidden', () => (node.active = false)],
  ['an animation ends even if there is no animated figure', () => (skeleton.figure = null)],
])('%s', async (_, prepare) => {
  prepare();

  const onEnd = vi.fn();
  void skeleton.playOnce('whatever').then(onEnd);
  // Just over 1 second, the duration of an animation that defines none.
  scheduler.frame(1.01);
  // Promise callbacks run as microtasks, so `onEnd` is called only once the test yields.
  await Promise.resolve();
  expect(onEnd).toHaveBeenCalledOnce();
  expect(received).toEqual(['let_go', 'whatever over']);
});

test('if another animation replaces the current one, `playOnce` resolves when the new one ends', async () => {
  const onEnd = vi.fn();
  void skeleton.playOnce('ride').then(onEnd);
  // Replacing `ride` doesn't send `completed`, so the promise keeps waiting and resolves with
  // `throw`.
  skeleton.play('throw');
  scheduler.frame(0.5);
  await Promise.resolve();
  expect(onEnd).toHaveBeenCalledOnce();
});

test('changing the animated figure continues the current animation, and no event is sent twice', () => {
  skeleton.play('throw');
  scheduler.frame(0.25);
  // This figure has no row for `throw`, which therefore lasts the default 1 second now. It goes on
  // from 0.25 and ends at 1.05.
  skeleton.figure = figureAt('ab_test://other');
  scheduler.frame(0.8);
  expect(received).toEqual(['let_go', 'throw over']);
});

test('an animation that is paused or slowed down sends its events later, and none after its node was destroyed', () => {
  skeleton.play('throw');
  skeleton.paused = true;
  scheduler.frame(5);
  skeleton.paused = false;
  skeleton.speed = 0;
  scheduler.frame(5);
  skeleton.speed = 0.5;
  // The two long frames added no time. Half speed makes this 0.25 seconds, past `let_go` at 0.2
  // but before the end at 0.5.
  scheduler.frame(0.5);
  expect([skeleton.animation, ...received]).toEqual(['throw', 'let_go']);
  node.destroy();
  scheduler.frame(5);
  expect(received).toEqual(['let_go']);
});

test('the parts of a figure can be colored, return to their places before the next animation, and are copied only once', () => {
  const hat = skeleton.part('hat');
  hat.color = '#ff0000';
  skeleton.play('throw');
  scheduler.frame(0.4);
  // At 0.8 of the time, `quadOut` has covered 0.96 of the 90 units of `rise`: 40 + 86.4 = 126.4.
  expect(hat.node.y).toBeGreaterThan(100);
  skeleton.play('ride');
  expect([hat.node.x, hat.node.y, hat.node.opacity]).toEqual([5, 40, 255]);

  const copy = app.scene.canvas.add(node.copy());
  expect(copy.componentsBelow(Sprite).map((sprite) => sprite.node.name)).toEqual(['horse', 'hat']);
});

test('a clip moves nodes relative to their position, even if other code moves them meanwhile', () => {
  const tile = node.add(new Node('inner')).add(new Node('tile').setPosition(0, 100));
  const clip = node.addComponent(Clip);

  clip.play('test_lift');
  scheduler.frame(0.2);
  expect(tile.y).toBeCloseTo(120);
  clip.play('test_lift');
  expect(tile.y).toBe(100);
  scheduler.frame(0.2);
  // The motion takes 500 as its new start, because the field no longer holds the value that it set
  // last. Its final offset of 40 then gives 540.
  tile.y = 500;
  scheduler.frame(0.3);
  expect([tile.y, clip.animation]).toEqual([540, '']);
  clip.play('test_unknown');
  expect([...missingAssets]).toContain('clip test_unknown');
});

test('particles fly away and are hidden at the end', () => {
  const particles = node.addComponent(Particles);
  particles.play('sparks');

  const particle = node.child('particles')!.children[0]!;
  // Progress is 0.5 / 0.9, which slows to about 0.8 of the flight. Even the shortest flight, 30 %
  // of 130, has then covered about 31 units.
  scheduler.frame(0.5);
  expect(Math.hypot(particle.x, particle.y)).toBeGreaterThan(30);
  scheduler.frame(0.5);
  expect([particle.active, particles.animation]).toEqual([false, '']);
});
