/*
 * Lists two ways to bring the jigsaw, activity 2118, on screen.
 */
import { openedByButton } from '../../base/openedByButton.ts';
import { inCentre } from '../../centre/centre.shots.ts';

export const shots = { uiActJigsawEncounter: openedByButton(2118, 202), jigsawInCentre: inCentre(2118) };
