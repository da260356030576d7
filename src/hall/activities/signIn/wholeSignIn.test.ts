/*
 * Drives the sign-in windows from end to end through one client and its simulated hall. The tests
 * change the player's data in the hall or push new data into an open form, click real nodes, and
 * then read red dots, labels and form data. The client is shared, so red dots, claims and loaded
 * windows carry over from one test to the next; tests set or measure their starting values for
 * this reason. Its clock advances through `client.time.pass`, which lets replies, animations and
 * timers run before an expectation is checked.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { today } from '../../../../localhall/days.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { AdResult } from '../../../core/constants/AdResult.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { formatDate } from '../../../core/tools/times.ts';
import { sendTouch } from '../../../engine/touch/listenTouch.ts';
import { Touch } from '../../../engine/touch/Touch.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { hub } from '../../../hub.ts';
import { openActivity } from '../../../services/activity/opening.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';

const NEW_YEAR = 1080;
const MONTH = 1055;
const DAILY = 1001;
const TIMED = 1077;
const client = new WholeClient();

// The client has to be running before a test reads `hub` or `globalData`. Advertisements are
// replaced by a call that reports them as watched at once, so a claim that depends on one goes on
// without waiting.
beforeAll(async () => {
  await client.start();
  hub.adHelper.playAd = (_scene, done) => done(AdResult.WATCHED);
});
afterAll(() => client.stop());

test('the red dot of a sign-in stays as long as today’s reward or an extra reward for signing in on several days can be claimed', async () => {
  const player = client.hall.players.find(globalData.myUid)!;
  // The activity began yesterday, so today is its second day, and nothing has been claimed yet:
  // day 1 was missed and day 2 is due.
  player.more.sevenDays = { [NEW_YEAR]: { first: today() - 1, days: [], steps: [], doubled: [] } };

  const { activityManager, redPointHelper, uiManager } = hub;
  // The button data arrives some time after the start. Without this wait, the `!` in the next line
  // could pass on undefined.
  await client.until('its button', () => activityManager.getBtnData(SCENE_TYPE.HALL, NEW_YEAR));
  void openActivity(activityManager.getBtnData(SCENE_TYPE.HALL, NEW_YEAR)!);
  await client.seen('UiActSevenSignInYD');
  await client.time.pass(1000);

  const form = uiManager.get_loaded_ui('UiActSevenSignInYD') as any;
  const dots: (number | undefined)[] = [];
  // Index 0 is the missed day and index 1 is today. After the first click today's reward is still
  // open; after the second, an extra reward for two days is. That is why the dot is expected to be
  // 1 both times.
  for (const day of [0, 1]) {
    form.days_content.children[day].component(UIEventListener).click();
    await client.time.pass(1000);
    dots.push(redPointHelper.redPointMap.get(`act_${NEW_YEAR}`)?.num);
  }

  expect([form.currDetailData.accumulate_sign_in_day, dots]).toEqual([2, [1, 1]]);
});

test.each([
  [1073, 'UiActSevenSignIn', 0],
  [NEW_YEAR, 'UiActSevenSignInYD', 1],
] as const)(
  'activity %i shows a red dot for a missed day only if the settings of its window %s allow it',
  async (actId, window, dots) => {
    const player = client.hall.players.find(globalData.myUid)!;
    // Day 2, which is today, is already claimed, so the missed day 1 is all that could keep the
    // dot.
    player.more.sevenDays = { [actId]: { first: today() - 1, days: [2], steps: [], doubled: [] } };

    const { activityManager, redPointHelper } = hub;
    // Starts with a dot in both cases. Otherwise an expected 0 could also mean that the window had
    // never touched the count.
    redPointHelper.setActCount(actId, 1);
    await client.until('its button', () => activityManager.getBtnData(SCENE_TYPE.HALL, actId));
    // Takes out any details that the button data carries, so that the window can't draw from
    // details older than the change to the player above.
    void openActivity({ ...activityManager.getBtnData(SCENE_TYPE.HALL, actId)!, detail_data: null });
    await client.seen(window);
    await client.time.pass(1000);
    expect(redPointHelper.actCount(actId)).toBe(dots);
    // The next case runs in the same client, so the window must not stay open.
    hub.uiManager.HideFrm(window);
  },
);

test('a sign-in request that got lost with the connection isn’t sent again, because on the next day the player would have to pay for it', async () => {
  const { activityManager, uiManager } = hub;
  void openActivity(activityManager.getBtnData(SCENE_TYPE.HALL, MONTH)!);
  await client.seen('uiActMonthSign');
  await client.time.pass(1000);

  const form = uiManager.get_loaded_ui('uiActMonthSign')!;
  const sign = () => form.btn_sign.component(UIEventListener)!.click();

  // The line is cut in the same turn as the click, before time passes, so no reply can have
  // arrived. Ten seconds later the count is still 0, which shows that the request wasn't repeated.
  // The second click then raises it to 1, so the connection works again and the sign-in was
  // counted once.
  sign();
  client.line.cut();
  await client.time.pass(10_000);
  expect(form.currDetailData.days).toBe(0);
  sign();
  await client.time.pass(1000);
  expect(form.currDetailData.days).toBe(1);
});

test('the monthly calendar returns to its first row if a new month begins while it is open', async () => {
  void openActivity(hub.activityManager.getBtnData(SCENE_TYPE.HALL, MONTH)!);
  await client.seen('uiActMonthSign');
  await client.time.pass(1000);

  const form = hub.uiManager.get_loaded_ui('uiActMonthSign')!;
  // Redraws the open window with a calendar of 31 days in which the first `today` entries have
  // status 3 and the rest 0. With 31, all entries have status 3; with 1, just the first has. The
  // data goes in as JSON through `setActUi`, so the window isn't reopened.
  const scrollOffsetOn = async (today: number) => {
    const day_award = Array.from({ length: 31 }, (_, index) => ({ number: index + 1, status: index < today ? 3 : 0 }));
    form.setActUi({ ...form.currActiveData!, act_data: JSON.stringify({ ...form.currDetailData, day_award }) });
    await client.time.pass(1000);
    return form.day_scrollView.scrollView!.offset.y;
  };

  // The order matters: the list must first be scrolled down, or the offset of 0 for the first day
  // would prove nothing.
  expect(await scrollOffsetOn(31)).toBeGreaterThan(0);
  expect(await scrollOffsetOn(1)).toBe(0);
});

test('the button of a time slot says whether the reward will be multiplied, also when the window has opened again', async () => {
  const { activityManager, uiManager } = hub;

  // The second pass finds a box or label that was left in the wrong state by the first.
  for (let opening = 0; opening < 2; opening++) {
    void openActivity(activityManager.getBtnData(SCENE_TYPE.HALL, TIMED)!);
    await client.seen('UiActTimeLogin');
    await client.time.pass(1000);

    const form = uiManager.get_loaded_ui('UiActTimeLogin')!;
    // Picks the slot whose box is visible at the moment; boxes in hidden slots are skipped.
    const box = form.content.componentsBelow(Toggle).find(({ node }) => node.activeInTree)!;
    const button = box.node.parent!.child('getRewardBtn@')!;
    const texts = () => button.componentsBelow(Label).map(({ text }) => text);

    // The box starts out checked, so the first tap unchecks it and gives the plain claim, and the
    // second brings back the multiplied one.
    for (const text of ['普通领奖', '翻倍领奖']) {
      sendTouch(box.node, 'end', new Touch(0, box.node.worldPosition));
      // `opening` is on both sides so that a failure message shows which pass it came from.
      expect([opening, box.isChecked, texts()]).toEqual([opening, text === '翻倍领奖', [text]]);
    }
    uiManager.HideFrm('UiActTimeLogin');
  }
});

test('on a new day, rewards that are available again get red dots in the hall and among the free coins', async () => {
  const { redPointHelper } = hub;
  const dots = () => [redPointHelper.actCount(DAILY), redPointHelper.redPointMap.get(`free_${DAILY}`)?.num];

  // Both dots start at 0, so a 1 below has to come from the new day.
  redPointHelper.setActValChange(DAILY, 0);
  redPointHelper.setFreeCoinRedPoint(DAILY, 0);

  // On the second day the reward is still unclaimed.
  for (let day = 0; day < 2; day++) {
    // The hall moves to the new day before the client hears of it; in the reverse order the client
    // could still be given yesterday's data. The second round expects 1 again, not 2, because an
    // unclaimed reward isn't counted twice.
    client.hall.emitPlayerEvent('newDay', client.hall.players.find(globalData.myUid)!);
    eventMananger.sendEvent(EventName.on_new_day);
    await client.time.pass(1000);
    expect(dots()).toEqual([1, 1]);
  }
});

test('the red dot counts the reward of a time slot that begins while the window is open', async () => {
  const { activityManager, redPointHelper, uiManager } = hub;
  void openActivity(activityManager.getBtnData(SCENE_TYPE.HALL, TIMED)!);
  await client.seen('UiActTimeLogin');
  await client.time.pass(1000);

  const form = uiManager.get_loaded_ui('UiActTimeLogin')!;
  const data = form.currDetailData;
  // Other slots may already count, so the test compares with this number instead of a fixed one.
  const count = redPointHelper.actCount(TIMED);
  const inTwoSeconds = formatDate('hh:mm:ss', serverTime.now() + 2000);
  const nextSlot = { id: 99, stime: inTwoSeconds, etime: '24:00', prop: [] };
  form.setActUi({
    ...form.currActiveData!,
    act_data: JSON.stringify({ ...data, prize_list: [...data.prize_list, nextSlot] }),
  });
  // The new slot begins in two seconds, so adding it must not change the count yet.
  expect(redPointHelper.actCount(TIMED)).toBe(count);

  // Four seconds go past the start of the slot. Nothing is clicked or reopened in between, so the
  // window itself has to notice it.
  await client.time.pass(4000);
  expect(redPointHelper.actCount(TIMED)).toBe(count + 1);
});
