import { byButton } from '../signIn/signIn.shots.ts';

export const shots = { uiActRegressionUser: byButton(1119) };
