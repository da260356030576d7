import { byButton } from '../../signIn/signIn.shots.ts';

export const shots = {
  uiActLevelGift: byButton(1857, 999),
  uiActQuickToRoom: byButton(1855, 999),
  uiActSuperGift: byButton(1904, 999),
};
