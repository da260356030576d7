import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';
import { openActivity } from '../../../services/activity/opening.ts';
import { inCentre } from '../centre/centre.shots.ts';

/** As its button in the hall opens it. */
export const byButton =
  (actId: number, scene = 5) =>
  async () => {
    await enterHall();
    await hub.activityManager.checkStaticActive(scene);
    await openActivity(hub.activityManager.getBtnData(scene, actId)!);
  };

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
