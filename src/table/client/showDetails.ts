import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

const windowOf = () => globalData.getMjconfig()?.table?.details;

/** More about the hand that is over, where the game has a window for it. */
export function showDetails(): void {
  const details = windowOf();
  if (details) hub.uiManager.getUiFrm(details, (form) => form.show());
}

export function hideDetails(): void {
  const details = windowOf();
  if (details) hub.uiManager.HideFrm(details);
}
