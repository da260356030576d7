/*
 * Requests the hall's activities for a player on either platform and checks which task list
 * remains. Both lists have the same activity type, so the test tells them apart by name.
 */
import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { ChannelType } from '../../src/net/login/channels.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/activities.ts';

test.each([
  ['players on the mini-game platform see a button for its tasks in the hall', ChannelType.WECHAT, '平台任务'],
  ['players on other platforms see a button for the daily tasks in the hall', ChannelType.BROWSER, '每日任务'],
])('%s', (_, platform, expectedName) => {
  const hall = new HallServer();
  const player = hall.players.createPlayer(platform, 'a');
  const fields = { scene_id: SCENE_TYPE.HALL };
  const { act_list } = (handlers.getSceneActivities as any)({ hall, player, fields });
  // The daily list drops out through `isDue` and the platform's through `isGone`, while the
  // festival and returning lists don't name this scene.
  const taskLists = act_list.filter(({ act_type }: any) => act_type === ActiveType.ActTypeTask);
  expect(taskLists.map(({ act_name }: any) => act_name)).toEqual([expectedName]);
});
