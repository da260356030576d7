/*
 * Two windows offer the player coins or crystals after a hand, to be bought or claimed by sharing
 * or watching an advert. A common base class wires the buttons once and redraws the offer from its
 * data, while each window supplies the amount, the VIP text and the VIP level. The rules for
 * amounts, discounts and the way to claim come from `offers.ts`, so the code here mostly turns
 * their results into visible parts. One window prices a base amount with a factor and can show a
 * discount; the other shows the contents of a shop pack.
 */
import { currencyOfType } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { ActiveType } from '../../../../core/constants/ActiveType.ts';
import { VipPower } from '../../../../core/constants/VipPower.ts';
import { canShare, type ShareWay, shareFor } from '../../../../core/tools/shareFor.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { SharePointType, share_type } from '../../../../net/share/SharePointType.ts';
import { me } from '../../../../services/player/me.ts';
import { amountPurchaseTexts } from '../../../../services/shop/purchaseWords.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { EarnedBy, giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { offerClock } from '../base/offerClock.ts';
import { showVipLine, vipLine } from '../base/vipLine.ts';
import { bonusText, OfferStatus, targetVipLevel, vipUpgradeText } from '../comeback/words.ts';
import { claimMethod, discountOf, goodsAmountText, type PayBack, paybackAmountText, usesLeftText } from './offers.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActPayBackDouble: uiActPayBackDouble;
    uiActPayBackDouble_New: uiActPayBackDouble_New;
  }
}

/** The row of `Client_Config` with the activities of an anniversary and their picture. */
const ANNIVERSARY = 34;

/**
 * The three buttons lie on the same spot, which works because `showButtons` leaves at most one of
 * them visible.
 */
const buttonLayout = { at: [0, -138], size: [300, 90] } as const;

/**
 * Builds the part that both windows have in common. Only `x` differs, to put the offer on the side
 * opposite the picture; the names of the parts must stay the same, because the base class reaches
 * them by name.
 */
const offerLayout = (x: number) =>
  group(
    { at: [x, 0] },
    {
      clock: offerClock({ at: [0, 112], size: [190, 38] }),
      sum: autoLayout(
        { at: [0, 40], layout: { spacingX: 8 } },
        {
          'pile@Sprite': image('art://item-coin-pile', { size: [104, 104] }),
          'back_num@Label': text('', {
            fontSize: 76,
            weight: 900,
            color: INK.sum,
            outline: '#43190F',
            outlineWidth: 13,
          }),
        },
      ),
      'vip_root@': vipLine({ at: [0, -48] }),
      'btn_share@': btn('分享领取', { ...buttonLayout, color: 'jade' }),
      'btn_ad@': btn('看广告领取', { ...buttonLayout, color: 'jade' }),
      'btn_buy@BtnBuyComp': buyBtn({ ...buttonLayout, fontSize: 34 }),
      'count@RichText': rich('', { at: [0, -202], fontSize: 22, weight: 700, color: INK.cream }),
      'discountComp@DiscountComp': discountFlag({ at: [120, -92], scale: 0.9 }),
      'sp_anniversary@Sprite': image(null, { at: [180, 130], size: [120, 120], hidden: true }),
    },
  );
/**
 * Gives the base class the names and types of the parts. The windows pass their own pages to
 * `giftWindow`, so the position 0 here isn't the one they use.
 */
const sampleOffer = offerLayout(0);

/** An offer after a hand that gives the player coins or crystals, for a price or for free. */
abstract class PayBackOffer extends giftFormOf(sampleOffer) {
  /**
   * `declare` only narrows the type. A real field would be initialized here and could overwrite a
   * value that the parent class has set.
   */
  declare currDetailData: PayBack;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_ad).Click(
      () => void this.watchAd(AdSceneType.ad_8, { clearing_pay_type: EarnedBy.ADVERT }),
    );

    // Passed to `shareFor` as a callback instead of being called here, so a tap on the button
    // doesn't claim anything by itself.
    const claimForSharing = () => void this.claim({ clearing_pay_type: EarnedBy.SHARE });
    UIEventListener.Get(this.btn_share).Click(() => shareFor(this, this.shareOptions, claimForSharing));
  }

  /**
   * The windows implement some of these as instance fields, which don't exist until their
   * constructors have run, so a constructor of a parent class must not call them.
   */
  protected abstract amountText(data: PayBack): string;
  protected abstract vipText(data: PayBack): string;
  /** The VIP level whose badge is shown before the text about the VIP bonus. */
  protected abstract vipLevel(data: PayBack): number;

  protected override draw(data: PayBack): void {
    const { goods_id, currency, status, goods_time = 0 } = data;
    if (status === OfferStatus.NONE) {
      this.closeWithoutOffer();
      return;
    }

    // The same text serves as the large number and, with the name of the currency added, in the
    // words for the purchase, so the two can't differ.
    const sum = this.amountText(data);
    this.back_num.text = sum;
    this.pile.picture = pictureAt(`${currencyOfType(currency).icon}-pile`);

    // Without a row in the shop table, the VIP text is left empty. `claimMethod` gets no currency
    // then either, so no button is shown.
    const areGoodsKnown = !!D.shopGoods[goods_id];
    showVipLine(this, areGoodsKnown ? this.vipText(data) : '', this.vipLevel(data));
    this.showButtons(data, `${sum}${currencyOfType(currency).name}`);
    // Hidden by default. `uiActPayBackDouble` sets the flag after this method has run; the other
    // window leaves it hidden.
    this.discountComp.node.active = false;
    this.closeAtEnd(this.left, goods_time);
  }

  /** Shows the one button with which the player can get the offer. */
  private showButtons(data: PayBack, offeredAmount: string): void {
    const { goods_id, adv_times, share_times } = data;
    // Goods priced in diamonds or money are bought. For others, sharing comes first: with
    // `share_times` of [1, 2] the share button is shown, and with [2, 2] the advert button, if
    // adverts are allowed and have uses left.
    const method = claimMethod(data, D.shopGoods[goods_id]?.currency, canShare(this.shareOptions));
    // The goods are bound even if the button is hidden, since `isHidden` is what hides a button
    // left over from an earlier drawing.
    this.bindGoods(this.btn_buy, goods_id, {
      words: amountPurchaseTexts(offeredAmount),
      isHidden: method !== 'buy',
    });
    this.btn_share.active = method === 'share';
    this.btn_ad.active = method === 'advert';

    // Cleared first because the window can be drawn again with another method, and a purchase has
    // no count. If the server leaves out the usage count, `usesLeftText` treats it as unlimited.
    this.count.text = '';
    if (method === 'share') this.count.text = usesLeftText(share_times);
    if (method === 'advert') this.count.text = usesLeftText(adv_times);
  }

  /** Invitations of both pay-back offers carry the same activity type. */
  private get shareOptions(): ShareWay {
    const act_type = ActiveType.ActTypePayBackDouble;
    const { act_id } = this.parms;
    return { point: SharePointType.type_21, type: share_type.type_10, activity: { act_id, act_type } };
  }
}

const doublePage = giftPage(
  { size: [860, 490], color: 'jade', motif: 'coins', light: [-215, 0] },
  {
    figure: pulsingPicture('beast-tiger', { at: [-215, -10], size: [400, 400] }),
    'title@Label': offerTitle('', 'jade', { at: [195, 182] }),
    offer: offerLayout(195),
  },
);

/**
 * Offers an amount of coins or crystals after a hand: the base amount with the VIP bonus, multiplied by the factor of
 * the offer.
 */
@giftWindow('hall_gifts_payback://uiActPayBackDouble', doublePage)
export class uiActPayBackDouble extends PayBackOffer {
  /**
   * The title is part of this window's page but not of the common offer layout, so the base class
   * doesn't know its type.
   */
  declare title: Label;

  /**
   * The base class must draw first: it decides whether the buy button is visible, which is read
   * below, and it hides the discount flag, which is set below.
   */
  protected override draw(data: PayBack): void {
    super.draw(data);
    // Any other factor, and a missing one, gets the general title.
    this.title.text = data.multiple === 2 ? '双倍返利' : '对局返利';

    const goods = D.shopGoods[data.goods_id];
    const isForSale = this.btn_buy.node.active;
    // Only a purchase has a price to compare. With a base amount of 30,000 coins, a factor of 2
    // and a price of 60 diamonds, the usual price is 90 and the discount 6.6. A price above the
    // usual one gives null, so no discount is shown.
    const discount = goods && isForSale ? discountOf(data, goods) : null;
    const hasDiscount = discount !== null;
    // The font sizes for numbers with one to four characters.
    const fontSizes = { numsize: [32, 32, 30, 24], descsize: [26, 26, 24, 18] };
    this.discountComp.setData_v3(goods, hasDiscount, discount ?? '', fontSizes);
    this.showAnniversary();
  }

  private showAnniversary(): void {
    const { globalArry: activityIds = [], globalString: url } = D.Client_Config[ANNIVERSARY] ?? {};
    // The picture needs both a URL and this activity's id in the list. If the config row is
    // missing, the defaults make this false and the picture stays hidden.
    const isShown = !!url && activityIds.includes(this.parms.act_id);
    this.sp_anniversary.node.active = isShown;
    if (isShown) void hub.util_ui.setStatic(this.sp_anniversary, { url });
  }

  protected override amountText = paybackAmountText;

  /**
   * The bonus comes from the offer's own data, the same `vip_add` that `paybackAmountText` adds to
   * the amount.
   */
  protected override vipText({ vip_add = 0, currency }: PayBack): string {
    return bonusText(vip_add, VipPower.PAYBACK, currencyOfType(currency).name);
  }

  /**
   * The bonus belongs to the level that the player has now, whereas the other window shows the
   * level that the purchase leads to.
   */
  protected override vipLevel(): number {
    return me().vip_level;
  }
}

const newDoublePage = giftPage(
  { size: [860, 490], color: 'night', motif: 'waves', light: [215, 0] },
  {
    figure: pulsingPicture('beast-tortoise', { at: [215, -14], size: [400, 400] }),
    title: offerTitle('加倍返利', 'night', { at: [-195, 182] }),
    offer: offerLayout(-195),
  },
);

/**
 * Offers a pack of coins or crystals after a hand, with the bonus of the VIP level that the player reaches with the
 * purchase.
 */
@giftWindow('hall_gifts_payback://uiActPayBackDouble_New', newDoublePage)
export class uiActPayBackDouble_New extends PayBackOffer {
  /**
   * The amount comes from the goods in the shop table, not from `gold_num`: a pack of 3000 with a
   * bonus of 10 % is shown as 3300.
   */
  protected override amountText = goodsAmountText;
  /** Breaks the text into two lines, because the large picture next to it leaves little space. */
  protected override vipText = (data: PayBack) => vipUpgradeText(data).replace('，', '\n');
  /**
   * Takes the level from the offer's data, so that the badge fits the upgrade described in the
   * text.
   */
  protected override vipLevel = targetVipLevel;
}
