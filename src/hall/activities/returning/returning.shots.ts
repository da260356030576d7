import { byButton } from '../base/byButton.ts';

export const shots = { uiActRegressionUser: byButton(1119) };
