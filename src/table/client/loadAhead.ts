import { expected } from '../../engine/assets/expected.ts';
import { findPicture } from '../../engine/assets/pictures.ts';
import { hub } from '../../hub.ts';
import { OUTCOMES } from '../screens/outcome.ts';

/** A win must not wait for its button, and what is called out is gone after a second: they come before the first offer. */
export async function loadAhead(): Promise<Promise<unknown>[]> {
  const loads: Promise<unknown>[] = [];
  const panel = await hub.uiManager.getUiFrmPromise('UiGameOper');
  for (const address of [...(panel?.pictures ?? []), ...OUTCOMES]) {
    const picture = findPicture(address);
    if (picture) expected.emit(picture, loads);
  }
  return loads;
}
