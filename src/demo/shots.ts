import { log } from '../engine/log.ts';
import { hub } from '../hub.ts';
import { UI_CONFIG } from '../ui/forms/UI_CONFIG.ts';
import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** Brings something up for a picture; what it needs as data it brings along. */
export type Shot = () => unknown;

/** What `npm run shot` can show beside the forms that open without arguments. */
export const shots: Record<string, Shot> = Object.assign(
  {},
  ...Object.values(import.meta.glob<{ shots: Record<string, Shot> }>('../**/*.shots.ts', { eager: true })).map(
    (file) => file.shots,
  ),
);

/** The names that can be shown when that one can't. */
export async function show(name: string): Promise<string> {
  await hub.addFeatures();
  const shot = shots[name];
  if (shot) {
    await shot();
    return '';
  }
  if (!UI_CONFIG[name])
    return `There is no "${name}". Known: ${[...Object.keys(shots), ...Object.keys(UI_CONFIG)].join(' ')}`;
  const form = await openForm(name);
  return form ? '' : `${name} could not be opened`;
}

/** Opens a form as its own code would. */
export async function openForm(name: string, ...args: unknown[]): Promise<UiFrmBase | null> {
  const form = (await hub.uiManager.getUiFrmPromise(name)) as UiFrmBase | null;
  (form as { show(...args: unknown[]): void } | null)?.show(...args);
  if (!form) log.error('shot', name);
  return form;
}
