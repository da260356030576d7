/*
 * Runs the activity popups and the links to activities against a fake hall and a virtual clock,
 * from the server's list to the closing of the last window. Before each test the managers are
 * built anew, while `list` and `data` hold what the fake server answers. In the table, each row
 * prepares these answers, gives one action for each window that should open, and names the windows
 * and events expected in order. The tests after it interrupt a request with the start of a hand,
 * or follow a link.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { type FakeForm, FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { registerForms } from '../../ui/forms/UI_CONFIG.ts';
import { UserManager } from '../player/UserManager.ts';
import { createActivityManager } from './ActivityManager.ts';
import { activityService } from './activityService.ts';
import { openActivity } from './opening.ts';

const { ActTypeSign, ActTypeFirstPayGift, ActTypeSequenceGift, ActTypePaiJuHongbaoNew, ActTypeBounty, ActTypeNotice } =
  ActiveType;
const { AFTER_HAND, LATER_LOGIN } = SCENE_TYPE;
const [SIGN, GIFT, SERIES, ENVELOPE] = ['uiActSignIn', 'uiActFirstPayGift', 'uiActSequenceGift', 'UiActGameHongbao'];
registerForms('test', { [SIGN]: {}, [GIFT]: {}, [SERIES]: {}, [ENVELOPE]: {} });

let time: VirtualClock;
let hall: FakeHall;
/**
 * Undo what the previous test registered. They run at the start of the next test's setup.
 */
let stops: Stop[] = [];
/** The server's list of activities for the scene, and the data of each activity by type. */
let list: object;
/**
 * Looked up by activity ID, which equals the type here because `setActivities` uses one number for
 * both. A missing entry makes the activity count as ended.
 */
let data: Record<number, object | undefined>;
/** The names of the windows that opened, followed by the event at the end. */
let opened: string[];

// The old listeners must go first: they push into the same `opened` variable, so an event would
// otherwise be recorded twice.
beforeEach(() => {
  for (const stop of stops) stop();
  time = setClock(new VirtualClock());
  opened = [];
  data = {
    [ActTypeSign]: {},
    [ActTypeFirstPayGift]: {},
    [ActTypeSequenceGift]: {},
    [ActTypePaiJuHongbaoNew]: { remain_count: 0 },
  };
  hall = new FakeHall({
    // Both replies are functions that read `list` and `data` at the time of the request, so a test
    // can still replace either variable after the hall is built.
    getSceneActivities: () => ({ ret: 1, ...list }),
    getActivityDetail: ({ act_id }) =>
      data[act_id] ? { ret: 1, act_id, act_data: JSON.stringify(data[act_id]) } : { ret: 0 },
  });
  D.Client_Config = {};

  const activityManager = createActivityManager();
  // Never calls its callback, so code that reads the clipboard finds no referral.
  const clipData: any = { getClipData: async () => {} };
  Object.assign(hub, { userManager: new UserManager(), activityManager, activityService, clipData });

  // The events go into the same array as the window names, so the expected values also fix their
  // order.
  const events = [EventName.on_act_scene_buy, EventName.on_act_scene_all_close].map((name) => {
    const listener = ({ scene_id }: { scene_id: number }) => void opened.push(`${name} ${scene_id}`);
    eventMananger.AddListener(name, listener);
    return () => eventMananger.RemoveListener(name, listener);
  });
  stops = [activityManager.wake(), ...events];
});

const setActivities = (types: number[], pop_after_join = 0) => {
  list = { pop_after_join, act_list: types.map((act_type) => ({ act_type, act_id: act_type })) };
};
/**
 * The flag has to be set before `hide`, because closing the window is what lets the popups decide
 * how to go on.
 */
const buyAndClose = (form: FakeForm) => {
  Object.assign(form, { isGotReward: true });
  form.hide();
};
const close = (form: FakeForm) => form.hide();

type Act = (form: FakeForm) => void;
/**
 * The 8 is the scene that the table passes to `checkActiveShow`, and the listeners append it to
 * the event's name.
 */
const BOUGHT = 'on_act_scene_buy 8';
const CLOSED = 'on_act_scene_all_close 8';
const both = [ActTypeSign, ActTypeFirstPayGift];

test.each<[string, () => void, Act[], string[]]>([
  ['shows the activity popups one after another', () => setActivities(both), [close, close], [SIGN, GIFT, CLOSED]],
  [
    'shows no further activity popups after a purchase',
    () => setActivities(both.toReversed()),
    [buyAndClose],
    [GIFT, BOUGHT],
  ],
  [
    'continues with the next activity popup after a purchase if the server requests it',
    () => setActivities(both.toReversed(), 1),
    [buyAndClose, close],
    [GIFT, SIGN, BOUGHT],
  ],
  [
    'continues with the next activity popup after the player has claimed a daily reward',
    () => setActivities(both),
    [buyAndClose, close],
    [SIGN, GIFT, CLOSED],
  ],
  [
    'continues with the next activity popup after a purchase in one that sells several packs one after another',
    () => setActivities([ActTypeSequenceGift, ActTypeSign]),
    [buyAndClose, close],
    [SERIES, SIGN, BOUGHT],
  ],
  [
    'activity popups skip types of activities that never open automatically',
    () => setActivities([ActTypeBounty, ActTypeSign]),
    [close],
    [SIGN, CLOSED],
  ],
  ['shows no popup if the server lists no activities', () => setActivities([]), [], []],
  [
    'activity popups skip an activity that has ended and continue with the next one',
    () => {
      setActivities(both);
      // The list still names the activity, but the request for its details now gets `ret: 0`.
      data[ActTypeSign] = undefined;
    },
    [close],
    [GIFT, CLOSED],
  ],
  [
    'activity popups skip an activity whose window fails to open and continue with the next one',
    () => {
      setActivities(both);
      // Keeps the error that `show` throws on purpose out of the test output.
      log.write = () => {};
      hall.form(SIGN).show = () => {
        throw new Error('no');
      };
    },
    [close],
    [GIFT, CLOSED],
  ],
  [
    'shows no popup if all activities have ended',
    () => {
      setActivities(both);
      data = {};
    },
    [],
    [],
  ],
  [
    'activity popups skip a red envelope that can only be opened after more hands',
    () => {
      setActivities([ActTypePaiJuHongbaoNew, ActTypeSign]);
      data[ActTypePaiJuHongbaoNew] = { remain_count: 2 };
    },
    [close],
    [SIGN, CLOSED],
  ],
  [
    'shows no further activity popups after a red envelope',
    () => setActivities([ActTypePaiJuHongbaoNew, ActTypeSign]),
    [close],
    [ENVELOPE, CLOSED],
  ],
  [
    'no further activity popup opens after the remaining ones were canceled',
    () => setActivities(both),
    [
      (form) => {
        // Clears the queue while the first window is still open. Closing that window must still
        // report the end, hence `CLOSED` without `GIFT`.
        hub.activityManager.clearTaskShowList();
        form.hide();
      },
    ],
    [SIGN, CLOSED],
  ],
  [
    'activity popups that open again after a reconnect report their end only when the last one has closed',
    () => setActivities(both),
    [() => void hub.activityManager.checkActiveShow(8), close, close],
    [SIGN, SIGN, GIFT, CLOSED],
  ],
  [
    'ends the activity popups when a change of scene removes the open window',
    () => setActivities([ActTypeSign]),
    [
      (form) => {
        // Imitates a window that the scene change has removed without `hide` being called. The
        // state is set before the signal, so that its listeners already find the window gone.
        form.isValid = form.node.active = false;
        app.sceneChanged.emit('table');
      },
    ],
    [SIGN, CLOSED],
  ],
])('%s', async (_, prepare, actions, expected) => {
  prepare();

  const isShown = await hub.activityManager.checkActiveShow(8);
  // A row without actions expects that nothing opens, so the result must be false there.
  expect(isShown).toBe(actions.length > 0);

  for (const action of actions) {
    // Lets the window that follows the previous action finish opening before its name is read.
    await flushPromises();
    const [name] = hall.open;
    opened.push(name!);
    action(hall.form(name!));
  }

  await flushPromises();
  // Windows that are still open are appended, so a popup that no action accounts for makes the row
  // fail. After a purchase, for example, an unexpected `SIGN` would be an extra entry.
  expect([...opened, ...hall.open]).toEqual(expected);
});

test.each(['getSceneActivities', 'getActivityDetail'] as const)(
  'no activity opens over the first tiles if a hand begins before the response to %s',
  async (request) => {
    setActivities([ActTypeSign]);
    Object.assign(hub.uiManager, { getLoadedUi: () => new Map() });
    const respond = hall.replies[request] as (fields: object) => object;
    // The hand begins after the request was sent and before its response arrives, which is the gap
    // that `trackHiding` has to notice.
    hall.replies[request] = (fields) => {
      hub.activityManager.hideAllActUi();
      return respond(fields);
    };

    // After false, callers would open the shop instead.
    expect(await hub.activityManager.checkActiveShow(AFTER_HAND)).toBe(true);
    eventMananger.sendEvent(EventName.on_navToAct, { act_type: ActTypeSign });
    await flushPromises();
    // Passes a copy, because `openActivity` writes the details into the entry it receives.
    if (request === 'getActivityDetail')
      await openActivity({ ...hub.activityManager.getBtnData(AFTER_HAND, ActTypeSign)! });
    // There must be no message either: a hidden activity is dropped before its details are
    // checked.
    expect([hall.open, hall.toasts]).toEqual([[], []]);
  },
);

test('if a hand begins while a popup that opens automatically is loading, it opens after the return to the hall', async () => {
  setActivities([ActTypeSign]);
  Object.assign(hub.uiManager, { getLoadedUi: () => new Map() });
  stops.push(hub.userManager.wake());

  const isInHall = vi.spyOn(hub.scenceManager, 'isInHall');
  const respond = hall.replies.getActivityDetail as (fields: object) => object;
  hall.replies.getActivityDetail = (fields) => {
    // Interrupts the first request only, so the later attempt gets a normal response.
    hall.replies.getActivityDetail = respond;
    isInHall.mockReturnValue(false);
    hub.activityManager.hideAllActUi();
    return respond(fields);
  };

  void hub.activityManager.checkActiveShow(LATER_LOGIN);
  await flushPromises();
  expect(hall.open).toEqual([]);

  isInHall.mockReturnValue(true);
  hall.form('UiGameMain').hide();
  await time.pass(1000);
  expect(hall.open).toEqual([SIGN]);
});

test('a link to an activity doesn’t say that the activity has ended if there is no response', async () => {
  // Undefined stands for a missing response, whereas null would mean that the activity has ended
  // and show a different message.
  const detail = vi.spyOn(activityService, 'getActiveDetail').mockResolvedValue(undefined);
  eventMananger.sendEvent(EventName.on_navToAct, { act_id: ActTypeSign });
  await flushPromises();
  // `activityService` is shared by all tests, so the mock would otherwise remain. Restoring it
  // before the expectation works even if that fails.
  detail.mockRestore();
  expect(hall.toasts).toEqual(['您的数据迷路了，赶快重新试试吧~']);
});

test('a link to an activity without a window of its own opens its page in the activity center', async () => {
  registerForms('test', { UiActMain: {} });
  Object.assign(hall.replies, {
    getActivityDetail: { ret: 1, act_id: 7, act_type: ActTypeNotice },
    getActivityCenterList: { ret: 1, lists: [{ page: 3, act_list: [{ act_id: 7, act_type: ActTypeNotice }] }] },
  });

  eventMananger.sendEvent(EventName.on_navToAct, { act_id: 7 });
  await flushPromises();
  // The window alone isn't enough: `default_actid` shows that the center opens at the linked
  // activity's page.
  expect([hall.open, hall.form('UiActMain').view.default_actid]).toEqual([['UiActMain'], 7]);
});
