import { byButton } from '../../signIn/signIn.shots.ts';

export const shots = { uiActBoat: byButton(2101), uiActBoatZQ: byButton(2191) };
