/*
 * Shows the window in which a player claims relief: regular claims, which an advertisement or
 * sharing may multiply, or extra claims, which require one of the two. `draw` chooses the buttons
 * from the state in the activity's details, and `drawAmount` fills in the texts that also depend
 * on the checkbox and the VIP level. Both kinds of claim end in the inherited `claim`, but with
 * different fields. A successful claim drops the details and leaves the window.
 */
import { SECOND_CURRENCY } from '../../../core/config/currencies.ts';
import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { canShare, type ShareWay, shareFor } from '../../../core/tools/shareFor.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { me } from '../../../services/player/me.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../../ui/kit/elements/buttons.ts';
import { labelledCheck, setCheckLabel } from '../../../ui/kit/elements/labelledCheck.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { type ActivityParms, activityFormOf, type ClaimReply } from '../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../base/activityWindow.ts';
import {
  amountText,
  canClaim,
  countText,
  MultiplyBy,
  nextExtraClaim,
  type ReliefData,
  ReliefState,
  SHARE_SOURCE,
  vipText,
} from './relief.ts';
import { TreasureAnimation, treasureFigure } from './treasure.ts';

/**
 * The regular button never shows together with the other two, so the visible row is at most 240 +
 * 28 + 240 = 508 wide and fits into the page's 640.
 */
const size = [240, 84] as const;

const page = group(
  { size: [640, 400] },
  {
    'spine@Skeleton': treasureFigure({ at: [-170, 40] }),
    'money_num@Label': text('', { at: [130, 104], fontSize: 60, weight: 900, color: INK.warning }),
    'vipTip@RichText': rich('', { at: [130, 40], fontSize: 24 }),
    'toggle_ad@Toggle': labelledCheck('', { at: [10, -24], on: true }),
    buttons: autoLayout(
      { at: [0, -138], layout: { spacingX: 28 } },
      {
        'btn_get@': btn('领取', { size, sub: ' ' }),
        'btn_ad@': btn('看广告领取', { size, sub: ' ', color: 'jade', fontSize: 30 }),
        'btn_share@': btn('分享领取', { size, sub: ' ', color: 'blue', fontSize: 30 }),
      },
    ),
    'btn_rule@': ruleBtn({ at: [290, 172] }),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActSubsidy: UiActSubsidy;
  }
}

/** Gives relief coins or crystals to a player whose balance is low. */
@activityWindow('hall_relief://UiActSubsidy', { title: '救济金' }, page)
export class UiActSubsidy extends activityFormOf(page) {
  declare currDetailData: ReliefData;
  /**
   * `vipText` tests `vip_value <= 0`, which is false for undefined, so a missing value would be
   * multiplied into NaN instead of counting as no bonus.
   */
  protected override readonly defaultDetails: Partial<ReliefData> = { vip_value: 0 };

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_get).Click(() => this.claimRegular());
    UIEventListener.Get(this.btn_ad).Click(() =>
      watchAd(AdSceneType.ad_2, () => this.claimExtra('advert'), { owner: this }),
    );

    // The options are read at each tap, because `act_id` comes from the parms of the current
    // opening.
    UIEventListener.Get(this.btn_share).Click(() => shareFor(this, this.shareOptions, () => this.claimExtra('share')));
    this.toggle_ad.changed.on(() => this.drawAmount());
  }

  /**
   * Reloading ticks the box again, whereas `draw` leaves the tick alone, so a mere redraw keeps
   * the player's choice.
   */
  override reload(parms: ActivityParms): void {
    this.toggle_ad.setSilently(true);
    super.reload(parms);
  }

  protected override draw(data: ReliefData): void {
    // This covers unknown states as well as `EXTRA` without a usable claim. Going on would show a
    // window without any claim button.
    if (!canClaim(data)) {
      this.leave();
      return;
    }

    // The extra claims, for watching advertisements or sharing, follow once the regular ones are used up.
    const isRegular = data.state === ReliefState.CLAIM;
    const canClaimExtraByShare = !isRegular && canShare(this.shareOptions);
    // Example: in state 2 with one advertisement claim and two sharing claims unused, the buttons
    // say 1 and 2 left. Where sharing isn't possible, only the first one appears.
    const advertClaim = isRegular ? null : nextExtraClaim(data, 'advert');
    const shareClaim = canClaimExtraByShare ? nextExtraClaim(data, 'share') : null;
    this.btn_get.active = isRegular;
    this.showExtraButton(this.btn_ad, advertClaim);
    this.showExtraButton(this.btn_share, shareClaim);

    // Must run before `drawAmount`, which reads through `isMultiplied` whether the checkbox is
    // visible.
    this.showMultiplier(data);
    const isInCrystals = data.currency === SECOND_CURRENCY.ruletype;
    this.spine.play(isInCrystals ? TreasureAnimation.CRYSTALS : TreasureAnimation.COINS, true);
    this.drawAmount();
    void this.refreshLevel();
  }

  /** Offers the player a multiple of the relief coins for watching an advertisement or sharing. */
  private showMultiplier({ state, advert: multiplyBy, multiple }: ReliefData): void {
    const requiresAdvert = multiplyBy === MultiplyBy.ADVERT;
    const requiresShare = multiplyBy === MultiplyBy.SHARE;
    const canMultiply = requiresAdvert || (requiresShare && canShare(this.shareOptions));

    // Only the regular claims can be multiplied.
    this.toggle_ad.node.active = state === ReliefState.CLAIM && canMultiply;
    // If no multiple is offered, the label still gets the advertisement wording, but the box is
    // hidden then.
    setCheckLabel(this.toggle_ad, `${requiresShare ? '分享' : '看广告'}领取${multiple}倍奖励`);
  }

  protected override onClaimed(_reply: ClaimReply): void {
    this.parms.detail_data = null;
    this.leave();
  }

  private get shareOptions(): ShareWay {
    const activity = { act_id: this.parms.act_id, act_type: ActiveType.ActTypeSubsidy };
    return { ...SHARE_SOURCE, activity };
  }

  /**
   * The tick alone isn't enough, since `reload` also ticks a hidden box. Without the first test, a
   * relief of 3000 with `multiple` 2 would count as 6000 although no multiple is offered.
   */
  private get isMultiplied(): boolean {
    return this.toggle_ad.node.active && this.toggle_ad.isChecked;
  }

  private showExtraButton(button: Node, grant: { left: number } | null): void {
    button.active = !!grant;
    if (grant) setSubtitle(button, `剩余${grant.left}次`);
  }

  /** Fetches the player's VIP level again, because it may have risen. */
  private async refreshLevel(): Promise<void> {
    await hub.userManager.getMyHallUserInfo(0);
    // The window may have closed during the request. Only the texts are redrawn, because `draw`
    // would call `refreshLevel` again and never stop.
    if (this.isRunning) this.drawAmount();
  }

  /**
   * Example: 3000 coins, a VIP bonus of 500 and a ticked box with `multiple` 2 give 6000 and a
   * bonus of 1000. The number of claims left doesn't depend on the box.
   */
  private drawAmount(): void {
    const data = this.currDetailData;
    const times = this.isMultiplied ? data.multiple : 1;
    const level = vipNumber(me().vip_level);
    this.money_num.text = amountText(data, times);
    this.vipTip.text = vipText(data, level, times);
    setSubtitle(this.btn_get, countText(data, level));
  }

  private claimRegular(): void {
    const { advert: offeredMethod, is_extra } = this.currDetailData;
    const multiplyBy = this.isMultiplied ? offeredMethod : MultiplyBy.NO;
    // The fields are fixed at the tap, so a change of the box or the details during the
    // advertisement doesn't alter the claim.
    const claim = () => void this.claim({ advert: multiplyBy, is_extra, extra_index: 0 });

    if (multiplyBy === MultiplyBy.ADVERT) watchAd(AdSceneType.ad_5, claim, { owner: this });
    else if (multiplyBy === MultiplyBy.SHARE) shareFor(this, this.shareOptions, claim);
    else claim();
  }

  /**
   * Looks the claim up again once the advertisement or sharing is done, and sends nothing if none
   * is left by then. `extra_index` is the position in the whole `extra` list, not among the claims
   * of this kind.
   */
  private claimExtra(kind: 'advert' | 'share'): void {
    const grant = nextExtraClaim(this.currDetailData, kind);
    if (grant) void this.claim({ advert: 0, is_extra: grant.is_extra, extra_index: grant.extra_index });
  }
}
