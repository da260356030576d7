/*
 * Asks the UI manager to hide windows, in the given order.
 */
import { hub } from '../../hub.ts';
import type { WindowName } from './Forms.ts';

export function hideWindows(...names: WindowName[]): void {
  for (const name of names) hub.uiManager.HideFrm(name);
}
