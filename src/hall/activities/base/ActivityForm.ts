import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { showNoReply } from '../../../core/tools/errorMessages.ts';
import { successOrNull, successOrShowRefusal } from '../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { ActivityDetail } from '../../../core/wire/hall/activities.ts';
import { Hall, type HallReply, type RequestFields } from '../../../core/wire/hallMessages.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';
import { SPENDING_TIMEOUT } from '../../../net/spending.ts';
import type { ActBtnData, ActivityWindow } from '../../../services/activity/activityTypes.ts';
import { ACTIVITY_KINDS } from '../../../services/activity/kinds.ts';
import type { Sale } from '../../../services/shop/shopTypes.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { formAround, UI_ANI_TYPE, UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { AnswerNote, answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { baseWithFields, buildNode } from '../../../ui/kit/layout.ts';
import { parseActivityData } from '../../../ui/rules/activityPage.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    refresh_freeact_btnstate: [activities: [act_id: number]];
  }
}

/**
 * The parameters with which an activity's window is shown. A page embedded in another window also gets its parent node.
 */
export type ActivityParms = Partial<ActBtnData> & { act_id: number; parent?: Node };

export type Claim = Omit<RequestFields<'claimActivityReward'>, 'act_id'>;
export type ClaimReply = HallReply<'claimActivityReward'>;

/**
 * The base of an activity's window: fetches the activity's details, lets `draw` show them, and claims rewards. The same
 * class works as a separate window and as a page embedded in another window.
 */
export class ActivityForm extends UiFrmBase implements ActivityWindow {
  parms: ActivityParms = { act_id: 0 };
  currActiveData: ActivityDetail | null = null;
  /**
   * The fields that only this kind of activity has, taken from the details that the server has sent. Each window
   * declares their type.
   */
  currDetailData: any = {};
  isGotReward = false;
  onHideCallBack: (() => void) | null = null;
  declare btn_close?: Node;
  declare btn_rule?: Node;

  /** Values for fields of the activity's details that the server leaves out, such as empty lists and counts of 0. */
  protected readonly defaultDetails: object = {};
  /** Whether the hall may have to show or hide activity buttons after a reward was claimed. */
  protected readonly changesButtons: boolean = false;
  /** Whether the activity is also listed among the free coins. */
  protected readonly givesFreeCoins: boolean = false;
  /** The window that shows the activity's rules. */
  protected readonly ruleForm: 'UiActRule' | 'UiActRule_CJ' = 'UiActRule';

  private claimingActId: number | null = null;
  /**
   * Shown instead of the page when a request has failed. It is a `#` field because windows may use the name `note`
   * themselves.
   */
  #note: AnswerNote | null = null;

  override init(node: Node): void {
    super.init(node);
    // Doesn't use the listener decorator, because a subclass with listeners of its own would lose these.
    this.stopOnDestroy(
      eventMananger.AddListener(EventName.on_bought, this.handleSale, this),
      eventMananger.AddListener(EventName.on_account_change, this.forgetDetails, this),
    );
    // An activity in a window of its own opens with an animation; a page inside another window appears together with
    // it.
    if (this.root) this.aniType = UI_ANI_TYPE.ani_from_mini;
    if (this.btn_close) UIEventListener.Get(this.btn_close).Click(() => this.leave(), AudioName.btnclose);
    if (this.btn_rule) UIEventListener.Get(this.btn_rule).Click(() => this.showRule());
  }

  override reload(parms: ActivityParms): void {
    // Several activities of the same type share a window, which must not show the details of another one.
    if (parms.act_id !== this.parms.act_id) this.currActiveData = null;
    this.parms = parms;
    this.isGotReward = false;
    // The layout contains the parts of all states, so it stays hidden until the details are known.
    if (!this.currActiveData) this.setPageVisible(false);
    void this.loadAndShowDetails();
  }

  override renew(): void {
    void this.refresh();
  }

  override onPlayHideEnd(): void {
    const { act_id } = this.parms;
    this.hideRetryNote();
    // What the player does in the window changes the details, so the next opening fetches them again.
    this.parms.detail_data = null;
    if (this.givesFreeCoins) eventMananger.sendEvent(EventName.refresh_freeact_btnstate, [act_id]);

    const callback = this.onHideCallBack;
    this.onHideCallBack = null;
    callback?.();
  }

  /** Fetches the details from the server again and shows them. */
  refresh(): Promise<void> {
    this.parms.detail_data = null;
    return this.loadAndShowDetails();
  }

  setActUi(detail: ActivityDetail): void {
    this.currActiveData = detail;
    this.currDetailData = { ...this.defaultDetails, ...parseActivityData(detail) };

    // The window may have closed before the details arrived. They aren't stored in `parms` then, because the next
    // opening would show them instead of fetching new ones.
    if (!this.isRunning) return;

    this.parms.detail_data = detail;
    if (this.btn_rule) this.btn_rule.active = !!detail.act_rule;
    this.draw(this.currDetailData);
    this.hideRetryNote();
    this.setPageVisible(true);
    if (!this.keepsRedDot(this.currDetailData)) this.clearRedDot();
  }

  /** Closes the activity's window. If the activity is a page inside another window, that window closes. */
  leave(): void {
    if (this.isRunning) (this.host ?? this).hide(true);
  }

  /** The activity's id and type, as purchases and invitations expect them. */
  protected get activity(): { act_id: number; act_type: number } {
    return { act_id: this.parms.act_id, act_type: this.currActiveData?.act_type ?? 0 };
  }

  protected get isHosted(): boolean {
    return !!this.parms.parent;
  }

  /** Shows the activity's own fields (`currDetailData`) in the window. */
  protected draw(_data: this['currDetailData']): void {}

  /** Set by the layouts of `activityWindow` and `giftWindow`. */
  declare protected readonly framedPage?: Node;

  /** The content inside the window's frame. Windows that fill the screen have no frame and no such page. */
  private get page(): Node | null | undefined {
    return this.isHosted ? this.node : this.framedPage;
  }

  /** Shows or hides the activity's page. The frame with its close button is visible from the start. */
  private setPageVisible(isVisible: boolean): void {
    const { page } = this;
    if (page) page.opacity = isVisible ? 255 : 0;
  }

  /**
   * Whether the activity's red dot stays after the window has shown these details, usually because the player can still
   * claim something for free.
   */
  protected keepsRedDot(_data: this['currDetailData']): boolean {
    return true;
  }

  protected clearRedDot(): void {
    hub.redPointHelper.setActValChange(this.parms.act_id, 0);
  }

  /** Subtracts one from the count of the activity's red dot, because the player has claimed a reward. */
  protected lowerRedDotCount(): void {
    hub.redPointHelper.setActValChange(this.parms.act_id, -1);
  }

  /** Sets the count of the activity's red dot, whatever it was before. The dot is hidden at 0. */
  protected setRedDotCount(count: number): void {
    hub.redPointHelper.setActCount(this.parms.act_id, count);
  }

  /** Called when another player has signed in, who must not see the progress of the previous one. */
  private forgetDetails(): void {
    this.currActiveData = null;
  }

  /** Called after the player has bought something that belongs to this activity, in any window. */
  protected onBought(_sale: Sale): void {}

  private handleSale(sale: Sale): void {
    if (sale.act_id && sale.act_id === this.parms.act_id) this.onBought(sale);
  }

  /** Called after a reward was granted. Shows the new details from the response, or fetches them if it has none. */
  protected onClaimed({ act_data }: ClaimReply): void {
    if (act_data === undefined) void this.refresh();
    else this.setActUi({ ...this.currActiveData!, act_data });
  }

  /**
   * Claims a reward, one at a time. Returns the response if it was granted and the window is still open, otherwise
   * null. After a refusal the window shows the current state.
   */
  protected async claim(fields: Claim = {}, options: ClaimOptions = {}): Promise<ClaimReply | null> {
    const { act_id } = this.parms;
    const isAlreadyClaiming = this.claimingActId === act_id;
    if (isAlreadyClaiming) return null;

    this.claimingActId = act_id;
    const { connections: connectionsBefore } = hub.msgHelper;
    const response = await sendClaim({ act_id, ...fields }, options);
    this.claimingActId = null;
    hub.activityManager.clearDetailCache(act_id);

    // In the meantime, the window may have been destroyed, or opened for another activity.
    const belongsToClaim = this.isValid && act_id === this.parms.act_id;
    if (!belongsToClaim) return null;

    // A claim that was sent again after a reconnect is refused if the first one was granted. A push message announces
    // that reward, so no error is shown.
    const hasReconnected = hub.msgHelper.connections !== connectionsBefore;
    const reply = hasReconnected ? successOrNull(response) : successOrShowRefusal(response);

    if (!reply) {
      this.parms.detail_data = null;
      if (this.isRunning) void this.loadAndShowDetails();
      return null;
    }

    this.handleGrantedClaim(reply);
    return this.isRunning ? reply : null;
  }

  private handleGrantedClaim(reply: ClaimReply): void {
    this.isGotReward = true;
    this.lowerRedDotCount();
    if (this.changesButtons) void hub.activityManager.checkStaticActive();
    this.onClaimed(reply);
  }

  private async loadAndShowDetails(): Promise<void> {
    const isCurrent = this.trackOpening('details');
    const detail = this.parms.detail_data ?? (await this.loadWithOverlay());
    if (!isCurrent() || !this.isRunning) return;

    // Details without the activity's own data count as a failed request.
    if (detail?.act_data) {
      this.setActUi(detail);
      return;
    }

    // The details are null if the activity has ended, and undefined if the request failed.
    const hasEnded = detail === null;
    if (hasEnded) {
      this.closeEndedActivity();
      return;
    }

    // After a failed request, the window keeps showing the details that it already has. Without a connection, they are
    // requested again after the next login.
    const isEmpty = !this.currActiveData;
    if (isEmpty && globalData.loginState) this.offerRetry();
  }

  /** Fetches the details, with a waiting message if the window shows nothing yet. */
  private loadWithOverlay(): ReturnType<ActivityForm['fetchDetails']> {
    const detail = this.fetchDetails();
    return this.currActiveData ? detail : withWaitingOverlay(detail, undefined, () => this.isRunning);
  }

  /**
   * Offers to try again, because a failed request doesn't mean that the activity has ended. A window without a page
   * closes instead.
   */
  private offerRetry(): void {
    const { page } = this;
    if (!page) {
      showNoReply();
      this.leave();
      return;
    }

    if (!this.#note) {
      const noteNode = buildNode(answerNote('', { at: [page.x, page.y] }), 'note', page.parent!);
      this.#note = noteNode.ensureComponent(AnswerNote);
      this.#note.retried.on(() => void this.refresh());
    }

    this.#note.showState('failed', 0);
  }

  private hideRetryNote(): void {
    this.#note?.showState('loaded', true);
  }

  /** Fetches the activity's current details, which may depend on where the player is. */
  protected fetchDetails(fields: object = {}): Promise<ActivityDetail | null | undefined> {
    const { act_id, type = 0 } = this.parms;
    return hub.activityService.getActiveDetail(act_id, { ...ACTIVITY_KINDS[type]?.detail?.(), ...fields });
  }

  private closeEndedActivity(): void {
    if (this.isHosted) {
      // A player who has just claimed the last reward knows why the activity has ended, so no message is shown.
      if (!this.isGotReward) hub.UiToast.showToast('活动已结束');
      hub.activityManager.act_center_list = null;
    }
    this.leave();
  }

  private get host(): UiFrmBase | null {
    return this.isHosted ? formAround(this.node) : null;
  }

  protected showRule(): void {
    showForm(this.ruleForm, { url: this.currActiveData?.act_rule });
  }
}

/** With `spends`, claiming the reward costs the player something, so it isn't sent again after a lost connection. */
export interface ClaimOptions {
  spends?: boolean;
}

function sendClaim(
  fields: RequestFields<'claimActivityReward'>,
  { spends = false }: ClaimOptions,
): Promise<ClaimReply | null> {
  if (spends) return request(Hall.claimActivityReward, fields, { spends });
  return withWaitingOverlay(hub.activityService.getActiveReward(fields, 5, true), SPENDING_TIMEOUT);
}

/** Returns the base class for an activity's window whose page has this layout. */
export const activityFormOf = baseWithFields(ActivityForm);
