import { inCentre } from '../../centre/centre.shots.ts';
import { byButton } from '../../signIn/signIn.shots.ts';

export const shots = { uiActJigsawEncounter: byButton(2118, 202), jigsawInCentre: inCentre(2118) };
