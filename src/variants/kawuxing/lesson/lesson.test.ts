/*
 * Plays the whole lesson through one running client, from the check that offers it to the first
 * window of a real table. Time passes only as the test advances the clock, so each wait names what
 * has to appear and how long that may take. The steps build on each other and can't be reordered.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';

const client = new WholeClient();
const { line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

/** Advances the test's clock so that the response can arrive, and returns it. */
async function awaitResponse<T>(response: Promise<T>): Promise<T> {
  // The clock has to move before the promise is awaited, as nothing else would advance it
  // meanwhile.
  await client.time.pass(500);
  return response;
}

const press = async (name: string) => {
  // Looked up anew on each call, because the window and its button may appear only while `until`
  // is waiting.
  const button = () => hub.uiManager.get_loaded_ui('UiGameOper')?.root.child(name);
  await client.until(name, button, 60);
  UIEventListener.Get(button()!).onClick!(null!);
};

test('a new player takes the lesson, presses two buttons, and goes on to a real table', async () => {
  expect(await awaitResponse(hub.deskManager.checkGameCount(4131))).toBe(true);
  hub.deskManager.enterLesson();
  await client.until('the first button', () => hub.uiManager.get_loaded_ui('UiGameOper')?.root.child('gang'), 60);

  const seatPanels = hub.uiManager.get_loaded_ui('UiGameUser')!.node;
  expect(seatPanels.child('seat0')!.child('flgzhuang@')!.active).toBe(true);

  const opponent = seatPanels.child('seat1')!;
  expect(opponent.child('lb_name@Label')!.ensureComponent(Label).text).toBe('人工智能');
  UIEventListener.Get(opponent).onClick!(null!);
  // Gives the window with the player's details time to open, so that its absence means something.
  await client.time.pass(1000);
  expect(hub.uiManager.getUIVisible('uigameuserinfoSimple')).toBe(false);

  // The lesson has no rules of its own, so the menu shows those of the game that it teaches.
  UIEventListener.Get(hub.uiManager.get_loaded_ui('UiGameMain')!.btnRules).onClick!(null!);
  await client.until('the rules', () => hub.uiManager.get_loaded_ui('UiHallRule')?.title0.text === '卡五星规则');
  hub.uiManager.HideFrm('UiHallRule');

  await press('gang');
  // The lesson is played without a server, so a lost connection doesn't matter.
  line.cut();
  await press('hu');
  await client.seen('uiguideDiss', 60);
  await client.until('the reward', () => hub.userManager.getLocalUserData(globalData.myUid).gold_bean > 100_000);
  // The same check returned true before the lesson. Now that the reward has arrived, it returns
  // false, so the lesson isn't due again.
  expect(await awaitResponse(hub.deskManager.checkGameCount(4131))).toBe(false);
  expect((await awaitResponse(hub.guidemanager.getGuideProgress()))!.finishType).toEqual([4, 3, 2, 1]);
  UIEventListener.Get(hub.uiManager.get_loaded_ui('uiguideDiss')!.btnReady).onClick!(null!);
  await client.seen('uigameshiykwxjiapiao', 90);
  expect([globalData.gameID, globalData.isguide]).toEqual([4131, false]);
  // Comes last, to cover problems from every step above, including those after the connection was
  // cut.
  expect(problems).toEqual([]);
});
