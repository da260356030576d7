import { log } from '../engine/log.ts';
import { hub } from '../hub.ts';
import type { FormOf, ShowArgs, WindowName } from '../ui/forms/Forms.ts';
import { UI_CONFIG } from '../ui/forms/UI_CONFIG.ts';

/** Opens something for a screenshot, together with the data that it needs. */
export type Shot = () => unknown;

/** Everything that `npm run shot` can show in addition to the forms that open without arguments. */
export const shots: Record<string, Shot> = Object.assign(
  {},
  ...Object.values(import.meta.glob<{ shots: Record<string, Shot> }>('../**/*.shots.ts', { eager: true })).map(
    (file) => file.shots,
  ),
);

/**
 * Opens a window, or an example scene from `shots`, by its name. Returns an empty text, or an error message if that
 * failed.
 */
export async function show(name: string): Promise<string> {
  await hub.addFeatures();

  const shot = shots[name];
  if (shot) {
    await shot();
    return '';
  }

  if (!hub.uiManager.isWindowName(name)) {
    const knownNames = [...Object.keys(shots), ...Object.keys(UI_CONFIG)];
    return `There is no "${name}". Known: ${knownNames.join(' ')}`;
  }

  const form = await openForm(name);
  return form ? '' : `${name} could not be opened`;
}

/** Opens a form the way the client's own code does. */
export async function openForm<Name extends WindowName>(
  name: Name,
  ...args: ShowArgs<Name>
): Promise<FormOf<Name> | null> {
  const form = await hub.uiManager.getUiFrmPromise(name);
  (form as { show(...args: unknown[]): void } | null)?.show(...args);
  if (!form) log.error('shot', name);
  return form;
}
