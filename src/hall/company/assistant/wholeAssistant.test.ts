/*
 * Runs the whole client against a local hall and works the assistants' window as a player would,
 * by tapping its nodes and then comparing the window, the player's record and the hall. The tests
 * share one client, one player and one window, so their order matters: the assistant bought in the
 * third test gets her star in the fourth, and the last test hides the window to look at the hall
 * behind it.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { companionOf } from '../../../../localhall/assistants/assistants.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { userHelper } from '../../../core/records/UserHelper.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import type { Skeleton } from '../../../engine/animation/Skeleton.ts';
import type { Node } from '../../../engine/Node.ts';
import { speaker } from '../../../engine/sound/speaker.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { POPUPS_FINISHED } from '../../../services/player/PopupQueue.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { hideWindows } from '../../../ui/forms/hideWindows.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import type { UiAssistantMain } from './main/UiAssistantMain.ts';

const client = new WholeClient();
const { time, hall, line } = client;
let form: UiAssistantMain;

const player = () => hall.players.find(globalData.myUid)!;
const tap = (node: Node) => node.component(UIEventListener)!.click();
const hallFigure = () => hub.uiManager.get_loaded_ui('UiHallMain')!.assistantComp.node;
const isTalking = (figure: Node) => figure.find('spine/node_talk')!.activeInTree;

beforeAll(async () => {
  // The entries 0 to 3 keep the tutorials from starting over the window. The test on energy leaves
  // out entry 3 to let one start.
  userHelper.assistant_guide_new = '{"0":1,"1":1,"2":1,"3":1}';
  await client.start();
  // Assigned again between the start and the tap that opens the window, so that the window finds
  // these values whatever the start did to the record.
  userHelper.assistant_guide_new = '{"0":1,"1":1,"2":1,"3":1}';
  tap(hallFigure().child('btn_click')!);
  await client.seen('UiAssistantMain');
  await time.pass(1000);
  form = hub.uiManager.get_loaded_ui('UiAssistantMain')!;
});
afterAll(() => client.stop());

test('the assistant who follows the player is shown first, and a double tap on the coin button gives her coins from the player only once', async () => {
  expect([form.lb_name.text, form.btn_active2.active, form.btn_gobattle.active]).toEqual(['元宝', true, true]);
  // Choose coins instead of an advertisement.
  form.toggle_closeness_ad.component('Toggle')!.assign({ isChecked: false });

  const { gold_bean } = me();
  tap(form.btn_coin);
  // The second tap follows 600 ms after the first. If both counted, more than 100 coins would be
  // gone below.
  time.advance(600);
  tap(form.btn_coin);
  await time.pass(1000);
  expect([gold_bean - me().gold_bean, form.lb_cohesion.text]).toEqual([100, '5']);
  // The same assistant also stands in the hall behind the window, and only the one in the window
  // may talk.
  expect([isTalking(form.assistantComp.node), isTalking(hallFigure())]).toEqual([true, false]);
});

test('an assistant who is tapped says a text aloud', async () => {
  const say = vi.spyOn(speaker, 'say');
  tap(form.assistantComp.node.child('btn_click')!);
  await time.pass(100);
  const text = form.assistantComp.node.find('spine/node_talk/text')!.component(Label)!.text;
  // The expected text is read from her speech bubble, so the test holds whichever text she picks.
  expect(say).toHaveBeenCalledWith(text, expect.any(Number));
  say.mockRestore();
});

test('an assistant bought with diamonds can be chosen to follow the player', async () => {
  // Suppress the push message: the window has to fetch the change itself.
  const push = hall.push.bind(hall);
  // `push` was bound before the spy took its place. Calling `hall.push` in here instead would call
  // the spy again without end.
  const pushes = vi.spyOn(hall, 'push').mockImplementation((...args) => {
    if (args[1] !== Hall.assistantChanged) push(...args);
  });

  // The player doesn't own assistant 2 yet, so she can be bought but not sent out.
  form.choose(2);
  await time.pass(1000);
  expect([form.btn_gobattle.active, form.btn_buy.node.active]).toEqual([false, true]);
  tap(form.btn_buy.node);
  await client.until('the question', () => hub.uiManager.getUIVisible('UiHallTip'));
  await time.pass(1000);
  tap(hub.uiManager.get_loaded_ui('UiHallTip')!.btnok);
  await client.until('her', () => form.btn_active1.active);
  // Pushes come back only after the button has appeared, which proves that the window learned of
  // the purchase without one.
  pushes.mockRestore();
  expect([me().holy_bean, form.btn_buy.node.active]).toEqual([320, false]);
  await time.pass(1000);
  tap(form.btn_active1);
  await client.until('the change', () => me().assistant_id === 2);
  expect(form.btn_active2.active).toBe(true);
});

test('after a reconnect, the window loads the assistant’s new experience, and the player can buy her next star', async () => {
  const companion = companionOf(player(), 2)!;
  // This changes the hall's own record and sends no message, so the window can only learn of it by
  // loading again after the reconnect.
  companion.experience = 100;
  line.cut();
  await client.until('the line', () => globalData.loginState, 60);
  await client.until('the button', () => form.btn_starup.active);
  tap(form.btn_starup);
  await client.until('the star', () => form.lb_star.text === '2');
  expect(form.btn_expup.active).toBe(true);
});

test('the tutorial on energy starts over the assistants’ window, but not over the shop', async () => {
  const lesson = await hub.uiManager.getUiFrmPromise('UiAssistantGuide');
  // Without entry 3, and with the low energy set in the next line, the tutorial on energy can
  // start again.
  userHelper.assistant_guide_new = '{"0":1,"1":1,"2":1}';
  companionOf(player(), 1)!.energy = 30;
  await openForm('uiShoppingMallEx');
  eventMananger.sendEvent(POPUPS_FINISHED);
  await time.pass(1000);
  expect(lesson!.node.active).toBe(false);
  // The daily sign-in has opened in the meantime.
  hideWindows('uiShoppingMallEx', 'uiActSignIn');
  await time.pass(1000);
  // The event has to be sent again, because the first one came while the shop was open and started
  // nothing.
  eventMananger.sendEvent(POPUPS_FINISHED);
  await client.until('the lesson', () => lesson!.node.active);
  lesson!.hide();
});

test('the hall shows the assistant who follows the player even if her id arrives late', async () => {
  const figure = () => (hallFigure().child('spine')!.component('Skeleton') as Skeleton).figure?.address;
  form.hide();
  // Wait until the hall has read the player's record.
  await time.pass(1000);
  // The id is written straight into the record after the hall has read it, so the hall has to
  // notice the change by itself.
  me().assistant_id = 3;
  await client.until('the fox', () => figure() === 'assistant://fox');
});
