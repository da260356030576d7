/*
 * Checks that windows treat a missing field like a 0. The setup wraps the handlers of the
 * simulated hall once, and the flag `omitsZeros` decides for each response whether zeros are
 * removed. Each test records a window's texts, cuts the connection with the flag set, and compares
 * the texts after the data has been fetched again.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { D } from '../../core/config/D.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import type { RequestName } from '../../core/wire/hallMessages.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { awardsOf } from './exchange/awards.ts';

const client = new WholeClient();
const { time, hall, line } = client;
let omitsZeros = false;

beforeAll(async () => {
  await client.start();

  for (const [name, handler] of Object.entries(hall.handlers)) {
    hall.handlers[name as RequestName] = async (call) => {
      const response = await handler(call);
      // The flag is read after the handler has finished, so it also affects requests already under
      // way. Binary responses pass unchanged.
      return omitsZeros && !(response instanceof Uint8Array) ? (withoutZeros(response) as object) : response;
    };
  }
});
afterAll(() => client.stop());

/** Copies a response without its zeros, empty texts and empty lists, which some servers leave out. */
function withoutZeros(value: unknown): unknown {
  // List elements are kept even if they are 0, so positions don't shift.
  if (Array.isArray(value)) return value.map(withoutZeros);
  if (typeof value !== 'object' || value === null) return value;
  // An empty list becomes an empty text here, so one comparison covers both. `ret` stays even when
  // it is 0.
  const isIncluded = ([name, field]: [string, unknown]) => name === 'ret' || (field !== 0 && `${field}` !== '');
  const included = Object.entries(value).filter(isIncluded);
  return Object.fromEntries(included.map(([name, field]) => [name, withoutZeros(field)]));
}

const textsIn = ({ node }: UiFrmBase) =>
  node.componentsBelow(Label).flatMap(({ node, text }) => (node.activeInTree ? text : []));

// The arguments are functions because this table is evaluated before `beforeAll` has started the
// client.
test.each<[WindowName, () => unknown[]]>([
  ['uiShoppingMallEx', () => [kShopMenu.ORNAMENT]],
  ['uiShoppingMall', () => [4]],
  ['uipanicsummon', () => []],
  ['uipanicexchange', () => [awardsOf(101), D.DressCall[1]]],
])('%s shows the same texts when the server leaves out fields that are 0', async (name, args) => {
  const form = (await hub.uiManager.getUiFrmPromise(name))!;
  (form as { show(...args: unknown[]): void }).show(...args());
  await time.pass(3000);

  const expected = textsIn(form);
  omitsZeros = true;
  // After reconnecting, the client fetches everything again.
  line.cut();
  await time.pass(15_000);
  // Reset before the comparison, so a failure doesn't affect the next window.
  omitsZeros = false;
  expect(textsIn(form)).toEqual(expected);
  hub.uiManager.HideFrm(name);
});
