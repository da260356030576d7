import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Component } from '../../engine/Component.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';

/** Seconds that a desk may take to tell of itself. */
const SILENCE = 8;

/** A game may end while its table is being loaded: nobody answers there, but the login knows where the player belongs. */
export function expectDesk(entrance: Component): void {
  entrance.scheduleOnce(() => {
    if (globalData.deskStateType === DeskState.none && globalData.netState) signInAgain();
  }, SILENCE);
}
