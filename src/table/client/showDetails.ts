import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

const detailsWindow = () => globalData.getMjconfig()?.table?.details;

/** Opens the window with more about the finished hand, if the game has one. */
export function showDetails(): void {
  const details = detailsWindow();
  if (details) hub.uiManager.getUiFrm(details, (form) => form.show());
}

export function hideDetails(): void {
  const details = detailsWindow();
  if (details) hub.uiManager.HideFrm(details);
}
