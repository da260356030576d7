/*
 * Maps names of sign-in windows to ways of opening them, built from numeric ids by
 * `openedByButton` or, for one entry, by `inCentre`.
 */
import { openedByButton } from '../base/openedByButton.ts';
import { inCentre } from '../centre/centre.shots.ts';

export const shots = {
  uiActMonthSign: openedByButton(1055),
  monthInCentre: inCentre(1055),
  uiActSignIn: openedByButton(1001),
  UiActSevenSignIn: openedByButton(1073),
  UiActSevenSignInYD: openedByButton(1080),
  UiActSevenSignInCJ: openedByButton(1081),
  UiActTimeLogin: openedByButton(1077),
  uiActVipSignin: openedByButton(1133),
  uiactsevensigninUserBack: openedByButton(1082, 201),
};
