import { trackLatestTap } from '../../core/tools/taps.ts';
import { hub } from '../../hub.ts';
import type { FormOf, ShowArgs, WindowName } from './Forms.ts';
import { LAYER, UI_CONFIG } from './UI_CONFIG.ts';

/**
 * Opens a window, at once if it has already loaded. The arguments after its name are passed to its `reload`. If the
 * player taps to open another window before this one has loaded, only the other one opens.
 */
export function showForm<Name extends WindowName>(name: Name, ...args: ShowArgs<Name>): void {
  showAndSetUp(name, () => {}, ...args);
}

/** Does the same as `showForm`, and then calls `setUp` with the window. */
export function showAndSetUp<Name extends WindowName>(
  name: Name,
  setUp: (form: FormOf<Name>) => void,
  ...args: ShowArgs<Name>
): void {
  const isWanted = trackRequest(name);
  hub.uiManager.getUiFrm(name, (form) => {
    if (!isWanted()) return;
    showWith(form, args);
    setUp(form);
  });
}

/** Does the same as `showForm`, but returns the window once it is open, or null if it can't be opened. */
export async function openForm<Name extends WindowName>(
  name: Name,
  ...args: ShowArgs<Name>
): Promise<FormOf<Name> | null> {
  const isWanted = trackRequest(name);
  const form = await hub.uiManager.getUiFrmPromise(name);
  if (!form || !isWanted()) return null;

  showWith(form, args);
  return form;
}

/**
 * Returns a function that tells whether the window may still open once it has loaded. Screens, parts of tables and
 * everything else that loads without blocking touches may always open, because players don't ask for them.
 */
function trackRequest(name: WindowName): () => boolean {
  const { layer = LAYER.window, showMask = true } = UI_CONFIG[name] ?? {};
  const isAskedFor = showMask && layer >= LAYER.window;
  return isAskedFor ? trackLatestTap() : () => true;
}

// `ShowArgs` ensures that the arguments fit the window, but the compiler can't check that for any `Name`.
const showWith = (form: object, args: readonly unknown[]) =>
  (form as { show(...args: readonly unknown[]): void }).show(...args);
