import { afterAll, beforeAll, expect, test } from 'vitest';
import { deskOf } from '../../../localhall/Desk.ts';
import { openBeastRoom } from '../../../localhall/handlers/beastRooms.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

const client = new WholeClient();
const { hall, line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

test.each([false, true])('three hands of a run, and the treasure in twofold (cuts: %s)', async (isCut) => {
  const player = hall.players.find(globalData.myUid)!;
  openBeastRoom(player, 2001);
  const { holy_bean: diamonds } = player.user;
  globalData.entergame = { isNormal: true, room_id: 2001, user_num: 2, game_id: 4115, play_type: 6 };
  hub.deskManager.enter_game_scene(4115);
  const data = () => globalData.gameData as mjDataBase | undefined;
  const treasure = () => hub.uiManager.get_loaded_ui('uiGameshennbzdiss');
  const press = (name: 'btnAgain' | 'btnMore' | 'btnLeave') => UIEventListener.Get(treasure()![name]).onClick!(null!);
  for (const hand of [1, 2, 3]) {
    const isPlayed = () => deskOf(hall, player) && !treasure()?.node.active && (data()?.board.wall ?? 0) > 0;
    await client.until(`hand ${hand}`, isPlayed, 90);
    if (isCut) {
      line.cut();
      await client.time.pass(6000);
    }
    (globalData.gameClient as mjClientBase).cmd_506(1);
    await client.until('the treasure', () => treasure()?.node.active, 400);
    expect(treasure()!.hands.text).toBe(`第${hand}/3局`);
    if (hand < 3) press('btnAgain');
  }
  const { gold_bean: coins } = player.user;
  const [{ score }] = (player.more.beastRooms as { score: number }[]).slice(-1) as [{ score: number }];
  press(score ? 'btnMore' : 'btnLeave');
  await client.until('the hall', () => hub.scenceManager.isInHall());
  expect(player.user.gold_bean - coins).toBe(2 * score);
  expect(diamonds - player.user.holy_bean).toBe(score ? 50 : 20);
  expect(problems).toEqual([]);
});
