/*
 * Runs profile, bag, achievement and other hall windows in one complete client against a simulated
 * hall, and checks what the player would see. Tests tap buttons, push server messages or cut the
 * connection, then let time pass until the windows have reacted. All of them share the client and
 * its signed-in account, so changes to names, coins or open windows carry over to later tests. For
 * this reason most tests close what they opened and wait for banners to end.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { ShowArgs, WindowName } from '../../../ui/forms/Forms.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { achievementRow } from '../achieve/rows.ts';
import { thingsPage } from '../bag/ThingsPage.ts';

/**
 * Created while the module loads, but started only in `beforeAll`. `time` and `hall` are picked
 * out below before that start, so they must exist right after construction.
 */
const client = new WholeClient();
/**
 * Both methods are bound because they are called without the client in front, which would
 * otherwise lose their `this`.
 */
const { time, hall, until, seen } = Object.assign(client, {
  until: client.until.bind(client),
  seen: client.seen.bind(client),
});

beforeAll(() => client.start());
afterAll(() => client.stop());

/**
 * Calls the click handler directly, without checking whether the button is visible or covered. A
 * test that cares about this has to check it separately. A node without a listener makes the test
 * fail with an exception.
 */
const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);
const count = (item: number) => hub.userBagManager.getValidItemCountById(item);
/**
 * Opens a window and lets some time pass, so that its first answers can arrive. The result is
 * untyped, which lets tests reach any field of the window by name.
 */
const formOf = async <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>) => {
  await openForm(name, ...args);
  await time.pass(500);
  return hub.uiManager.get_loaded_ui(name) as any;
};

/** Waits for the popup with rewards, and closes it. */
async function closeRewards(): Promise<void> {
  // The popup must be awaited first: hiding it before it has appeared would leave it open over the
  // following steps.
  await seen('UiPropRewards');
  hub.uiManager.HideFrm('UiPropRewards');
}

test('a player can change their name, and sees an error if the server refuses the new one', async () => {
  tap(hub.uiManager.get_loaded_ui('UiHallMain')!.btn_userinfo);
  await seen('UiUserHome');

  const home = hub.uiManager.get_loaded_ui('UiUserHome')!;
  const rename = async (name: string) => {
    tap(home.editName);
    home.newNameInput.text = name;
    tap(home.editOk);
    await time.pass(500);
  };

  // An accepted name reaches the player's data and the label, and the input closes.
  await rename('清风明月');
  expect([me().name, home.lbname.text, home.editing.active]).toEqual(['清风明月', '清风明月', false]);
  await rename('游戏客服');
  // After a refusal the old name is kept and the input stays open beside the error, so the player
  // can correct the entry.
  expect([me().name, home.editing.active, hub.uiManager.getUIVisible('UiHallTip')]).toEqual(['清风明月', true, true]);
  hub.uiManager.HideFrm('UiHallTip');
});

test('the profile of another player shows their name and coins', async () => {
  // The name and coins are set only on the hall's side, so the window has to fetch them to show
  // them.
  const { user_id: uid, user } = hall.players.createPlayer('guest', 'friend');
  Object.assign(user, { name: '明月', gold_bean: 5678 });
  const home = await formOf('UiUserHome', { uid });
  expect([home.lbname.text, home.lbCoin.text]).toEqual(['明月', '5678']);
  home.hide();
});

test('a name that is being entered survives a reconnect', async () => {
  const home = await formOf('UiUserHome', { uid: globalData.myUid });
  tap(home.editName);
  home.newNameInput.text = '明月';
  client.line.cut();
  // Gives the client a moment to notice the cut. Otherwise the wait for the login could end at
  // once on the state of the previous one.
  await time.pass(5);
  await until('the next login', () => globalData.loginState);
  // Leaves time for updates that follow the login, since these are what could overwrite the input.
  await time.pass(1000);
  expect([home.editing.active, home.newNameInput.text]).toEqual([true, '明月']);
  home.hide();
  // Opening the profile anew, unlike a reconnect, must discard the unfinished entry. The check
  // reads the earlier `home`, so it relies on the window being reused.
  await formOf('UiUserHome', { uid: globalData.myUid });
  expect(home.editing.active).toBe(false);
  home.hide();
});

test('the profile shows the town as soon as a new level unlocks it', async () => {
  const home = await formOf('UiUserHome', { uid: globalData.myUid });
  hall.push(globalData.myUid, Hall.accountLevelChanged, { new_level: 3, account_exp: 300 });
  await seen('uiaccountlevelup');
  hub.uiManager.HideFrm('uiaccountlevelup');
  // `townProgress` turns a `city_grade` of 1 into this text, whereas a missing town would give
  // '未解锁'. Only labels below the town's node count, so the account level can't satisfy the check.
  expect(home.town.componentsBelow(Label).map(({ text }: Label) => text)).toContain('1级');
  home.hide();
});

test('after another account has signed in, the profile hides the previous one’s results until it has new ones', async () => {
  const home = await formOf('UiUserHome', { uid: globalData.myUid });
  const results = () => [home.dan.active, home.town.active, home.all_count.text];
  home.hide();
  // Only the window is told about a change of account; the session itself stays the same, so the
  // same player's results come back later.
  home.on_account_change();
  home.show({ uid: globalData.myUid });
  // No time has passed since `show`, so no answer can have arrived. An empty count means not known
  // yet, while '0' below is a real result.
  expect(results()).toEqual([false, false, '']);
  await time.pass(500);
  expect(results()).toEqual([true, true, '0']);
  home.hide();
});

test.each([
  ['UiUserHome', 'imghead'],
  ['UiGameUserInfo', 'head'],
] as const)(
  'the window %s shows the default portrait for a player without one, not that of the previous player',
  async (name, head) => {
    const faceOf = async (uid: number) => (await formOf(name, { uid }))[head].picture;
    const unknown = 7;
    // The player's own portrait must come first. It puts a different picture in the window, which
    // the unknown player's visit then has to replace.
    expect(await faceOf(globalData.myUid)).not.toBe(pictureAt('art://face-01'));
    expect(await faceOf(unknown)).toBe(pictureAt('art://face-01'));
    hub.uiManager.HideFrm(name);
  },
);

test('the platform’s button over the profile doesn’t take the taps of a window above it', async () => {
  // Records each call that shows or hides the platform's button. Only the last entry matters, so
  // repeated calls do no harm.
  const shown: boolean[] = [];
  vi.spyOn(hub.miniGame, 'showUserinfoBtn_wechat').mockImplementation(() => void shown.push(true));
  vi.spyOn(hub.miniGame, 'hideUserInfoBtn_wechat').mockImplementation(() => void shown.push(false));

  const home = (await hub.uiManager.getUiFrmPromise('UiUserHome'))!;
  // A sign-in window that is still open could count as a window above the profile and falsify the
  // first result.
  hub.uiManager.HideFrm('uiActSignIn');
  // The flag is set only while `show` runs, so the rest of the client doesn't behave as in the
  // mini-game.
  env.miniGame = true;
  home.show({ uid: globalData.myUid });
  env.miniGame = false;
  await time.pass(500);

  const seen = [shown.at(-1)];
  const above = await formOf('uiHallChangeInfo');

  seen.push(shown.at(-1));
  above.hide();
  seen.push(shown.at(-1));
  home.hide();
  // The four states belong to the profile being open, covered by another window, uncovered again
  // and closed.
  expect([...seen, shown.at(-1)]).toEqual([true, false, true, false]);
  vi.restoreAllMocks();
});

test('binding a phone number to the account brings a reward', async () => {
  const home = await formOf('UiUserHome', { uid: globalData.myUid, subpage_index: 4 });
  home.telephone.text = '13812345678';
  tap(home.btn_getCode);
  // The code is read from the simulated hall, where a real player would read it from a text
  // message.
  await until('a code', () => hall.smsCodes.has('13812345678'));
  home.code.text = hall.smsCodes.get('13812345678');
  tap(home.btn_bindPhone);
  // The window masks the middle of the number: 13812345678 keeps 138 and 5678. The check on the
  // player's data below shows that the hall stores it in full.
  await until('the number', () => home.boundNumber.text === '138****5678');
  await closeRewards();
  expect(hall.players.find(globalData.myUid)!.user.telephone).toBe('13812345678');
  home.hide();
});

test('items in the bag can be opened or combined, and some send their reward by mail', async () => {
  const bag = await formOf('uiBackpack');
  const page = fieldsOf(bag.propPage as Node, thingsPage);
  const use = async (item: number) => {
    bag.itemsPage.select(item);
    tap(page.btnNode);
    await time.pass(500);
  };
  // Earlier tests may have changed the balance, so the reward is measured as a difference.
  const coins = me().gold_bean;

  await use(921);
  await closeRewards();
  expect([me().gold_bean - coins, count(921), page.goodsNum.text]).toEqual([8888, 2, '拥有 2个']);
  const { scrollView: view } = page.items;
  view!.scrollToBottom();
  await time.pass(500);
  // Proves that the list really was scrolled. Without this, the offset of 0 expected after the
  // next item would show nothing.
  expect(view!.offset.y).toBeGreaterThan(0);
  await use(922);
  await closeRewards();
  // No item of this kind is left, so the first one in the list is selected.
  expect([count(922), page.goodsName.text, view!.offset.y]).toEqual([0, D.itemList[8]!.itemName, 0]);
  // No popup is closed after this item, because its reward arrives by mail.
  await use(923);

  // The request is started before time moves on, and the clock runs inside the promise. Awaiting
  // the mails first would stall, since nothing else would advance the time.
  const mails = await new Promise<any[]>((done) => {
    void hub.mailManager.getMails(0, () => done(hub.mailManager.mails));
    void time.pass(1000);
  });

  expect(mails[0].title).toBe('宝箱奖励');
  bag.hide();
});

test('the banner for an achievement is hidden while a reward is shown, and the achievement can be claimed', async () => {
  const player = hall.players.find(globalData.myUid)!;
  // Holds just enough of a desk for the hall to handle the event of a finished game.
  const desk = { id: 1, room: 0, players: [player.user_id], wins: new Map(), cardMultipliers: new Map(), plan: {} };

  hall.emitPlayerEvent('played', player, desk as never, 100);
  await seen('uiAchieveTip');
  hub.UiPropRewards.showProp({ props: [{ prop_id: 2, prop_num: 1 }] });
  await seen('UiPropRewards');
  // The reward takes precedence over the banner, which has to come back once the popup is closed.
  expect(hub.uiManager.getUIVisible('uiAchieveTip')).toBe(false);
  await closeRewards();
  await seen('uiAchieveTip');

  const main = await formOf('UiAchieveMain');
  const [first] = main.achieveLst.scrollView.content.children as Node[];
  const parts = fieldsOf(first!, achievementRow);

  // `tap` would also work on a hidden button, so its visibility is checked before the claim.
  expect(parts.getBtn.active).toBe(true);
  tap(parts.getBtn);
  await closeRewards();
  expect([main.achievePoint.text, me().haveTitles]).toEqual(['10点', [1700001]]);
  // The second title arrives without a claim, and the open window must update its count from 1 to
  // 2 by itself.
  hall.push(player.user_id, Hall.titlesChanged, { all_title_id: [1700001, 1700002], new_title_id: [] });
  await until('the title that is told later', () => main.lvnum.text.endsWith('2'), 1);
  main.hide();
  await until('the end of the banners', () => !hub.uiManager.getUIVisible('uiAchieveTip'));
});

/**
 * Each row holds a banner, the message that triggers it and the content of that message. Both
 * tests below run with every row.
 */
const banners = [
  ['uiAchieveTip', Hall.tasksCompleted, { task_type: 7, task_list: [{ id: 412 }] }],
  ['uiActCollectionTips', Hall.collectionTaskCompleted, { act_id: 1, task_name: '完成对局', time: 0 }],
] as const;

test.each(banners)('the banner %s appears only after an open window has closed', async (banner, message, content) => {
  const settings = await formOf('UiHallSetting');
  hall.push(globalData.myUid, message as never, content as never);
  // Waits long enough to show that the banner is held back by the open window and isn't merely
  // slow.
  await time.pass(5000);
  expect(hub.uiManager.getUIVisible(banner)).toBe(false);

  settings.hide();
  await seen(banner);
  await until('the end of the banner', () => !hub.uiManager.getUIVisible(banner));
});

test.each(banners)(
  'the banner %s appears only after the player has left the puzzles',
  async (banner, message, content) => {
    setSession({ isInThirdGame: true });
    hall.push(globalData.myUid, message as never, content as never);
    await time.pass(5000);
    expect(hub.uiManager.getUIVisible(banner)).toBe(false);

    // The flag is cleared before the hall is entered, so the banner is no longer held back when
    // the scene changes.
    setSession({ isInThirdGame: false });
    await hub.scenceManager.enter_hall();
    await seen(banner);
    await until('the end of the banner', () => !hub.uiManager.getUIVisible(banner));
  },
);

test('tasks that were completed while a window was open are announced one after another', async () => {
  const settings = await formOf('UiHallSetting');
  for (const task_name of ['完成对局', '赢得对局']) {
    hall.push(globalData.myUid, Hall.collectionTaskCompleted, { act_id: 1, task_name, time: 0 });
    // Separates the two messages in time, so that the second arrives on its own while the first is
    // already waiting.
    await time.pass(700);
  }
  settings.hide();
  await seen('uiActCollectionTips');

  const { desc } = hub.uiManager.get_loaded_ui('uiActCollectionTips')!;
  const firstText = desc.text;
  await time.pass(2000);
  // The second task must not replace the first one's text early; it gets its turn only after this.
  expect(desc.text).toBe(firstText);
  await until('the other task', () => desc.text !== firstText);
  await until('the end of the banner', () => !hub.uiManager.getUIVisible('uiActCollectionTips'));
});

test('achievements that haven’t been announced yet when the scene changes are announced afterwards', async () => {
  // Two achievements are sent so that one is still waiting when the scene changes during the first
  // one's banner.
  hall.push(globalData.myUid, Hall.tasksCompleted, { task_type: 7, task_list: [{ id: 412 }, { id: 413 }] });
  await seen('uiAchieveTip');
  await hub.scenceManager.enter_hall();
  expect(hub.uiManager.getUIVisible('uiAchieveTip')).toBe(false);
  await seen('uiAchieveTip');
  await until('the end of the banners', () => !hub.uiManager.getUIVisible('uiAchieveTip'));
});

test('an achievement that the player has read isn’t announced again after a dialog has hidden its banner', async () => {
  hall.push(globalData.myUid, Hall.tasksCompleted, { task_type: 7, task_list: [{ id: 412 }, { id: 413 }] });
  await seen('uiAchieveTip');
  const banner = await hub.uiManager.getUiFrmPromise('uiAchieveTip');
  const [first, second] = [412, 413].map((id) => D.achieveTask[id]!.achieveName);
  expect(banner!.achievename.text).toBe(first);
  // Leaves the first banner up for a while, so that it counts as read when the dialog hides it.
  await time.pass(1000);

  const dialog = await hub.uiManager.getUiFrmPromise('UiHallTip');
  dialog!.show();
  await until('the hidden banner', () => !hub.uiManager.getUIVisible('uiAchieveTip'));
  dialog!.hide();
  await seen('uiAchieveTip');
  // The banner resumes with achievement 413; showing 412 again would mean that the interruption
  // had put it back in the queue.
  expect(banner!.achievename.text).toBe(second);
  await until('the end of the banners', () => !hub.uiManager.getUIVisible('uiAchieveTip'));
});

// The last column is a text that appears only when the window's content has loaded.
test.each<[WindowName, object[], string]>([
  ['uiBackpack_new', [], '碧海'],
  ['UiUserHome', [{ uid: 500001, subpage_index: 2 }], '血战到底'],
  ['UiHallInformationflow', [{ type: 1, title: '' }], '秒'],
  ['UiHallMail', [], '版本更新说明'],
])(
  'the window %s, opened while the connection is lost, loads its content after the reconnect',
  async (name, args, words) => {
    // The window is fetched before the line is cut, so that only its content depends on the lost
    // connection.
    const form = (await hub.uiManager.getUiFrmPromise(name)) as UiFrmBase & { show(...args: object[]): void };
    client.line.cut();
    await time.pass(5);
    form.show(...args);
    await until('what it tells', () => form.node.componentsBelow(Label).some(({ text }) => text.includes(words)), 20);
    form.hide();
  },
);

test.each([
  ['UiGoldRecord', true],
  ['UiBfRecord', true],
  ['UiDuiHuanLayer', false],
] as const)('the window %s reports a failed request instead of an empty list', async (name, isEmpty) => {
  const form = (await hub.uiManager.getUiFrmPromise(name))!;
  // Gives the visibility of the two notes in the order lost, empty: `[true, false]` means that
  // only the failure is reported.
  const noteStates = () => ['lost', 'empty'].map((words) => form.note.node.child(words)!.active);

  client.line.cut();
  await time.pass(5);
  form.show();
  await time.pass(50);
  expect(noteStates()).toEqual([true, false]);
  await until('the answer', () => !noteStates()[0], 20);
  // After the reconnect the failure note must be gone. The two record windows then report an empty
  // list, while `UiDuiHuanLayer` shows neither note.
  expect(noteStates()).toEqual([false, isEmpty]);
  form.hide();
});

// Must be the last test, because it leaves the hall.
test('the mini-game platform’s invisible button over the profile isn’t shown at a table', async () => {
  env.miniGame = true;
  await formOf('UiUserHome', { uid: globalData.myUid });
  const shown = vi.spyOn(hub.miniGame, 'showUserinfoBtn_wechat');
  // Showing the button in the hall is right, so earlier calls are forgotten at each change of
  // scene. Only calls made after the last change can fail the test.
  app.sceneChanged.on(() => shown.mockClear());

  // Not awaited, because the way to the table needs time to pass, which the next line provides.
  void hub.deskManager.checkAndEnterGameByRoomId(hub.deskManager.gethallFastGame());
  await until('the table', () => !hub.scenceManager.isInHall());
  // Gives delayed actions of the profile time to run at the table, where they could still show the
  // button.
  await time.pass(5000);
  env.miniGame = false;
  expect(shown).not.toHaveBeenCalled();
});
