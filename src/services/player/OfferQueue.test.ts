/*
 * Drives an `OfferQueue` on a virtual clock with real window nodes on the scene's canvas, and
 * checks in which order windows appear. Each test adds offers, opens or closes windows around them
 * and compares `shown`, which records the player's windows and the offers alike. The queue looks
 * again for an offer when one is added, when a fetch ends, or 300 ms after a window event, so
 * tests must close a window and let time pass before they expect the next one.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { dim, screen } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { HALL_WINDOW, OfferQueue } from './OfferQueue.ts';

let time: VirtualClock;
let hall: FakeHall;
let queue: OfferQueue;
let stop: Stop;
/** The names of the windows that were shown, in order. */
let shown: string[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  hall = new FakeHall();
  hub.userManager = { funcList: [] } as never;
  queue = new OfferQueue();
  stop = queue.wake();
  shown = [];
});
// A window left on the canvas would still be the front window in the next test and keep its offers
// waiting.
afterEach(() => {
  stop();
  app.scene.canvas.removeChildren();
});

function open(name: string): Node {
  shown.push(name);
  const window = buildNode(screen({ dim: dim() }), name, app.scene.canvas);
  window.addComponent(UiFrmBase);
  return window;
}
const offer = (name: string) => async () => () => open(name);

/**
 * Hiding the form sends the window event that the queue listens to; the 1000 ms then cover its
 * delay of 300 ms.
 */
async function close(window: Node): Promise<void> {
  window.destroy();
  hall.form(window.name).hide();
  await time.pass(1000);
}

test('offers are shown one after another, and never over a window that the player has opened', async () => {
  const mail = open('mail');
  const [signIn, gift] = [queue.add(offer('sign in')), queue.add(offer('gift'))];

  await time.pass(1000);
  expect(shown).toEqual(['mail']);

  await close(mail);
  expect(shown).toEqual(['mail', 'sign in']);

  await close((await signIn)!);
  expect(shown).toEqual(['mail', 'sign in', 'gift']);
  await close((await gift)!);
});

// `mail ??=` opens the mail during the first fetch only. The second fetch finds it set, so nothing
// covers the hall and the gift can be shown.
test('a window that opens while an offer is being fetched goes first, and then the offer is fetched again', async () => {
  let mail: Node | undefined;
  const pendingOffer = queue.add(async () => {
    mail ??= open('mail');
    return () => open('gift');
  });

  await flushPromises();
  expect(shown).toEqual(['mail']);
  await close(mail!);
  expect((await pendingOffer)!.name).toBe('gift');
});

test('an offer that waits for the hall doesn’t delay one that may open in the lobby', async () => {
  void queue.add(async () => {
    open('lobby');
    return () => open('sign in');
  });

  // Added while the first offer is still being fetched, so it starts when that fetch ends. The
  // first offer then stays queued, because it may not cover the lobby.
  void queue.add(offer('gift'), [HALL_WINDOW, 'lobby']);
  await flushPromises();
  expect(shown).toEqual(['lobby', 'gift']);
});

test('an offer doesn’t open in the hall while a game is loading, but after the player has returned', async () => {
  setSession({ isLoadGameScence: true });
  void queue.add(offer('gift'));
  await time.pass(1000);
  expect(shown).toEqual([]);

  // Changing the flag sends no event, so the offer is retried only once the table window closes.
  setSession({ isLoadGameScence: false });
  await close(open('table'));
  expect(shown).toEqual(['table', 'gift']);
});

test('rewards are shown before offers', async () => {
  hub.userManager.funcList = [() => null];
  void queue.add(offer('gift'));
  await flushPromises();
  expect(shown).toEqual([]);

  hub.userManager.funcList = [];
  await close(open('reward'));
  expect(shown).toEqual(['reward', 'gift']);
});

test.each([
  ['an offer without a window to show doesn’t block the next one', async () => null],
  ['an offer that fails to load doesn’t block the next one', () => Promise.reject(new Error('no'))],
  ['an offer that fails when it is shown doesn’t block the next one', async () => () => expect.fail()],
])('%s', async (_, brokenOffer) => {
  log.write = () => {};
  // `add` never rejects: a missing window, a failed fetch and an error while showing each resolve
  // to null.
  expect(await queue.add(brokenOffer)).toBeNull();
  await queue.add(offer('gift'));
  expect(shown).toEqual(['gift']);
});

test('clearing the queue drops the offers that are waiting', async () => {
  open('mail');
  const pendingOffer = queue.add(offer('gift'));
  // Without the null from `clear`, the await below would never finish.
  queue.clear();
  expect(await pendingOffer).toBeNull();
});
