/*
 * Opens windows one after another in a single running client, scrolls the first visible list of
 * each to its end, renews the window and compares the scroll offset before and after.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../testing/wholeClient.ts';
import { dressSummon_IsOpen } from '../core/state/dress.ts';
import { transformOf } from '../engine/widgets/UITransform.ts';
import { hub } from '../hub.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';
import { ListView } from '../ui/list/ListView.ts';
import { awardsOf } from './shop/exchange/awards.ts';

const client = new WholeClient();
const { time } = client;

beforeAll(() => client.start());
afterAll(() => client.stop());

/**
 * A function, because the table of cases is built before `beforeAll` has started the client; the
 * test calls it once the window exists.
 */
const exchangeArgs = () => {
  const summon = dressSummon_IsOpen()!;
  return [awardsOf(summon.page_id), summon];
};

test.each<[WindowName, () => unknown[]]>([
  ['UiHallTask', () => []],
  ['UiHallMail', () => []],
  ['UiTownNotice', () => []],
  ['UiAssistantMain', () => []],
  ['c10ttlAchieve', () => []],
  ['uiActCollection_JieRi', () => [{ act_id: 2059 }]],
  ['uisummonexchange', exchangeArgs],
  ['uipanicexchange', exchangeArgs],
])('the list in the window %s keeps its scroll position when it is loaded again', async (name, args) => {
  const form = (await hub.uiManager.getUiFrmPromise(name)) as UiFrmBase & { show(...args: unknown[]): void };
  form.show(...args());
  await time.pass(3000);

  const { scrollView } = form.node.componentsBelow(ListView).find(({ node }) => node.activeInTree)!;
  // Only a part of the first row is visible, so that even a short list scrolls.
  transformOf(scrollView!.content!.parent!).height = 50;
  await time.pass(100);
  scrollView!.scrollToBottom();

  // The offset must be above 0 before `renew()`. A list that never scrolled would stay at 0 and
  // pass the comparison without proving anything.
  const { offset } = scrollView!;
  expect(offset.y).toBeGreaterThan(0);
  form.renew();
  await time.pass(2000);
  expect(scrollView!.offset).toEqual(offset);
  // The client is shared, so each case hides its window before the next one opens.
  hub.uiManager.HideFrm(name);
});
