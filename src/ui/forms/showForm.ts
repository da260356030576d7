import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { trackLatestTap } from '../../core/tools/taps.ts';
import { hub } from '../../hub.ts';
import { UI_CONFIG } from './UI_CONFIG.ts';
import type { UiFrmBase } from './UiFrmBase.ts';

/** Opens a window of another feature. If the feature isn't built yet, the player is told so. */
export async function showForm(name: string, ...args: unknown[]): Promise<UiFrmBase | null> {
  if (!UI_CONFIG[name]) {
    showNotOpenYet();
    return null;
  }
  const isCurrent = trackLatestTap();
  const form = (await hub.uiManager.getUiFrmPromise(name)) as UiFrmBase | null;
  if (!isCurrent()) return null;
  (form as { show(...args: unknown[]): void } | null)?.show(...args);
  return form;
}
