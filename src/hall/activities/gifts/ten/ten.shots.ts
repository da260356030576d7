import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActC10NewGift: byButton(1925, 999),
  uiActC10WeekCard: byButton(1921, 999),
};
