import { byButton } from '../../base/byButton.ts';
import { inCentre } from '../../centre/centre.shots.ts';

export const shots = { uiActJigsawEncounter: byButton(2118, 202), jigsawInCentre: inCentre(2118) };
