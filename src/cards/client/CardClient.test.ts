import { expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { doudizhu } from '../rules/CardGame.ts';
import { CardClient, DESK_ITEM } from './CardClient.ts';

test('a slow response neither uses an item twice nor covers the table', async () => {
  const time = setClock(new VirtualClock());
  const hall = new FakeHall();
  const waitingTexts: string[] = [];

  hub.UiWaiting = { showWaiting: (words: string) => waitingTexts.push(words) } as never;
  hub.uiManager.getUIVisible = () => false;

  const client = new CardClient(doudizhu, {});
  for (const item of [DESK_ITEM.lookAtBottomCards, DESK_ITEM.countCards]) {
    client.useItem(item);
    client.useItem(item);
  }

  await time.pass(3000);
  expect([hall.sent.map(({ item_type }) => item_type), waitingTexts]).toEqual([[1, 2], []]);
});
