/*
 * Gets a window by name and calls its `show` with arguments typed for it.
 */
import { hub } from '../../hub.ts';
import type { ShowArgs, WindowName } from '../../ui/forms/Forms.ts';

export function show<Name extends WindowName>(window: Name, ...args: ShowArgs<Name>): void {
  hub.uiManager.getUiFrm(window, (form) => (form as { show(...args: unknown[]): void }).show(...args));
}
