import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { D } from '../../core/config/D.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { awardsOf } from './exchange/awards.ts';

const client = new WholeClient();
const { time, hall, line } = client;
let isShort = false;

beforeAll(async () => {
  await client.start();
  for (const [id, handler] of Object.entries(hall.handlers)) {
    hall.handlers[Number(id)] = async (call) => {
      const answer = await handler!(call);
      return isShort && !(answer instanceof Uint8Array) ? (shortened(answer) as object) : answer;
    };
  }
});
afterAll(() => client.stop());

/** Copies a response without its zeros and empty lists, which some servers leave out. */
function shortened(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(shortened);
  if (typeof value !== 'object' || value === null) return value;
  const isTold = ([name, field]: [string, unknown]) => name === 'ret' || (field !== 0 && `${field}` !== '');
  const told = Object.entries(value).filter(isTold);
  return Object.fromEntries(told.map(([name, field]) => [name, shortened(field)]));
}

const textsIn = ({ node }: UiFrmBase) =>
  node.componentsBelow(Label).flatMap(({ node, text }) => (node.activeInTree ? text : []));

test.each([
  ['uiShoppingMallEx', () => [kShopMenu.ORNAMENT]],
  ['uiShoppingMall', () => [4]],
  ['uipanicsummon', () => []],
  ['uipanicexchange', () => [awardsOf(101), D.DressCall[1]]],
])('%s shows the same texts when the server leaves out fields that are 0', async (name, args) => {
  const form = (await hub.uiManager.getUiFrmPromise(name)) as unknown as UiFrmBase;
  form.show(...args());
  await time.pass(3000);
  const usual = textsIn(form);
  isShort = true;
  // After reconnecting, the client fetches everything again.
  line.cut();
  await time.pass(15_000);
  isShort = false;
  expect(textsIn(form)).toEqual(usual);
  hub.uiManager.HideFrm(name);
});
