import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Component } from '../../engine/Component.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';

/** How long to wait for the first message of a desk, in seconds. */
const DESK_TIMEOUT = 8;

/**
 * A game may end while its table is loading. No desk responds then, but signing in again takes the player to the right
 * place.
 */
export function expectDesk(entrance: Component): void {
  entrance.scheduleOnce(() => {
    if (globalData.deskStateType === DeskState.none && globalData.netState) signInAgain();
  }, DESK_TIMEOUT);
}
