/*
 * Drives the question dialog UiHallTip through simulated taps, key presses and clock steps, and
 * checks which listeners run and whether the dialog stays open. The setup replaces the clock, the
 * services in `hub` and the recorded `events` before each test, then loads and shows the dialog,
 * so a test can set texts and listeners straight away. Listeners write strings into `events`,
 * whose content and order the tests compare. Time passes only when a test advances `time`, which
 * makes countdowns exact.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import { VipManager } from '../../services/player/VipManager.ts';
import type { UiEvent } from '../forms/UiFrmBase.ts';
import { windowKeys } from '../forms/windowKeys.ts';
import { createUiServices } from '../uiServices.ts';
import './forms.ts';
import type { UiHallTip } from './UiHallTip.ts';

let time: VirtualClock;
let tip: UiHallTip;
let events: unknown[];

beforeEach(async () => {
  time = setClock(new VirtualClock());
  events = [];
  vi.spyOn(log, 'write').mockImplementation(() => {});
  Object.assign(hub, createUiServices());
  tip = (await hub.uiManager.getUiFrmPromise('UiHallTip'))!;

  const stop = app.run();
  tip.show();
  // The dialog was shown on the virtual clock, so its opening makes no progress until this step.
  time.advance(500);

  // Vitest runs a function returned by `beforeEach` after the test. The scene is shared, so the
  // dialog has to be removed from it here.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

const listener = (name: string) => (button: number) => events.push(`${name} ${button}`);

function tap(node: Node): void {
  // World positions start at the center of the 1280 × 720 screen with y pointing up; touches start
  // at the top left with y pointing down. A node at (100, 50) is touched at (740, 310).
  const { x, y } = node.worldPosition;
  time.advance(400);
  touches.start(1, 640 + x, 360 - y);
  touches.end(1, 640 + x, 360 - y);
}

test('a tap on a button only calls the button’s listener, which has to hide the dialog; without a listener, the tap hides the dialog', () => {
  tip.setOkClickListener(listener('ok'));
  tip.setCancelClickListener(listener('no'));
  tip.setCloseBtnFunc(listener('close'));
  for (const button of [tip.btnok, tip.btnno, tip.btnClose]) tap(button);
  expect([events, tip.node.active]).toEqual([['ok 0', 'no 1', 'close 2'], true]);
  // Showing the dialog again drops the listeners of the previous question, so the next tap adds no
  // fourth event and closes the dialog.
  tip.show();
  time.advance(500);
  tap(tip.btnno);
  expect([events.length, tip.node.active]).toEqual([3, false]);
});

test('Enter presses the main button; Esc presses the close button, or the cancel button if the close button is hidden', () => {
  windowKeys.wake();
  tip.setOkClickListener(listener('ok'));
  tip.setCancelClickListener(listener('no'));
  tip.setCloseBtnFunc(listener('close'));

  const press = (key: 'enter' | 'back') => {
    time.advance(400);
    keys[key].emit({ taken: false });
  };

  press('enter');
  press('back');
  tip.setCloseBtnShow(false);
  press('back');
  // Without a confirm text there is no main button, so the last Enter must add nothing to
  // `events`.
  tip.setBtnText('', '取消');
  press('enter');
  expect(events).toEqual(['ok 0', 'close 2', 'no 1']);
});

test('when a dialog’s countdown ends, its confirm button is pressed automatically; closing the dialog stops the countdown', () => {
  const countdownText = () => (tip.timesLabel.node.active ? tip.timesLabel.text : '');
  tip.setOkClickListener(listener('ok'));
  tip.setBtnText('确定', '', 3);
  expect([countdownText(), tip.btnok.active, tip.btnno.active]).toEqual(['倒计时：3', true, false]);
  // Two of the three seconds are over, and 50 ms more keep the check clear of the moment when the
  // text changes.
  time.advance(2050);
  expect([countdownText(), events]).toEqual(['倒计时：1', []]);
  time.advance(5000);
  expect([events, tip.node.active]).toEqual([['ok 0'], true]);
  tip.setBtnText('确定', '', 3);
  // Hiding stops the new countdown. The five seconds after reopening would otherwise be enough for
  // it to end.
  tip.hide();
  tip.show();
  time.advance(5000);
  expect([countdownText(), events]).toEqual(['', ['ok 0']]);
});

test('a new message in a dialog replaces the previous one, even if the two are aligned differently', () => {
  tip.setMessage('一');
  tip.setMessage('二', true, 'left');
  // An empty message is ignored and doesn't clear the label, so '二' is still there.
  tip.setMessage('');
  expect([tip.lbmsg.text, tip.matchlbmsg.text]).toEqual(['', '二']);
  tip.setMessage('三');
  expect([tip.lbmsg.text, tip.matchlbmsg.text]).toEqual(['<color=#3e5692>三</c>', '']);
});

test.each<[string, () => void]>([
  ['an unanswered question calls its drop listener when it is hidden', () => tip.hide()],
  ['an unanswered question calls its drop listener when another question replaces it', () => tip.show()],
  [
    'an unanswered question calls its drop listener when it is removed with its scene',
    () => app.scene.canvas.removeChildren(),
  ],
])('%s', (_, end) => {
  tip.setOkClickListener(listener('ok'));
  tip.setDropListener(() => events.push('dropped'));
  end();
  expect(events).toEqual(['dropped']);
});

test('a question that opens while another one closes still receives the player’s answer', () => {
  // Runs inside `hide()`, while the first question is still closing. The listener set here must
  // survive the rest of that closing.
  const next = (...[kind]: UiEvent) => {
    if (kind !== EventUIBase.on_ui_close) return;
    tip.show();
    tip.setOkClickListener(listener('next'));
  };

  eventMananger.AddListener(EventName.on_uibase_event, next);
  tip.hide();
  // The event manager is shared between tests, so a listener left behind would reopen the dialog
  // whenever a window closes.
  eventMananger.RemoveListener(EventName.on_uibase_event, next);
  time.advance(500);
  tap(tip.btnok);
  expect(events).toEqual(['next 0']);
});

test.each([
  [6, '本次消费可升级至贵族2，购买礼包加送8'],
  [1, null],
])(
  'a purchase of %d yuan shows a VIP note if the purchase raises the player’s VIP level, and none otherwise',
  async (yuan, text) => {
    // The levels 0, 1 and 2 start at 0, 500 and 9000 points, with bonuses of 0, 8 and 16. Starting
    // from 100 points, 6 yuan reach the second entry, which the text calls level 2 and whose bonus
    // is 1 * 8 = 8. One yuan stays below 500.
    D.vipGrow = [0, 500, 9000].map((vipValue, vipLevel) => ({
      vipValue,
      vipLevel,
      vipPowerInfo: [0, 0, 0, vipLevel * 8],
    })) as never;

    hub.userManager = { getMyHallUserInfo: async () => ({ vip_level: 0, vip_exp: 100 }) } as never;
    hub.vipManager = new VipManager();
    void tip.showVipLabel(yuan);
    await flushPromises();
    expect(tip.vipLabel.node.active ? tip.vipLabel.text : null).toBe(text);
  },
);
