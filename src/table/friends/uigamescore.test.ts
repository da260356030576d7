/*
 * Checks by coordinates that the boxes with points stay clear of the lettering for a drawn hand
 * and that the left and right boxes mirror each other. Both tests fill the boxes through
 * `setpiaofen` and then read the slots. The second test uses the UI services that the first one
 * has put on `hub`, so the order matters.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../forms.ts';
import { MIDDLE_VIEW } from '../protocol/seats.ts';

/** Size of the lettering that announces a drawn hand, without the glow around it. */
const LETTERING = { width: 236, height: 134 };

test('the announcement of a drawn hand covers nobody’s points, even if these have several parts or a long list of patterns', async () => {
  setClock(new VirtualClock());
  Object.assign(hub, createUiServices());
  setSession({ mySite: 0, pNumMax: 4 });

  const main = (await hub.uiManager.getUiFrmPromise('UiGameMain'))!;
  const points = (await hub.uiManager.getUiFrmPromise('uigamescore'))!;
  const parts = ['豆分:6', '鸡分:1', '连庄分:2', '估卖分:4'];
  // Only the odd seats get patterns. They are at the sides, where boxes keep their minimum width
  // and a long list needs more lines.
  const patternsOf = (seat: number) => (seat % 2 ? '清一色 七对 杠上开花 自摸:32倍' : '');
  points.setpiaofen([0, 1, 2, 3].map((pSite) => ({ pSite, change: 13, txt: patternsOf(pSite), parts })));

  const lettering = main.announcementNodeOf(MIDDLE_VIEW);
  const coveredSeats = points.slots.children.filter((slot) => {
    const { width, height } = transformOf(slot);
    // Two centered boxes are apart if their distance on one axis is at least half the sum of their
    // sizes. For a box 190 wide that is (190 + 236) / 2 = 213.
    const isBeside = Math.abs(slot.x - lettering.x) >= (width + LETTERING.width) / 2;
    const isAboveOrBelow = Math.abs(slot.y - lettering.y) >= (height + LETTERING.height) / 2;
    return !isBeside && !isAboveOrBelow;
  });
  expect(coveredSeats).toEqual([]);
});

test('points appear on the same side of the table as their player, even if the table limits the player’s badges', async () => {
  setSession({ getMjconfig: () => ({ table: { places: { 3: { badgesWidth: 170 } } } }) });
  const points = (await hub.uiManager.getUiFrmPromise('uigamescore'))!;
  points.setpiaofen([0, 1, 2, 3].map((pSite) => ({ pSite, change: 1, txt: '' })));
  // The slots are in the order bottom, right, top, left.
  const [, right, , left] = points.slots.children;
  expect([left!.x, left!.y]).toEqual([-right!.x, right!.y]);
});
