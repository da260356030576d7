import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActLevelGift: byButton(1857, 999),
  uiActQuickToRoom: byButton(1855, 999),
  uiActSuperGift: byButton(1904, 999),
};
