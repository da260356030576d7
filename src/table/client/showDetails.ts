import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';

const detailsWindow = () => globalData.getMjconfig()?.table?.details;

/** Opens the window with more about the finished hand, if the game has one. */
export function showDetails(): void {
  const details = detailsWindow();
  if (details) showForm(details);
}

export function hideDetails(): void {
  const details = detailsWindow();
  if (details) hub.uiManager.HideFrm(details);
}
