/*
 * Lays out and fills a screen of received rewards, with an optional offer on a panel below them.
 * The class reads the nodes of the layout as fields, such as `more`, `moreList` and `btn_buy`, so
 * a key renamed in the layout has to be renamed in the class too. A subclass calls `showRewards`,
 * which places the cells, leaves effect and buttons to `showRewardScreen`, and only then sets its
 * own positions and fills or hides the panel.
 */
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { wearButtons } from '../../../../services/player/rewards/buttons.ts';
import {
  cellOf,
  effectOf,
  namedAmountOf,
  type Reward,
  receiveDresses,
} from '../../../../services/player/rewards/rewards.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { arrangeInRows, showCells } from '../../../popups/rewards/RewardItem.ts';
import { rewardBackdrop } from '../../../popups/rewards/rewardBackdrop.ts';
import { rewardParts, showRewardScreen } from '../../../popups/rewards/rewardScreen.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { rewardStrip, showRewardStrip } from './strip.ts';

export const rewardOffer = screen({
  ...rewardBackdrop,
  'root@': group(
    {},
    {
      ...rewardParts,
      'more@': darkPanel(
        { at: [0, -158], size: [1060, 156], radius: 18 },
        {
          'moreWords@Label': text('', { at: [-506, 56], anchor: [0, 0.5], fontSize: 22, weight: 700, color: INK.sum }),
          'moreList@ScrollView': rewardStrip({ at: [-134, -16], size: [752, 108] }),
          'btn_buy@': priceBtn({ at: [390, -14], size: [236, 76] }),
        },
      ),
    },
  ),
});

/** Sizes for a single row of rewards, which is scaled down if it gets too long. */
const CELL_SIZE = 104;
const CELL_PITCH = 176;
const ROW_WIDTH = 1180;

export interface MoreRewards {
  words: string;
  props: readonly Prop[];
  goods: GoodsRow;
  /** Text after the price on the buy button. */
  after: string;
  buy(): void;
}

/** Shows rewards that the player has just received, and below them what else they could get. */
export abstract class RewardOffer extends formOf(rewardOffer) {
  protected showRewards(props: Reward[], offer: MoreRewards | null, effect = effectOf(props)): void {
    this.showRewardCells(props);
    // The rewards move up if there is an offer below them.
    this.reward_content.y = offer ? 32 : -40;

    const closeButton = { node: 'cancelBtn', after: 1, tap: () => this.hide() } as const;
    showRewardScreen(this, {
      effect,
      buttons: [closeButton, ...wearButtons(receiveDresses(props))],
      rows: 2,
    });

    // Replaces the position that `showRewardScreen` has given the title.
    const titleNode: Node = this.splineNode.node;
    titleNode.y = 164;
    this.btnArr.y = -292;

    // Set on each call, so that an offer from an earlier call doesn't stay visible when there is
    // none now.
    this.more.active = !!offer;
    if (offer) this.showOffer(offer);
  }

  private showRewardCells(props: Reward[]): void {
    const cells = props.map((reward) => cellOf(reward, namedAmountOf));
    const rowWidth = CELL_PITCH * cells.length;
    // Six cells need 6 * 176 = 1056 and keep their full size, while seven need 1232 and are scaled
    // to about 0.96. Without cells the quotient is Infinity, and the scale stays 1.
    this.reward_content.setScale(Math.min(1, ROW_WIDTH / rowWidth));
    showCells(this.reward_content, arrangeInRows(cells, 1, [CELL_PITCH, 0]), CELL_SIZE, CELL_PITCH - 10);
  }

  private showOffer({ words, props, goods, after, buy }: MoreRewards): void {
    this.moreWords.text = words;
    showRewardStrip(this.moreList, props);
    showPrice(this.btn_buy, goods, { after });
    // Nothing here closes the window after the tap. `buy` has to do that itself, as the one from
    // `UiBountyRewards` does.
    UIEventListener.Get(this.btn_buy).Click(buy);
  }
}
