import { canShare, type ShareWay } from '../../../../core/tools/shareFor.ts';
import { hub } from '../../../../hub.ts';
import type { Reward } from '../../../../services/player/rewards/rewards.ts';
import { PopType } from '../../../../services/player/rewards/UiPropRewards.ts';

interface Offer {
  /** The factor by which the prize is multiplied in total. */
  multiple: number;
  /** A value of `AdSceneType`. Without it, the player has to share instead. */
  advert?: number;
  share?: ShareWay;
}

/**
 * Opens the popup with a prize. If an advertisement or a share can multiply the prize, the popup offers that and calls
 * `again` when the player accepts.
 */
export function wonWithOffer(props: Reward[], { multiple, advert, share }: Offer, again: () => void): void {
  const isOffered = multiple > 1 && (advert || (share && canShare(share)));
  const way = advert ? PopType.ad : PopType.share;
  const popup = { props, adCallback: again, shareCallback: again };
  hub.UiPropRewards.showProp(popup, isOffered ? way : PopType.normal, false, multiple - 1);
}
