import { byButton } from '../../base/byButton.ts';

export const shots = { uiActSecretReward: byButton(2102) };
