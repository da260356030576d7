/*
 * Opens one settlement window on a virtual clock and checks it in two ways: what a late town item
 * does to the recorded profit, and where the buttons at the top stand. Both tests use the window
 * opened in `beforeAll`.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { boot } from '../../boot.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { TownItemID } from '../../hall/town/rules/kinds.ts';
import { hub } from '../../hub.ts';
import { shots } from '../cards.shots.ts';
import { CardClient } from '../client/CardClient.ts';

beforeAll(async () => {
  setClock(new VirtualClock());
  boot();
  await hub.addFeatures();
  env.framed = true;
  // Switches all options on, because the town button is only shown if its option is.
  vi.spyOn(onOffManager, 'getOnff').mockReturnValue(true);
  await shots.pokerDiss();
});

test('an item for the town that is reported after the settlement has opened is added to the hand’s record', () => {
  D.itemList = { [TownItemID.TownItem_Chuizi]: { itemIcon: 'hammer' } } as never;
  const client = tableClient(CardClient);
  client.steps[Hall.townItemWon.id]!.play!(client, { desk_id: 1, type: 0, num: 5 });
  // The list must hold exactly one entry, so the five items have joined the hand's record and not
  // started a second one.
  expect(globalData.gold_profit_recordList).toMatchObject([{ prop_count: 5 }]);
});

test('without the button for sharing, the other buttons stay next to each other when the page is resized', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('UiPokerDiss'))!;
  const town = form.root.child('btnTown')!;
  // The hidden button takes no space: the first button is 86 from the right edge and the town
  // button 86 + 62 = 148. At its initial distance of 210, the town button would be 124 away.
  expect([form.btn_share.active, town.active, form.btnHide.x - town.x]).toEqual([false, true, 62]);

  app.resize(1000, 500);
  expect(form.btnHide.x - town.x).toBe(62);
});
