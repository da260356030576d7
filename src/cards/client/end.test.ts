/*
 * Drives the delayed windows at the end of a hand with a virtual clock and records the names of
 * the forms that open. Both tests set the state while the delay is running, because `settle` and
 * `showScores` check whether the hand is still over only when the delay ends.
 */
import { expect, test, vi } from 'vitest';
import { DeskState } from '../../core/state/DeskState.ts';
import { setSession } from '../../demo/setSession.ts';
import { clock, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { CardClient } from './CardClient.ts';
import { settle, showScores } from './end.ts';

test.each([
  [DeskState.over, ['UiPokerDiss']],
  [DeskState.gone, []],
])('the settlement is only shown if nobody has left in the meantime (state %i)', async (state, seen) => {
  const time = setClock(new VirtualClock());
  const shown: string[] = [];
  const later = (seconds: number, run: () => void) => clock.after(1000 * seconds, run);

  hub.uiManager = { getUIVisible: () => false, getUiFrm: (name: string) => shown.push(name) } as never;
  // 0 is neither of the room changes 2 and 3, so `settle` schedules just the settlement.
  hub.deskManager = { againCheckNextSessions: () => [0] } as never;
  setSession({ deskStateType: DeskState.over });
  settle(
    {
      data: {},
      board: { isOver: true },
      untilSettlement: () => 5,
      gameDesk: { afterEffects: later },
    } as unknown as CardClient,
    { players: [] } as never,
  );

  // The state is set at 2 s, before the settlement is due at 5 s. The clock then runs on to 6 s.
  await time.pass(2000);
  setSession({ deskStateType: state });
  await time.pass(4000);
  expect(shown).toEqual(seen);
});

test.each([
  [true, ['uigamegoldscore']],
  [false, []],
])('the coins of a hand are only shown while it is over (%s), and the balances wait for them', async (isOver, seen) => {
  const time = setClock(new VirtualClock());
  const shown: string[] = [];
  const later = (seconds: number, run: () => void) => clock.after(1000 * seconds, run);
  const form = { show: () => {}, showScore: async () => {} };
  const getUiFrm = (name: string, use: (opened: typeof form) => void) => {
    shown.push(name);
    use(form);
  };
  hub.uiManager = { HideFrm: () => {}, getUiFrm } as never;

  const board = { isOver: true };
  const client = { board, gameDesk: { afterEffects: later } } as unknown as CardClient;
  showScores(client, {} as never);
  const updateBalances = vi.fn();
  // `showScores` assigns a new promise to `paymentsShown`, so it must be read after that call.
  void client.paymentsShown.then(updateBalances);

  // The coins are due after 2.7 s, so the promise is still pending at 2 s. By 4 s it has resolved
  // in both cases, without opening a form if the hand is no longer over.
  board.isOver = isOver;
  await time.pass(2000);
  expect(updateBalances).not.toHaveBeenCalled();
  await time.pass(2000);
  expect(shown).toEqual(seen);
  expect(updateBalances).toHaveBeenCalled();
});
