/*
 * Runs the tournament windows against a fake hall server and a virtual clock, so that requests,
 * delays and countdowns happen in memory. A typical test opens a form through the hub, taps its
 * nodes, lets virtual time pass, and then checks what is visible, which requests were sent and
 * which toasts appeared. The clock, the hall and the list of enrolments are created anew before
 * each test, while the hub and the app are shared between tests and have to be cleaned up. Tests
 * replace single entries of `hall.replies` to play a refusal, a lost response or changed data.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { RequestName } from '../../../core/wire/hallMessages.ts';
import { E_MATCH_TYPE, type MatchRecord } from '../../../core/wire/matchTypes.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { createMatchServices } from '../../../services/match/matches.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import { startText } from './detailTexts.ts';
import './forms.ts';
import type { MatchMainWindow } from './MatchMainWindow.ts';
import type { MatchRewardAndDetailWindow } from './MatchRewardAndDetailWindow.ts';

const ME = 500001;
let time: VirtualClock;
let hall: FakeHall;
/** Template ids of the tournaments in which the player is enrolled on the server. */
let enrolledIds: number[];

/**
 * Builds the record of a tournament for 8 players that is free. The template id is the entry id
 * plus 10, so `record(1)` has template 11 and `record(7)` has template 17. The overrides go into
 * `match_entry_conf` only; a field beside it, such as `is_free`, has to be replaced on the
 * returned object.
 */
const record = (entry: number, overrides: object = {}): MatchRecord =>
  ({
    ret: 1,
    is_free: 1,
    match_entry_conf: {
      match_entry_id: entry,
      match_temp_id: entry + 10,
      match_type: 1,
      match_name: `第${entry}场`,
      join_deduct_id: '',
      sign_up: '',
      reward_id: '',
      ...overrides,
    },
    match_template_conf: { template: { min: 8, max: 8, signed_num: 0 } },
  }) as never;

beforeEach(() => {
  time = setClock(new VirtualClock());
  enrolledIds = [];
  // A reply is either a fixed object or a function that computes it from the request.
  hall = new FakeHall({
    getTournaments: { ret: 1, match_tag_list: [1, 2].map((tag_id) => ({ tag_id, match_entry_list: [1, 2, 3, 4] })) },
    // Only category 1 has details. Category 2 is listed but refused, so one card is expected where
    // the list names two.
    getTournamentTag: ({ tag_id }) =>
      tag_id === 1 ? { ret: 1, tag: { tag_id, tag_name: '新手赛', bn_url: '' } } : { ret: 0 },
    // Entry 3 is refused, which leaves the entries 1, 2 and 4 of each category.
    getTournament: ({ entry_id }) => (entry_id === 3 ? { ret: 0 } : record(entry_id)),
    // Enrolments are kept by template id, although the request carries the entry id: enrolling in
    // entry 1 adds 11.
    enrolInTournament: ({ entry_id }) => {
      enrolledIds.push(entry_id + 10);
      return { ret: 1, entry_id };
    },
    leaveTournament: ({ entry_id }) => {
      enrolledIds = enrolledIds.filter((template) => template !== entry_id + 10);
      return { ret: 1 };
    },
    // This has to be a function, because `enrolledIds` is replaced by new arrays and a fixed
    // object would keep the first one.
    getOwnEnrolments: () => ({ ret: 1, signed_template_list: enrolledIds }),
  });

  // The last object wins in `Object.assign`, so its toast and user data apply even if the created
  // services have members of the same names. Toasts are collected in `hall.toasts` for the checks.
  Object.assign(hub, createUiServices(), createMatchServices(), {
    UiToast: { showToast: (text: string) => hall.toasts.push(text) },
    userManager: { getLocalUserData: () => ({ gold_bean: 0, holy_bean: 0 }) },
  });

  // The three tables share one empty object. A test that needs an item therefore assigns a new
  // table instead of adding to this one.
  D.itemList = D.gameInfo = D.rewardConfig = {};
  setSession({ myUid: ME });
  const stop = app.run();

  // Vitest runs the returned function after each test. It stops the app and resets what would
  // otherwise reach the next test: the account's data, the chosen category and the nodes on the
  // canvas.
  return () => {
    stop();
    eventMananger.sendEvent(EventName.on_account_change, 1, 2);
    hub.matchManager.CurTagId = 0;
    app.scene.canvas.removeChildren();
  };
});

/**
 * Clicks all the nodes before any time passes, so passing the same button twice is a double tap.
 * The 300 ms afterwards give the responses and the redrawing time to finish. A node without a
 * click listener makes the test fail.
 */
async function tap(...nodes: Node[]): Promise<void> {
  for (const node of nodes) node.component(UIEventListener)!.onClick!({} as never);
  await time.pass(300);
}
/**
 * Looks at the children's own flag only, so a hidden parent doesn't change the count.
 */
const countVisible = (node: Node) => node.children.filter(({ active }) => active).length;
/**
 * The note has separate children for an empty list and for one that couldn't be loaded, so a
 * failed request must not make this true.
 */
const isEmpty = ({ note }: MatchMainWindow) => note.node.child('empty')!.active;
/**
 * Counts every request that was sent, including repeated and refused ones.
 */
const sent = (name: RequestName) => hall.sent.filter(({ request }) => request === name).length;

/**
 * Opens the window of a tournament, by default the free one with template 11. A test in which the
 * player is enrolled from the start sets `enrolledIds` before it calls this.
 */
async function openDetail(templateinfo = record(1)): Promise<MatchRewardAndDetailWindow> {
  const form = (await hub.uiManager.getUiFrmPromise('MatchRewardAndDetailWindow'))!;
  form.show({ templateinfo });
  await time.pass(300);
  return form;
}

test('the list of tournaments leaves out entries that the server refuses; a tap opens a tournament, and the back button leads to the categories first', async () => {
  const form: MatchMainWindow = (await hub.uiManager.getUiFrmPromise('MatchMainWindow'))!;
  form.show();
  await time.pass(500);
  expect([countVisible(form.tagRow), isEmpty(form)]).toEqual([1, false]);
  await tap(form.tagRow.children[0]!);
  // Opening the category replaces the cards of the categories by the three tournaments that the
  // server didn't refuse.
  expect([form.txt_tagname.text, countVisible(form.tagRow), countVisible(form.matchRow)]).toEqual(['新手赛', 0, 3]);
  await tap(form.matchRow.children[0]!);
  expect(hub.uiManager.getUIVisible('MatchRewardAndDetailWindow')).toBe(true);
  await tap(form.btnClose);
  // The first press of the back button returns to the categories and leaves the form open.
  expect([form.node.active, countVisible(form.tagRow), countVisible(form.matchRow)]).toEqual([true, 1, 0]);

  // The second press closes the form. The mock answers one lookup of a form at once, with an
  // object that has just an active node and a `scheduleOnce` that does nothing.
  const main = { node: { active: true }, scheduleOnce: () => {} } as never;
  vi.spyOn(hub.uiManager, 'getUiFrm').mockImplementationOnce((_name, back) => back!(main));
  await tap(form.btnClose);
  expect(form.node.active).toBe(false);
});

test('the tournament window shows that its list is empty, even if the server leaves the list out', async () => {
  const form: MatchMainWindow = (await hub.uiManager.getUiFrmPromise('MatchMainWindow'))!;
  // The category itself exists, but its list of entries is left out instead of being an empty
  // array.
  hall.replies.getTournaments = { ret: 1, match_tag_list: [{ tag_id: 1 }] };
  form.show();
  await time.pass(500);
  await tap(form.tagRow.children[0]!);
  expect([countVisible(form.tagRow), isEmpty(form)]).toEqual([0, true]);
  // Now the whole list of categories is left out. The back button requests it again, so the note
  // stays visible while the category's name is cleared.
  hall.replies.getTournaments = { ret: 1 };
  await tap(form.btnClose);
  expect([form.txt_tagname.text, isEmpty(form)]).toEqual(['', true]);
});

test('a category of tournaments is shown as empty if the server refuses all its entries', async () => {
  // Entry 3 is the one that the default reply refuses.
  hall.replies.getTournaments = { ret: 1, match_tag_list: [{ tag_id: 1, match_entry_list: [3] }] };
  const form: MatchMainWindow = (await hub.uiManager.getUiFrmPromise('MatchMainWindow'))!;
  form.show();
  await time.pass(500);
  await tap(form.tagRow.children[0]!);
  expect(isEmpty(form)).toBe(true);
});

test('a list of tournaments that the server has refused can be requested again', async () => {
  // Keeps the normal reply, which is put back before the second request.
  const { getTournaments: tags } = hall.replies;
  const form: MatchMainWindow = (await hub.uiManager.getUiFrmPromise('MatchMainWindow'))!;

  hall.replies.getTournaments = { ret: 0 };
  form.show();
  await time.pass(500);

  const lost = form.note.node.child('lost')!;
  // A refusal shows the note with the button for another try, not the note for an empty list,
  // because nothing is known about the tournaments.
  expect([countVisible(form.tagRow), isEmpty(form), lost.active]).toEqual([0, false, true]);
  hall.replies.getTournaments = tags;
  await tap(lost.child('again')!);
  expect([countVisible(form.tagRow), lost.active]).toEqual([1, false]);
});

test('a tournament category with its own picture shows no text over it', async () => {
  // Unlike the default reply, this one accepts both categories, so there is a card with its own
  // picture and one without to compare.
  hall.replies.getTournamentTag = ({ tag_id }) => ({
    ret: 1,
    tag: { tag_id, tag_name: '新手赛', bn_url: tag_id === 1 ? 'own' : '' },
  });

  // Succeeds exactly when there is a URL. Otherwise it sets the plain picture and returns false,
  // which tells the card that it needs its text.
  vi.spyOn(hub.util_ui, 'setStatic').mockImplementation(async (sprite, { url }, plain) => {
    if (!url) sprite.picture = plain!;
    return !!url;
  });

  const form: MatchMainWindow = (await hub.uiManager.getUiFrmPromise('MatchMainWindow'))!;
  form.show();
  await time.pass(500);

  // The check covers the parents too, since a label can be hidden through a node above it.
  const visibleLabels = form.tagRow.children.map((card) =>
    card.componentsBelow(Label).filter(({ node }) => node.activeInTree),
  );
  expect(visibleLabels.map(({ length }) => length)).toEqual([0, 1]);
});

test('the list of tournaments loads even if the first response gets lost, and after a reconnect it loads with the login', async () => {
  const { getTournaments: tags } = hall.replies;
  // The reply puts the normal one back while it runs, so just the first request gets lost. In
  // contrast to the plain refusal tested above, `__retErr` leads to another request without a tap.
  hall.replies.getTournaments = () => {
    hall.replies.getTournaments = tags;
    return { ret: 0, __retErr: 1 };
  };

  const form: MatchMainWindow = (await hub.uiManager.getUiFrmPromise('MatchMainWindow'))!;
  form.show();
  await time.pass(500);
  expect(countVisible(form.tagRow)).toBe(1);
  form.show();
  // The login is lost before any time passes. The window then shows neither categories nor the
  // empty note, since it can't know yet whether there are tournaments.
  setSession({ loginState: false });
  await time.pass(500);
  expect([countVisible(form.tagRow), isEmpty(form)]).toEqual([0, false]);
  setSession({ loginState: true });
  form.renew();
  await time.pass(100);
  expect(countVisible(form.tagRow)).toBe(1);
});

test('a double tap enrols in a tournament once; the back button first quits the tournament, then closes the window', async () => {
  const form = await openDetail();
  // Both clicks arrive before the response to the first, yet one request is expected.
  await tap(form.btn_enroll, form.btn_enroll);
  expect([sent('enrolInTournament'), form.btn_enroll.active, form.btn_quit.active]).toEqual([1, false, true]);
  // This tap has no effect, because the quit button has just appeared where the player is still tapping.
  await tap(form.btn_quit);
  expect(enrolledIds).toEqual([11]);
  await tap(form.btnExit);
  // The first press ends the enrolment and brings the enrol button back; the window stays open
  // until the second press.
  expect([enrolledIds, form.node.active, form.btn_enroll.active]).toEqual([[], true, true]);
  await tap(form.btnExit);
  expect(form.node.active).toBe(false);
  // One toast for each action also proves that neither the second tap on enrol nor the early tap
  // on quit did anything.
  expect(hall.toasts).toEqual(['报名成功', '退赛成功']);
});

test('after enrolling in a tournament without a response, the window shows the state on the server', async () => {
  const form = await openDetail();
  // The null plays the missing response, while the next line enrols the player on the server all
  // the same. The quit button can then appear only if the window asks the server for the
  // enrolments.
  vi.spyOn(hub.matchService, 'enrollMatchByMatchID').mockResolvedValue(null);
  enrolledIds = [11];
  await tap(form.btn_enroll);
  vi.restoreAllMocks();
  expect([form.node.active, form.btn_quit.active]).toEqual([true, true]);
});

test('a player who quits a tournament is told if there is no response', async () => {
  enrolledIds = [11];
  const form = await openDetail();
  // These functions do nothing; they are there so that refreshing the balance and the bag after
  // the lost response doesn't fail.
  Object.assign(hub.userManager, { getMyHallUserInfo: vi.fn() });
  Object.assign(hub, { userBagManager: { on_bag_prop_refresh: vi.fn() } });
  // This reply leaves `enrolledIds` alone, so the player is still enrolled and the quit button has
  // to stay.
  hall.replies.leaveTournament = { __retErr: 1 };
  await tap(form.btn_quit);
  expect([hall.toasts, form.btn_quit.active]).toEqual([['网络异常，结果未知，请以最新的余额和背包为准'], true]);
});

test('declining to enrol because another tournament begins soon leaves the window open', async () => {
  const form = await openDetail();
  hall.replies.enrolInTournament = { ret: 0, err_id: 1048003 };
  await tap(form.btn_enroll);
  await tap((await hub.uiManager.getUiFrmPromise('UiHallTip'))!.btnno);
  // The count of 1 shows that declining sends no second request.
  expect([sent('enrolInTournament'), form.node.active, form.btn_enroll.active]).toEqual([1, true, true]);
});

test.each([
  ['diamonds', 1, SCENE_TYPE.MISSING_DIAMONDS],
  ['coins', 2, SCENE_TYPE.MISSING_COINS],
])('a player who lacks %s for the fee of a tournament is offered these', async (_, prop_id, scene) => {
  D.itemList = { [prop_id]: { itemId: prop_id, itemName: '', itemType: 1 } };
  const join_deduct_id = JSON.stringify({ type: 0, cost: [{ prop_id, num: 1 }] });
  // The fee is ignored while `is_free` is 1. That field lies outside `match_entry_conf`, so it is
  // replaced after the spread and not through the overrides.
  const form = await openDetail({ ...record(1, { join_deduct_id }), is_free: 0 });
  const checkActiveShow = vi.fn(async () => true);
  Object.assign(hub, { activityManager: { checkActiveShow } });

  await tap(form.btn_enroll);
  await tap((await hub.uiManager.getUiFrmPromise('UiHallTip'))!.btnok);
  expect(checkActiveShow).toHaveBeenCalledWith(scene);
});

test('a lost response in the last minute doesn’t keep players out of their tournament', async () => {
  const start = new Date(time.now() + 90_000);
  // The time is written as hours and minutes in one number, for example 1435 for 14:35. The
  // seconds are dropped, so the time lies more than 30 and at most 90 seconds ahead, and passing
  // 90 seconds reaches it in any case.
  const cron_conf = { type: 1, apply_end: [100 * start.getHours() + start.getMinutes()] };
  const timed = { ...record(1, { match_type: 2 }), match_template_conf: { template: { max: 8, cron_conf } } };
  // The first attempt to enter gets lost and the second succeeds. Each request takes one answer
  // from the array.
  const answers = [{ ret: 0, __retErr: 1 }, { ret: 1 }];

  Object.assign(hall.replies, {
    getTournament: timed,
    enterTournament: () => answers.shift()!,
    // The server reports the player as entered once both answers are used up, that is, after the
    // second attempt.
    getOwnEnrolments: () => ({ ret: 1, signed_template_list: [11], entered_template: answers.length ? 0 : 11 }),
  });

  const form = await openDetail(timed);
  await time.pass(90_000);
  // Two requests but a single toast: the repeated attempt isn't visible to the player.
  expect([sent('enterTournament'), form.node.active, hall.toasts]).toEqual([2, true, ['进入比赛']]);
});

test('players can’t leave a full tournament, and messages about the number of players in other tournaments are ignored', async () => {
  enrolledIds = [11];

  const form = await openDetail();
  // Sends the event for a change of players. Only the length of the user list matters here, so its
  // elements are empty objects.
  const count = (template_id: number, players: number) =>
    eventMananger.sendEvent(EventName.MATCH_UPDATE_JOINUSERS, [
      { template_id, app_user_list: Array(players).fill({}) },
    ]);

  // Eight players would fill the tournament, but template 12 isn't the one in the window, so
  // nothing may change.
  count(12, 8);
  expect([form.btnExit.active, form.tipsBar.active]).toEqual([true, false]);
  count(11, 5);
  // The tags of the rich text are removed before comparing. With 5 of 8 players, 3 are missing.
  expect(form.num_tips.text.replace(/<[^>]*>/g, '')).toBe('已报名 5 人  还需 3 人即可开始');
  count(11, 8);
  expect(form.btnExit.active).toBe(false);
  await tap(form.btn_quit);
  // The refusal happens in the window itself, without a request.
  expect([sent('leaveTournament'), hall.toasts]).toEqual([0, ['比赛即将开始，无法退出比赛！']]);
  // With one player less, the tournament isn't full any more.
  count(11, 7);
  expect(form.btnExit.active).toBe(true);
});

test.each([
  ['starts when it is full', E_MATCH_TYPE.WHEN_FULL],
  ['starts at a set time', E_MATCH_TYPE.TIMED],
])('a player who is in a tournament can close the window of another one, which %s', async (_, match_type) => {
  // The player is in template 12, while the window shows template 11, in which they aren't
  // enrolled. The exit button must therefore close the window and not try to leave a tournament.
  hall.replies.getOwnEnrolments = { ret: 1, signed_template_list: [], entered_template: 12 };
  const form = await openDetail(record(1, { match_type }));
  expect(form.btnExit.active).toBe(true);
  await tap(form.btnExit);
  expect([sent('leaveTournament'), form.node.active]).toEqual([0, false]);
});

test('after a reconnect, the current number of enrolled players is shown, and the page with prizes and rules stays open', async () => {
  enrolledIds = [17];

  const form = await openDetail(record(7));
  expect(form.tipsBar.active).toBe(false);
  await tap(form.btn_des);
  // Reports 5 enrolled players, where the record that opened the window had 0.
  hall.replies.getTournament = ({ entry_id }) => {
    const now = record(entry_id);
    now.match_template_conf.template.signed_num = 5;
    return now;
  };

  // The promise isn't awaited, because the virtual clock has to move on while the renewal runs.
  void form.renew();
  await time.pass(300);
  expect(form.num_tips.text).toContain(' 5 ');
  expect(form.node2.active).toBe(true);
});

test('an hour before a tournament, the window counts down from 60 minutes', () => {
  const timed = record(1, { match_type: E_MATCH_TYPE.TIMED });
  // No form is needed, as the text depends only on the record and the start time in milliseconds.
  const textFor = (secondsLeft: number) => startText(timed, time.now() + 1000 * secondsLeft);
  // A full hour stays in minutes and seconds, so 3600 seconds give 60:00 and not an hour with zero
  // minutes.
  expect([textFor(3600), textFor(90)]).toEqual(['60:00', '01:30']);
});

test('the notice about a tournament slides in, shows the time left, and disappears', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('MatchNoticeWindow'))!;
  // The start is given in seconds, unlike the clock's milliseconds. The 90 seconds are shown as 2
  // minutes, and the part of the name after the bar is left out.
  form.show({ name: '晚间赛|内部', start_time: time.now() / 1000 + 90 });
  await time.pass(1000);
  // After a second the slide is over, and the notice rests 45 units from the edge of the screen.
  expect([form.info.text, form.type.y]).toEqual(['您报名的晚间赛还有2分钟开赛', app.size.height / 2 - 45]);
  await time.pass(6000);
  expect(form.node.active).toBe(false);
});
