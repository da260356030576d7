/*
 * Runs the real identity window against a fake hall, a virtual clock and a few replaced services.
 * Before each test, the window is opened for a player without a verified identity. A test then
 * fills in the fields and taps the button through `submit`, while `createReply` decides the
 * response and can change the session before it arrives. The results are read from the window
 * itself, the session, the fields of the request, the toasts and the recorded events.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { createPlayerServices } from '../../../services/player/player.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { rewardSlot } from './layout.ts';
import '../../../ui/common/forms.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../popups/rewards/forms.ts';
import './forms.ts';
import type { uiVerify } from './uiVerify.ts';

const CARD = '110101199001011234';
let time: VirtualClock;
let hall: FakeHall;
let form: uiVerify;
let sent: object[];
/**
 * What happened, in order: the waiting message appearing and disappearing, the return to the
 * login, the welcome guide.
 */
let events: string[];
/** Creates the response of the service that verifies identities. */
let createReply: () => object | null;

beforeEach(async () => {
  time = setClock(new VirtualClock());
  // Not a phone, so focusing a field leaves the panel where it is.
  env.os = 'other';
  hall = new FakeHall();
  sent = [];
  events = [];
  // Status 0 means that the identity is accepted, so tests replace this only for other outcomes or
  // side effects.
  createReply = () => ({ status: 0 });
  Object.assign(hub, createUiServices(), createPlayerServices(), {
    UiToast: { showToast: (text: string) => hall.toasts.push(text) },
    UiWaiting: {
      // Like the real service, this returns the function that ends the waiting, so a missing `goes
      // on` would reveal a waiting message that stays on the screen.
      showWaiting: () => {
        events.push('waits');
        return () => events.push('goes on');
      },
    },
    miniGame: { hideBanner: () => {} },
    storyGuideHelper: { checkCurGuideState: async () => false },
    scenceManager: { isInGamesceen: () => false, _enter_loginMain: () => events.push('login') },
    httpHelper: {
      getForm: (com: number, task: number) => ({ com, task }),
      request: async (_url: string, fields: object) => {
        sent.push(fields);
        // The reply is created after the delay, so whatever `createReply` changes happens while
        // `submit` is still waiting.
        await time.pass(100);
        return createReply();
      },
    },
  });

  // With both flags for new players off, a successful verification schedules no welcome. Tests
  // that need it call `startAsNewPlayer`.
  setSession({ card_ID: '', card_Name: '', isFirstLogin: false, isFirstGuide: false });
  D.itemList = { 2: { itemId: 2, itemName: '金币', itemType: 1 } };
  // Row 13 leads to reward 5, whose three entries fill three of the four slots.
  D.globalConfig = { 13: { globalInt32: 5 } } as never;
  D.rewardConfig = { 5: { reward_id: 5, prop_ids: [2, 2, 2], prop_nums: [100, 150_000, 3] } };

  const stop = app.run();
  form = (await hub.uiManager.getUiFrmPromise('uiVerify'))!;
  form.show();

  // Vitest runs the returned function after each test, so no window remains on the canvas for the
  // next one.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);

async function submit(name = '张三', card = CARD): Promise<void> {
  form.EditBox_name.text = name;
  form.EditBox_id.text = card;
  tap(form.btn_get);
  // Long enough for the response after 100 ms, but too short for the welcome, which follows 1000
  // ms after a success.
  await time.pass(200);
}

test.each([
  [
    'a refused identity keeps the window open with the entered text',
    () => ({ status: 7, msg: '信息不符' }),
    ['信息不符'],
  ],
  [
    'an identity that is refused without a reason keeps the window open, and the player sees a general error',
    () => ({ status: 7 }),
    ['您的数据迷路了，赶快重新试试吧~'],
  ],
  ['a missing response to a verification keeps the window open with the entered text', () => null, []],
])('%s', async (_name, reply, toasts) => {
  createReply = reply;
  await submit();
  expect(sent).toEqual([{ com: 1001, task: 5, card: CARD, true_name: '张三' }]);
  // The waiting message has to end in all three cases, even without a response. In that case
  // `submit` returns without showing a toast of its own.
  expect([hall.toasts, events, form.node.active]).toEqual([toasts, ['waits', 'goes on'], true]);
  expect([form.EditBox_id.text, globalData.card_ID]).toEqual([CARD, '']);
});

test('a card number can be pasted with spaces and wide digits', async () => {
  // NFKC turns the wide digits into 19900101, and removing the whitespace joins the three parts
  // into the 18 characters of `CARD`.
  await submit('张三', ' 110101 １９９００１０１ 1234 ');
  expect(sent).toMatchObject([{ card: CARD }]);
});

test('a verified identity is shown masked; closing the window without a verified identity leads back to the login', async () => {
  await submit();
  expect(form.node.active).toBe(false);
  // Reopening runs `reload`, which now finds a stored identity and shows it masked. The entry
  // field is empty because hiding the window clears it.
  form.show();

  const texts = [form.provenName.text, form.provenId.text];
  expect(texts).toEqual(['**', '1101**********1234']);
  expect([form.vertifyNode.active, form.EditBox_id.text]).toEqual([false, '']);
  tap(form.btnClose);
  expect(events).not.toContain('login');

  // Without a verified identity.
  setSession({ card_Name: '' });
  // One missing part is enough: the card number is still stored, but the empty name makes
  // `isIdentityMissing` true.
  form.show();
  tap(form.btnClose);
  expect(events.at(-1)).toBe('login');
});

test('the window for the identity closes after the verification, even if a new login has just reopened it', async () => {
  createReply = () => {
    // Reopens the window while `submit` is waiting for the response. Hiding it only if it were
    // still the same opening would leave it on the screen.
    form.show();
    return { status: 0 };
  };
  await submit();
  expect(form.node.active).toBe(false);
});

test('the response to a verification is ignored if another player has signed in since the request', async () => {
  createReply = () => {
    // `submit` compares the player's id from before the request with the current one, and returns
    // before it stores anything. Otherwise the new player would get the previous player's
    // identity.
    setSession({ myUid: globalData.myUid + 1 });
    return { status: 0 };
  };
  await submit();
  expect(globalData.card_ID).toBe('');
});

/** Signs a new player in, and records when the welcome guide opens. */
function startAsNewPlayer(): void {
  setSession({ isFirstLogin: true, isFirstGuide: true });
  D.onoff = { 33: { ids: 0 } } as never;

  // The hall may still be loading, so the guide has to request it.
  const getForm = hub.uiManager.getUiFrm.bind(hub.uiManager);
  const main = { showSelGameGuide: () => events.push('guide') };
  // Only `UiHallMain` is answered here, with an object that records the call. Other windows still
  // go through the real method, which is bound so that it keeps its `this`.
  hub.uiManager.getUiFrm = ((name: WindowName, use: (form: any) => void) =>
    name === 'UiHallMain' ? use(main) : getForm(name, use)) as never;
}

test('a new player sees the welcome guide only after closing the reward popup', async () => {
  startAsNewPlayer();
  await hub.uiManager.getUiFrmPromise('UiPropRewards');

  const stopListening = hub.userManager.wake();
  createReply = () => {
    // The reward arrives before the response is handled, so its popup is already there when the
    // welcome becomes due a second later.
    hall.push(Hall.rewardReceived, { window_type: 0, data: [{ prop_id: 2, prop_num: 100 }] });
    return { status: 0 };
  };

  await submit();
  // Well past the delay of 1000 ms, so it is the open popup that holds the guide back, not the
  // timer.
  await time.pass(3000);
  expect(events).not.toContain('guide');
  hub.uiManager.HideFrm('UiPropRewards');
  await time.pass(1000);
  expect(events).toContain('guide');
  stopListening();
});

test('a new player sees the welcome guide even if they have reconnected while verifying their identity', async () => {
  startAsNewPlayer();
  // After a reconnect, the login no longer counts as the account's first.
  setSession({ isFirstLogin: false });
  // `isFirstGuide` is still set, and `submit` needs only one of the two flags.
  await submit();
  await time.pass(3000);
  expect(events).toContain('guide');
});

test('a new player who has played before they had to verify their identity still gets the gift for new players', async () => {
  startAsNewPlayer();
  // Opening a game ends the guide.
  setSession({ isFirstGuide: false });
  D.onoff = {};
  // The mock opens nothing and only records the calls, so the first argument of the last call is
  // the name of the requested window.
  const open = vi.spyOn(hub.uiManager, 'getUiFrm').mockReturnValue();
  await submit();
  await time.pass(3000);
  expect(open.mock.lastCall?.[0]).toBe('UiNewPlayerGift');
});

test('a new player who is asked for their identity at a table isn’t taken to another one', async () => {
  startAsNewPlayer();
  // `welcomeInHall` checks this when the delay is over, not when the identity is submitted.
  hub.scenceManager.isInGamesceen = () => true;
  await submit();
  await time.pass(3000);
  expect(events).toEqual(['waits', 'goes on']);
});

test('with three rewards for a verified identity, the third one is centered below the others', () => {
  // A hidden slot gives `false` instead of its position, so the list also shows that the fourth
  // slot is unused.
  const slots = form.rewardNode.children.map(({ active, x, y }) => active && [x, y]);
  expect(slots).toEqual([[-69.775, 25.247], [136.288, 25.247], [32.776, -150.166], false]);
  // The second reward is 150,000 of item 2, and 万 stands for 10,000, hence 15万.
  expect(fieldsOf(form.rewardNode.children[1]!, rewardSlot).name.text).toBe('金币 x15万');
});

test('on a phone, the window for the identity makes room for the keyboard, even while it is still opening', async () => {
  // Setting this after the window was created is enough, because the platform is checked at each
  // change of focus.
  env.os = 'ios';
  // Moves the panel while the opening animation may still be scaling it. A scale of 1 at the end
  // shows that the move didn't stop that animation.
  form.EditBox_name.focus();
  await time.pass(1000);
  expect([form.root.y, form.root.scaleX]).toEqual([205, 1]);
  form.hide();
  // `reload` puts the panel back at 0, so a raised position doesn't carry over to the next
  // opening.
  form.show();
  await time.pass(1000);
  expect([form.root.y, form.root.scaleX]).toEqual([0, 1]);
});
