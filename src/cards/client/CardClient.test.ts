/*
 * Checks two promises of `CardClient`: an item is requested once however often it is clicked, and
 * a play removes exactly the chosen card. The hub and the desk are replaced by objects with just
 * the methods that these paths call.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { ownRecords } from '../board/CardBoard.ts';
import { applyPlay } from '../board/changes.ts';
import { doudizhu, guandan } from '../rules/CardGame.ts';
import { idsOf } from '../rules/cardIds.ts';
import { pokerHandType } from '../rules/patterns.ts';
import { CardClient, DESK_ITEM } from './CardClient.ts';
import { CardData } from './CardData.ts';

test('a slow response neither uses an item twice nor covers the table', async () => {
  const time = setClock(new VirtualClock());
  const hall = new FakeHall();
  const waitingTexts: string[] = [];

  hub.UiWaiting = { showWaiting: (words: string) => waitingTexts.push(words) } as never;
  hub.uiManager.getUIVisible = () => false;

  const client = new CardClient(doudizhu, {});
  // Each item has its own `OneAtATime`, so the repeated call is dropped while the other item still
  // goes out: [1, 2] is sent, not [1, 1, 2, 2].
  for (const item of [DESK_ITEM.lookAtBottomCards, DESK_ITEM.countCards]) {
    client.useItem(item);
    client.useItem(item);
  }

  await time.pass(3000);
  expect([hall.sent.map(({ item_type }) => item_type), waitingTexts]).toEqual([[1, 2], []]);
});

test('of two equal cards, the one that the player has chosen leaves the hand', () => {
  hub.msgHelper = { sendMsg: () => {} } as never;
  const client = new CardClient(guandan, { [pokerHandType._1_0]: { change: applyPlay(guandan) } });
  client.gameDesk = { hand: { raise: () => {} }, align: () => {} } as never;
  const data = new CardData(guandan.seats);
  setSession({ gameClient: client, gameData: data });

  const { board } = data;
  // With a negative `index`, `play` would return without doing anything.
  Object.assign(board, { own: 0, index: 1 });
  board.seats[0]!.cards = idsOf([40, 40]);
  const [first, second] = ownRecords(guandan, board);
  // `applyPlay` goes by value and would take the first card; `play` therefore moves the chosen one
  // to the front beforehand.
  client.play({ res: pokerHandType._1_0, mainpai: [second!], otherpai: [], start: 0 });
  expect(board.seats[0]!.cards).toEqual([first!.val]);
});
