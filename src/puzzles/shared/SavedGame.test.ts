/*
 * Checks when `SavedGame` asks whether to continue a game: by the age of the save, and again after
 * a lost connection. Both tests put a fake form behind `hub.uiManager` and count its `show` calls,
 * while a shared virtual clock replaces real waiting.
 */
import { expect, test } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { SavedGame } from './SavedGame.ts';

const time = setClock(new VirtualClock());

test('a game saved before midnight can be continued after it, but not a day later', () => {
  let offerCount = 0;
  // Any method other than `show` resolves to a function that does nothing, so the question can set
  // up the form freely.
  const tip = new Proxy<any>({ show: () => offerCount++ }, { get: (target, name) => target[name] ?? (() => {}) });
  hub.uiManager = { getUiFrm: (_name: string, run: (form: object) => void) => run(tip) } as never;

  const game = new SavedGame<number>(6001, () => true);
  time.advance(new Date(2030, 0, 1, 23, 59).getTime() - time.now());
  game.save(1);
  time.advance(2 * 60_000);
  game.offer(() => {});
  expect(offerCount).toBe(1);
  // The save is now 86,520,000 ms old, which exceeds `MAX_AGE` by the two minutes that passed
  // before.
  time.advance(24 * 3_600_000);
  game.offer(() => {});
  expect(offerCount).toBe(1);
});

test('if a dropped connection closes the question whether to continue a saved game, it is asked again after the login', () => {
  let questionCount = 0;
  let dropListener: (() => void) | null = null;
  const dialog = {
    show: () => questionCount++,
    setDropListener: (listener: () => void) => {
      dropListener = listener;
    },
  };
  const tip = new Proxy<any>(dialog, { get: (target, name) => target[name] ?? (() => {}) });

  hub.uiManager = { getUiFrm: (_name: string, run: (form: object) => void) => run(tip) } as never;
  hub.scenceManager = { getCurScence: () => 'gamemain_c10ttl' } as never;

  const game = new SavedGame<number>(6001, () => true);
  game.save(1);
  game.offer(() => {});
  // Must come before the drop listener runs, because `offerAgain` returns at once while the player
  // is logged in.
  setSession({ loginState: false });
  dropListener!();
  expect(questionCount).toBe(1);
  // The second login shows that the listener removed itself after the first. Otherwise the count
  // would reach 3.
  for (let i = 0; i < 2; i++) eventMananger.sendEvent(EventName.on_sys_login);
  expect(questionCount).toBe(2);
});
