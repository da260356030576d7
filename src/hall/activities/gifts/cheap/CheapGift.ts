import { D } from '../../../../core/config/D.ts';
import type { Node } from '../../../../engine/Node.ts';
import { SharePointType } from '../../../../net/share/SharePointType.ts';
import { soldOutText } from '../../../../services/shop/goodsTexts.ts';
import { group } from '../../../../ui/kit/elements/basic.ts';
import { emptyNote } from '../../../../ui/kit/elements/emptyNote.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import type { Element } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import type { BackgroundColor } from '../base/giftBackground.ts';
import { purchasesLeftOfTotalText } from '../base/limitText.ts';
import { packCard, showPack } from '../base/packCard.ts';
import { bonusText, type CheapGoods, isSoldOut } from './cheapWords.ts';

/** Maximum number of cheap packs on a page, and the distance between the centers of their cards. */
const [MAX_PACKS, CARD_STEP] = [3, 258];

/** A row for the cheap packs that a page sells, with a note that is shown if there are none. */
export const cheapCards = (at: readonly [x: number, y: number]) =>
  group({ at }, { 'itemLayout@': group({}, {}), 'none@': emptyNote('暂无礼包', { color: INK.cream, hidden: true }) });
const cardsTemplate = cheapCards([0, 0]);

export interface CheapData {
  /** The look of the window, by default 0. */
  page_type?: number;
  /** The cheap packs that the player can buy now; empty when everything is sold out. */
  goods_list?: unknown[];
  /** All cheap packs, including those that this player can't buy now. */
  goods_list_new?: CheapGoods[];
}

/** The base of windows that sell up to three cheap packs, each with a limit of its own. */
export abstract class CheapGift extends giftFormOf(cardsTemplate) {
  declare currDetailData: CheapData;
  protected override readonly staysOpen = true;
  protected abstract readonly color: BackgroundColor;
  /** Whether the cards show how many times each pack can be bought. */
  protected readonly hasLimits: boolean = true;
  /** Text after the price on the buy buttons of the cheap packs. */
  protected readonly buttonText: string = '';
  private card?: Element<any, any>;

  protected override draw({ goods_list: availablePacks, goods_list_new: allPacks = [] }: CheapData): void {
    // A page stays open when everything is sold out, because closing it would close the window around it, too.
    const isAllSoldOut = !availablePacks?.length;
    if (isAllSoldOut && !this.isHosted) {
      this.closeSoldOut();
      return;
    }

    // Without the line with the limit, there is more space below the items, so they are placed lower.
    const itemsY = this.hasLimits ? 30 : 18;
    this.card ??= packCard(this.color, undefined, itemsY);

    const packs = allPacks.slice(0, MAX_PACKS);
    const canBuy = ({ can_buy }: CheapGoods) => can_buy > 0;
    this.none.active = !packs.some(canBuy);

    repeat(this.itemLayout, this.card, packs, (node, pack, index) => {
      // The cards don't move when one of them disappears, so that a second tap can't buy another pack.
      node.x = (index - (packs.length - 1) / 2) * CARD_STEP;
      node.active = canBuy(pack);
      if (node.active) this.showCard(node, pack);
    });
  }

  private showCard(node: Node, pack: CheapGoods): void {
    const { goods_id, total_buy_count: total, remain_buy_count: left = 0 } = pack;
    const goods = D.shopGoods[goods_id];
    const bonus = goods ? bonusText(goods) : undefined;
    const note = this.hasLimits ? purchasesLeftOfTotalText(left, total, goods?.limit_type) : '';
    // A stamp with this text replaces the buy button.
    const done = goods && isSoldOut(pack) ? soldOutText(goods) : '';

    const button = showPack(node, goods_id, { bonus, note, done });
    this.bindGoods(button, goods_id, {
      btnStr: this.buttonText,
      sharePoint: SharePointType.type_18,
      isHidden: !!done,
    });
  }
}
