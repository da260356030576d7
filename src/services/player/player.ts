import { AccountManager } from './AccountManager.ts';
import { GuideHelper } from './GuideHelper.ts';
import { UiPropRewards } from './rewards/UiPropRewards.ts';
import { UiPropRewards_Vip } from './rewards/UiPropRewards_Vip.ts';
import { uiPanicReward } from './rewards/uiPanicReward.ts';
import { UserBagManager } from './UserBagManager.ts';
import { UserManager } from './UserManager.ts';
import { userService } from './UserService.ts';
import { VipManager } from './VipManager.ts';

/** The single instances about the player, in the order in which the managers are to be woken. */
export const createPlayer = () => ({
  userService,
  // First, so that whoever hears of the same push finds the record up to date.
  userManager: new UserManager(),
  userBagManager: new UserBagManager(),
  vipManager: new VipManager(),
  accountManager: new AccountManager(),
  guidehelper: new GuideHelper(),
  UiPropRewards,
  UiPropRewards_Vip,
  uiPanicReward,
});
