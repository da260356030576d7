import { isToday } from '../tools/today.ts';
import { DataHelper } from './DataHelper.ts';
import { cacheable, watchable } from './watchable.ts';

/**
 * Remembers when certain tips were last shown and reminders last subscribed to, so that each is offered at most once a
 * day. All accounts on this device share these values, most of which are server times.
 */
@watchable
export class UserHelper extends DataHelper {
  static customName = 'UserHelper';

  /** JSON map from a guide's id to its state; 1 is completed. */
  @cacheable assistant_guide_new = '{}';
  @cacheable lasttime_assistant_tips = 0;
  @cacheable lasttime_subscribe_bounty = 0;
  @cacheable last_wheel_time = 0;
  @cacheable last_sevensignin_time = 0;
  /**
   * When the offer to try another rule set was last shown: to a player with enough coins, and (`_1`) to one with too
   * few.
   */
  @cacheable lasttime_secondcoin_tips = 0;
  @cacheable lasttime_secondcoin_tips_1 = 0;

  /** Whether the player has agreed to a reminder about the bounty pass today. */
  isSubScribeBounty(): boolean {
    return isToday(this.lasttime_subscribe_bounty);
  }

  /** Whether the player has agreed to a reminder about the next free spin of the wheel today. */
  isSubScribeWheel(): boolean {
    return isToday(this.last_wheel_time);
  }

  /** Whether the player has agreed to a reminder about the sign-in activity today. */
  isSubScribeSevenSignIn(): boolean {
    return isToday(this.last_sevensignin_time);
  }

  checkCanShowAssistantTips(): boolean {
    return !isToday(this.lasttime_assistant_tips);
  }

  checkCanShowSecondCoinTips(): boolean {
    return !isToday(this.lasttime_secondcoin_tips);
  }

  checkCanShowSecondCoinTips_1(): boolean {
    return !isToday(this.lasttime_secondcoin_tips_1);
  }
}

export const userHelper = new UserHelper();
