import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

/** The additional windows that the current game has next to its table. */
const sideWindows = () => globalData.getMjconfig()?.table?.sideWindows ?? [];

export function showSideWindows(): void {
  for (const name of sideWindows()) hub.uiManager.getUiFrm(name, (form) => form.show());
}

export function hideSideWindows(): void {
  for (const name of sideWindows()) hub.uiManager.HideFrm(name);
}
