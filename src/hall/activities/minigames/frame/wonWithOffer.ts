import { canShare, type ShareWay } from '../../../../core/tools/shareFor.ts';
import { hub } from '../../../../hub.ts';
import type { Reward } from '../../../../services/player/rewards/rewards.ts';
import { PopType } from '../../../../services/player/rewards/UiPropRewards.ts';

interface Offer {
  /** The factor by which the prize is multiplied in total. */
  multiple: number;
  /**
   * The advertisement that multiplies the prize, a value of `AdSceneType`. Without it, the player has to share instead.
   */
  advert?: number;
  share?: ShareWay;
}

/**
 * Opens the popup with a prize. If an advertisement or a share can multiply the prize, the popup offers that and calls
 * `onAccepted` when the player accepts.
 */
export function showPrizeWithOffer(props: Reward[], { multiple, advert, share }: Offer, onAccepted: () => void): void {
  const isMultiplied = multiple > 1;
  let popType: PopType = PopType.normal;
  if (isMultiplied && advert) popType = PopType.ad;
  else if (isMultiplied && share && canShare(share)) popType = PopType.share;

  const popup = { props, adCallback: onAccepted, shareCallback: onAccepted };
  // The popup's button names only what is added to the prize that the player already has.
  hub.UiPropRewards.showProp(popup, popType, false, multiple - 1);
}
