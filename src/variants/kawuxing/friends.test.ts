import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { advanceUntilDone, sitWithFriends } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import { defaultSettings } from '../../hall/rooms/friends/panels.ts';
import { hub } from '../../hub.ts';
import { positionOf, Raises } from '../../services/rooms/roomOptions.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { kwxData } from './kwxData.ts';

const client = new WholeClient();
const { time, line, problems } = client;
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const RAISES_POSITION = positionOf(4117, 'raises');
const data = () => tableData(kwxData);
const deskGame = () => client.desk?.game as any;

test('a friend who reconnects after choosing a raise still waits for the other players before the hand begins', async () => {
  const defaults = defaultSettings(4117);
  hub.deskManager.lastCreateRule = { ...defaults, rule: defaults.rule.with(RAISES_POSITION, Raises.eachHand) };

  const room = await sitWithFriends(client, 4117, 3);
  await client.until('the stakes', () => deskGame()?.sharedQuestion);

  const desk = deskGame();
  // Keeps the other players from choosing.
  desk.sharedQuestion.stop();
  await client.seen('uigameshiykwxjiapiao');

  const form = hub.uiManager.get_loaded_ui('uigameshiykwxjiapiao')!;
  UIEventListener.Get(form.btns.child('1')!).onClick!(null!);
  await time.pass(1000);
  line.cut();
  await time.pass(8000);
  await client.until('the question again', () => form.node.active);
  expect(form.lbtips.text).toBe('请等待其他玩家选择漂分...');

  const others = [0, 1, 2].filter((seat) => seat !== globalData.mySite);
  for (const seat of others) desk.sharedQuestion.submit(seat, desk.applyRaise(seat, 2));
  await client.until('the deal', () => !form.node.active && data().board.wall > 0);
  expect([data().raises[globalData.mySite], ...others.map((seat) => data().raises[seat])]).toEqual([1, 2, 2]);
  tableClient(mjClientBase).cmd_506(1);
  await client.until('the scores', () => data().recordData?.list[0]?.score.length, 900);
  await advanceUntilDone(client, hub.stateRoomService.dismissStateRoom({ ...room, opt: 0 }));
  expect(problems).toEqual([]);
});

test('raises that friends choose in the first hand are kept for the second one, even after a reconnect between the two', async () => {
  const defaults = defaultSettings(4117);
  hub.deskManager.lastCreateRule = { ...defaults, rule: defaults.rule.with(RAISES_POSITION, Raises.firstHand) };

  const room = await sitWithFriends(client, 4117, 3);
  await client.seen('uigameshiykwxjiapiao');
  UIEventListener.Get(hub.uiManager.get_loaded_ui('uigameshiykwxjiapiao')!.btns.child('2')!).onClick!(null!);
  await client.until('the deal', () => data().board.wall > 0, 60);

  const raises = [...data().raises];
  const firstHand = deskGame();
  tableClient(mjClientBase).cmd_506(1);
  await client.until('the end of the hand', () => deskGame() !== firstHand, 900);
  line.cut();
  await time.pass(8000);
  expect(hub.uiManager.getUIVisible('uigameshiykwxjiapiao')).toBe(false);

  await client.until('the next hand', () => data().currJu === 2 && data().board.wall > 0, 900);
  expect(raises[globalData.mySite]).toBe(2);
  expect(data().raises).toEqual(raises);
  await advanceUntilDone(client, hub.stateRoomService.dismissStateRoom({ ...room, opt: 0 }));
  expect(problems).toEqual([]);
});
