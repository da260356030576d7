import { D } from '../../../core/config/D.ts';
import { formatItemNum } from '../../../core/tools/numbers.ts';
import { hub } from '../../../hub.ts';
import { countOf, me } from '../me.ts';
import { type Popup, popup } from '../PopupQueue.ts';
import { vipNumber } from '../vipNumber.ts';
import { closeFormButton, type PopupButton } from './buttons.ts';
import { amountOf, cellOf, effectOf, type Reward, type RewardCell, reaward_convert } from './rewards.ts';
import type { PopupData } from './UiPropRewards.ts';

declare module '../../../hub.ts' {
  interface Hub {
    UiPropRewards_Vip: typeof UiPropRewards_Vip;
  }
}

/**
 * Content of the popup for the daily top-up: once a day, the server raises low balances of a player to the minimum for
 * their VIP level.
 */
export interface VipRewardView {
  cells: RewardCell[];
  isReplaced: boolean;
  effect: string;
  /** Names the balances that were topped up and their new amounts, as rich text. */
  desc: string;
  button: PopupButton;
}

const FORM = 'UiPropRewards_Vip';

export const UiPropRewards_Vip = {
  showProp(data: PopupData, isReplaced = false): void {
    hub.userManager.queuePopups(() => vipPopup(data, isReplaced));
  },
};

export function vipPopup(data: PopupData, isReplaced: boolean): Popup {
  return popup(FORM, (form) => form.show(viewOf(data, isReplaced)), 0.2);
}

/** Returns the content of the popup for the daily top-up. */
function viewOf({ props, okCallback }: PopupData, isReplaced: boolean): VipRewardView {
  const rewards = reaward_convert(props);
  const topUpTexts = rewards.flatMap(topUpText);
  return {
    cells: rewards.map((reward) => cellOf(reward, amountOf)),
    isReplaced,
    effect: effectOf(rewards),
    desc: topUpTexts.join('\n') || '每日登录补足已生效,请查收',
    button: { ...closeFormButton(FORM, 'btn_ok', okCallback), after: 1 },
  };
}

/** Returns the text about a balance that was topped up. The amount in it is what the player has now. */
function topUpText({ prop_id }: Reward): string[] {
  const item = D.itemList[prop_id];
  if (!item) return [];

  const amount = formatItemNum(prop_id, countOf(prop_id));
  const text = `贵族${vipNumber(me().vip_level)}每日登录补足${item.itemName}至`;
  return [`<color=#ae5334>${text}</c> <color=#ef4528>${amount}</c>`];
}
