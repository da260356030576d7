import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActMonthCard: byButton(1884, 999),
  uiActDoubleCardPack: byButton(2884, 999),
  uiActSuperMonthCard: byButton(1941),
  uiActDressExperience: byButton(1900, 999),
};
