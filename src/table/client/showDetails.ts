import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

/** More about the hand that is over, where the game has a window for it. */
export function showDetails(): void {
  const details = globalData.getMjconfig()?.table?.details;
  if (details) hub.uiManager.getUiFrm(details, (form) => form.show());
}
