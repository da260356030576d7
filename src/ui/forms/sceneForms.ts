import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { LAYER } from './UI_CONFIG.ts';
import { UiFrmBase } from './UiFrmBase.ts';

/** The forms of the scene, with the lowest first. Forms inside others aren't included. */
export const sceneForms = (): UiFrmBase[] =>
  hub.uiManager.uiRoot.children.flatMap((node) => node.component(UiFrmBase) ?? []);

export const shownForms = (): UiFrmBase[] => sceneForms().filter(({ node }) => node.active);

/** True if a window is open in front of a screen, such as the hall, a lobby or a table. */
const isWindowOpen = (): boolean =>
  shownForms().some(({ layer, covers }) => layer >= LAYER.window && layer < LAYER.loading && !covers);

/**
 * True if a banner at the upper edge of the screen would cover something important: the title of a window, or the clock,
 * the points or the tiles of a puzzle.
 */
export const isUpperEdgeNeeded = (): boolean => globalData.isInThirdGame || isWindowOpen();
