import { backBtn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { staminaBar } from './staminaBar.ts';

/** Creates a button for the bar at the top of a page. `index` counts from the left; the back button has the index 0. */
export const barButton = (icon: string, index: number, overrides: { iconSize?: number } = {}) =>
  roundBtn(icon, { size: [60, 60], edge: { left: 18 + 72 * index, top: 14 }, ...overrides });

/**
 * The bar at the top of pages on which players start a puzzle, with buttons for going back, help and settings, and the
 * player's stamina.
 */
export const pageBar = {
  'btn_back@': backBtn({ edge: { left: 18, top: 14 } }),
  'btn_help@': barButton('art://glyph-help', 1),
  'btn_setting@': barButton('art://glyph-settings', 2),
  stamina: staminaBar({ edge: { right: 18, top: 18 } }),
};
