/*
 * Shows one activity as a full picture whose tap, like that of its button, follows the `jump`
 * value in the activity's data: open a link, share, or claim a reward. Reloading first empties the
 * window, then the base class supplies the details and `draw` loads the picture.
 * `receive_reward_id` records that the reward was received and keeps the close button and sharing
 * from claiming it again.
 */
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { report } from '../../../core/events/report.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { shareFor } from '../../../core/tools/shareFor.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { dim, group, image, screen } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { Jump, jumpBtn, showJumpBtn } from '../../../ui/rules/jumpBtn.ts';
import type { PictureData } from '../../../ui/rules/UiActPicture.ts';
import { fitPicture } from '../../../ui/util/fitPicture.ts';
import { type ActivityParms, activityFormOf, type ClaimReply } from '../base/ActivityForm.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSinglePicture: uiActSinglePicture;
  }
}

const layout = screen({
  'background@': dim(),
  'root@': group(
    { size: PAGE_SIZE },
    {
      'sp_img@Sprite': image(null, { size: PAGE_SIZE }),
      'btn_act@': jumpBtn,
      'btnclose@': closeBtn({ hidden: true }),
    },
  ),
});

/**
 * Only activities with this `act_type` react to taps and show the button.
 */
const PICTURE_ACTIVITY = 1;

/** Shows the picture of an activity as a popup. */
@window('hall_actothers://uiActSinglePicture', layout)
export class uiActSinglePicture extends activityFormOf(layout) {
  declare currDetailData: PictureData;

  /**
   * The actions read `currDetailData` when they run, so they use the details of the activity shown
   * at that time.
   */
  private readonly jumpActions: Record<number, () => void> = {
    [Jump.GO]: () => this.goTo(this.currDetailData.link),
    [Jump.SHARE]: () => this.share(),
    [Jump.CLAIM]: () => void this.claim({}, { spends: true }),
  };

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.sp_img.node).Click(() => this.followJump());
    UIEventListener.Get(this.btn_act).Click(() => this.followJump());
    // Unlike the close button, a tap beside the picture closes the window without claiming
    // anything.
    UIEventListener.Get(this.background).Click(() => this.leave(), AudioName.btnclose);
    UIEventListener.Get(this.btnclose).Click(() => {
      // Claims the reward in the background; the window doesn't wait for it.
      const { jump, receive_reward_id } = this.currDetailData;
      if (jump === Jump.CLAIM && !receive_reward_id) this.followJump();
      this.leave();
    }, AudioName.btnclose);
  }

  override reload(parms: ActivityParms): void {
    // All this is reset before the base class reloads, so that the picture, button and details of
    // a previous activity neither show nor react in the meantime.
    this.btnclose.active = this.btn_act.active = false;
    this.sp_img.picture = null;
    this.currDetailData = {};
    eventMananger.sendEvent(EventName.on_act_show, parms.act_id);
    super.reload(parms);
  }

  override onPlayShowEnd(): void {
    // The close button stays hidden from `reload` until this call.
    this.btnclose.active = true;
  }

  protected override draw(data: PictureData): void {
    if (data.url) void this.showPicture(data.url);
    // For other types of activities, empty data is passed, so the button gets no `jump` to show.
    showJumpBtn(this.btn_act, this.canJump ? data : {});
    report('c_img_show', { act_id: this.parms.act_id });
  }

  protected override onClaimed(_reply: ClaimReply): void {
    // Recorded locally because the details aren't fetched again after a claim.
    this.currDetailData.receive_reward_id = 1;
    this.leave();
  }

  private async showPicture(url: string): Promise<void> {
    // Taken before the wait. If the window has been opened for something else by the time the
    // picture is there, the result is no longer current and the fitting is skipped.
    const isCurrent = this.trackOpening();
    await hub.util_ui.setStatic(this.sp_img, { url });
    if (isCurrent()) fitPicture(this.sp_img, PAGE_SIZE);
  }

  private get canJump(): boolean {
    return this.currActiveData?.act_type === PICTURE_ACTIVITY;
  }

  /** Does what a tap on the picture is meant to do: opens another window, shares, or claims the reward. */
  private followJump(): void {
    // A `jump` value without an entry in the table does nothing.
    if (this.canJump) this.jumpActions[this.currDetailData.jump ?? 0]?.();
  }

  private goTo(link: number | undefined): void {
    // Without a link (missing or 0), the window stays open.
    if (!link) return;
    hub.activityManager.clearTaskShowList();
    navTo(link);
    this.leave();
  }

  private share(): void {
    const { share_id = 0 } = this.currDetailData;
    // The claim waits for the callback of the sharing, and the reward is checked only then, since
    // it may have been received in the meantime.
    shareFor(this, { type: share_id }, () => {
      if (!this.currDetailData.receive_reward_id) void this.claim({}, { spends: true });
    });
  }
}
