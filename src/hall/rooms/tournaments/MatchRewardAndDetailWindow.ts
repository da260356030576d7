import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../../core/tools/replies.ts';
import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { MatchRecord } from '../../../core/wire/matchTypes.ts';
import { clock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { enrol, notifyEnrolment, showRefusal } from '../../../services/match/enrol.ts';
import {
  enterMatch,
  hasEnteredOther,
  isCanEnterMatch,
  isEnteredMatch,
  isMatchCanEnroll,
  updateEnrollMatchList,
} from '../../../services/match/enrolment.ts';
import { signUpFault } from '../../../services/match/entry.ts';
import {
  getEntryID,
  getMatchTempID,
  getMinPeople,
  isMatchAnchor,
  isMatchRegularTime,
  prizeBands,
} from '../../../services/match/records.ts';
import { getNextStartTime, isMatchRegularCanEnroll } from '../../../services/match/schedule.ts';
import type { UserChange } from '../../../services/player/UserData.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { buttonPlate } from '../../../ui/kit/skins/buttons.ts';
import { canEnrolOrShowWhy } from './canEnrolOrShowWhy.ts';
import { detailLayout, ENROL_BUTTON_SIZE } from './detailLayout.ts';
import { countText, firstPrize, priceText, startHeading, startText } from './detailTexts.ts';
import { showPrizePage, showTab } from './prizePage.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    MatchRewardAndDetailWindow: MatchRewardAndDetailWindow;
  }
}

/**
 * Either a tournament, or the id of the entry that contains it. `anchor_code` is the streamer's code if the player has
 * found the tournament with it.
 */
interface DetailParameters {
  templateinfo?: MatchRecord;
  entry_id?: number | string;
  anchor_code?: number;
}

/**
 * How long the quit button ignores taps after enrolling, in milliseconds, because it appears where the player has just
 * tapped.
 */
const QUIT_DELAY = 1000;
const TOO_LATE_TEXT = '比赛即将开始，无法退出比赛！';

/** Shows when a tournament begins and what it offers, with buttons to enrol and to quit. */
@window('hall_match://MatchRewardAndDetailWindow', detailLayout)
export class MatchRewardAndDetailWindow extends formOf(detailLayout) {
  private record: MatchRecord | null = null;
  /** The streamer's code with which the player has found the tournament. */
  private code = 0;
  /** Number of enrolled players, as last reported. */
  private count = 0;
  /**
   * The start for which the player has enrolled, as a timestamp in milliseconds, or 0. It is kept, because the
   * tournament's schedule only tells the next start, which may already be a later one.
   */
  private startTime = 0;
  private enrolledAt = Number.NEGATIVE_INFINITY;
  /** Sends one request at a time, so that none contradicts the running one. */
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    UIEventListener.withSharedCooldown(this.btnExit).Click(() => this.back(), AudioName.btnclose);

    UIEventListener.Get(this.btn_enroll).Click(() => this.enroll_Match());
    UIEventListener.Get(this.btn_enroll_no).Click(() => hub.UiToast.showToast('报名还没有开始'));
    UIEventListener.Get(this.btn_info).Click(() => {
      if (this.record) canEnrolOrShowWhy(this.record, this.btn_info);
    });
    UIEventListener.Get(this.btn_quit).Click(() => {
      if (clock.now() >= this.enrolledAt + QUIT_DELAY) void this.quit();
    });

    // The page with prizes and rules
    UIEventListener.Get(this.btn_des).Click(() => this.openPage());
    UIEventListener.withSharedCooldown(this.btnClose).Click(() => this.closePage(), AudioName.btnclose);
    this.menus.chosen.on((_tab, index) => showTab(this, index));
  }

  override reload(view: DetailParameters): void {
    this.closePage();
    this.record = view.templateinfo ?? null;
    this.code = view.anchor_code ?? 0;
    this.startTime = 0;
    // Without a record, the window would show the previous tournament until the requested one has loaded.
    this.root.active = !!this.record;
    void this.load(view);
  }

  private async load({ templateinfo, entry_id }: DetailParameters): Promise<void> {
    const isCurrent = this.trackOpening();
    let record = templateinfo ?? null;
    if (!record) {
      const request = hub.matchService.getMatchInfoByMatchID_new(Number(entry_id));
      record = successOrShowFailure(await withWaitingOverlay(request));
    }
    if (!isCurrent()) return;
    if (!record) return this.hide();

    this.root.active = true;
    this.record = record;
    globalData.store({ CurMatchConfig: record });
    this.count = record.match_template_conf.template.signed_num ?? 0;

    this.showDescription(record);
    if (isMatchRegularTime(record)) this.schedule(this.tick, 1);
    this.updateView();

    // Whether the player is enrolled is only certain once the list of their enrolments has been updated.
    await updateEnrollMatchList();
    if (isCurrent()) this.updateView();
  }

  /** Shows everything that stays the same while the window is open. */
  private showDescription(record: MatchRecord): void {
    this.labelTitle.text = record.match_entry_conf.match_name;
    this.anchorIDBG.active = globalData.hasExchangeCode;
    this.anchorID.text = `主播邀请码 ${globalData.currExchangeData?.exchange_code ?? ''}`;

    const [first, second, third] = prizeBands(record);
    this.txt_reward1.text = firstPrize(first?.id);
    this.txt_reward2.text = firstPrize(second?.id);
    this.txt_reward3.text = firstPrize(third?.id);
  }

  // ---- state of the tournament

  /** Also true while the player is in another tournament, because they can't enrol in this one then. */
  private get isEnrolled(): boolean {
    return !!this.record && !isMatchCanEnroll(this.record);
  }

  private get isInOtherMatch(): boolean {
    return !!this.record && hasEnteredOther(getMatchTempID(this.record));
  }

  private get isTooLateToQuit(): boolean {
    const { record, count } = this;
    if (!record || !this.isEnrolled || this.isInOtherMatch) return false;
    if (isMatchRegularTime(record)) return isEnteredMatch();
    // A tournament without a minimum number of players is never full, so players can always quit.
    const requiredCount = getMinPeople(record);
    return requiredCount > 0 && count >= requiredCount;
  }

  private updateView(): void {
    const { record, isEnrolled } = this;
    if (!record) return;

    this.updateButtons(record);
    this.showPriceOrRefusal(record);

    // Once the player is enrolled, keep the start that they enrolled for, because the next one may be a later one.
    if (!isEnrolled) this.startTime = 0;
    else if (!this.startTime) this.startTime = getNextStartTime(record);
    this.startHeading.text = startHeading(record, this.startTime);
    this.matchinfo.text = startText(record, this.startTime);

    this.tipsBar.active = isEnrolled && this.count > 0;
    this.num_tips.text = countText(record, this.count);
  }

  private updateButtons(record: MatchRecord): void {
    const { isEnrolled, isTooLateToQuit } = this;
    this.btnExit.active = !isTooLateToQuit;

    // One of these three buttons is shown: quit, enrolment not open yet, or enrol.
    const isTooEarly = !isEnrolled && isMatchRegularTime(record) && !isMatchRegularCanEnroll(record);
    this.btn_quit.active = isEnrolled;
    this.btn_enroll_no.active = isTooEarly;
    this.btn_enroll.active = !isEnrolled && !isTooEarly;

    this.btn_quit.component(Sprite)!.grey = isTooLateToQuit;
  }

  /** Shows on the button what enrolling costs, or why the player can't enrol. */
  private showPriceOrRefusal(record: MatchRecord): void {
    const price = priceText(record);
    const refusalText = price ? '' : signUpFault(record) || '未达到报名条件';
    const canEnrol = !refusalText;

    this.btn_enroll.component(Sprite)!.picture = buttonPlate(canEnrol ? 'gold' : 'off', ENROL_BUTTON_SIZE[1]);
    this.btn_info.active = this.btn_enroll.active && !canEnrol;

    this.enroll_ok.active = canEnrol;
    this.txt_cost.text = price;
    this.enroll_no.active = !canEnrol;
    this.tips.text = refusalText;
  }

  @listen_method(EventName.MATCH_UPDATE_JOINUSERS)
  onCount([{ app_user_list, template_id }]: [{ app_user_list: object[]; template_id?: number }]): void {
    const { record } = this;
    if (!this.node.active || !record) return;

    // The number is only shown to enrolled players. It may arrive while the enrolment is still running.
    const isTakingPart = this.isEnrolled || this.requests.isBusy;
    if (!isTakingPart) return;

    const isOtherMatch = !!template_id && template_id !== getMatchTempID(record);
    if (isOtherMatch) return;

    this.count = app_user_list.length;
    this.updateView();
  }

  @listen_method(EventName.on_user_change)
  onUserChange({ prop }: UserChange): void {
    if (this.node.active && ['gold_bean', 'holy_bean'].includes(prop)) this.updateView();
  }

  /** Some tournaments are paid for with items, such as tickets. */
  @listen_method(EventName.on_bag_itemChange)
  onBagChange(): void {
    if (this.node.active) this.updateView();
  }

  /**
   * Loads the tournament again, because the number of enrolled players may have changed while the connection was down.
   */
  override async renew(): Promise<void> {
    const { record } = this;
    if (!record) return;

    const isCurrent = this.trackOpening();
    const loadRecord = () => hub.matchService.getMatchInfoByMatchID_new(getEntryID(record), null, 0);
    const updatedRecord = successOrNull(await retryUntilReply(loadRecord));
    if (isCurrent()) void this.load({ templateinfo: updatedRecord ?? record });
  }

  @listen_method(EventName.MATCH_MATE_SUSS)
  onTable(): void {
    if (this.node.active) this.hide();
  }

  // ---- enrolling and entering

  /** Enrols the player, or tells them why that isn't possible. */
  enroll_Match(): void {
    const { record } = this;
    if (this.requests.isBusy || !record || this.isEnrolled) return;
    if (canEnrolOrShowWhy(record, this.btn_enroll)) void this.runExclusively(() => this.enrol(record));
  }

  private async enrol(record: MatchRecord): Promise<void> {
    const isCurrent = this.trackOpening();
    const entryId = await enrol(record, this.code);

    const isRefused = entryId === 0;
    if (isRefused) {
      eventMananger.sendEvent(EventName.MATCH_REFRESH_MATCHMAIN);
      if (isCurrent()) this.hide();
      return;
    }

    if (!entryId) {
      // The player has cancelled, or there was no response. The server's list shows whether they are enrolled.
      await updateEnrollMatchList();
      return;
    }

    this.enrolledAt = clock.now();
    await notifyEnrolment(record, true);
    hub.UiToast.showToast('报名成功');
  }

  /** Enrolled players enter the tournament automatically, shortly before it starts. */
  private readonly tick = () => {
    const { record } = this;
    const canEnter = record && !this.requests.isBusy && !isEnteredMatch() && isCanEnterMatch(record);
    if (canEnter) void this.runExclusively(() => this.enter(record));
    this.updateView();
  };

  private async enter(record: MatchRecord): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await enterMatch(record);
    await updateEnrollMatchList();

    // A response may get lost, and a second attempt be refused. The server's list shows whether the player has entered.
    const hasEntered = !!successOrNull(response) || isEnteredMatch();
    if (hasEntered) {
      if (isCurrent()) hub.UiToast.showToast('进入比赛');
      return;
    }

    successOrShowRefusal(response);
    eventMananger.sendEvent(EventName.MATCH_REFRESH_MATCHMAIN);
    if (isCurrent()) this.hide();
  }

  // ---- quitting

  private async quit(): Promise<void> {
    const { record } = this;
    if (!record || this.requests.isBusy) return;
    if (this.isTooLateToQuit) return hub.UiToast.showToast(TOO_LATE_TEXT);
    await this.runExclusively(() => this.leave(record));
  }

  private async leave(record: MatchRecord): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await hub.matchService.exitMatchByMatchID(getEntryID(record));
    const hasQuit = !!successOrNull(response);
    if (!hasQuit) {
      if (response) showRefusal(response.err_id);
      await updateEnrollMatchList();
      return;
    }

    hub.UiToast.showToast('退赛成功');
    await notifyEnrolment(record, false);
    eventMananger.sendEvent(EventName.MATCH_REFRESH_MATCHMAIN);
    if (!isCurrent()) return;

    if (isMatchAnchor(record)) {
      this.hide();
      return;
    }

    // The window stays open, so it needs the tournament's new state.
    const updatedRecord = successOrNull(await hub.matchService.getMatchInfoByMatchID_new(getEntryID(record), null, 0));
    if (updatedRecord && isCurrent()) this.record = updatedRecord;
  }

  private back(): void {
    if (this.isTooLateToQuit) {
      hub.UiToast.showToast(TOO_LATE_TEXT);
      return;
    }

    // Players only stay enrolled without this window if the tournament starts at a set time.
    const { record } = this;
    const hasToQuit = !!record && this.isEnrolled && !this.isInOtherMatch && !isMatchRegularTime(record);
    if (hasToQuit) {
      void this.quit();
      return;
    }

    this.hide();
    eventMananger.sendEvent(EventName.MATCH_REFRESH_MATCHMAIN);
  }

  private async runExclusively(task: () => Promise<void>): Promise<void> {
    await this.requests.run(task);
    if (this.isValid) this.updateView();
  }

  // ---- prizes and rules

  private openPage(): void {
    if (!this.record) return;
    this.node2.active = true;
    showPrizePage(this, this.record);
  }

  private closePage(): void {
    this.node2.active = false;
  }
}
