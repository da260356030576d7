/*
 * Sets up a shot of `uiActSecretReward`, opened by its button with 2102.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = { uiActSecretReward: openedByButton(2102) };
