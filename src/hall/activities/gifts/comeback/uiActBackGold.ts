import { currencyOfType } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { ActiveType } from '../../../../core/constants/ActiveType.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { canShare, type ShareWay, shareFor } from '../../../../core/tools/shareFor.ts';
import type { Node } from '../../../../engine/Node.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { SharePointType, share_type } from '../../../../net/share/SharePointType.ts';
import { amountPurchaseTexts } from '../../../../services/shop/purchaseWords.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { EarnedBy, giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { refundText } from './words.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActBackGold: uiActBackGold;
  }
}

const buttonPlace = { at: [170, -160], size: [290, 86] } as const;

const page = giftPage(
  { size: [820, 480], color: 'amber', motif: 'bubbles', light: [-210, 0] },
  {
    figure: pulsingPicture('hen', { at: [-215, -6], size: [330, 330] }),
    'caption@Label': offerTitle('', 'amber', { at: [170, 180] }),
    'backnum@Label': text('', { at: [170, 108], fontSize: 30, weight: 700, color: '#6E2C06' }),
    'goldnum@Label': text('', {
      at: [170, 26],
      fontSize: 80,
      weight: 900,
      color: INK.sum,
      outline: '#6E2C06',
      outlineWidth: 14,
    }),
    'goldunit@Label': text('', { at: [170, -50], fontSize: 28, weight: 700, color: '#6E2C06' }),
    'btn_share@': btn('分享领取', { ...buttonPlace, color: 'jade' }),
    'btn_ad@': btn('看广告领取', { ...buttonPlace, color: 'jade' }),
    'btn_buy@BtnBuyComp': buyBtn({ ...buttonPlace, fontSize: 32 }),
  },
);

export interface BackGold {
  goods_id: number;
  currency: number;
  gold_num: number;
  /** The part of the player's loss that is given back, in thousandths. */
  multiple: number;
  /**
   * What the player has to do to get lost coins back: a value of `ReceiveBy`. Values above `PAYMENT` also mean that the
   * player has to pay.
   */
  recv_type: number;
}

const ReceiveBy = { SHARE: 1, ADVERT: 2, PAYMENT: 3 } as const;

/** Gives back a part of the lost coins to a player who shares, watches an advertisement or pays. */
@giftWindow('hall_gifts_comeback://uiActBackGold', page)
export class uiActBackGold extends giftFormOf(page) {
  declare currDetailData: BackGold;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_ad).Click(
      () => void this.watchAd(AdSceneType.ad_33, { clearing_pay_type: EarnedBy.ADVERT }),
    );

    const claimForSharing = () => void this.claim({ clearing_pay_type: EarnedBy.SHARE });
    UIEventListener.Get(this.btn_share).Click(() => shareFor(this, this.shareOptions, claimForSharing));
  }

  protected override draw(data: BackGold): void {
    const { goods_id, currency, multiple: thousandths, recv_type } = data;
    const unit = currencyOfType(currency).name;
    const percent = Math.floor(thousandths / 10);
    const refund = refundText(data);
    this.caption.text = `${unit}回笼`;
    this.backnum.text = `返还${percent}%`;
    this.goldnum.text = refund;
    this.goldunit.text = unit;

    // Shows at most one of the buttons: the player shares, watches an advertisement or pays.
    const isFree = recv_type < ReceiveBy.PAYMENT;
    this.btn_share.active = recv_type === ReceiveBy.SHARE && canShare(this.shareOptions);
    this.btn_ad.active = recv_type === ReceiveBy.ADVERT;
    const isForMoney = D.shopGoods[goods_id]?.currency === ShopCurrency.money;
    this.bindGoods(this.btn_buy, goods_id, {
      btnStr: isForMoney ? '购买' : '',
      words: amountPurchaseTexts(refund + unit),
      isHidden: isFree,
    });
  }

  /** Invitations carry the type of another activity, the one that pays back coins after a hand. */
  private get shareOptions(): ShareWay {
    const { act_id } = this.currActiveData!;
    const act_type = ActiveType.ActTypePayBackDouble;
    return { point: SharePointType.type_31, type: share_type.type_15, activity: { act_id, act_type } };
  }
}
