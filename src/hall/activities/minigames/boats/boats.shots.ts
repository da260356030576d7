/*
 * Lists both boat windows, each with the opener that `openedByButton` makes for it.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = { uiActBoat: openedByButton(2101), uiActBoatZQ: openedByButton(2191) };
