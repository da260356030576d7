/*
 * Feeds advice messages to the step handlers with a stub client and checks what is stored and
 * whether the advice window opens or closes. Each test sets up its own session, because the
 * handlers read the game and the seat from global state. The first two tests replace `getUiFrm`
 * and only watch for requests to open a window, while the later ones load the real form and look
 * at whether its node is active.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { tap } from '../../../testing/fakeFinger.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { animals } from './messages.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import { adviceSteps, multipleAdviceSteps } from './adviceSteps.ts';
import './forms.ts';
import { zodiacSteps } from './steps.ts';
import { zodiacData } from './zodiacData.ts';

beforeEach(() => {
  setClock(new VirtualClock());
  Object.assign(hub, createUiServices());

  const stop = app.run();
  // Vitest runs a function returned from `beforeEach` after each test, so forms that one test
  // leaves on the canvas can't receive the taps of the next.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

/**
 * The lists may be empty but not absent, because the handler calls `flatMap` and `map` on them.
 */
const singleAdvice = { paiXingId: 23, minBeiShu: 4, maxBeiShu: 16, anKeInfo: [], shouPaiInfo: [] };

test.each([
  [4123, adviceSteps, singleAdvice, true],
  [4123, adviceSteps, singleAdvice, false, true],
  [4146, adviceSteps, singleAdvice, true],
  // In this game, the window with advice only opens when the player presses its button.
  [4150, multipleAdviceSteps, { PaiXingIds: [23, 41] }, false],
])(
  'in game %i, advice on which hand to aim for only opens automatically if the game allows it and the hand isn’t over',
  async (game, steps, message, isOpened, isOver = false) => {
    const data = Object.assign(new zodiacData(), { isOver });
    setSession({ gameID: game, gameData: data, mySite: 0 });

    let opened = false;
    const { getUiFrm } = hub.uiManager;

    // Stays true once the advice window has been requested, even if other forms are requested
    // later.
    hub.uiManager.getUiFrm = ((name: string) => {
      opened ||= name === 'uigame12xzTuiJian';
    }) as typeof getUiFrm;

    await steps[animals.SUGGESTED_HAND]!.play!({ data } as unknown as mjClientBase, message);
    // After the end of a hand, the handler returns before it stores anything, so the advice stays
    // undefined. In game 4150 it is stored, with 23 as the first kind, although no window opens.
    expect([opened, data.advice?.kinds[0]]).toEqual([isOpened, isOver ? undefined : 23]);
  },
);

test('advice that recommends the same kind of hand again updates the tiles, but doesn’t open again', async () => {
  const data = new zodiacData();
  setSession({ gameID: 4146, gameData: data, mySite: 0 });
  const open = vi.spyOn(hub.uiManager, 'getUiFrm').mockImplementation(() => {});

  // Both messages give the kinds `[23]`. The first differs from the missing earlier advice and
  // opens the window; the second matches, so it only replaces `rest`, from `[32]` to `[33]`.
  for (const paiVal of [32, 33]) {
    const message = { ...singleAdvice, shouPaiInfo: [{ paiVal }] };
    await adviceSteps[animals.SUGGESTED_HAND]!.play!({ data } as unknown as mjClientBase, message);
  }
  expect([open.mock.calls.length, data.advice?.rest]).toEqual([1, [33]]);
});

test.each([
  [0, true],
  [1, false],
])(
  'when the server offers moves to seat %i, the advice that the player in seat 0 has open closes: %s',
  async (pSite, isClosed) => {
    setSession({ gameID: 4146, gameData: new zodiacData(), mySite: 0 });

    const form = (await hub.uiManager.getUiFrmPromise('uigame12xzTuiJian'))!;
    form.node.active = true;
    zodiacSteps[animals.OPT_OPERLIST]!.play!({ offer: { ask: () => {} } } as unknown as mjClientBase, {
      pSite,
      optArr: [],
    });
    expect(form.node.active).toBe(!isClosed);
  },
);

test('the advice closes when the player runs out of coins, because it would cover the offer to buy new ones', async () => {
  setSession({ gameID: 4146, gameData: new zodiacData(), mySite: 0 });
  const form = (await hub.uiManager.getUiFrmPromise('uigame12xzTuiJian'))!;
  form.node.active = true;
  eventMananger.sendEvent(EventName.GOLD_FLY, [1, 10_000]);
  expect(form.node.active).toBe(false);
});

test('a tap on the window with advice closes it, but one on the checkbox or the text next to it changes the checkbox', async () => {
  // Replaces the clock from `beforeEach` to get a handle with which the test can let time pass.
  const time = setClock(new VirtualClock());
  setSession({ gameID: 4146, gameData: new zodiacData(), mySite: 0 });

  const form = (await hub.uiManager.getUiFrmPromise('uigame12xzTuiJian'))!;
  form.node.active = true;
  for (const x of [-120, -40]) {
    const wasChecked = form.opens.isChecked;
    await time.pass(1000);
    tap(x, -126);
    // Compares with the state just before the tap, so the test doesn't depend on how the checkbox
    // starts out.
    expect([form.node.active, form.opens.isChecked]).toEqual([true, !wasChecked]);
  }

  await time.pass(1000);
  tap(300, -100);
  expect(form.node.active).toBe(false);
});
