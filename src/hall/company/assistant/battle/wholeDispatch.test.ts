/*
 * Follows an assistant's dispatch through the main window by tapping its buttons: choosing a
 * stake, waiting for a table, calling her back, reading the report and taking the coins. It runs
 * against a local hall with shortened waits and hands. One client and one window serve all tests,
 * and their order matters: the tutorial comes first, and a test that sends her out also collects
 * the result, so that the next can start with her at home. Some tests change the hall's dispatch
 * or replace single replies to get amounts and failures they can predict.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { companionOf } from '../../../../../localhall/assistants/assistants.ts';
import { dispatchTiming } from '../../../../../localhall/assistants/dispatches.ts';
import { WholeClient } from '../../../../../testing/wholeClient.ts';
import { userHelper } from '../../../../core/records/UserHelper.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { type AssistantData, AssistantState } from '../../../../core/wire/hall/assistants.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { countOf, me } from '../../../../services/player/me.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../../ui/forms/Forms.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import type { UiAssistantMain } from '../main/UiAssistantMain.ts';
import { assistantService } from '../service/assistantService.ts';
import { amountCard } from './holding.ts';

const client = new WholeClient();
const { time } = client;
/**
 * Copied before the timing is changed. The hall reads the shared object itself, so it is changed
 * in place and later restored from this copy.
 */
const defaultTiming = { ...dispatchTiming };
let main: UiAssistantMain;

const listener = (node: Node) => node.component(UIEventListener)!;
const tap = (node: Node) => listener(node).click();
const isShown = (name: WindowName) => hub.uiManager.getUIVisible(name);

beforeAll(async () => {
  // She waits 2 seconds for a table and plays a hand in 3, so a whole dispatch passes quickly.
  Object.assign(dispatchTiming, { wait: 2, hand: 3 });
  await client.start();
  // Leaves the tutorial on sending her out still to be done. Finishing it adds the key 2.
  userHelper.assistant_guide_new = '{"0":1}';
  main = (await hub.uiManager.getUiFrmPromise('UiAssistantMain'))!;
  main.show();
});
afterAll(() => {
  Object.assign(dispatchTiming, defaultTiming);
  return client.stop();
});

test('the tutorial on sending an assistant out to play advances automatically, gives the player coins, and leaves the window as it was', async () => {
  const { gold_bean } = me();
  // Fails just the first request for the tutorial's coins. Later calls reach the real method
  // again.
  const failedRequest = vi.spyOn(assistantService, 'setGuideReward').mockResolvedValueOnce(null);

  await client.seen('UiAssistantGuide');
  await time.pass(1000);
  // A refresh during the tutorial doesn't hide the panel that is being explained.
  main.renew();
  await time.pass(500);
  expect(main.panel_setbattle.btn_battlestart.activeInTree).toBe(true);
  await client.seen('UiAssistantResult', 15);
  await client.until('the end', () => !isShown('UiAssistantGuide'), 10);
  // The tutorial asked for its coins, but since it got none, it isn't recorded as done.
  expect([failedRequest.mock.lastCall, userHelper.assistant_guide_new]).toEqual([[{ guidance_is_get: 1 }], '{"0":1}']);
  // The tutorial runs again, because the request for its coins failed.
  void main.checkGuide();
  await client.seen('UiAssistantGuide');
  // The balance was read before the first run, so exactly one reward of 5000 must have arrived
  // over both runs.
  await client.until('the coins', () => me().gold_bean === gold_bean + 5000);
  expect(userHelper.assistant_guide_new).toBe('{"0":1,"2":1}');

  // She is at home again as far as the window shows: she can be sent out, and neither the report
  // nor its button is left over from the tutorial.
  const shown = [main.btn_gobattle.active, main.btn_getreport.active, isShown('UiAssistantResult')];
  expect(shown).toEqual([true, false, false]);
});

test('each tap gives the assistant one item; holding an item down gives all of them and then offers the shop', async () => {
  const toy = 24005;
  hub.userManager.funcList.length = 0;
  tap(main.btn_item);
  await client.seen('UiCommonToast');
  await time.pass(500);

  const cell = hub.uiManager.get_loaded_ui('UiCommonToast')!.node.find('content@/uiassistantuseprop/items@/0')!;
  // True presses the item down and false lets it go.
  const press = (on: boolean) => listener(cell).onPress!(on);
  const initialCount = countOf(toy);

  for (let i = 0; i < 2; i++) {
    press(true);
    press(false);
    await time.pass(200);
  }

  // A release must end the press. If it didn't, more items would be used up during this second and
  // the count below would exceed 2.
  await time.pass(1000);
  expect(initialCount - countOf(toy)).toBe(2);
  // Never released, so the items go on being given until none is left. Then the list closes and
  // the dialog takes its place.
  press(true);
  await client.seen('UiHallTip');
  expect([countOf(toy), isShown('UiCommonToast')]).toEqual([0, false]);
  hub.uiManager.HideFrm('UiHallTip', false);
});

async function confirmDialog(): Promise<void> {
  await client.seen('UiHallTip');
  await time.pass(500);
  tap(hub.uiManager.get_loaded_ui('UiHallTip')!.btnok);
}

/**
 * Sends her out with the suggested stake and returns while she waits for a table. She must be at
 * home, or the button for it isn't there.
 */
async function sendOut(): Promise<void> {
  const { panel_setbattle: stake, panel_battle: battle } = main;
  tap(main.btn_gobattle);
  // Longer than the 500 milliseconds after opening in which the panel ignores taps.
  await time.pass(600);

  const chosenStake = stake.lb_stake.text;
  tap(stake.btn_battlestart);
  // Until she has a table, she can be called back but not watched, which tells this state apart
  // from playing.
  await client.until('the wait', () => battle.btn_battlestop.activeInTree && !battle.btn_battlewatch.active);
  // The stake isn't recalculated from the coins left while the panel closes.
  expect(stake.lb_stake.text).toBe(chosenStake);
}

/**
 * Needs a dispatch that is over or about to end. It leaves the report open for the caller to
 * collect the coins.
 */
async function openReport() {
  await client.until('the report', () => main.btn_getreport.active);
  await time.pass(600);
  tap(main.btn_getreport);
  await client.seen('UiAssistantResult');

  const result = hub.uiManager.get_loaded_ui('UiAssistantResult')!;
  // The window opens before its data has arrived, and its content stays hidden until then.
  await client.until('its numbers', () => result.root.active);

  return result;
}

test('an assistant takes the chosen number of coins along, the panel shows the room where she plays, and she loses part of the coins when called back', async () => {
  const { gold_bean } = me();
  const { panel_setbattle: stake, panel_battle: battle } = main;

  tap(main.btn_gobattle);
  // The second tap of a double tap doesn't send the assistant out with the suggested stake.
  await time.pass(250);
  // Comes 250 milliseconds after the panel was opened, within the 500 in which it must not react.
  // If it did, she would leave with the suggested stake and the 20,000 checked below would be
  // wrong.
  tap(stake.btn_battlestart);
  await time.pass(600);
  // Asks for the largest stake, which is held to the 20,000 she can carry.
  tap(stake.btn_big);
  expect(stake.lb_tip.text).toBe('该助理最多只能携带20000金币');
  // A change of the player's balance doesn't move the slider for the assistant's stake.
  main.on_user_change({ uid: globalData.myUid, prop: 'gold_bean', oldValue: 0, newValue: 1 });
  tap(stake.btn_battlestart);
  await client.until('the wait', () => !battle.btn_battlewatch.active);
  // The stake leaves the player's balance at once, when she is sent out.
  expect(gold_bean - me().gold_bean).toBe(20_000);
  // The time away also counts while she waits for a table.
  expect(battle.lb_time.text).toContain('已进行');
  // The text starts with a bracket once she has a room.
  await client.until('a room', () => battle.lb_changci.text.startsWith('['));
  vi.spyOn(assistantService, 'getBattleRecord').mockResolvedValueOnce(null);
  tap(battle.btn_showrecord);
  await client.until('the message', () => client.read.at(-1) === '获取战绩失败', 1);
  expect(battle.head.y).toBe(268);
  tap(battle.btn_battlestop);
  await confirmDialog();

  const result = await openReport();
  // She got to play one game, and the remaining coins come with a note on what was deducted for
  // calling her back.
  expect([result.lb_duiju.text, result.lb_left.text]).toEqual(['1', expect.stringContaining('（停止派遣-')]);
  tap(result.btn_open);
  await client.until('her rest', () => main.btn_gobattle.active);
});

test('diamonds double the coins an assistant has won, unless the player unticks that option', async () => {
  await sendOut();

  const { dispatch } = companionOf(client.hall.players.find(globalData.myUid)!, 1)!;
  // The hall already holds the results of the hands to come, so they can be set here. With 1000
  // for each hand the report shows 5000, or 10,000 doubled.
  for (const hand of dispatch!.hands) Object.assign(hand, { gold_num: 1000, bag: undefined });
  // The number of diamonds that doubling costs, checked at the end.
  dispatch!.offer = 2;

  const result = await openReport();
  const { gold_bean, holy_bean } = me();

  expect(result.lb_zhanji.text).toBe('+10000(已翻倍)');
  result.toggle_extra.isChecked = false;
  expect(result.lb_zhanji.text).toBe('+5000');
  result.toggle_extra.isChecked = true;
  tap(result.btn_open);
  await client.seen('UiHallTip');
  // Unticked while the dialog is already open. What counts is the choice at the time of the tap,
  // so the coins are still doubled.
  result.toggle_extra.isChecked = false;
  await confirmDialog();
  await client.until('the coins', () => me().gold_bean > gold_bean);
  // The stake is returned along with the winnings, so it is subtracted to leave the doubled
  // 10,000.
  expect([me().gold_bean - gold_bean - dispatch!.stake, holy_bean - me().holy_bean]).toEqual([10_000, 2]);
});

test('the report on an assistant’s games and the list of her hands show that they are loading', async () => {
  // Answers with a failure after 2 seconds. The checks after 1.5 seconds therefore still find the
  // request pending.
  const lateReply = () => new Promise<null>((done) => time.after(2000, () => done(null)));
  vi.spyOn(assistantService, 'getBattleReport').mockImplementationOnce(lateReply);
  vi.spyOn(assistantService, 'getBattleRecord').mockImplementationOnce(lateReply);

  showForm('UiAssistantResult', { assistant_id: 1 });
  await time.pass(1500);
  expect(isShown('UiWaiting')).toBe(true);
  await client.until('the failure', () => !isShown('UiAssistantResult') && !isShown('UiWaiting'));

  showForm('UiAssistantRecord', { assistant_id: 1 });
  await time.pass(1500);
  const { obj_empty: note } = hub.uiManager.get_loaded_ui('UiAssistantRecord')!;
  expect(note.node.child('busy')!.activeInTree).toBe(true);
  await client.until('the failure', () => !isShown('UiAssistantRecord'));
});

test('while an assistant is between two tables, the panel still shows how long she has been away and the coins she has won', () => {
  const { panel_battle: battle } = main;
  const record = { assistant_id: 1, room_id: 1011, gold_num_1: 5000, gold_num_2: 8000, expire_time: 1 };
  // The same panel gets both states in turn, so that what it showed while she played must survive
  // the change to waiting.
  for (const assistant_status1 of [AssistantState.PLAYING, AssistantState.MATCHING]) {
    battle.setData({ ...record, assistant_status1 } as AssistantData);
  }

  // She left with 5000 and now has 8000, so she has won 3000.
  const won = fieldsOf(battle.get, amountCard).sum.text;
  expect([won, battle.lb_time.text]).toEqual(['+3000', expect.stringContaining('已进行')]);
  expect(battle.lb_changci.text).toContain('正在匹配中');
});
