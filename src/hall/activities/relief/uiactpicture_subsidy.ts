/*
 * Shows the activity center's page about relief: the balance limit, the claims left today and a
 * button that leads to the claim window. `canClaim` decides which button is drawn, whether the red
 * dot stays and whether a tap opens the window. When that window closes, the page fetches its
 * details again.
 */
import { format } from '../../../core/tools/numbers.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { markUnavailable } from '../../../services/activity/freeCoins.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { FormOf } from '../../../ui/forms/Forms.ts';
import { showAndSetUp } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group, heading, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { activityFormOf } from '../base/ActivityForm.ts';
import { ruleBtn } from '../base/activityWindow.ts';
import { canClaim, claimsLeftToday, type ReliefData, ReliefState } from './relief.ts';
import { TreasureAnimation, treasureFigure } from './treasure.ts';

/**
 * Both buttons share one place, since `draw` activates exactly one of them.
 */
const buttonLayout = { at: [170, -96], size: [250, 80] } as const;

const page = group(
  { size: PAGE_SIZE },
  {
    'bg@': card(
      { size: [820, 460] },
      {
        treasure: treasureFigure({ at: [-190, 10], loop: TreasureAnimation.COINS }),
        head: heading('金币救济', { at: [170, 112], align: 'center', fontSize: 52 }),
        'limit_count@Label': text('', { at: [170, 40], size: [380, 34], fit: 'shrink', color: INK.second }),
        'count@Label': text('', { at: [170, -2], weight: 700 }),
        'go@': btn('去领取', buttonLayout),
        'later@': btn('去领取', { ...buttonLayout, color: 'off' }),
      },
    ),
    'btn_rule@': ruleBtn({ at: [372, 190] }),
  },
);

/** The page of the activity center about relief coins. They are claimed in a separate window. */
@window('ui_act://uiactpicture_subsidy', page)
export class uiactpicture_subsidy extends activityFormOf(page) {
  declare currDetailData: ReliefData;
  /**
   * Without this, a missing count would appear in the text as undefined or NaN.
   */
  protected override readonly defaultDetails: Partial<ReliefData> = { residue_degree: 0 };

  override init(node: Node): void {
    super.init(node);
    // The grey button reacts too, so that a tap on it explains that nothing can be claimed now.
    for (const target of [this.bg, this.go, this.later]) UIEventListener.Get(target).Click(() => this.openClaim());
  }

  /**
   * The count includes extra claims: with 5 left, two of them for sharing, it says 5, or 3 where
   * sharing isn't possible.
   */
  protected override draw(data: ReliefData): void {
    this.go.active = canClaim(data);
    this.later.active = !canClaim(data);
    this.limit_count.text = `金币低于${format(data.threshold)}时才可以领取哦`;
    this.count.text = `剩余次数：${claimsLeftToday(data)}`;

    // Only claims that require sharing are left, but sharing isn't possible here.
    if (data.state === ReliefState.EXTRA && !canClaim(data)) markUnavailable(this.parms.act_id);
  }

  protected override keepsRedDot(data: ReliefData): boolean {
    return canClaim(data);
  }

  private openClaim(): void {
    if (!canClaim(this.currDetailData)) {
      hub.UiToast.showToast('暂不可领取');
      return;
    }

    // A claim changes the balance and the claims left, so the page is out of date once the window
    // closes.
    const refreshOnClose = (form: FormOf<'UiActSubsidy'>) => {
      form.onHideCallBack = () => void this.refresh();
    };
    // The window gets a copy of the parms without this page's parent. Being a copy, it also keeps
    // this page's `detail_data` when the window clears its own after a claim.
    showAndSetUp('UiActSubsidy', refreshOnClose, { ...this.parms, parent: undefined });
  }
}
