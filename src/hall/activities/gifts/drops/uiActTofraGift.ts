/*
 * Shows a gift with its price and, until the player has entered a code, a button that opens the
 * code dialog. `draw` takes the goods from the details and stores their id in `goodsId`, which
 * `buy` reads on a click. The dialog reports an accepted code with the event
 * `on_tofra_gift_code_success`. This window then hides the dialog, discards the cached details and
 * refreshes itself, which is how the goods for players with a code get onto the page.
 */
import { D } from '../../../../core/config/D.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { packContents, showContent } from '../base/content.ts';
import { fadeInOneByOne } from '../base/fadeInOneByOne.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActTofraGift: uiActTofraGift;
  }
}

const page = giftPage(
  { size: PAGE_SIZE, color: 'dusk', motif: 'bands', light: [-240, 0] },
  {
    figure: pulsingPicture('cat-pointing', { at: [-245, -20], size: [350, 370] }),
    title: offerTitle('主播专属礼', 'dusk', { at: [165, 190], fontSize: 52 }),
    'actTime@Label': text('', { at: [165, 134], size: [440, 30], fit: 'shrink', fontSize: 20, color: INK.cream }),
    box: card(
      { at: [165, 10], size: [420, 190] },
      {
        'giftName@Label': text('', { at: [0, 66], size: [390, 36], fit: 'shrink', fontSize: 26, weight: 700 }),
        'rewards@': packContents({ at: [0, -20], size: [380, 112] }),
        'discountnew@DiscountComp': discountFlag({ at: [-218, 70] }),
      },
    ),
    ways: autoLayout(
      { at: [165, -156], layout: { spacingX: 16 } },
      {
        'btnCode@': btn('主播口令', { size: [190, 76], color: 'jade', fontSize: 28 }),
        'btnBuy@': priceBtn({ size: [210, 76] }),
      },
    ),
  },
);

export interface AnchorGift {
  /** The goods that are sold: the cheaper ones once the player has entered the streamer's code. */
  goods_back?: number;
  /** 1 if the player has entered the streamer's code. */
  is_code?: number;
}

/**
 * Takes seconds and passes milliseconds on, so 86400 becomes 86400000.
 */
const formatDay = (seconds: number) => formatDate('yyyy年MM月dd日', 1000 * seconds);

/** Sells a gift that gets cheaper with a streamer's code. */
@giftWindow('hall_gifts_drops://uiActTofraGift', page, 'ui_act://uiActTofraGift')
export class uiActTofraGift extends giftFormOf(page) {
  declare currDetailData: AnchorGift;
  /**
   * The id of the goods drawn last, or 0 before the first drawing. It lets the click handler buy
   * what is on display.
   */
  private goodsId = 0;

  /**
   * The handlers read `goodsId` and `parms` when they are clicked, not when they are bound, so a
   * refresh doesn't have to bind them again.
   */
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnBuy).Click(() => this.buy(), AudioName.btnclose);
    UIEventListener.Get(this.btnCode).Click(() => showForm('uiActTofraGiftCode', this.parms), AudioName.btnclose);
  }

  protected override draw({ goods_back: goodsId = 0, is_code }: AnchorGift): void {
    const { act_time1 = 0, act_time2 = 0 } = this.currActiveData!;
    // The start time alone decides whether the line appears; if it is missing or 0, the text is
    // empty.
    this.actTime.text = act_time1 ? `活动时间: ${formatDay(act_time1)}-${formatDay(act_time2)}` : '';

    const hasEnteredCode = is_code === 1;
    // Only the value 1 counts as entered, so a missing `is_code` leaves the code button visible.
    this.btnCode.active = !hasEnteredCode;

    // Without a row in the shop table the name and the discount are empty and the buy button is
    // hidden, so there is no click that could buy an unknown id.
    const goods = D.shopGoods[goodsId];
    this.goodsId = goodsId;
    this.giftName.text = goods?.goods_name ?? '';
    this.discountnew.setData(goods ?? { discount: '' });
    this.btnBuy.active = !!goods;
    if (goods) showPrice(this.btnBuy, goods);
    void showContent(this.rewards, goodsId);
  }

  private buy(): void {
    void hub.shopManager.buy(this.goodsId, { activity: this.activity });
  }

  /**
   * The dialog is hidden even if this window is no longer running; the remaining steps need the
   * window and are skipped then.
   */
  @listen_method(EventName.on_tofra_gift_code_success)
  async on_tofra_gift_code_success(): Promise<void> {
    hub.uiManager.HideFrm('uiActTofraGiftCode');
    if (!this.isRunning) return;
    // The cached details date from before the code was accepted. They have to go before the
    // refresh, which could otherwise draw the old goods again.
    hub.activityManager.clearDetailCache(this.parms.act_id);
    await this.refresh();
    // The sound and the fade wait for the refresh, so they accompany the updated buy button.
    hub.AudioHelper.Self?.playClip(AudioName.reward);
    fadeInOneByOne([this.btnBuy]);
  }
}
