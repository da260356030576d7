import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';

export function onReward(): void {
  globalData.endHand();
  hideWindows('MatchGameRoundInfoDialog', 'MatchGameWaitingDialog');
}

/** Closes the table and returns to the hall, where `onArrived` runs. */
export function returnToHall(onArrived?: () => void): void {
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, onArrived);
}

/**
 * Called when a table closes. Usually the table itself returns the player to the hall. If a tournament's table couldn't
 * be loaded, the player is already there, so this function clears the tournament's data and runs `onArrived` instead.
 */
export function onCloseRoom(onArrived?: () => void): void {
  if (!globalData.matchID || !hub.scenceManager.isInHall()) return;
  hub.stateRoomManger.clearData();
  onArrived?.();
}
