import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { trackLatestTap } from '../../core/tools/taps.ts';
import { hub } from '../../hub.ts';
import type { FormOf, ShowArgs, WindowName } from './Forms.ts';
import { UI_CONFIG } from './UI_CONFIG.ts';

/** Opens a window of another feature. If the feature isn't built yet, the player is told so. */
export async function showForm<Name extends WindowName>(
  name: Name,
  ...args: ShowArgs<Name>
): Promise<FormOf<Name> | null> {
  if (!UI_CONFIG[name]) {
    showNotOpenYet();
    return null;
  }

  const isCurrent = trackLatestTap();
  const form = await hub.uiManager.getUiFrmPromise(name);
  if (!isCurrent()) return null;

  // `ShowArgs` ensures that the arguments fit the window, but the compiler can't check that for any `Name`.
  (form as { show(...args: unknown[]): void } | null)?.show(...args);

  return form;
}
