/*
 * Checks how counts travel up the tree of red-dot counters, and what a dot displays for the count
 * it is bound to. A fresh `RedSystem` is put on the hub before each test, and `init` builds its
 * tree from the relation table, so no count carries over. The tests change counters by name and
 * read them back with `getNews`, or bind a dot with `activate` and look at its nodes.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../engine/app.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { dot } from '../kit/elements/marks.ts';
import { buildNode } from '../kit/layout.ts';
import { RedPointComponent, RedType } from './RedPointComponent.ts';
import { RedSystem } from './RedSystem.ts';

let redSystem: RedSystem;
beforeEach(() => {
  redSystem = hub.GRedSystem = new RedSystem();
  redSystem.init();
  vi.spyOn(log, 'write').mockImplementation(() => {});
  return () => {
    vi.restoreAllMocks();
    app.scene.canvas.removeChildren();
  };
});

/**
 * A name without a counter yields 0 as well, so an expected 0 doesn't prove that the counter
 * exists.
 */
const counts = (...names: string[]) => names.map((name) => redSystem.getNews(name));

test.each<[string, () => void, number[]]>([
  [
    'a red dot’s count is also added to the counts of its parent dots',
    () => redSystem.setNews('backpack_prop_item', 5),
    [5, 5, 5],
  ],
  [
    'lowering a red dot’s count also lowers the counts of its parent dots',
    () => {
      redSystem.setNews('backpack_prop_item', 5);
      // The difference 2 - 5 = -3 is what moves up, so the parents go from 5 to 2, too.
      redSystem.setNews('backpack_prop_item', 2);
    },
    [2, 2, 2],
  ],
  ['a red dot’s count doesn’t fall below 0', () => redSystem.decrementNews('backpack_prop_item'), [0, 0, 0]],
  [
    'lowering a red dot’s count by 1 lowers its parent dot’s count by 1, too, and keeps the rest of it',
    () => {
      redSystem.incrementNews('backpack_prop_item');
      // All three counters are at 1 here. Setting the middle one to 4 passes a difference of 3
      // upwards, which gives 1, 4, 4, and the decrement then takes 1 from each.
      redSystem.setNews('backpack_prop', 4);
      redSystem.decrementNews('backpack_prop_item');
    },
    [0, 3, 3],
  ],
  [
    'a red dot’s count isn’t changed by invalid numbers or by counts for unknown names',
    () => {
      // Both -1 >= 0 and NaN >= 0 are false, so `setNews` drops these counts before they reach a
      // counter.
      for (const count of [-1, Number.NaN]) redSystem.setNews('backpack_prop_item', count);
      // Plain objects inherit a property of this name, but the map of counters has no entry for
      // it.
      redSystem.setNews('constructor', 1);
    },
    [0, 0, 0],
  ],
])('%s', (_, run, expected) => {
  run();
  expect(counts('backpack_prop_item', 'backpack_prop', 'backpack')).toEqual(expected);
});

test('a red dot’s count is added to its parent’s count, whether the parent lists its children or the child names its parent', () => {
  for (const name of ['backpack_ornament_desk_item', 'backpack_hallscene_item', 'backpack_voice'])
    redSystem.setNews(name, 1);
  // Each of the three counters adds 1 to `backpack_new`. `backpack` stays at 0 because none of
  // them has it as an ancestor.
  expect(counts('backpack_ornament', 'backpack_hallscene', 'backpack_new', 'backpack')).toEqual([1, 1, 3, 0]);
});

function dotOf(redtype: RedType): RedPointComponent {
  const holder = app.scene.canvas.add(new Node('dot'));
  const point = buildNode(dot({ number: '' }), 'point', holder);
  const [sprite, num] = [point.component(Sprite), point.child('number')!.component(Label)];
  return holder.addComponent(RedPointComponent, { redtype, point: sprite, num });
}

test.each<[string, RedType, number, [boolean, boolean, string]]>([
  ['a plain dot hides its number', RedType.Circle, 3, [true, false, '3']],
  ['a dot shows its number', RedType.Digit, 99, [true, true, '99']],
  ['a dot shows a large number as 99+', RedType.Digit, 150, [true, true, '99+']],
  ['a dot is hidden if there is nothing new', RedType.Digit, 0, [false, false, '']],
])('%s', (_, type, count, [shown, hasNumber, text]) => {
  const redPoint = dotOf(type);
  const { point, num } = redPoint;
  redPoint.activate('backpack_voice');
  // A count of 0 equals the initial one, so no view is notified. The hidden dot in that case is
  // the state that `activate` leaves behind.
  redSystem.setNews('backpack_voice', count);
  expect([point!.node.active, num!.node.active, num!.text]).toEqual([shown, hasNumber, text]);
});

test('a destroyed dot is no longer notified by any of the counters to which it was bound', () => {
  const redPoint = dotOf(RedType.Circle);
  redPoint.activate('backpack_voice');
  redPoint.activate('backpack_prop');

  // `updateUI` looks up the method at the moment of the call, so a spy set after the binding would
  // still notice a notification.
  const onUpdate = vi.spyOn(redPoint, 'onRedPointUpdate');
  redPoint.node.destroy();
  for (const name of ['backpack_voice', 'backpack_prop']) redSystem.setNews(name, 1);
  expect(onUpdate).not.toHaveBeenCalled();
});
