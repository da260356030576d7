/*
 * Lists one window with the opener that `openedByButton` makes for it.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = { uiActTreasuryCome: openedByButton(1876, 999) };
