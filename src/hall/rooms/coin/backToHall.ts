import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';

/** From a lobby, to which the next table leads no more. */
export function backToHall(lobby: UiFrmBase): void {
  globalData.enterGoldMainParms = null;
  leaveScreen(lobby, EventName.on_gold_to_hall);
}
