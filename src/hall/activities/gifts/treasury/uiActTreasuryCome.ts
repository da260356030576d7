/*
 * Sells coins at a discount that the player can have replaced by a new one. `draw` shows the
 * details; the refresh buttons all end in `refreshOffer`, which requests new details and hands
 * them to `setActUi`. The flag `isRefreshing` connects the parts: while it is set, taps and
 * purchases are blocked, and `showOffer` counts the coins up instead of showing them at once. It
 * is set before the request and cleared after a fixed wait, or when the window has finished
 * hiding.
 */
import { D } from '../../../../core/config/D.ts';
import { format } from '../../../../core/tools/numbers.ts';
import { successOrShowRefusal } from '../../../../core/tools/replies.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { isPlainBrowser } from '../../../../engine/env.ts';
import type { Node } from '../../../../engine/Node.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { request } from '../../../../net/request.ts';
import { PendingTopUp } from '../../../../services/pay/PendingTopUp.ts';
import { showItemIcon } from '../../../../services/player/showItemIcon.ts';
import { payDiamondsOrTopUp } from '../../../../services/shop/payDiamonds.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { showHelp } from '../../../widgets/showHelp.ts';
import { ruleBtn } from '../../base/activityWindow.ts';
import { watchAdUnlessExempt } from '../../signIn/watchAdUnlessExempt.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import {
  availableRefreshes,
  coinsWithDiscount,
  listPrice,
  purchasesLeft,
  Refresh,
  type TreasuryData,
} from './treasury.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActTreasuryCome: uiActTreasuryCome;
  }
}

const RULE_ID = 8007;
/** How long taps are ignored while a new offer appears, in seconds. */
const REFRESH_SECONDS = 2.2;
/**
 * Counting takes 0.8 s of delay and 19 steps of 0.05 s, 1.75 s in all. That must stay below
 * `REFRESH_SECONDS`, or taps would be accepted while the number is still changing.
 */
const COUNT_UP = { delay: 0.8, steps: 20, stepSeconds: 0.05 };

/**
 * `btnNextRefresh` has the same place as the row of refresh buttons, because its text is shown
 * only when none of them is.
 */
const page = giftPage(
  { size: [920, 510], color: 'plum', motif: 'coins', light: [-270, 0] },
  {
    figure: pulsingPicture('fox-greeting', { at: [-275, -18], size: [390, 412] }),
    title: offerTitle('财宝驾到', 'plum', { at: [180, 196] }),
    sum: autoLayout(
      { at: [180, 112], layout: { spacingX: 10 } },
      {
        icon: image('art://item-coin-pile', { size: [86, 86] }),
        'reward@Label': text('', {
          fontSize: 54,
          weight: 900,
          color: INK.sum,
          outline: '#37105F',
          outlineWidth: 10,
        }),
      },
    ),
    facts: darkPanel(
      { at: [180, 38], size: [400, 46] },
      {
        'priceRate@Label': text('', { at: [-100, 0], fontSize: 24, weight: 700, color: INK.sum }),
        'leftBuytimes@Label': text('', { at: [90, 0], fontSize: 22, color: INK.cream }),
      },
    ),
    'btnBuyRefresh@BtnBuyComp': buyBtn({ at: [180, -48], size: [320, 92], fontSize: 34 }),
    buttons: autoLayout(
      { at: [180, -164], layout: { spacingX: 16 } },
      {
        'btnFreeRefresh@': btn('立即刷新', { size: [210, 70], color: 'jade', icon: 'art://glyph-refresh' }),
        'btnADRefresh@': btn('看广告刷新', { size: [210, 70], color: 'jade', fontSize: 26 }),
        'btnItemRefresh@': btn(
          '',
          { size: [210, 70], color: 'blue' },
          {
            cost: autoLayout(
              { at: [0, 3], layout: { spacingX: 6 } },
              {
                'costIcon@Sprite': image(null, { size: [36, 36] }),
                'costLabel@Label': text('', {
                  fontSize: 26,
                  weight: 700,
                  color: '#ffffff',
                  outline: '#134886',
                  outlineWidth: 5,
                }),
              },
            ),
          },
        ),
      },
    ),
    'btnNextRefresh@Label': text('', { at: [180, -164], fontSize: 24, weight: 700, color: INK.cream }),
    'btnHelpNode@': ruleBtn({ at: [-414, -210] }),
  },
);

/** Sells coins at a discount. The player can refresh the offer. */
@giftWindow('hall_gifts_treasury://uiActTreasuryCome', page)
export class uiActTreasuryCome extends giftFormOf(page) {
  declare currDetailData: TreasuryData;
  /**
   * With 0 of 0 purchases made, `purchasesLeft` gives 0, so these defaults describe an offer that
   * is sold out.
   */
  protected override readonly defaultDetails: Partial<TreasuryData> = { buy_times: 0, limit_buy_times: 0 };
  private readonly topUp = new PendingTopUp('treasury');
  /** Whether a new offer of coins is being fetched or is still appearing. */
  private isRefreshing = false;

  override init(node: Node): void {
    super.init(node);

    // The flag is read at the moment of the tap, not when the handler is attached. The buy button
    // isn't wrapped here; `showPrice` gives it the same condition as `checkFunc`.
    const onClickUnlessRefreshing = (button: Node, onClick: () => void) =>
      UIEventListener.Get(button).Click(() => {
        if (!this.isRefreshing) onClick();
      });

    onClickUnlessRefreshing(this.btnHelpNode, () => showHelp(RULE_ID));
    onClickUnlessRefreshing(this.btnFreeRefresh, () => void this.refreshOffer(Refresh.FREE));
    onClickUnlessRefreshing(this.btnADRefresh, () => this.refreshForAdvert());
    onClickUnlessRefreshing(this.btnItemRefresh, () => void this.refreshForItem());
  }

  /**
   * Ends what belongs to this opening. A flag left set would make the buttons ignore taps when the
   * window is opened again, and `refreshOffer` relies on the reset to recognize that its reply
   * comes too late.
   */
  override onPlayHideEnd(): void {
    this.topUp.forget();
    this.isRefreshing = false;
    super.onPlayHideEnd();
  }

  protected override draw(data: TreasuryData): void {
    this.leftBuytimes.text = `还可购买${purchasesLeft(data)}次`;
    this.showRefreshButtons(data);

    // Not awaited: after a refresh the coins count up for over a second, while the buttons and the
    // purchases left are already up to date.
    void this.showOffer(data);
  }

  protected override onBought(): void {
    this.clearRedDot();
    super.onBought();
  }

  /**
   * Depends on purchases alone: with one of two made the result is true, with both made it is
   * false, however many refreshes are left.
   */
  protected override keepsRedDot(data: TreasuryData): boolean {
    return purchasesLeft(data) > 0;
  }

  /** Shows the ways to refresh the offer, or why there are none. */
  private showRefreshButtons(data: TreasuryData): void {
    const refreshes = availableRefreshes(data);
    // Each button is set either way, so one that an earlier offer showed is hidden again when its
    // refreshes are used up.
    this.btnFreeRefresh.active = refreshes.includes(Refresh.FREE);
    this.btnADRefresh.active = refreshes.includes(Refresh.ADVERT);
    this.btnItemRefresh.active = refreshes.includes(Refresh.ITEM);

    const [item, cost] = data.cost_item;
    this.costLabel.text = `${cost}刷新`;
    void showItemIcon(this.costIcon, item);

    // There can be no refreshes for two reasons, and the text tells them apart: the purchases are
    // used up, or only the refreshes are.
    const isSoldOut = purchasesLeft(data) === 0;
    this.btnNextRefresh.node.active = !refreshes.length;
    this.btnNextRefresh.text = isSoldOut ? '今日已售罄，明日再来' : '今日已无刷新次数，明日再来';
    // If there is no buy button above the text, the text moves up into the free space.
    this.btnNextRefresh.node.y = isSoldOut ? -90 : -164;
  }

  /** Shows how many coins are sold, and their price. The coins of a new offer count up before the price appears. */
  private async showOffer(data: TreasuryData): Promise<void> {
    // Goods of 60,000 coins at 600 thousandths give 100,000. Goods without a row count as 0 coins.
    const coins = coinsWithDiscount(D.shopGoods[data.cur_shop]?.goods_nums ?? 0, data);
    // An earlier offer may still be counting up.
    stopTweens(this.reward);
    // The flag is set only while a refresh is under way, so an ordinary opening shows the coins
    // without counting.
    if (this.isRefreshing) await this.countUp(coins);

    this.showCoins(coins);
    this.showPrice(data);
  }

  /**
   * Puts all steps into one tween and resolves when it ends. For 100,000 coins, `coinsPerStep` is
   * 5,000 and the 19 steps show 0 to 90,000. The exact total is never reached here, so `showOffer`
   * has to write it afterwards.
   */
  private countUp(coins: number): Promise<void> {
    const { delay, steps, stepSeconds } = COUNT_UP;
    const coinsPerStep = Math.floor(coins / steps);
    const counting = tween(this.reward).delay(delay);
    for (let step = 0; step < steps - 1; step++) {
      counting.call(() => this.showCoins(coinsPerStep * step)).delay(stepSeconds);
    }
    return counting.ended();
  }

  private showCoins(count: number): void {
    this.reward.text = `${format(count)}金币`;
  }

  private showPrice(data: TreasuryData): void {
    const { cur_shop: goodsId, cur_discount: thousandths } = data;
    const goods = D.shopGoods[goodsId];

    // Discounts are given in tenths of the usual price: 8折 means 20 % off.
    const tenths = thousandths / 100;
    // 500 thousandths are 5 tenths and give `5.00折`.
    this.priceRate.text = `${tenths.toFixed(2)}折`;

    // The usual price, to be shown beside the current one: 600 in money at 500 thousandths gives
    // 1200. It stays undefined if the goods have no row.
    const dash_price = goods && listPrice(goods.goods_price, goods.currency, data);
    const isSoldOut = purchasesLeft(data) === 0;
    // Has to be a function. After a count the button is bound while the flag is still set, so a
    // plain value would go on blocking purchases once the refresh is over.
    const checkFunc = () => !this.isRefreshing;
    this.bindGoods(this.btnBuyRefresh, goodsId, { dash_price, checkFunc, isHidden: isSoldOut });
  }

  private refreshForAdvert(): void {
    const refreshOffer = () => void this.refreshOffer(Refresh.ADVERT);
    // Browsers can't show advertisements, so the offer is refreshed without one.
    if (isPlainBrowser()) refreshOffer();
    else void watchAdUnlessExempt(this, AdSceneType.ad_20, refreshOffer);
  }

  private async refreshForItem(): Promise<void> {
    // Only the amount matters for paying; the item is used for the icon on the button.
    const [, costNum] = this.currDetailData.cost_item;
    const words = { desc: '刷新', desc2: '\n充值完成后，将自动帮你刷新' };
    const hasDiamonds = await payDiamondsOrTopUp(this.topUp, { costNum, ...words });
    if (hasDiamonds) void this.refreshOffer(Refresh.ITEM);
  }

  private async refreshOffer(kind: Refresh): Promise<void> {
    // The buttons check the flag too, but an advertisement or a payment takes time. By then
    // another refresh may have begun or the window may have closed.
    if (this.isRefreshing || !this.isRunning) return;

    // Set before the request, so that a second tap can't send another one while the first is on
    // its way.
    this.isRefreshing = true;
    const { act_id } = this.parms;
    const fields = { act_id, refresh: 1, wealth_god_type: kind };
    const response = await request(Hall.getActivityDetail, fields, { spends: true });
    // Done before the checks below, so that the stored details are dropped even if the window has
    // closed in the meantime. Otherwise the next opening could show the old offer.
    hub.activityManager.clearDetailCache(act_id);

    // Closing the window ends the refresh, even if the window has been opened again in the meantime.
    const isStillExpected = this.isRefreshing && act_id === this.parms.act_id;
    if (!this.isRunning || !isStillExpected) return;

    const detail = successOrShowRefusal(response);
    // After a refusal there is no new offer to show. The flag is still set at this point, so taps
    // stay ignored while the window is being left.
    if (!detail) {
      this.leave();
      return;
    }

    // Free refreshes and those for an advertisement lower the count on the red dot; a refresh paid
    // for with an item doesn't.
    if (kind !== Refresh.ITEM) this.lowerRedDotCount();
    // Has to happen while the flag is set, because `showOffer` reads it to decide whether the
    // coins count up.
    this.setActUi(detail);
    await this.wait(REFRESH_SECONDS);
    this.isRefreshing = false;
  }
}
