/*
 * Starts one whole client and checks what it requests and shows around a login. The tests share
 * that client and run in order, so a later one begins with the windows, session and connection
 * that the earlier ones left behind. Both popup tests wait for the sign-in window and close it
 * themselves.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

const FIRST_OF_DAY = 9;
const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

/** IDs of requests that the client must not send twice with the same contents after a login. */
const SINGLE_REQUESTS: number[] = [
  Hall.getOwnUser,
  Hall.getActivityDetail,
  Hall.getSceneActivities,
  Hall.getPlayerCounts,
  Hall.getDanStandings,
  Hall.getShopGoods,
].map(({ id }) => id);

test('after a login, the client doesn’t send the same request for player data, activities, player counts, ranks or goods twice', async () => {
  const send = vi.spyOn(hub.msgHelper, 'sendMsg');
  client.line.cut();
  await client.time.pass(3000);

  // Contents are part of the comparison, so two requests with the same ID but different fields
  // don't count as a repetition.
  const requests = send.mock.calls
    .filter(([, , message]) => SINGLE_REQUESTS.includes(message.GetFuncID()))
    .map(([, , message]) => `${message.GetFuncID()} ${JSON.stringify(message)}`);

  // Without this check, a client that sent nothing at all would also pass the next line.
  for (const id of SINGLE_REQUESTS) expect(requests.join()).toContain(`${id}`);
  expect(requests).toEqual([...new Set(requests)]);
});

test('the popups that open once a day appear even if the connection drops while their list is requested', async () => {
  const { hall, line, time } = client;
  await client.seen('uiActSignIn');
  hub.uiManager.HideFrm('uiActSignIn');
  await time.pass(5000);

  const originalHandler = hall.handlers.getSceneActivities!;
  // Lets other scenes through. For the daily popups, it puts the original handler back before it
  // cuts the line and returns no answer, so a repeated request gets a normal reply.
  hall.handlers.getSceneActivities = (call) => {
    if ((call.fields as { scene_id: number }).scene_id !== FIRST_OF_DAY) return originalHandler(call);
    hall.handlers.getSceneActivities = originalHandler;
    line.cut();
  };

  // Makes the client assume that the popups were last shown on another day.
  hub.activityManager.lastCheckActShowTime = 1;
  hub.activityManager.checkLoginActShow();
  await client.seen('uiActSignIn', 20);
});

test('after the second login of a day, a picture with a gift opens, until the player has claimed it', async () => {
  const { activityManager, uiManager } = hub;
  uiManager.HideFrm('uiActSignIn');
  await client.time.pass(1000);

  // Returns whether the picture is visible once the sign-in window is closed and some time has
  // passed.
  const opensPicture = async () => {
    setSession({ isFirstLogin_day: false });
    activityManager.lastCheckActShowTime = 0;
    void activityManager.checkLoginActShow();
    await client.seen('uiActSignIn');
    uiManager.HideFrm('uiActSignIn');
    await client.time.pass(3000);
    return uiManager.getUIVisible('uiActSinglePicture');
  };

  expect(await opensPicture()).toBe(true);
  // Closing the picture is what brings up the reward here, so the second round expects no picture.
  uiManager.get_loaded_ui('uiActSinglePicture')!.btnclose.component(UIEventListener)!.click();
  await client.seen('UiPropRewards');
  uiManager.HideFrm('UiPropRewards');
  expect(await opensPicture()).toBe(false);
});
