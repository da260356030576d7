/*
 * Says how to bring up three views: two by button, one in the centre.
 */
import { openedByButton } from '../../base/openedByButton.ts';
import { inCentre } from '../../centre/centre.shots.ts';

export const shots = {
  uiActSequenceBuy: openedByButton(1851, 999),
  sequenceInCentre: inCentre(1851),
  uiActSequenceGift: openedByButton(1893, 999),
};
