import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActC10Wheel: byButton(2126),
  UiActLotteryWheel: byButton(2072, 30),
};
