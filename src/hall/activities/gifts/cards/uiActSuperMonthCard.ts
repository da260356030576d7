/*
 * Builds the window for a monthly card with a daily reward. `draw` fills the texts from the goods
 * and the reward, then picks the button that matches the state of the card, and finally lets
 * `startCountdown` show how long a valid card still lasts. When the countdown ends, the details
 * are refreshed. A tap on the claim button goes through `claim`, and the same `buy` and `receive`
 * values decide about the red dot.
 */
import { currencyOfItem } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { formatItemNum, LARGEST_UNIT_STYLE } from '../../../../core/tools/numbers.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { remainingTimeText } from '../base/leftText.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSuperMonthCard: uiActSuperMonthCard;
  }
}

/**
 * The three buttons at the bottom share one position, so no more than one of them may be visible
 * at a time. `draw` takes care of that.
 */
const page = giftPage(
  { size: [860, 490], color: 'indigo', motif: 'rays', light: [-230, 10] },
  {
    figure: pulsingPicture('item-super-card', { at: [-230, 6], size: [330, 330] }),
    title: offerTitle('超级月卡', 'indigo', { at: [180, 180] }),
    'giftNum@Label': text('', { at: [180, 116], fontSize: 28, weight: 700, color: INK.cream }),
    daily: darkPanel(
      { at: [180, 20], size: [400, 140], radius: 20 },
      {
        head: text('每日可领', { at: [0, 42], fontSize: 22, color: INK.cream }),
        'daygiftNum@Label': text('', { at: [0, -12], fontSize: 44, weight: 900, color: INK.sum }),
      },
    ),
    'lb_tips@Label': text('', { at: [180, -78], size: [420, 60], fit: 'shrink', fontSize: 22, color: INK.cream }),
    'lb_limit@Label': text('', { at: [-230, -190], fontSize: 22, weight: 700, color: INK.cream }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [180, -166], size: [290, 84], fontSize: 32 }),
    'btn_getaward@': btn('领取今日奖励', { at: [180, -166], size: [290, 84] }),
    'btn_n_getaward@': btn('今日已领取', { at: [180, -166], size: [290, 84], color: 'off' }),
  },
);

export interface SuperCard {
  /**
   * The goods that contain the card, and the reward for each day. Only the first item of `prop` is
   * shown.
   */
  reward_conf: { shop_id: number; prop: Prop[] };
  /** Not 0 once the player has bought the monthly card. */
  buy: number;
  /** Not 0 if the player has claimed today's reward of the monthly card. */
  receive: number;
  /**
   * The end of the card's validity in seconds, like the server time after its division by 1000.
   */
  expire_time: number;
}

/** Sells a monthly card that gives a reward every day. */
@giftWindow('hall_gifts_cards://uiActSuperMonthCard', page)
export class uiActSuperMonthCard extends giftFormOf(page) {
  declare currDetailData: SuperCard;
  protected override readonly staysOpen = true;

  override init(node: Node): void {
    super.init(node);
    // The window closes only if `claim` reports success. Otherwise it stays open, so the player
    // can tap again.
    UIEventListener.Get(this.btn_getaward).Click(async () => {
      if (await this.claim({ clearing_pay_type: 0 })) this.leave();
    });
  }

  protected override draw({ reward_conf, buy, receive, expire_time }: SuperCard): void {
    const { shop_id: goodsId, prop: dailyReward } = reward_conf;
    const goods = D.shopGoods[goodsId];
    this.giftNum.text = goods?.goods_name ?? '';
    // Only the first `|` becomes a line break, because `replace` with a string changes a single
    // match.
    this.lb_tips.text = goods?.goods_info?.replace('|', '\n') ?? '';
    this.daygiftNum.text = dailyReward[0] ? dailyText(dailyReward[0]) : '';

    // One of three buttons: buy the card, claim today's reward, or a greyed-out one if it has been claimed.
    const isBought = !!buy;
    const isClaimedToday = !!receive;
    // With `buy` 1 and `receive` 0, for example, the buy button is hidden and the claim button
    // shows. With `buy` 0, both claim buttons are off, whatever `receive` says.
    this.bindGoods(this.btn_buy, goodsId, { btnStr: '开通', isHidden: isBought });
    this.btn_getaward.active = isBought && !isClaimedToday;
    this.btn_n_getaward.active = isBought && isClaimedToday;

    this.startCountdown(isBought, expire_time);
  }

  private startCountdown(isBought: boolean, expireTime: number): void {
    // A card that has expired may still count as bought. It gets no countdown, otherwise the details would be fetched
    // endlessly.
    const isValid = isBought && expireTime > serverTime.now() / 1000;
    // Set on every draw, so the label also disappears when a refresh finds that the card has
    // expired.
    this.lb_limit.node.active = isValid;
    const write = (left: number) => `月卡有效期:${remainingTimeText(left, 'd|hm|ms')}`;
    if (isValid) countDownTo(this, this.lb_limit, expireTime, { write, done: () => void this.refresh() });
  }

  /**
   * The condition is the same as for the claim button: the dot stays while a bought card has a
   * reward waiting.
   */
  protected override keepsRedDot({ buy, receive }: SuperCard): boolean {
    return !!buy && !receive;
  }
}

/**
 * The amount is followed directly by the name of the currency that belongs to the item.
 */
const dailyText = ({ prop_id, prop_num }: Prop): string =>
  formatItemNum(prop_id, prop_num, 0, LARGEST_UNIT_STYLE) + currencyOfItem(prop_id).name;
