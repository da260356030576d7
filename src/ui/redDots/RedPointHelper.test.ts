/*
 * Checks how counts travel from push messages, events and direct calls through their totals to the
 * nodes that show them. Before each test, a fresh helper builds its red points from a small table
 * and listens to the shared event dispatcher. The table of cases compares only the resulting
 * counts, while the separate tests after it look at nodes, stored values, warnings and requests.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { RedPointHelper } from './RedPointHelper.ts';
import { RedPointModule } from './RedPointModule.ts';

let helper: RedPointHelper;
beforeEach(() => {
  // Rows 21 and 60 both pass their changes on to 50, so 50 is the sum of a tab and of a point that
  // the server counts directly.
  D.redPoint = {
    10: { id: 10 },
    21: { id: 21, redPointIds: [50] },
    28: { id: 28 },
    50: { id: 50, uiName: 'UiHallMain', nodeName: 'act_redPoint', nodeType: 'number' },
    60: { id: 60, redPointIds: [50], moduleId: 700, protoName: 'mails', events: { on_mail_change_2: -1 } },
  };

  vi.spyOn(log, 'write').mockImplementation(() => {});
  helper = new RedPointHelper();

  // Must come before the event below, because `build` runs only as a listener and would otherwise
  // leave the map without the table's rows.
  const stop = helper.wake();
  send(EventName.on_load_bundle_ok);

  // Vitest runs the returned function after each test. Without `stop`, earlier helpers would still
  // react to events, and their requests after a login would be counted too.
  return () => {
    stop();
    vi.restoreAllMocks();
  };
});

const send: typeof eventMananger.sendEvent = (name, ...args) => eventMananger.sendEvent(name, ...args);
const push = (module_id: number, data: object) =>
  send(EventName.on_deal_hallmsg, 11, { module_id, data: JSON.stringify(data) });
/**
 * The count is added to the activity's previous one. Its type is `unknown` so that a case can send
 * text instead of a number.
 */
const pushActivity = (id: number, count: unknown, module: number = RedPointModule.Ui_ActCenter_ActTag) =>
  push(module, { act_list: [id], red_num: [count] });
/**
 * Leaves out points whose count is 0, so an expected `{}` means that nothing is counted anywhere.
 */
const counts = () => Object.fromEntries([...helper.redPointMap].flatMap(([key, { num }]) => (num ? [[key, num]] : [])));

test.each<[string, () => void, Record<string, number>]>([
  [
    'the red dots of two activities add up in their tab and in the button that opens it',
    () => {
      pushActivity(1, 2);
      pushActivity(2, 1);
      pushActivity(1, 1);
    },
    { act_1: 3, act_2: 1, 21: 4, 50: 4 },
  ],
  [
    'a tab keeps its red dot while one of its activities has one, even if another activity’s red dot is cleared several times',
    () => {
      pushActivity(1, 1);
      pushActivity(2, 1);
      // Only the first call lowers the tab, from 2 to 1. The others change nothing at `act_1`,
      // which is already 0, so nothing is passed on.
      for (let i = 0; i < 3; i++) helper.setActValChange(1, -1);
    },
    { act_2: 1, 21: 1, 50: 1 },
  ],
  [
    '`setActValChange` with a change of 0 resets the count of a red dot',
    () => {
      pushActivity(1, 3);
      pushActivity(2, 1);
      helper.setActValChange(1, 0);
    },
    { act_2: 1, 21: 1, 50: 1 },
  ],
  ['a red dot’s count that isn’t a number is ignored', () => pushActivity(1, 'many'), {}],
  ['activities that are only pictures don’t count for red dots', () => pushActivity(1, 2, RedPointModule.Act_Pic), {}],
  [
    'an event lowers the count of a red dot that reacts to it',
    () => {
      // Sets 60 and 50 to 2. Of the later steps only `on_mail_change` with 2 matches the row's key
      // `on_mail_change_2`, which leaves 1 in both.
      push(700, { mails: 2 });
      push(700, {});
      push(701, { mails: 5 });
      send(EventName.on_mail_change, 2);
      send(EventName.on_mail_change, 3);
    },
    { 60: 1, 50: 1 },
  ],
  [
    'a push message with counts of red dots is ignored if it can’t be parsed',
    () => send(EventName.on_deal_hallmsg, 11, { module_id: 700, data: '{' }),
    {},
  ],
  [
    'free coins have a red dot that is counted separately from those of activities',
    () => {
      helper.setFreeCoinRedPoint(8, 1);
      helper.setFreeCoinRedPoint(9, 1);
      // A change of 0 takes back the 1 of `free_9`, so both totals fall from 2 to 1.
      helper.setFreeCoinRedPoint(9, 0);
    },
    { free_8: 1, free_activities: 1, 28: 1 },
  ],
  [
    'a lost connection resets the counts of all red dots',
    () => {
      pushActivity(1, 2);
      send(EventName.on_net_disconnect, 1);
      pushActivity(2, 1);
    },
    { act_2: 1, 21: 1, 50: 1 },
  ],
])('%s', (_, run, expected) => {
  run();
  expect(counts()).toEqual(expected);
});

test('a red dot appears as soon as its count arrives, and disappears when the player has seen the activity', () => {
  const [waiting, gone] = [new Node(), new Node()];
  for (const node of [waiting, gone]) helper.setActRedPointNode(7, node);
  // No point `act_7` exists yet, so this takes the node out of the waiting ones, and the push
  // below can't show it.
  helper.setRemoveActRedPointNode(7, gone);
  expect([waiting.active, gone.active]).toEqual([false, false]);
  pushActivity(7, 1);
  expect([waiting.active, gone.active]).toEqual([true, false]);
  send(EventName.on_act_show, 7);
  expect(waiting.active).toBe(false);
  expect(Number(storage.get('act_show_7'))).toBeGreaterThan(0);
});

test('a window that opens gets its red dot with the count', () => {
  const dot = new Node();
  dot.add(new Node('number')).addComponent(Label);
  pushActivity(1, 12);
  send(EventName.on_uibase_event, EventUIBase.on_ui_create, 'UiHallMain', { act_redPoint: dot } as never);
  expect([dot.active, dot.child('number')!.component(Label)!.text]).toEqual([true, '12']);
});

test('a warning is logged if a window lacks a red dot that the table `redPoint` lists for the window', () => {
  send(EventName.on_uibase_event, EventUIBase.on_ui_create, 'UiHallMain', {} as never);
  expect(log.write).toHaveBeenCalledWith('warn', [expect.stringContaining('50'), 'act_redPoint']);
});

test('the counts of the red dots are requested once after every login', async () => {
  const request = vi.fn(async () => ({ ret: 1 }));
  hub.request = request as never;
  send(EventName.on_sys_login);
  // Returns without a second request, as the login event has already started one.
  await helper.requestRedPoint();
  expect(request.mock.calls).toEqual([[Hall.requestRedDots, {}, { key: 0, timeout: 3 }]]);
  send(EventName.on_sys_login);
  expect(request).toHaveBeenCalledTimes(2);
});
