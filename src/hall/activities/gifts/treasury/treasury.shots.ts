import { byButton } from '../../signIn/signIn.shots.ts';

export const shots = { uiActTreasuryCome: byButton(1876, 999) };
