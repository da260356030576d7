import { log } from '../engine/log.ts';
import { hub } from '../hub.ts';
import type { FormOf, ShowArgs, WindowName } from '../ui/forms/Forms.ts';
import { UI_CONFIG } from '../ui/forms/UI_CONFIG.ts';

/** The number of similar names that are suggested if there is no window or example scene with the requested name. */
const MAX_SUGGESTIONS = 6;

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
 * failed. For the name "?", returns a list of all names.
 */
export async function show(name: string): Promise<string> {
  await hub.addFeatures();

  const shot = shots[name];
  if (shot) {
    await shot();
    return '';
  }

  if (!hub.uiManager.isWindowName(name)) {
    const names = Object.keys({ ...shots, ...UI_CONFIG });
    if (name === '?') return `Known: ${names.join(' ')}`;
    return `There is no "${name}". Similar names: ${similarNames(name, names).join(', ')}. The name "?" lists all.`;
  }

  // Without a login, the window would only show that its data couldn't be loaded.
  await shots.UiHallMain!();
  const form = await openForm(name);
  return form ? '' : `${name} could not be opened`;
}

/** Returns the names that have the most pairs of neighboring letters in common with the given one. */
function similarNames(name: string, names: readonly string[]): string[] {
  const pairsOf = (text: string) => {
    const letters = [...text.toLowerCase()];
    return letters.slice(1).map((letter, index) => letters[index] + letter);
  };

  const wantedPairs = pairsOf(name);
  const similarityOf = (other: string) => {
    const pairs = pairsOf(other);
    const sharedCount = pairs.filter((pair) => wantedPairs.includes(pair)).length;
    return sharedCount / (pairs.length + wantedPairs.length);
  };

  return names.toSorted((a, b) => similarityOf(b) - similarityOf(a)).slice(0, MAX_SUGGESTIONS);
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
