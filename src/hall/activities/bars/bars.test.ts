/*
 * Drives the activity bars through the same event that delivers activity lists to them, with the
 * services on `hub` replaced by small stubs and time by a virtual clock. A typical test sends a
 * list with `sendList`, completes the pending button loads with `finishLoads`, then reads the
 * bar's child nodes or the `opened` log. Prefab loads stay pending until a test completes them,
 * which makes late and reordered loads reproducible. Where a later list is expected to take
 * effect, the tests let 500 virtual milliseconds pass around it.
 */
import { beforeEach, expect, test } from 'vitest';
import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { app } from '../../../engine/app.ts';
import { findAsset } from '../../../engine/assets/assets.ts';
import { flushPromises, setClock, VirtualClock } from '../../../engine/clock.ts';
import { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { ActivityBtnEnter } from '../../../services/activity/ActivityBtnEnter.ts';
import type { ActBtnData } from '../../../services/activity/activityTypes.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { ActivityBtnEnter_ActCollection } from './ActivityBtnEnter_ActCollection.ts';
import { ActivityBtnEnter_ActUserBack } from './ActivityBtnEnter_ActUserBack.ts';
import { ActivityBtnEnter_Hall } from './ActivityBtnEnter_Hall.ts';
import './buttons.ts';
import { activityStrip } from './strip.ts';

const SCENE = 5;
let time: VirtualClock;
let bar: Node;
/** Buttons that are still loading. Calling an entry finishes one of them. */
let loads: (() => void)[];
/**
 * The details that the stubbed service returns for whichever activity is asked about. It is read
 * anew at each fetch, so a test can change it between two steps; null stands for an activity
 * without details.
 */
let detail: object | null;
/**
 * Window names, activity ids, pages and toasts go into this one log, so that an expectation on it
 * also checks their order and that nothing else was opened.
 */
let opened: unknown[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  loads = [];
  opened = [];
  detail = {};

  const open = {
    show: ({ act_id }: ActBtnData) => opened.push(act_id),
    showActContent: (id: number) => opened.push(`page ${id}`),
  };

  // Each test gets new stub objects, so a test may overwrite a method such as `getActiveDetail`
  // without affecting the next one.
  Object.assign(hub, {
    assetHelper: {
      // The prefab is looked up when the test finishes the load, not when the bar requests it.
      load_res: (address: string) => new Promise((done) => loads.push(() => done(findAsset('prefab', address)))),
    },
    redPointHelper: { setActRedPointNode: () => {} },
    storyGuideHelper: { isGuideIng: false },
    activityManager: { clearTaskShowList: () => {}, trackHiding: () => () => false, buttonVariants: new Map() },
    activityService: { getActiveDetail: async () => detail && { act_data: JSON.stringify(detail) } },
    uiManager: {
      getUiFrmPromise: async (name: string) => {
        opened.push(name);
        return open;
      },
    },
    UiToast: { showToast: (text: string) => opened.push(text) },
  });

  globalData.setServerTime(time.now());
  bar = buildNode(activityStrip({ scene: SCENE }), 'bar', app.scene.canvas);

  // Vitest runs the returned function after the test. It reads `bar` at that moment, so a bar put
  // in place by `replaceBar` is destroyed too.
  return () => bar.destroy();
});

/** Sends the server's list of activities for a scene. The id of each activity is its type. */
function sendList(types: number[], scene_id = SCENE): void {
  const entry = (type: number): [number, ActBtnData] => [
    type,
    { act_id: type, type, scene_id, canshow: true, canGet: true, doNext: false },
  ];

  eventMananger.sendEvent(EventName.on_actbtn_visible_change, {
    scene_id,
    dataMap: new Map(types.map(entry)),
    sortArr: types,
  });
}

async function finishLoads(order: 1 | -1 = 1): Promise<void> {
  // `splice(0)` empties the list before any load is finished. Loads that begin as a result are
  // therefore kept for the next call.
  for (const done of loads.splice(0).sort(() => order)) done();
  await flushPromises();
}

/**
 * Relies on each button's node being named after its activity type. Hidden buttons may remain as
 * children, so they are filtered out.
 */
const shownTypes = () => bar.children.filter((button) => button.active).map((button) => Number(button.name));
/**
 * Returns the visible, non-empty texts of a button except the first one found. A button with a
 * single visible text, or a hidden button, gives an empty list.
 */
const textsOn = (type: number) =>
  bar
    .child(`${type}`)!
    .componentsBelow(Label)
    .filter((label) => label.text && label.node.activeInTree)
    .map((label) => label.text)
    .slice(1);

const { ActTypeSign: SIGN, ActTypeTask: TASK, ActTypeFirstPayGift: GIFT, ActTypePullNew: FRIENDS } = ActiveType;

test('activity buttons appear in the order of the newest list, regardless of the order in which they load', async () => {
  sendList([SIGN, TASK, GIFT]);
  // A list for another scene must leave this bar unchanged.
  sendList([GIFT], SCENE + 1);
  await finishLoads(-1);
  expect(shownTypes()).toEqual([SIGN, TASK, GIFT]);

  time.advance(100);
  sendList([FRIENDS]);
  sendList([GIFT, SIGN, FRIENDS]);
  await flushPromises();
  expect(shownTypes()).toEqual([SIGN, TASK, GIFT]);
  // Together with the 100 milliseconds above, half a second has now passed since the first list.
  time.advance(400);

  // These loads are held back until a newer list has arrived. What they bring must then not add
  // buttons that the newer list lacks, nor change its order.
  const lateLoads = loads.splice(0);
  time.advance(500);
  sendList([TASK, SIGN]);
  for (const done of lateLoads) done();
  await finishLoads();
  expect(shownTypes()).toEqual([TASK, SIGN]);
  time.advance(500);
  sendList([]);
  // Nothing is awaited after the empty list, so the buttons have to disappear synchronously.
  expect(shownTypes()).toEqual([]);
});

test('activity buttons are still updated soon after the device’s clock was set back', async () => {
  sendList([SIGN]);
  await finishLoads();
  // Goes back one hour. A delay worked out from the time of the previous update would now last an
  // hour too long, but the bar must react within 500 milliseconds.
  time.advance(-3_600_000);
  sendList([]);
  time.advance(500);
  expect(shownTypes()).toEqual([]);
});

const A = ActiveType;
const hour = 3600;
// Times in this table are seconds from now. For example, 26 * 3600 + 61 gives 26:01:01, as hours
// are not turned into days. Among the times 0, 90 and 60, the zero is ignored and the earliest
// remaining one gives 00:01:00.
test.each<[number, object | null, string[]]>([
  [A.ActTypeCheapbean, { expire_at: 26 * hour + 61 }, ['26:01:01']],
  [A.ActTypeRevengeGift, { gift_bag_end_time: 75 * 60 }, ['剩75分钟']],
  [A.ActTypeAirddropGift, { goods_list: [{ exp_time: 0 }, { exp_time: 90 }, { exp_time: 60 }] }, ['00:01:00']],
  [A.ActTypePayBackDouble, { result: 2, goods_time: 5 }, ['输局返利', '00:00:05']],
  [A.ActTypeBoat, {}, ['赛龙舟']],
  [A.ActTypePaiJuHongbao, { remain_count: 3 }, ['再玩3局']],
  [A.ActTypePaiJuHongbao, { remain_count: 0 }, ['可翻牌']],
  [A.ActTypeCheapGift, null, []],
])('the button of activity type %i, whose details are %j, shows the texts %j', async (type, data, expected) => {
  const now = time.now() / 1000;
  // Turns the table's offsets into absolute times: a value is shifted by `now` if its key contains
  // "time" or ends in "_at". Zero stays zero, and other fields such as `remain_count` are left as
  // they are.
  detail = JSON.parse(JSON.stringify(data), (key, value) => (/time|_at$/.test(key) && value ? now + value : value));
  sendList([type]);
  await finishLoads();
  expect(textsOn(type)).toEqual(expected);
});

test.each<[number, object, string[]]>([
  [A.ActTypeSevenSignInGQ, { uistyle: 3 }, ['春节签到']],
  [A.ActTypePayBackDouble, { result: 1, goods_time: 0 }, []],
])(
  'while its details are fetched again, the button of activity type %i with the details %j still shows %j',
  async (type, data, expected) => {
    detail = data;
    sendList([type]);
    await finishLoads();
    // This fetch never completes, so the expectation sees the button in the state between the new
    // list and the arrival of its details.
    hub.activityService.getActiveDetail = () => new Promise(() => {});
    time.advance(500);
    sendList([type]);
    await flushPromises();
    expect(textsOn(type)).toEqual(expected);
  },
);

/**
 * Advances in steps of one second, each with a frame and a flush of promises, so that details
 * fetched when a countdown ends can arrive before the next second. A single long jump would not
 * allow that.
 */
async function passSeconds(count: number): Promise<void> {
  for (let i = 0; i < count; i++) {
    time.advance(1000);
    app.frame(1);
    await flushPromises();
  }
}

test('when the countdown of an offer ends, its activity’s button shows the countdown of the next offer, or disappears if there is none', async () => {
  const now = time.now() / 1000;
  detail = { expire_at: now + 2 };
  sendList([A.ActTypeCheapbean]);
  await finishLoads();

  await passSeconds(1);
  expect(textsOn(A.ActTypeCheapbean)).toEqual(['00:00:01']);
  // Set before the first countdown runs out, so that the fetch at its end finds the next offer.
  // Both ends count from the same `now`: after two seconds, 9 - 2 leaves the 7 seconds expected
  // below.
  detail = { expire_at: now + 9 };
  await passSeconds(1);
  expect(textsOn(A.ActTypeCheapbean)).toEqual(['00:00:07']);
  detail = null;
  await passSeconds(7);
  expect(shownTypes()).toEqual([]);
});

test('an activity’s button stays if its countdown ends a moment before the next offer begins', async () => {
  const OFFER_TIME = 4;
  // The end of the current offer, always later than now. Counted from the start of an offer, 3.5
  // seconds gives 4 and 5.5 seconds gives 8. At 3.5 the countdown has no full second left although
  // the same offer is still running; at 5.5 there are 2.5 seconds left, shown as 00:00:02.
  const nextEnd = () => (Math.floor(time.now() / 1000 / OFFER_TIME) + 1) * OFFER_TIME;
  hub.activityService.getActiveDetail = async () => ({ act_data: JSON.stringify({ expire_at: nextEnd() }) }) as never;

  // The countdown changes half a second after each full second.
  time.advance(500);
  sendList([A.ActTypeCheapbean]);
  await finishLoads();
  await passSeconds(OFFER_TIME + 1);
  expect(textsOn(A.ActTypeCheapbean)).toEqual(['00:00:02']);
});

test('tapping an activity’s button opens the window that its current details ask for', async () => {
  registerForms('test', { uiActBoatZQ: {}, uiActSignIn: {} });
  sendList([A.ActTypeBoat, SIGN, GIFT, A.ActTypeSevenSignInGQ]);
  await finishLoads();

  const strip = bar.component(ActivityBtnEnter)!;
  // Changed after the buttons have loaded, so the window has to be chosen by the details at the
  // time of the tap.
  detail = { uistyle: 5 };
  await strip.onClickActivityBtn(bar.child(`${A.ActTypeBoat}`)!);
  await strip.onClickActivityBtn(bar.child(`${SIGN}`)!);
  // No window belongs to this style: the tap must add nothing to `opened`, not even a toast.
  detail = { uistyle: 9 };
  await strip.onClickActivityBtn(bar.child(`${A.ActTypeSevenSignInGQ}`)!);
  expect(opened).toEqual(['uiActBoatZQ', A.ActTypeBoat, 'uiActSignIn', SIGN]);
});

/** Replaces the activity bar by one of another class. */
function replaceBar<B extends ActivityBtnEnter>(type: new () => B, fields: Partial<B> = {}): void {
  // The new node is stored in `bar`, so the helpers and the cleanup work on it. `fields` comes
  // after `scene_type` and could override it.
  bar.destroy();
  bar = app.scene.canvas.add(new Node('bar'));
  bar.addComponent(type, { scene_type: SCENE, ...fields } as Partial<B>);
}

test("the hall's bar reports whether it has more buttons than fit", async () => {
  replaceBar(ActivityBtnEnter_Hall);

  const reports: boolean[] = [];
  const onReport = (_scene: number, isMore: boolean) => reports.push(isMore);
  eventMananger.AddListener('Show_MoreAct', onReport);

  // Eight types, exactly the bar's capacity, which still counts as fitting. The ninth, added
  // below, makes the report true.
  const types = [SIGN, TASK, GIFT, FRIENDS, A.ActTypeMonthSign, A.ActTypeBounty, A.ActTypeMonthCard, A.ActTypeLottery];
  sendList(types);
  await finishLoads();
  expect(reports.at(-1)).toBe(false);
  time.advance(500);
  sendList([...types, A.ActTypeQsl]);
  await finishLoads();
  expect(reports.at(-1)).toBe(true);
  // When the same list arrives again, no button may disappear in between. Otherwise the hall would close its panel with
  // all activity buttons while the player is looking at it.
  time.advance(500);
  // Drops the earlier reports, so that the set below covers just the repeated list. It must
  // contain true and nothing else, which also requires at least one report.
  reports.length = 0;
  sendList([...types, A.ActTypeQsl]);
  await finishLoads();
  expect(new Set(reports)).toEqual(new Set([true]));
  eventMananger.RemoveListener('Show_MoreAct', onReport);
});

test('the holiday bar shows only as many buttons as it has positions', async () => {
  const posArr = [30, -40].map((x) => app.scene.canvas.add(new Node()).setPosition(x, 5));
  replaceBar(ActivityBtnEnter_ActCollection, { posArr });
  sendList([SIGN, TASK, GIFT]);
  await finishLoads(-1);
  expect(shownTypes()).toEqual([SIGN, TASK]);
  // The bar and the position nodes are both direct children of the canvas, so the buttons' local
  // coordinates can be compared with those of `posArr`. The first activity in the list gets the
  // first position, whatever the order of loading.
  expect(bar.children.map(({ x, y }) => [x, y])).toEqual([
    [30, 5],
    [-40, 5],
  ]);
});

test('the bar for returning players opens some activities as pages of its own window', async () => {
  registerForms('test', { uiActRegressionUser: {}, uiActEveryDayTask: {} });
  replaceBar(ActivityBtnEnter_ActUserBack);
  sendList([TASK]);
  await finishLoads();

  // The same button is tapped twice with different details. Page type 3 opens the activity's own
  // window through `show`, while 4 leads to the window for returning players, which is asked for a
  // page through `showActContent`.
  for (const page_type of [3, 4]) {
    detail = { page_type };
    await bar.component(ActivityBtnEnter)!.onClickActivityBtn(bar.child(`${TASK}`)!);
  }

  expect(opened).toEqual(['uiActEveryDayTask', TASK, 'uiActRegressionUser', `page ${TASK}`]);
});
