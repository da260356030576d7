import { currencyOfType } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import { isPlainBrowser } from '../../../../engine/env.ts';
import type { Node } from '../../../../engine/Node.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { BuyType } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { offerClock } from '../base/offerClock.ts';
import { showVipLine, vipLine } from '../base/vipLine.ts';
import { tableOfferOf } from './TableOffer.ts';
import {
  amountText,
  type ComeBack,
  comeBackText,
  OfferStatus,
  payoutPercent,
  targetVipLevel,
  vipUpgradeText,
} from './words.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActKingComeBack: uiActKingComeBack;
    uiActKingComeBack_simple: uiActKingComeBack_simple;
    uiActKingComeBack_simpleAB: uiActKingComeBack_simpleAB;
  }
}

/** The parts of an offer's page: the amount and how it is made up, the countdown, and the buttons to get it. */
const createOffer = (x: number) =>
  group(
    { at: [x, 0] },
    {
      clock: offerClock({ at: [0, 130], size: [190, 38] }),
      sum: autoLayout(
        { at: [0, 56], layout: { spacingX: 10 } },
        {
          'icon@Sprite': image('art://item-coin', { size: [80, 80] }),
          'totalGetLabel@Label': text('', {
            fontSize: 72,
            weight: 900,
            color: INK.sum,
            outline: '#5E0B18',
            outlineWidth: 12,
          }),
        },
      ),
      'addDes@RichText': rich('', { at: [0, -16], fontSize: 24, weight: 700, color: INK.cream }),
      'vip_root@': vipLine({ at: [0, -58] }),
      ways: autoLayout(
        { at: [0, -150], layout: { spacingX: 14 } },
        {
          'ad_refresh_btn@': btn('看广告领取', { size: [190, 76], color: 'jade' }),
          'diamond_refresh_btn@BtnBuyComp': buyBtn({ size: [190, 76], fontSize: 28 }),
          'buy_btn@BtnBuyComp': buyBtn({ size: [190, 76], fontSize: 28 }),
        },
      ),
    },
  );
const offerTemplate = createOffer(0);

interface OfferTexts {
  /** The total amount of the offer, and lines that explain how it is made up. */
  sum: string;
  lines: string[];
  /** The VIP level that the player reaches with the purchase, and its bonus. */
  vipText?: string;
}

/** An offer of coins or crystals to a player who has run out of them. */
abstract class ComeBackOffer extends tableOfferOf(offerTemplate) {
  declare currDetailData: ComeBack;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.ad_refresh_btn).Click(() => {
      const fields = { buy_type: BuyType.FREE };
      // Browsers can't show advertisements, so the reward is claimed without one.
      if (isPlainBrowser()) void this.claim(fields);
      else void this.watchAd(AdSceneType.ad_26, fields);
    });
  }

  protected override draw(data: ComeBack): void {
    const { status, currency, adv_times_allow: isAdvertOffered, goods_id = [], goods_time: endTime } = data;
    if (status === OfferStatus.NONE) {
      this.closeWithoutOffer();
      return;
    }

    const { sum, lines, vipText = '' } = this.offerTexts(data);
    this.icon.picture = pictureAt(currencyOfType(currency).icon);
    this.totalGetLabel.text = sum;
    this.addDes.text = lines.join('　');
    showVipLine(this, vipText, targetVipLevel(data));

    // The player can get the same offer in up to three ways.
    const [goodsForDiamonds = 0, goodsForMoney = 0] = goods_id;
    this.ad_refresh_btn.active = !!isAdvertOffered;
    this.bindGoods(this.diamond_refresh_btn, goodsForDiamonds);
    this.bindGoods(this.buy_btn, goodsForMoney);

    this.startCountdown(endTime);
  }

  protected abstract offerTexts(data: ComeBack): OfferTexts;

  /**
   * After a player has received coins for an advertisement, the window stays open with the remaining offers. At a table
   * it closes, because the hand goes on.
   */
  protected override onClaimed(): void {
    this.updateAfterPurchase(this.parms.act_id, !this.isAtTable);
  }
}

const kingPage = giftPage(
  { size: [980, 500], color: 'ruby', motif: 'coins', light: [-320, 20] },
  {
    figure: pulsingPicture('rank-7-king', { at: [-325, 10], size: [330, 297] }),
    title: offerTitle('王者归来', 'ruby', { at: [150, 194] }),
    offer: createOffer(150),
  },
);

/** Offers a player who has run out of coins an amount that is multiplied by a factor. */
@giftWindow('hall_gifts_comeback://uiActKingComeBack', kingPage)
export class uiActKingComeBack extends ComeBackOffer {
  protected override offerTexts(data: ComeBack): OfferTexts {
    return comeBackText(data);
  }
}

const horsePage = giftPage(
  { size: [980, 500], color: 'bamboo', motif: 'bands', light: [-310, 0] },
  {
    figure: pulsingPicture('horse', { at: [-320, -10], size: [330, 330] }),
    title: offerTitle('重整旗鼓', 'bamboo', { at: [150, 194] }),
    offer: createOffer(150),
  },
);

/** Offers new coins to a player who has run out of them, with the bonus of the VIP level. */
@giftWindow('hall_gifts_comeback://uiActKingComeBack_simple', horsePage)
export class uiActKingComeBack_simple extends ComeBackOffer {
  protected override offerTexts(data: ComeBack): OfferTexts {
    // The amount is the same for diamonds, money and an advertisement, so any of the goods contains it. Offers without
    // goods name it in `gold_num`.
    const { goods_id = [], gold_num = 0 } = data;
    const goods = goods_id.map((id) => D.shopGoods[id]).find((row) => row);
    const coins = goods?.goods_nums ?? gold_num;
    const coinsWithBonus = (coins * payoutPercent(data)) / 100;
    return {
      sum: amountText(coinsWithBonus, data.currency),
      lines: [`补足${currencyOfType(data.currency).name}，马上再战`],
      vipText: vipUpgradeText(data),
    };
  }
}

const drumPage = giftPage(
  { size: [980, 500], color: 'copper', motif: 'waves', light: [-310, 0] },
  {
    figure: pulsingPicture('cat-cheering', { at: [-320, -14], size: [380, 402] }),
    title: offerTitle('再战一局', 'copper', { at: [150, 194] }),
    offer: createOffer(150),
  },
);

@giftWindow('hall_gifts_comeback://uiActKingComeBack_simpleAB', drumPage)
export class uiActKingComeBack_simpleAB extends ComeBackOffer {
  protected override offerTexts(data: ComeBack): OfferTexts {
    const { currency, gold_num, vip_add = 0 } = data;
    const vipLines = vip_add > 0 ? [`贵族加送${amountText(gold_num * vip_add, currency)}`] : [];
    return { sum: amountText(gold_num, currency), lines: vipLines, vipText: vipUpgradeText(data) };
  }
}
