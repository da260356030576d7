import { canShare, type ShareWay } from '../../../../core/tools/shareFor.ts';
import { hub } from '../../../../hub.ts';
import type { Reward } from '../../../../services/player/rewards/rewards.ts';
import { PopType } from '../../../../services/player/rewards/UiPropRewards.ts';

interface Offer {
  /** What the prize becomes in all. */
  multiple: number;
  /** Of `AdSceneType`; or else a share. */
  advert?: number;
  share?: ShareWay;
}

/** The popup with a prize, which an advertisement or a share can multiply; `again` then begins with that. */
export function wonWithOffer(props: Reward[], { multiple, advert, share }: Offer, again: () => void): void {
  const isOffered = multiple > 1 && (advert || (share && canShare(share)));
  const way = advert ? PopType.ad : PopType.share;
  const popup = { props, adCallback: again, shareCallback: again };
  hub.UiPropRewards.showProp(popup, isOffered ? way : PopType.normal, false, multiple - 1);
}
