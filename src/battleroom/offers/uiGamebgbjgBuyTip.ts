import type { Node } from '../../engine/Node.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../../hall/activities/gifts/base/giftPage.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { INK } from '../../ui/kit/palette.ts';
import { buyBtn } from '../../ui/shop/buyBtn.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { offerFormOf } from './OfferForm.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamebgbjgBuyTip: uiGamebgbjgBuyTip;
  }
}

const page = giftPage(
  { size: [760, 420], color: 'lake', motif: 'stars', light: [-200, -10] },
  {
    figure: pulsingPicture('item-pine-crystals', { at: [-200, -20], size: [270, 270] }),
    title: offerTitle('松晶补给', 'lake', { at: [0, 152], fontSize: 50 }),
    'goldNum@Label': text('', {
      at: [170, 44],
      size: [330, 90],
      fit: 'shrink',
      fontSize: 72,
      weight: 900,
      color: INK.sum,
      outline: '#06343C',
      outlineWidth: 12,
    }),
    'tips@': badge('', 'red', { at: [170, -26], size: [180, 40], round: true }),
    'num@Label': text('', { at: [170, -26], fontSize: 24, weight: 700, color: INK.cream }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [170, -110], size: [270, 80] }),
  },
);

interface Pack {
  /** The shop's id of the offered coin pack. */
  mall_ids: number;
  num: number;
}

/** Extra coins in each pack, in percent of what its price alone buys. */
const BONUS_PERCENT = [400, 600, 730, 1400, 0, 5000];

/** Window that offers the coin pack suited to a room. */
@giftWindow('battle_offers://uiGamebgbjgBuyTip', page)
export class uiGamebgbjgBuyTip extends offerFormOf(page) {
  declare btn_close: Node;
  private onClose: () => void = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_close).Click(() => {
      const { onClose } = this;
      this.hide();
      onClose();
    }, AudioName.btnclose);
  }

  override reload({ mall_ids: goodsId, num }: Pack, packIndex: number): void {
    this.onClose = () => {};
    const bonus = BONUS_PERCENT[packIndex] ?? 0;
    this.tips.active = this.num.node.active = bonus > 0;
    this.num.text = `已送${bonus}%`;
    this.goldNum.text = BattleUtils.numToTxtForM(num);
    this.bindGoods(this.btn_buy, goodsId);
  }

  /**
   * Sets the function to call when the player closes the window without buying. Opening the window clears it, so set it
   * again each time.
   */
  setCloseCallBack(onClose: () => void): void {
    this.onClose = onClose;
  }
}
