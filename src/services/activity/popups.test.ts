import { beforeEach, expect, test } from 'vitest';
import { type FakeForm, FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { type Stop, settle, useClock, VirtualClock } from '../../engine/clock.ts';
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
/** What the server says of the scene, and of each activity by its type. */
let list: object;
let data: Record<number, object | undefined>;
/** Windows that came up, and how it ended. */
let seen: string[];

beforeEach(() => {
  for (const stop of stops) stop();
  useClock(new VirtualClock());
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
  ['one after another', () => scene(both), [close, close], [SIGN, GIFT, CLOSED]],
  ['a purchase is the end', () => scene(both.toReversed()), [buyIn], [GIFT, BOUGHT]],
  ['unless the server wants more', () => scene(both.toReversed(), 1), [buyIn, close], [GIFT, SIGN, BOUGHT]],
  ["the day's reward is none", () => scene(both), [buyIn, close], [SIGN, GIFT, CLOSED]],
  ['types that never come up', () => scene([ActTypeBounty, ActTypeSign]), [close], [SIGN, CLOSED]],
  ['nothing to show', () => scene([]), [], []],
  [
    'an activity that has ended',
    () => {
      scene(both);
      data[ActTypeSign] = undefined;
    },
    [close],
    [GIFT, CLOSED],
  ],
  [
    'a window that fails',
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
    'no window at all',
    () => {
      scene(both);
      data = {};
    },
    [],
    [],
  ],
  [
    'hands to play before the red envelope',
    () => {
      scene([ActTypePaiJuHongbaoNew, ActTypeSign]);
      data[ActTypePaiJuHongbaoNew] = { remain_count: 2 };
    },
    [close],
    [SIGN, CLOSED],
  ],
  ['only the red envelope', () => scene([ActTypePaiJuHongbaoNew, ActTypeSign]), [close], [ENVELOPE, CLOSED]],
  [
    'the player is led away',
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
    'the window goes with its scene',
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
    await settle();
    const [name] = hall.open;
    seen.push(name!);
    act(hall.form(name!));
  }
  await settle();
  expect([...seen, ...hall.open]).toEqual(expected);
});
