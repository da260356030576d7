import { byButton } from '../base/byButton.ts';
import { inCentre } from '../centre/centre.shots.ts';

export const shots = {
  uiActMonthSign: byButton(1055),
  monthInCentre: inCentre(1055),
  uiActSignIn: byButton(1001),
  UiActSevenSignIn: byButton(1073),
  UiActSevenSignInYD: byButton(1080),
  UiActSevenSignInCJ: byButton(1081),
  UiActTimeLogin: byButton(1077),
  uiActVipSignin: byButton(1133),
  uiactsevensigninUserBack: byButton(1082, 201),
};
