import { byButton } from '../../signIn/signIn.shots.ts';

export const shots = { uiActSecretReward: byButton(2102) };
