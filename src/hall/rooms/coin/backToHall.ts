import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';

/** Leaves a lobby for the hall. After the next table, the player no longer returns to this lobby. */
export function backToHall(lobby: UiFrmBase): void {
  globalData.returnToLobby(null);
  leaveScreen(lobby, EventName.on_gold_to_hall);
}
