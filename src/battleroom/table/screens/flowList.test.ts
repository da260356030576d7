/*
 * Builds a payment list on a virtual clock, taps a name that is cut off, and checks that the
 * bubble with the full name goes away once the list scrolls.
 */
import { beforeEach, expect, test } from 'vitest';
import { tap } from '../../../../testing/fakeFinger.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { ListView } from '../../../ui/list/ListView.ts';
import { flowList, showPayments } from './flowList.ts';

const time = setClock(new VirtualClock());
beforeEach(() => app.run());

test('scrolling the list of payments hides the full name that a tap has shown', () => {
  setSession({ mySite: 0, pNumMax: 4, entergame: null });
  Object.assign(hub, { AudioHelper: { Self: null } });

  // At a width of 500, the name gets 500 - 400 = 100 pixels. The text is wider, so the row's touch
  // area is active.
  const list = buildNode(flowList({ size: [500, 400] }), 'list', app.scene.canvas);
  const line = { detail: '自摸(清一色 对对胡 三暗刻)', beishu: 64, hu_type: 1, score: 100, from: [1] };
  const view = list.component(ListView)!;

  // Twenty rows take 20 * 56 + 19 * 8 = 1272 pixels, more than the list's height of 400, so there
  // is something to scroll.
  showPayments(view, Array(20).fill(line));
  time.advance(100);

  const { x, y } = view.scrollView!.content!.children[2]!.child('touch@')!.worldPosition;
  tap(x, y);
  expect(list.child('whole')).toBeTruthy();
  view.scrollView!.scrollTo({ x: 0, y: 100 });
  time.advance(100);
  expect(list.child('whole')).toBeFalsy();
});
