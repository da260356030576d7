import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../engine/app.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { dot } from '../kit/elements/rewards.ts';
import { make } from '../kit/layout.ts';
import { RedPointComponent, RedType } from './RedPointComponent.ts';
import { RedSystem } from './RedSystem.ts';

let red: RedSystem;
beforeEach(() => {
  red = hub.GRedSystem = new RedSystem();
  red.init();
  vi.spyOn(log, 'write').mockImplementation(() => {});
  return () => {
    vi.restoreAllMocks();
    app.scene.canvas.removeChildren();
  };
});

const counts = (...names: string[]) => names.map((name) => red.getNews(name));

test.each<[string, () => void, number[]]>([
  ['a leaf counts for all above it', () => red.setNews('backpack_prop_item', 5), [5, 5, 5]],
  [
    'less below is less above',
    () => {
      red.setNews('backpack_prop_item', 5);
      red.setNews('backpack_prop_item', 2);
    },
    [2, 2, 2],
  ],
  ['nothing is less than none', () => red.decrementNews('backpack_prop_item'), [0, 0, 0]],
  [
    'what was set in between stays',
    () => {
      red.incrementNews('backpack_prop_item');
      red.setNews('backpack_prop', 4);
      red.decrementNews('backpack_prop_item');
    },
    [0, 3, 3],
  ],
  [
    'counts that are none change nothing',
    () => {
      for (const count of [-1, Number.NaN]) red.setNews('backpack_prop_item', count);
      red.setNews('constructor', 1);
    },
    [0, 0, 0],
  ],
])('%s', (_, run, expected) => {
  run();
  expect(counts('backpack_prop_item', 'backpack_prop', 'backpack')).toEqual(expected);
});

test('tabs on both sides of the table hang under the new backpack', () => {
  for (const name of ['backpack_ornament_desk_item', 'backpack_hallscene_item', 'backpack_voice']) red.setNews(name, 1);
  expect(counts('backpack_ornament', 'backpack_hallscene', 'backpack_new', 'backpack')).toEqual([1, 1, 3, 0]);
});

function dotOf(redtype: RedType): RedPointComponent {
  const holder = app.scene.canvas.add(new Node('dot'));
  const point = make(dot({ number: '' }), 'point', holder);
  const [sprite, num] = [point.component(Sprite), point.child('number')!.component(Label)];
  return holder.addComponent(RedPointComponent, { redtype, point: sprite, num });
}

test.each<[string, RedType, number, [boolean, boolean, string]]>([
  ['a dot', RedType.Circle, 3, [true, false, '3']],
  ['a number', RedType.Digit, 99, [true, true, '99']],
  ['a large number', RedType.Digit, 150, [true, true, '99+']],
  ['nothing new', RedType.Digit, 0, [false, false, '']],
])('%s', (_, type, count, [shown, counted, text]) => {
  const one = dotOf(type);
  const { point, num } = one;
  one.activate('backpack_voice');
  red.setNews('backpack_voice', count);
  expect([point!.node.active, num!.node.active, num!.text]).toEqual([shown, counted, text]);
});

test('a dot that was bound to several counters hears of none when it is gone', () => {
  const one = dotOf(RedType.Circle);
  one.activate('backpack_voice');
  one.activate('backpack_prop');
  const heard = vi.spyOn(one, 'onRedPointUpdate');
  one.node.destroy();
  for (const name of ['backpack_voice', 'backpack_prop']) red.setNews(name, 1);
  expect(heard).not.toHaveBeenCalled();
});
