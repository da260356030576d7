import { vi } from 'vitest';
import { Hand } from '../localhall/mahjong/Hand.ts';
import { globalData } from '../src/core/state/GlobalData.ts';
import type { Seat } from '../src/table/protocol/seats.ts';

/** Prevents wins that `isAllowed` refuses, until `vi.restoreAllMocks()` is called. */
function limitWins(isAllowed: (seat: Seat) => boolean): void {
  // Declared as protected, because only the hand itself uses it.
  const hands = Hand.prototype as any;
  const { canWin } = hands;
  vi.spyOn(hands, 'canWin').mockImplementation(function (this: Hand, seat: Seat, values: number[]) {
    return isAllowed(seat) && canWin.call(this, seat, values);
  } as never);
}

/** Keeps hands of mahjong from ending with a win, for tests that need a running hand for some time. */
export const letNobodyWin = () => limitWins(() => false);

/** Keeps hands of mahjong from ending with a win before the test is ready for it. */
export const letNobodyWinUntil = (isReady: () => boolean) => limitWins(isReady);

/** Keeps the other players from winning a hand of mahjong before the player does. */
export const letOnlyPlayerWin = () => limitWins((seat) => seat === globalData.mySite);
