import { BfStatus } from './BfStatus.ts';
import { DeskState } from './DeskState.ts';
import { state } from './state.ts';

/** What happens to the player from the search for other players to the end of a hand. */

export function startSearch(): void {
  state.deskStateType = DeskState.searching;
}

/** The table has its players, or waits for friends. */
export function awaitHand(): void {
  state.deskStateType = DeskState.waiting;
}

export function beginHand(): void {
  state.deskStateType = DeskState.playing;
  state.bfStatus = BfStatus.playing;
}

/** The hand has ended for this player, who may now leave the table. */
export function endHand(): void {
  state.deskStateType = DeskState.over;
}

/** A player has left after the hand, so the others need a new desk. */
export function breakUpDesk(): void {
  state.deskStateType = DeskState.gone;
}

/** The player takes part in no hand: they only watch, take a lesson, or are on the way to another room. */
export function sitOut(): void {
  state.deskStateType = DeskState.none;
}

/** The hand is continued, or shown, in this state. */
export function restoreHand(deskState: DeskState): void {
  state.deskStateType = deskState;
}

/** The friend room has ended. The table may still have to show the last moves. */
export function endFriendRoom(): void {
  state.bfStatus = BfStatus.over;
}
