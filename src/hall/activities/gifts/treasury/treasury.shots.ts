import { byButton } from '../../base/byButton.ts';

export const shots = { uiActTreasuryCome: byButton(1876, 999) };
