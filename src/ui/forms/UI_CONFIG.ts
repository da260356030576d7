import { registerAssets } from '../../engine/assets/assets.ts';
import { named } from '../../engine/registry.ts';
import type { Element } from '../kit/layout.ts';

/** How a form is loaded and shown. */
export interface FormRow {
  /** Address of the layout: bundle, "://" and path. */
  bundle: string;
  /** A form is drawn above every form of a lower layer. */
  layer: number;
  /** Whether the loading mask shows while it loads; yes, unless false. */
  showMask?: boolean;
  /** Fills the screen: what lies beneath is out of sight until it closes. */
  covers?: boolean;
  /** Frames a second while it is shown. */
  fps?: number;
  /** Closing destroys it. */
  release?: boolean;
  /** Tells how a game has ended: its player is left alone with it. */
  isResult?: boolean;
}

/**
 * From `window` up, the form shown last lies above the others of its layer; below that the order is fixed by numbers,
 * and of equal ones the newest lies lowest.
 */
export const LAYER = {
  hall: 0,
  table: 5,
  window: 10,
  popup: 20,
  dialog: 40,
  /** Asked from anywhere, also from dialogs. */
  question: 45,
  guide: 50,
  loading: 60,
  notice: 70,
  touch: 80,
};

/** Rows by form name; every feature adds its own. */
export const UI_CONFIG: Record<string, FormRow> = Object.create(null);

/** The forms whose layouts stand in a bundle, each under its own name; they are windows unless they say otherwise. */
export function registerForms(bundle: string, rows: Record<string, Partial<Omit<FormRow, 'bundle'>>>): void {
  for (const [name, row] of Object.entries(rows)) {
    UI_CONFIG[name] = { bundle: `${bundle}://${name}`, layer: LAYER.window, ...row };
  }
}

/**
 * Makes a class the form that stands at an address, with its layout: `@window('ui_common://UiToast', layout)`. What
 * others create in windows of their own may have a name that its address doesn't tell.
 */
export function window(
  address: string,
  layout: Element<any, any>,
  name = address.slice(address.indexOf('://') + 3),
): (type: new () => object) => void {
  registerAssets('prefab', { [address]: layout });
  return named(name);
}
