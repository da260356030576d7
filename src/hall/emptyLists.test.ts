import { afterAll, beforeAll, expect, test } from 'vitest';
import { DressCall } from '../../localhall/tables/DressCall.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { D } from '../core/config/D.ts';
import { kShopMenu } from '../core/constants/menus.ts';
import type { RequestName } from '../core/wire/hallMessages.ts';
import { Label } from '../engine/widgets/Label.ts';
import { hub } from '../hub.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';
import { awardsOf } from './shop/exchange/awards.ts';

const client = new WholeClient();
const { time, hall, line } = client;
/**
 * Name of the list that the server sends empty, or leaves out of its responses. If null, all responses stay as they
 * are.
 */
let emptied: { list: string; isLeftOut: boolean } | null = null;

/** Used by `JSON.stringify` on each value of a response: empties the list named in `emptied`, or removes it. */
function emptyLists(_key: string, value: any): unknown {
  if (emptied && value && Object.hasOwn(value, emptied.list))
    return { ...value, [emptied.list]: emptied.isLeftOut ? undefined : [] };
  const isJsonText = typeof value === 'string' && value.startsWith('{');
  return isJsonText ? JSON.stringify(JSON.parse(value), emptyLists) : value;
}

beforeAll(async () => {
  await client.start();
  client.leavesOutZeros = false;

  for (const [name, handler] of Object.entries(hall.handlers)) {
    hall.handlers[name as RequestName] = async (call) => {
      const response = await handler(call);
      return emptied && response && !(response instanceof Uint8Array)
        ? JSON.parse(JSON.stringify(response, emptyLists))
        : response;
    };
  }
});
afterAll(() => client.stop());

async function open(name: WindowName, args: unknown[]): Promise<UiFrmBase> {
  const form = (await hub.uiManager.getUiFrmPromise(name))!;
  (form as { show(...args: unknown[]): void }).show(...args);
  await time.pass(3000);
  return form;
}

function textsIn({ node }: UiFrmBase): string[] {
  return node.componentsBelow(Label).flatMap(({ node, text }) => (node.activeInTree && text ? text : []));
}

/**
 * Opens a window while the given list is empty or left out. Returns the texts that it shows, without their numbers,
 * because the remaining times change.
 */
async function textsWithout(
  name: WindowName,
  parms: object | undefined,
  list: string,
  isLeftOut: boolean,
): Promise<string[]> {
  emptied = { list, isLeftOut };
  const form = await open(name, [{ ...parms }]);
  const texts = textsIn(form).map((text) => text.replace(/\d+/g, '0'));

  // Destroy the window, so that the next one doesn't show what this one has drawn.
  form.node.destroy();
  emptied = null;
  await time.pass(1000);

  return texts.sort();
}

test.each<[WindowName, string, object?]>([
  ['UiActTimeLogin', 'receive_step', { act_id: 1077 }],
  ['uiActDigReward', 'opened_hole', { act_id: 899 }],
  ['uiActLimitlessGift', 'enjoy_data', { act_id: 1916 }],
  ['UiQslMain', 'status_free', { act_id: 1098 }],
  ['UiHallTask', 'task_list'],
  ['UiBfRecord', 'room_record_list'],
  ['uiShoppingMallEx', 'goods_list'],
  ['UiDuiHuanLayer', 'award_list'],
  ['UiUserHome', 'data', { uid: 500001 }],
  ['UiAchieveMain', 'achieve_lv'],
  ['uidresssummon', 'prop', DressCall.rows[0]],
])('the window %s shows the same texts whether the server sends an empty %s or none', async (name, list, parms) => {
  const expected = await textsWithout(name, parms, list, false);
  expect(expected.length).toBeGreaterThan(1);
  expect(await textsWithout(name, parms, list, true)).toEqual(expected);
});

test.each<[WindowName, () => unknown[]]>([
  ['uiShoppingMallEx', () => [kShopMenu.ORNAMENT]],
  ['uiShoppingMall', () => [4]],
  ['uipanicsummon', () => []],
  ['uipanicexchange', () => [awardsOf(101), D.DressCall[1]]],
])('the window %s shows the same texts if the server leaves out fields that are 0', async (name, args) => {
  const form = await open(name, args());
  const expected = textsIn(form);

  client.leavesOutZeros = true;
  // After reconnecting, the client fetches everything again.
  line.cut();
  await time.pass(15_000);
  client.leavesOutZeros = false;
  expect(textsIn(form)).toEqual(expected);
  hub.uiManager.HideFrm(name);
});
