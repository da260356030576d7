import { beforeEach, expect, test } from 'vitest';
import { type FakeForm, FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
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

const { ActTypeSign, ActTypeFirstPayGift, ActTypePaiJuHongbaoNew, ActTypeBounty } = ActiveType;
const [SIGN, GIFT, ENVELOPE] = ['uiActSignIn', 'uiActFirstPayGift', 'UiActGameHongbao'];
registerForms('test', { [SIGN]: {}, [GIFT]: {}, [ENVELOPE]: {} });

let hall: FakeHall;
let stops: Stop[] = [];
/** The server's list for the scene, and the data of each activity by type. */
let list: object;
let data: Record<number, object | undefined>;
/** The windows that opened, and the event at the end. */
let seen: string[];

beforeEach(() => {
  for (const stop of stops) stop();
  setClock(new VirtualClock());
  seen = [];
  data = { [ActTypeSign]: {}, [ActTypeFirstPayGift]: {}, [ActTypePaiJuHongbaoNew]: { remain_count: 0 } };
  hall = new FakeHall({
    108021: () => ({ ret: 1, ...list }),
    108002: ({ act_id }) => (data[act_id] ? { ret: 1, act_id, act_data: JSON.stringify(data[act_id]) } : { ret: 0 }),
  });
  D.Client_Config = {};
  const activityManager = createActivityManager();
  const clipData: any = { getClipData: async () => {} };
  Object.assign(hub, { userManager: new UserManager(), activityManager, activityService, clipData });
  const events = [EventName.on_act_scene_buy, EventName.on_act_scene_all_close].map((name) => {
    const hear = ({ scene_id }: { scene_id: number }) => void seen.push(`${name} ${scene_id}`);
    eventMananger.AddListener(name, hear);
    return () => eventMananger.RemoveListener(name, hear);
  });
  stops = [activityManager.wake(), ...events];
});

const scene = (types: number[], pop_after_join = 0) => {
  list = { pop_after_join, act_list: types.map((act_type) => ({ act_type, act_id: act_type })) };
};
const buyIn = (form: FakeForm) => {
  Object.assign(form, { isGotReward: true });
  form.hide();
};
const close = (form: FakeForm) => form.hide();

type Act = (form: FakeForm) => void;
const BOUGHT = 'on_act_scene_buy 8';
const CLOSED = 'on_act_scene_all_close 8';
const both = [ActTypeSign, ActTypeFirstPayGift];

test.each<[string, () => void, Act[], string[]]>([
  ['shows the popups one after another', () => scene(both), [close, close], [SIGN, GIFT, CLOSED]],
  ['stops after a purchase', () => scene(both.toReversed()), [buyIn], [GIFT, BOUGHT]],
  [
    'continues after a purchase if the server wants it',
    () => scene(both.toReversed(), 1),
    [buyIn, close],
    [GIFT, SIGN, BOUGHT],
  ],
  ["a claimed daily reward doesn't count as a purchase", () => scene(both), [buyIn, close], [SIGN, GIFT, CLOSED]],
  ['skips types that never open automatically', () => scene([ActTypeBounty, ActTypeSign]), [close], [SIGN, CLOSED]],
  ['shows nothing for an empty list', () => scene([]), [], []],
  [
    'skips an activity that has ended',
    () => {
      scene(both);
      data[ActTypeSign] = undefined;
    },
    [close],
    [GIFT, CLOSED],
  ],
  [
    'skips a window that fails to open',
    () => {
      scene(both);
      log.write = () => {};
      hall.form(SIGN).show = () => {
        throw new Error('no');
      };
    },
    [close],
    [GIFT, CLOSED],
  ],
  [
    'shows nothing if all activities have ended',
    () => {
      scene(both);
      data = {};
    },
    [],
    [],
  ],
  [
    'skips a red envelope that needs more hands',
    () => {
      scene([ActTypePaiJuHongbaoNew, ActTypeSign]);
      data[ActTypePaiJuHongbaoNew] = { remain_count: 2 };
    },
    [close],
    [SIGN, CLOSED],
  ],
  [
    'shows nothing after a red envelope',
    () => scene([ActTypePaiJuHongbaoNew, ActTypeSign]),
    [close],
    [ENVELOPE, CLOSED],
  ],
  [
    'stops when the remaining popups are cancelled',
    () => scene(both),
    [
      (form) => {
        hub.activityManager.clearTaskShowList();
        form.hide();
      },
    ],
    [SIGN, CLOSED],
  ],
  [
    'ends when a change of scene removes the window',
    () => scene([ActTypeSign]),
    [
      (form) => {
        form.isValid = form.node.active = false;
        app.sceneChanged.emit('table');
      },
    ],
    [SIGN, CLOSED],
  ],
])('%s', async (_, prepare, acts, expected) => {
  prepare();
  const isShown = await hub.activityManager.checkActiveShow(8);
  expect(isShown).toBe(acts.length > 0);
  for (const act of acts) {
    await flushPromises();
    const [name] = hall.open;
    seen.push(name!);
    act(hall.form(name!));
  }
  await flushPromises();
  expect([...seen, ...hall.open]).toEqual(expected);
});
