/*
 * Checks that `showEntry` gives a priced cell the contained item's picture when the award row has
 * no `prize_icon`.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import type { AwardRow } from '../exchange/awards.ts';
import { pricedCell, showEntry } from './prizeBrowser.ts';

test('a prize without a picture of its own shows the picture of the item that it contains', async () => {
  const time = setClock(new VirtualClock());
  // `showEntry` loads the currency picture through `hub.util_ui`, so the services must be in place
  // before it runs.
  Object.assign(hub, createUiServices());
  const cell = buildNode(pricedCell, 'prize', new Node('list'));
  const award = { prize_id: 1, prize_name: '金冠头像框', cost_item_id: 9, cost_item_num: 240 } as AwardRow;
  const item = { itemId: 20004, itemName: '金冠头像框', itemIcon: 'art://frame-crown', itemType: 7 };
  const record = { prize_id: 1, remain_stock: -1, current_ex_count: 0, can_ex: 1, possess: 0 };

  showEntry(cell, { award, item, record });
  // `showEntry` returns without waiting for its pictures, so the address can be checked only after
  // some virtual time has passed.
  await time.pass(1000);
  expect(fieldsOf(cell, pricedCell).prizeIcon.picture?.address).toBe('art://frame-crown');
});
