import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { hide } from './windows.ts';

/** The player may leave the table. */
export function letGo(): void {
  globalData.deskStateType = DeskState.over;
}

export function onReward(): void {
  letGo();
  hide('MatchGameRoundInfoDialog', 'MatchGameWaitingDialog');
}

/** The table leads to the hall, where `then` runs. */
export function toHall(then: (() => void) | null = null): void {
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, then);
}

/** Without a table (its scene could not be had) the player is in the hall already, and nobody else hears of it. */
export function onCloseRoom(then?: (() => void) | null): void {
  if (!globalData.matchID || !hub.scenceManager.isInHall()) return;
  hub.stateRoomManger.clearData();
  then?.();
}
