import { hub } from '../../hub.ts';
import type { ShowArgs, WindowName } from '../../ui/forms/Forms.ts';

/** Opens a window about tournaments, or updates it if it is already open. */
export function showMatchWindow<Name extends WindowName>(window: Name, ...args: ShowArgs<Name>): void {
  hub.uiManager.getUiFrm(window, (form) => (form as { show(...args: unknown[]): void }).show(...args));
}
