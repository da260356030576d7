import { D } from '../../../../core/config/D.ts';
import { AdResult } from '../../../../core/constants/AdResult.ts';
import { withWaitingOverlay } from '../../../../core/tools/withWaitingOverlay.ts';
import type { AssistantReport } from '../../../../core/wire/hall/assistants.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { PendingTopUp } from '../../../../services/pay/PendingTopUp.ts';
import { payDiamonds } from '../../../../services/shop/payDiamonds.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { showFittedPicture } from '../../../widgets/showFittedPicture.ts';
import { playAdvert } from '../playAdvert.ts';
import { type BagView, reportView } from '../rules/report.ts';
import { assistantService } from '../service/assistantService.ts';
import { showBubble } from '../showBubble.ts';
import { NO_OFFER, type Offer, OfferType, offerFor } from './offer.ts';
import { bagCell, layout } from './resultLayout.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiAssistantResult: UiAssistantResult;
  }
}

/** Sample report for the tutorial on sending an assistant out. */
const SAMPLE_REPORT: AssistantReport = {
  assistant_id: 1,
  long_time: 0,
  gold_nums: 5000,
  game_nums: 1,
  win_nums: 1,
  consume_hp: 0,
  get_xp1: 0,
  prop_info: [],
  bag_golds: 0,
  gold_num_2: 15_000,
  busness_type: 0,
  busness_times: 1,
  diamond_nums: 0,
  stop_punish_gold_nums: 0,
};

/**
 * Report after an assistant has been sent out to play: the coins that she has won, and her lucky bags with items, which
 * are opened here.
 */
@window('hall_assistant_reports://UiAssistantResult', layout)
export class UiAssistantResult extends formOf(layout) {
  private report: AssistantReport | null = null;
  private readonly topUp = new PendingTopUp('assistant report');
  private isPaying = false;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.toggle_extra.changed.on(() => this.draw());
    UIEventListener.Get(this.btn_open).Click(() => void this.open());
  }

  override reload({ assistant_id, isGuide }: { assistant_id: number; isGuide?: boolean }): void {
    this.isPaying = false;
    this.root.active = false;
    if (isGuide) this.showReport(SAMPLE_REPORT);
    else void this.loadReport(assistant_id);
  }

  override onPlayHideEnd(): void {
    this.report = null;
    this.topUp.forget();
  }

  private async loadReport(assistant_id: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const report = await withWaitingOverlay(assistantService.getBattleReport({ assistant_id }), undefined, isCurrent);
    if (!isCurrent()) return;

    if (!report) {
      hub.UiToast.showToast('获取战报失败');
      this.hide();
      return;
    }

    this.showReport({ ...report, assistant_id });
  }

  private showReport(report: AssistantReport): void {
    this.report = report;
    this.root.active = true;
    this.toggle_extra.setSilently(true);
    this.draw();
  }

  // ---- display

  /** The offer to multiply the winnings if its checkbox is ticked, otherwise `NO_OFFER`. */
  private get acceptedOffer(): Offer {
    return this.report && this.toggle_extra.isChecked ? offerFor(this.report) : NO_OFFER;
  }

  private draw(): void {
    const { report } = this;
    if (!report) return;

    const { texts, sums, bags } = reportView(report, this.acceptedOffer.times);
    this.lb_time.text = texts.lb_time;
    this.lb_duiju.text = texts.lb_duiju;
    this.lb_shenglv.text = texts.lb_shenglv;
    this.lb_tili.text = texts.lb_tili;
    this.lb_jinyan.text = texts.lb_jinyan;

    // Each sum has a text and a color.
    this.lb_zhanji.assign(sums.lb_zhanji);
    this.lb_left.assign(sums.lb_left);
    void showFittedPicture(this.sp_role, D.assistant[report.assistant_id]?.avatar, [340, 360]);

    // The lucky bags that the assistant has won
    this.obj_empty.node.active = !bags.length;
    repeat(this.bcontent, bagCell, bags, showBag);
    this.scrollView.scrollTo({ x: 0, y: 0 });

    this.drawOffer(offerFor(report));
  }

  /** Shows the checkbox for the offer, with the price and what the player gets for it. */
  private drawOffer({ type, times, diamonds }: Offer): void {
    const offerText = `领取${times}倍派遣奖励`;
    this.offer.active = type !== OfferType.NONE;

    if (type === OfferType.DIAMONDS) {
      // The picture of a diamond stands between the two texts.
      this.desc.text = `花费${diamonds}`;
      this.sp_consume.active = true;
      this.lb_toggle.text = offerText;
    } else {
      this.desc.text = `看视频${offerText}`;
      this.sp_consume.active = false;
      this.lb_toggle.text = '';
    }
  }

  // ---- opening the bags

  private async open(): Promise<void> {
    if (!this.report || this.isPaying) return;

    // The choice at the time of the tap counts, even if the checkbox changes before the payment is complete.
    const { acceptedOffer: offer } = this;
    const { assistant_id } = this.report;
    const isCurrent = this.trackOpening();
    this.isPaying = true;

    const isPaid = await this.pay(offer);
    if (!isCurrent()) return;

    this.isPaying = false;
    if (!isPaid) return;

    this.hide();
    await assistantService.openGift({ assistant_id, busness_type: offer.type });
  }

  /** Pays for the offer to multiply the winnings. Returns true if the lucky bags can be opened now. */
  private async pay({ type, times, diamonds: costNum }: Offer): Promise<boolean> {
    if (type === OfferType.ADVERT) return this.watchAdvert();

    const hasPrice = type === OfferType.DIAMONDS;
    if (!hasPrice) return true;

    const desc = `领取${times}倍派遣奖励`;
    const payment = await payDiamonds({ costNum, desc, desc2: `\n充值完成后，将自动帮你${desc}` });
    if (!payment) return false;
    if (payment === 'diamonds') return true;

    // The player has too few diamonds and wants to buy some. They may abandon that, so the button has to work again.
    this.isPaying = false;
    const { shopItem, act_data } = payment;
    return this.topUp.order(shopItem, act_data);
  }

  /** Plays an advertisement. If none is available, the offer is unticked. */
  private async watchAdvert(): Promise<boolean> {
    const result = await playAdvert(AdSceneType.ad_22);
    if (result === AdResult.NONE) this.toggle_extra.isChecked = false;
    return result === AdResult.WATCHED;
  }
}

/** Shows the lucky bags of one kind. A tap shows what is inside. */
function showBag(node: Node, { name, picture, content }: BagView): void {
  const parts = fieldsOf(node, bagCell);
  parts.name.text = name;
  parts.item.picture = picture ? pictureAt(picture) : null;
  UIEventListener.Get(node).Click(() => {
    if (content) showBubble(content, node, 100);
  });
}
