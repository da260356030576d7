import { configHelper } from '../../../core/config/ConfigHelper.ts';
import type { RewardOptions } from '../../../core/wire/hall/bag.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import type { FormOf } from '../../../ui/forms/Forms.ts';
import type { Popup } from '../PopupQueue.ts';
import { closeFormButton, type PopupButton, REWARD_FORM, wearButtons } from './buttons.ts';
import { offersOf } from './offers.ts';
import {
  cellOf,
  effectOf,
  namedAmountOf,
  type Reward,
  type RewardCell,
  reaward_convert,
  receiveDresses,
} from './rewards.ts';

declare module '../../../hub.ts' {
  interface Hub {
    UiPropRewards: typeof UiPropRewards;
  }
}

export const PopType = {
  normal: 'normal',
  vipGold: 'vipGold',
  accountLevelUp: 'accountLevelUp',
  realReward: 'realReward',
  shoucang: 'shoucang',
  ad: 'ad',
  share: 'share',
} as const;
export type PopType = (typeof PopType)[keyof typeof PopType];

export interface PopupData {
  props: Reward[];
  /**
   * Runs when the player closes the popup or it closes automatically, but not after a tap on another button. If there
   * are no items to show, runs at once.
   */
  okCallback?: () => void;
  adCallback?: () => void;
  shareCallback?: () => void;
  gotoCallback?: () => void;
  /** For rewards that aren't items of the hall: the window that shows them, and the content of its cells. */
  window?: { form: typeof REWARD_FORM | 'uiPropRewards_Pelm'; cellOf(reward: Reward): RewardCell };
}

/** The content and the actions of the general popup for received items. */
export interface RewardView {
  popType: PopType;
  cells: RewardCell[];
  /** Whether the player received something else for an item that they already own. */
  isReplaced: boolean;
  effect: string;
  /** Advertisement unit of the banner that the mini-game platform shows below the popup. */
  banner?: string;
  buttons: PopupButton[];
  /**
   * How long the popup stays open before it closes automatically, in seconds. If missing, it stays until the player
   * closes it.
   */
  lifetime?: number;
  okCallback?: () => void;
  close(): void;
}

const BANNER_AD = 15;
/** How long the popup stays open at a table, in seconds. */
const LIFETIME_AT_TABLE = 2;

/** Opens popups for received items, one after another. */
export const UiPropRewards = {
  showProp(data: PopupData, popType: PopType = PopType.normal, isReplaced = false, multiple = 0): void {
    if (data.props?.length) hub.userManager.queuePopups(() => rewardPopup(data, popType, isReplaced, multiple));
    else data.okCallback?.();
  },

  /**
   * Shows received items with buttons for the server's additional offers, such as doubling the items. Unused so far;
   * meant for items that arrive in a response instead of a push message.
   */
  showProp_v2(data: PopupData, options: RewardOptions, isReplaced = false): void {
    hub.userManager.queuePopups(() => popupWith(data, offersOf(options, data), isReplaced));
  },

  reaward_convert,
};

/** Returns the popup for received items, which may offer the player more of them. */
function rewardPopup(data: PopupData, popType: PopType, isReplaced: boolean, multiple: number): Popup {
  const offer = multiplyButton(data, popType, multiple);
  return popupWith(data, offer ? [offer] : [], isReplaced, popType);
}

/** Returns the button that multiplies the items after an advertisement or after sharing, if the popup offers that. */
function multiplyButton(data: PopupData, popType: PopType, multiple: number): PopupButton | null {
  const form = data.window?.form ?? REWARD_FORM;
  const label = `额外${multiple}倍`;
  if (popType === PopType.ad) return closeFormButton(form, 'adConfirmBtn', data.adCallback, label);
  if (popType === PopType.share) return closeFormButton(form, 'shareConfirmBtn', data.shareCallback, label);
  return null;
}

/**
 * Returns the popup for received items, with buttons for additional offers. `isReplaced` means that the player received
 * something else for an item that they already own.
 */
export function popupWith(
  data: PopupData,
  offers: PopupButton[],
  isReplaced: boolean,
  popType: PopType = PopType.normal,
): Popup {
  const show = (form: FormOf<typeof REWARD_FORM>) => form.show(viewOf(data, offers, isReplaced, popType));
  return { form: data.window?.form ?? REWARD_FORM, show };
}

/** Returns the content of the popup. `offers` are the buttons for additional offers, which aren't shown at a table. */
function viewOf(
  { props, okCallback, window }: PopupData,
  offers: PopupButton[],
  isReplaced: boolean,
  popType: PopType,
): RewardView {
  const rewards = reaward_convert(props);
  const createCell = window?.cellOf ?? ((reward: Reward) => cellOf(reward, namedAmountOf));
  const view: RewardView = {
    popType,
    cells: rewards.map(createCell),
    isReplaced: isReplaced || props.some((reward) => reward.replacement),
    effect: effectOf(rewards),
    banner: bannerUnit(),
    buttons: [],
    okCallback,
    close: () => {
      // The window may have replaced the callback since the popup opened.
      const { okCallback: currentCallback } = view;
      hub.uiManager.HideFrm(window?.form ?? REWARD_FORM, false);
      currentCallback?.();
    },
  };

  // This also makes the bag load the received items, so it is necessary at a table, too.
  const receivedSkins = receiveDresses(props);

  const isAtTable = hub.scenceManager.isInGamesceen();
  if (isAtTable) {
    // The game continues without waiting for the player, so the popup has no buttons and closes automatically.
    view.lifetime = LIFETIME_AT_TABLE;
  } else {
    view.buttons = [{ node: 'cancelBtn', after: 1, tap: view.close }, ...offers, ...wearButtons(receivedSkins)];
  }

  return view;
}

/** Returns the advertisement unit of the popup's banner, or undefined if no banner is shown. */
function bannerUnit(): string | undefined {
  const hasBanner = env.miniGame && !hub.storyGuideHelper.canGuide;
  return hasBanner ? configHelper.getAdConfig(BANNER_AD)?.ad_id : undefined;
}
