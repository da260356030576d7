import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { PendingTopUp } from '../../../../services/pay/PendingTopUp.ts';
import { payDiamonds } from '../../../../services/shop/payDiamonds.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { slider } from '../../../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { rewardStrip, showRewardStrip } from '../offers/strip.ts';
import type { Level } from '../track/levels.ts';

const layout = dialog(
  { size: [900, 500], title: '购买等级' },
  {
    'lb_desc1@RichText': rich('', { at: [0, 140], fontSize: 28, weight: 700 }),
    'scrollView@ScrollView': rewardStrip({ at: [0, 48], size: [820, 128], empty: '这一级没有免费奖励' }),
    'btn_down@': roundBtn('art://glyph-minus', { at: [-350, -56], size: [60, 60] }),
    'Slider@Slider': slider({ at: [0, -56], size: [580, 48] }),
    'btn_up@': roundBtn('art://glyph-plus', { at: [350, -56], size: [60, 60] }),
    'lb_desc2@RichText': rich('', { at: [0, -104], fontSize: 24 }),
    'btn_buy@': btn(
      '',
      { at: [0, -176], size: [280, 76], color: 'blue' },
      {
        price: autoLayout(
          { at: [0, 3], size: [10, 40], layout: { spacingX: 8 } },
          {
            icon: image('art://item-diamond', { size: [40, 40] }),
            'lb_buy@Label': text('', { ...plateTextStyle('blue', 32), font: 'text', weight: 700 }),
          },
        ),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiQslBuyLevel: UiQslBuyLevel;
  }
}

/** How long the buy button is disabled after a purchase, in seconds. */
const BUTTON_PAUSE = 2;

const brownText = (caption: string) => `<color=#aa6038>${caption}</c>`;

/** Sells levels of the season pass for diamonds, up to the one that the player chooses. */
@window('hall_passes://UiQslBuyLevel', layout)
export class UiQslBuyLevel extends formOf(layout) {
  minlevel = 1;
  maxlevel = 1;
  targetlevel = 1;
  targetcost = 0;
  private readonly topUp = new PendingTopUp('levels');
  private isBuying = false;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.Slider.slid.on((progress) => this.setSlider(progress));
    UIEventListener.forQuickTaps(this.btn_up).Click(() => this.onClickChangeSlider(1));
    UIEventListener.forQuickTaps(this.btn_down).Click(() => this.onClickChangeSlider(-1));
    UIEventListener.Get(this.btn_buy).Click(() => void this.DiamondBuy());
  }

  override reload(): void {
    this.isBuying = false;
    if (hub.qslManager.currConfig) this.initUI();
    else this.hide();
  }

  /** Fetches the level again, because levels may have been bought by a request whose response was lost. */
  override renew(): void {
    void this.refreshLevel();
  }

  /** Updates the offer if the player's level has changed. Otherwise the chosen level is kept. */
  private async refreshLevel(): Promise<void> {
    const isCurrent = this.trackOpening();
    const reply = await hub.qslManager.getUserStates();
    const hasLevelChanged = hub.qslManager.user.user_lv + 1 !== this.minlevel;
    if (reply && isCurrent() && hasLevelChanged) this.showNextOffer();
  }

  private showNextOffer(): void {
    if (hub.qslManager.isAtTopLevel) this.hide();
    else this.initUI();
  }

  private initUI(): void {
    const { user, currLevelList } = hub.qslManager;
    this.minlevel = user.user_lv + 1;
    this.maxlevel = currLevelList.length;
    this.setData(this.minlevel);
  }

  /** Shows this level as the target. A level above the last one changes nothing. */
  setData(target: number): void {
    if (target > this.maxlevel) return;

    this.targetlevel = target;

    // The slider reaches from the next level to the last one. If they are the same, its handle is at the end.
    const levelRange = this.maxlevel - this.minlevel;
    this.Slider.progress = levelRange ? (target - this.minlevel) / levelRange : 1;

    const { currLevelList, levels, user } = hub.qslManager;
    const currentLevel = user.user_lv;
    this.lb_desc1.text = brownText(`升至${target}级，可解锁以下奖励`);
    this.lb_desc2.text = brownText(`买${target - currentLevel}级，升至${target}级`);

    // Level 1 is at index 0, so the index of the first level that the player buys is their current level.
    const boughtLevels = currLevelList.slice(currentLevel, target);
    this.targetcost = boughtLevels.reduce((sum, { cost }) => sum + cost, 0);
    this.lb_buy.text = `${this.targetcost}`;
    this.showUnlockedRewards(levels.slice(currentLevel, target));
  }

  private showUnlockedRewards(levels: Level[]): void {
    const { qslManager } = hub;
    const freeRewards = levels.flatMap(({ free }) => free.props);
    const paidRewards = qslManager.isBuy ? levels.flatMap(({ paid }) => paid.props) : [];
    showRewardStrip(this.scrollView, qslManager.packageData_v2([...freeRewards, ...paidRewards]));
  }

  /** Shows the level that the player has chosen with the slider, whose handle only stops at whole levels. */
  private setSlider(progress: number): void {
    this.setData(this.minlevel + Math.round(progress * (this.maxlevel - this.minlevel)));
  }

  private onClickChangeSlider(step: number): void {
    this.setData(Math.max(this.minlevel, this.targetlevel + step));
  }

  /** Buys the levels that the player has confirmed, even if the slider has moved since then. */
  private async DiamondBuy(): Promise<void> {
    if (this.isBuying || hub.qslManager.checkOver(true)) return;

    this.isBuying = true;
    const isCurrent = this.trackOpening();
    const { targetlevel: target, targetcost: costNum } = this;
    const desc2 = '\n充值完成后，将自动帮你购买等级';
    const payment = await payDiamonds({ costNum, desc: `提升等级至${target}级`, desc2 });
    if (!isCurrent()) return;

    if (payment === 'diamonds') {
      await this.buyLevelAndPause(target, isCurrent);
      return;
    }

    this.isBuying = false;
    const hasDeclined = !payment;
    if (hasDeclined) return;

    // The player has too few diamonds and buys some first.
    const { act_id = 0 } = hub.qslManager.currActiveData ?? {};
    const isToppedUp = await this.topUp.order(payment.shopItem, payment.act_data, { act_id });
    if (isToppedUp && isCurrent()) await this.buyLevel(target);
  }

  /**
   * Buys levels, and ignores taps on the buy button until a moment later. The player has just tapped in the same place
   * to confirm, so another tap could follow by accident.
   */
  private async buyLevelAndPause(target: number, isCurrent: () => boolean): Promise<void> {
    await this.buyLevel(target);
    if (isCurrent()) await this.wait(BUTTON_PAUSE);
    if (isCurrent()) this.isBuying = false;
  }

  private async buyLevel(target: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const change = await hub.qslManager.buyLevel(target);
    if (!change || !isCurrent()) return;
    hub.UiToast.showToast('购买成功!');
    this.showNextOffer();
  }

  @listen_method(EventName.on_qsl_buy)
  on_qsl_buy(): void {
    if (this.node.active) this.hide();
  }

  override onPlayHideEnd(): void {
    this.topUp.forget();
  }
}
