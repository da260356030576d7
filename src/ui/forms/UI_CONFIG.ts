import { registerAssets } from '../../engine/assets/assets.ts';
import { registerClass } from '../../engine/registry.ts';
import type { Element } from '../kit/layout.ts';
import { UI_NAME } from '../UI_NAME.ts';
import type { Forms, WindowName } from './Forms.ts';

/** How a form is loaded and shown. */
export interface FormRow {
  /** Address of the layout: bundle, "://" and path. */
  bundle: string;
  /** A form is drawn above every form of a lower layer. */
  layer: number;
  /** Whether the loading mask is shown while the form loads; true by default. */
  showMask?: boolean;
  /** Whether the form fills the screen, so that everything below is hidden until it closes. */
  covers?: boolean;
  /** Frame rate while the form is shown. */
  fps?: number;
  /** Whether `close` destroys the form. Otherwise, `close` only hides it. */
  release?: boolean;
  /** Whether the form shows the result of a game. Notices must not cover it. */
  isResult?: boolean;
}

/**
 * The layers of the forms; a higher number is in front. From `window` up, the form that was shown last is in front of
 * the others in its layer. Below that, each form keeps its place, behind the older forms of its layer.
 */
export const LAYER = {
  hall: 0,
  table: 5,
  window: 10,
  popup: 20,
  dialog: 40,
  /** For questions. They are in front of dialogs, because a dialog can ask one, too. */
  question: 45,
  guide: 50,
  loading: 60,
  notice: 70,
  touch: 80,
};

/** Settings of all forms, by name. Every feature adds its own. */
export const UI_CONFIG: Partial<Record<WindowName, FormRow>> = Object.create(null);

/**
 * Registers forms whose layouts are in a bundle, each under its own name. They are windows unless another layer is
 * given.
 */
export function registerForms(bundle: string, rows: { [Name in WindowName]?: Partial<Omit<FormRow, 'bundle'>> }): void {
  for (const [name, row] of Object.entries(rows)) {
    const window = name as WindowName;
    // A table can replace this entry to open a form of its own instead.
    Object.assign(UI_NAME, { [window]: window });
    UI_CONFIG[window] = { bundle: `${bundle}://${name}`, layer: LAYER.window, ...row };
  }
}

/** The class that `Forms` declares for the window at an address. */
type FormAt<Address> = Address extends `${string}://${infer Name extends WindowName}` ? Forms[Name] : object;

/**
 * Makes a class the form at an address, with its layout: `@window('ui_common://UiToast', layout)`. Pass a `name` if it
 * differs from the one in the address, as it may for forms that are created inside other windows.
 */
export function window<Address extends string>(
  address: Address,
  layout: Element<any, any>,
  name = address.slice(address.indexOf('://') + 3),
): (type: new () => FormAt<Address>) => void {
  registerAssets('prefab', { [address]: layout });
  return registerClass(name);
}
