/*
 * Drives a hand of cards with simulated fingers and hand-stepped animation frames, then checks the
 * card nodes and the set of raised cards. Each test starts with an empty fan and fills it with
 * show before dealing or touching. Tests that expect a touch to raise cards also set choose,
 * without which no drag begins.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { down, move, resetScreen, tap, up } from '../../../testing/fakeFinger.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { ids } from '../exampleCards.ts';
import { type CardId, idsOf } from '../rules/cardIds.ts';
import { HandFan } from './HandFan.ts';

let fan: HandFan;
beforeEach(() => {
  fan = new HandFan(app.scene.canvas, { size: 'hand', y: 0, maxDistance: 60 });
});
afterEach(() => {
  // The fan listens to app-wide signals, so without this it would still react during later tests.
  fan.stop();
  resetScreen();
});

const [three, four, five] = ids('3 4 5') as [CardId, CardId, CardId];
const advance = (seconds: number) => {
  // One frame lasts 0.05 seconds, so advance(0.05) runs a single frame and advance(2) runs 40.
  for (let i = 0; i < 20 * seconds; i++) scheduler.frame(0.05);
};

test.each([
  [
    'a card stays raised if the player raises it while the hand closes the gap left by a removed card',
    [],
    [four],
    [0, 20],
  ],
  [
    'a card stays down if the player lowers it while the hand closes the gap left by a removed card',
    [four],
    [],
    [0, 0],
  ],
])('%s', (_, before, after, heights) => {
  fan.show([three, four, five], () => [], false);
  fan.raise(before);
  advance(1);
  fan.show([three, four], () => [], false);
  // One frame leaves the 0.2-second slide unfinished, so the next raise has to replace that tween,
  // not run beside it.
  advance(0.05);
  fan.raise(after);
  advance(1);
  expect(fan.node.children.map(({ y }) => y)).toEqual(heights);
});

test('raised cards are lowered when new ones join the hand', () => {
  fan.show([three, four], () => [], false);
  fan.raise([four]);
  fan.show([three, four, five], () => [], false);
  // The new card waits 0.8 seconds above the hand and then slides for 0.2, so it has settled by
  // now.
  advance(2);
  expect(fan.node.children.map(({ y }) => y)).toEqual([0, 0, 0]);
});

test('the card left of an equal pair stays in place when the server lists the hand again', () => {
  const [first, second] = idsOf([40, 40]) as [CardId, CardId];
  fan.show([second], () => [], false);
  fan.show([first], () => [], false);
  // No frame has run, so a newly made node would still be at height 40, while the reused one is at
  // 0.
  expect(fan.node.children.map(({ y }) => y)).toEqual([0]);
});

test('cards come face down from the middle of the table and are turned up in the hand', () => {
  const isShown = ({ opacity }: { opacity: number }) => opacity > 0;
  const coveredCards = fan.node.parent!.child('coming')!;
  fan.show([three, four, five], () => [], false);
  fan.deal(3, () => {});
  advance(0.1);
  expect([fan.node.children.some(isShown), coveredCards.children.some(isShown)]).toEqual([false, true]);

  advance(3);
  expect([fan.node.children.every(isShown), coveredCards.children]).toEqual([true, []]);
});

test('cards lie side by side during the deal, and none is raised, even if the hand had other cards before', () => {
  fan.show([three, four, five], () => [], false);
  fan.raise([five]);
  fan.show(ids('5 6 7'), () => [], false);
  fan.deal(3, () => {});
  // The cards gather in the middle only after 2.3 seconds plus their flight. Until then they lie
  // in deal order, as do the child nodes, so the x values don't depend on the shuffle.
  advance(2);
  expect(fan.node.children.map(({ x }) => x)).toEqual([-60, 0, 60]);
  expect([...fan.raised]).toEqual([]);
});

test('cards can only be raised after the deal', () => {
  fan.choose = (touched) => new Set(touched);
  fan.show([three, four, five], () => [], false);
  fan.deal(3, () => {});
  advance(1);
  // The middle of the 3 is at -60, but the 4 already covers it at this point.
  tap(-40, 0);

  const early = [...fan.raised];
  advance(2);
  tap(-40, 0);
  expect([early, [...fan.raised]]).toEqual([[], [four]]);
});

test('a player who returns to the page during the deal sees their whole hand at once', () => {
  fan.show([three, four, five], () => [], false);
  fan.deal(3, () => {});
  app.shown.emit();
  expect(fan.node.children.map(({ x, opacity }) => [x, opacity])).toEqual([
    [-60, 255],
    [0, 255],
    [60, 255],
  ]);
});

test('a finger that has left the hand upwards selects no more cards', () => {
  fan.choose = (touched) => new Set(touched);
  fan.show([three, four, five], () => [], false);
  down(-100, 0);
  move(-40, 0);
  // Too high to be level with the hand, so the drag still ends at the 4.
  move(60, 150);
  up(60, 150);
  expect([...fan.raised]).toEqual([three, four]);
});

test('two thumbs can raise cards at the same time', () => {
  // Raising replaces the whole set, so the other thumb's cards must be included.
  fan.choose = (touched) => new Set([...fan.raised, ...touched]);
  fan.show([three, four, five], () => [], false);
  down(-100, 0, 1);
  down(60, 0, 2);
  up(-100, 0, 1);
  up(60, 0, 2);
  expect([...fan.raised]).toEqual([three, five]);
});

test('a thumb that slips off its card while the other one raises cards still raises its own', () => {
  fan.choose = (touched) => new Set([...fan.raised, ...touched]);
  fan.show([three, four, five], () => [], false);
  down(-100, 0, 1);
  down(60, 0, 2);
  // Outside the hand, the lifted thumb doesn't count as resting, so its drag ends normally and
  // raises the 3.
  up(-100, 300, 1);
  up(60, 0, 2);
  expect([...fan.raised]).toEqual([three, five]);
});

test('a thumb that rests on a card while the other one raises cards doesn’t raise its own when it is lifted', () => {
  fan.choose = (touched) => new Set([...fan.raised, ...touched]);
  fan.show([three, four, five], () => [], false);
  const time = setClock(new VirtualClock());
  down(-100, 0, 1);
  time.advance(1000);
  down(60, 0, 2);
  up(60, 0, 2);
  up(-100, 0, 1);
  expect([...fan.raised]).toEqual([five]);
});

// The columns after the title are the hand shown during the touch, whether it is locked, the
// indexes darkened during and after the touch, and the raised cards. Showing the same ids keeps
// the drag; showing others clears it.
test.each([
  [
    'the card under the finger stays darkened when the same hand is shown again',
    [three, four, five],
    false,
    [1],
    [],
    [four],
  ],
  [
    'if the hand is locked while the player touches a card, all cards stay darkened and none is raised',
    [three, four, five],
    true,
    [0, 1, 2],
    [0, 1, 2],
    [],
  ],
  ['a touch has no effect if other cards have moved under the finger', [three, five], false, [], [], []],
])('%s', (_, ids, isLocked, before, after, raised) => {
  const shaded = () => fan.node.children.flatMap(({ tint }, at) => (tint === '#ffffff' ? [] : [at]));
  fan.choose = (touched) => new Set(touched);
  fan.show([three, four, five], () => [], false);
  down(-40, 0);
  fan.show(ids, () => [], isLocked);

  const duringTouch = shaded();
  up(-40, 0);
  expect([duringTouch, shaded(), [...fan.raised]]).toEqual([before, after, raised]);
});
