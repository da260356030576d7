import { afterAll, beforeAll, expect, test } from 'vitest';
import { endRoom } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { zodiacData } from './zodiacData.ts';

const client = new WholeClient();
const { time, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

const data = () => globalData.gameData as zodiacData;

async function answer<T>(asked: Promise<T>): Promise<T> {
  let isThere = false;
  void asked.finally(() => {
    isThere = true;
  });
  await client.until('an answer', () => isThere);
  return asked;
}

test.each([4123, 4146, 4150])('friends play a hand of game %i for points', async (game) => {
  hub.uiManager.getUiFrm('UiBfCreate', (form) => form.show());
  await client.seen('UiBfCreate');
  const form = hub.uiManager.get_loaded_ui('UiBfCreate') as any;
  form.showGameContent(game);
  await answer(form.onBtnCreateRoom());
  await client.until('a seat', () => hub.uiManager.getUIVisible('uiGameIndesk') && globalData.mySite >= 0);
  const room = { bf_id: globalData.bfID };
  for (const _ of '123') await answer(request(116071, room));
  await answer(hub.stateRoomService.operateReadyState({ ...room, opt: 1 }));
  await client.until('tiles', () => data()?.board.wall > 0, 60);
  (globalData.gameClient as mjClientBase).cmd_506(1);
  await client.until('the end of the hand', () => globalData.deskStateType === DeskState.over, 1200);
  await time.pass(2000);
  const scores = globalData.deskPlayers.map(({ score }) => score);
  expect(scores.some((score) => score > 0)).toBe(true);
  expect(scores.reduce((sum, score) => sum + score)).toBe(0);
  await endRoom(client, room);
  expect(problems).toEqual([]);
});
