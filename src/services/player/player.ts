import { AccountManager } from './AccountManager.ts';
import { GuideHelper } from './GuideHelper.ts';
import { UiPropRewards } from './rewards/UiPropRewards.ts';
import { UiPropRewards_Vip } from './rewards/UiPropRewards_Vip.ts';
import { uiPanicReward } from './rewards/uiPanicReward.ts';
import { UserBagManager } from './UserBagManager.ts';
import { UserManager } from './UserManager.ts';
import { userService } from './UserService.ts';
import { VipManager } from './VipManager.ts';

/** Creates the services and managers for player data. */
export const createPlayerServices = () => ({
  userService,
  // Must come before the other managers, so that the player's record is already up to date when they receive the same
  // push message.
  userManager: new UserManager(),
  userBagManager: new UserBagManager(),
  vipManager: new VipManager(),
  accountManager: new AccountManager(),
  guidehelper: new GuideHelper(),
  UiPropRewards,
  UiPropRewards_Vip,
  uiPanicReward,
});
