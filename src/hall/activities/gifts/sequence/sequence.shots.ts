import { byButton } from '../../base/byButton.ts';
import { inCentre } from '../../centre/centre.shots.ts';

export const shots = {
  uiActSequenceBuy: byButton(1851, 999),
  sequenceInCentre: inCentre(1851),
  uiActSequenceGift: byButton(1893, 999),
};
