import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';

/** The additional windows that the current game has next to its table. */
const sideWindows = () => globalData.getMjconfig()?.table?.sideWindows ?? [];

export function showSideWindows(): void {
  for (const name of sideWindows()) showForm(name);
}

export function hideSideWindows(): void {
  for (const name of sideWindows()) hub.uiManager.HideFrm(name);
}
