import { hub } from '../../hub.ts';
import { LAYER } from './UI_CONFIG.ts';
import { UiFrmBase } from './UiFrmBase.ts';

/** The forms of the scene, with the lowest first. Forms inside others aren't included. */
export const sceneForms = (): UiFrmBase[] =>
  hub.uiManager.uiRoot.children.flatMap((node) => node.component(UiFrmBase) ?? []);

export const shownForms = (): UiFrmBase[] => sceneForms().filter(({ node }) => node.active);

/**
 * True if a window is open in front of a screen, such as the hall, a lobby or a table. A banner at the upper edge of the
 * screen would cover the window's title.
 */
export const isWindowOpen = (): boolean =>
  shownForms().some(({ layer, covers }) => layer >= LAYER.window && layer < LAYER.loading && !covers);
