/*
 * Checks what players see while data is still on its way. The hall's handlers are slowed down
 * before the client starts, so the login is slow too, and the bar's texts are recorded at the
 * moment of the login event. The later cases open one window each, first while requests for the
 * bag are refused and then after one has succeeded, and compare the texts of the same labels.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { refuse } from '../../localhall/handler.ts';
import { itemList } from '../../localhall/tables/itemList.ts';
import { onoff } from '../../localhall/tables/onoff.story.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { sleep } from '../core/timers/sleep.ts';
import type { RequestName } from '../core/wire/hallMessages.ts';
import { Label } from '../engine/widgets/Label.ts';
import { hub } from '../hub.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';
import { UserBeanComp } from './widgets/UserBeanComp.ts';

/** How long each response takes, in milliseconds. */
const DELAY = 800;
/** A card game with rooms in which players can double a hand with a card. */
const CARD_GAME_RULES = 3;

// Switches off the story for new players. With it, the login loads the player's record in any case.
for (const row of onoff) row.ids = 1;
const client = new WholeClient();
const { time, hall } = client;
/** The texts in the hall's bar with coins, diamonds, hammers and crystals. */
const balances = () => {
  const [bar] = hub.uiManager.get_loaded_ui('UiHallMain')!.node.componentsBelow(UserBeanComp);
  return bar!.node.componentsBelow(Label).map(({ text }) => text);
};
let firstBalances: string[] = [];

beforeAll(async () => {
  // Wraps the handlers before `client.start()`, since the responses during the login have to be
  // late as well. `Object.entries` returns a finished list, so replacing handlers inside the loop
  // is fine.
  for (const [name, handler] of Object.entries(hall.handlers)) {
    hall.handlers[name as RequestName] = async (call) => {
      await sleep(DELAY);
      return handler(call);
    };
  }

  // The listener has to be added before the start, during which the event fires. Reading the bar
  // after the start could be too late to find it still empty.
  eventMananger.AddListener(EventName.on_sys_login, () => {
    firstBalances = balances();
  });
  await client.start();
});
afterAll(() => client.stop());

test('on a slow connection, the hall opens without the player’s balances and items, instead of showing 0', async () => {
  expect(firstBalances).toEqual(['', '', '', '']);
  await time.pass(3000);
  expect(balances()).toEqual(['10万', '1000', '60', '500']);
});

test.each<[name: WindowName, options?: object]>([
  ['UiHallMain'],
  ['UiGoldMain', { rule_ids: [CARD_GAME_RULES] }],
  ['uiShenshouRoom'],
  ['UiTownShop'],
  ['uidresssummon'],
  ['UiDuiHuanLayer'],
])('in the window %s, the numbers of items stay empty until a request for the bag succeeds', async (name, options) => {
  hub.userBagManager.on_account_change();
  // Replaces the delayed handler, so this refusal comes without `DELAY`. It stays in place until
  // the successful handler below takes over.
  hall.handlers.getBag = () => refuse(0);
  void hub.userBagManager.getUserBag();

  const form = (await hub.uiManager.getUiFrmPromise(name)) as UiFrmBase;
  form.hide();
  form.show(options as never);
  await time.pass(3000);
  const labels = form.node.componentsBelow(Label).filter(({ node }) => node.activeInTree);
  // Keeps the texts themselves, because the same labels are read again once the bag has loaded.
  const earlyTexts = new Map(labels.map((label) => [label, label.text]));

  // Every item gets the same conspicuous count, so a label that contains 777 afterwards must be
  // one that shows a number of items. Its earlier text has to be empty. If no label shows 777, the
  // set is empty, and `[]` doesn't equal `['']`, so the test fails instead of passing unnoticed.
  const num = 777;
  const data = itemList.rows.map(({ itemId }) => ({ item_id: itemId, num, expire_time: 0 }));
  hall.handlers.getBag = () => ({ data });
  void hub.userBagManager.getUserBag();
  await time.pass(3000);

  const itemCounts = labels.filter(({ text }) => text.includes(`${num}`));
  const textsWhileLoading = new Set(itemCounts.map((label) => earlyTexts.get(label)));
  expect([...textsWhileLoading]).toEqual(['']);
  form.hide();
});
