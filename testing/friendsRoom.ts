import { eventMananger } from '../src/core/events/EventMananger.ts';
import { EventName } from '../src/core/events/EventName.ts';
import { globalData } from '../src/core/state/GlobalData.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { hub } from '../src/hub.ts';
import { request } from '../src/net/request.ts';
import { showForm } from '../src/ui/forms/showForm.ts';
import type { WholeClient } from './wholeClient.ts';

/** Waits for a response from the hall while virtual time passes. */
export async function advanceUntilDone<T>(client: WholeClient, response: Promise<T>): Promise<T> {
  let isDone = false;
  void response.finally(() => {
    isDone = true;
  });
  await client.until('an answer', () => isDone);
  return response;
}

/** Creates a friend room with the default rules and takes a seat in it. */
export async function createFriendRoom(client: WholeClient, game: number): Promise<{ bf_id: number }> {
  showForm('UiBfCreate');
  await client.seen('UiBfCreate');

  const form = hub.uiManager.get_loaded_ui('UiBfCreate')!;
  form.showGameContent(game);
  await advanceUntilDone(client, form.onBtnCreateRoom());
  await client.until('a seat', () => hub.uiManager.getUIVisible('uiGameIndesk') && globalData.mySite >= 0);
  return { bf_id: globalData.bfID };
}

/** Seats bots in the room. Each invitation brings one. */
export async function inviteBots(client: WholeClient, room: { bf_id: number }, count: number): Promise<void> {
  for (let bot = 0; bot < count; bot++) await advanceUntilDone(client, request(Hall.reportFriendRoomShared, room));
}

/** Creates a friend room with the default rules and takes a seat in it, together with bots. */
export async function sitWithFriends(client: WholeClient, game: number, players = 4): Promise<{ bf_id: number }> {
  const room = await createFriendRoom(client, game);
  await inviteBots(client, room, players - 1);
  await advanceUntilDone(client, hub.stateRoomService.operateReadyState({ ...room, opt: 1 }));
  return room;
}

/** Ends the room; the other players agree. If a hand was played, the totals are shown first. */
export async function endRoom(client: WholeClient, room: { bf_id: number }): Promise<void> {
  const isBack = () => hub.scenceManager.isInHall() && hub.uiManager.getUIVisible('UiBfMain');
  await advanceUntilDone(client, hub.stateRoomService.dismissStateRoom({ ...room, opt: 0 }));
  await client.until('the totals', () => hub.uiManager.getUIVisible('uibfresult') || isBack());
  if (!isBack()) eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.until('the friends hall', isBack);
}
