import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { showNoReply } from '../../../core/tools/errorMessages.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { MailEntry } from '../../../core/wire/hall/mails.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { LoadingState } from '../../../ui/list/LoadingState.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { startQuickGame } from '../../widgets/startQuickGame.ts';
import { mailLayout } from './layout.ts';
import { MailListAdapter } from './MailItem.ts';
import { MailState } from './MailService.ts';
import { fillPlaceholders, timeLeftText } from './mailTexts.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallMail: UiHallMail;
  }
}

const TITLE_LENGTH = 11;
/**
 * How far from the end of the list the next page starts to load, and after how many milliseconds without a response it
 * can be requested again.
 */
const LOAD_MORE = { distance: 5, timeout: 3000 };
/** Vertical position of the sender's name, for mails with and without attachments. */
const SENDER_Y = { gifts: -70.5, plain: -148 };

/** The mailbox: the list on the left, the chosen mail on the right. */
@window('hall_mail://UiHallMail', mailLayout)
export class UiHallMail extends formOf(mailLayout) {
  /** The mail whose text is shown. The buttons act on this mail, even while another selected one is still loading. */
  private shownId = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_get).Click(() => this.claim());
    UIEventListener.Get(this.btn_getAll).Click(() => this.claimAll());
    UIEventListener.Get(this.btn_delete).Click(() => this.confirmDelete());
    UIEventListener.Get(this.btn_fast).Click(() => {
      startQuickGame();
      // Clear the window that the mailbox was opened from; otherwise it would reappear over the game.
      this.setFrom(null);
      this.hide();
    });
    this.note.retried.on(() => this.showList());

    const loadingState = new LoadingState(LOAD_MORE.distance, LOAD_MORE.timeout);
    loadingState.setLoadingMore(() => this.loadMore(loadingState));
    this.leftList.loadingView = this.loadingMore;
    this.leftList.setLoadingState(loadingState);
  }

  /** `from` is the name of the window that the mailbox was opened from, unless that is the hall. */
  override reload(from?: string): void {
    this.btn_fast.active = from !== 'MatchMainWindow';
    this.leftList.clear();
    this.mailDetailNode.active = false;
    this.note.showState('loading', 0);
    this.showList();
  }

  @listen_method(EventName.on_mail_selectChange)
  on_mail_selectChange(entry: MailEntry): void {
    void this.showMail(entry);
  }

  /** Loads the mails again, because the response to a claim may have been lost with the connection. */
  override renew(): void {
    hub.mailManager.mailsDetails.clear();
    this.showList(hub.mailManager.currentMailId);
  }

  /**
   * Loads the list of mails again and selects the mail `wantedId`, or the newest one if `wantedId` isn't listed. The
   * old list stays visible until the new one has arrived.
   */
  private showList(wantedId = 0): void {
    const { mailManager } = hub;
    const isCurrent = this.trackOpening();

    void mailManager.getMails(0, (page) => {
      if (!isCurrent()) return;
      if (!page) {
        // The error is only shown if no mail is visible from before.
        const isMailVisible = this.mailDetailNode.active;
        this.note.showState('failed', isMailVisible);
        return;
      }

      const { mails } = mailManager;
      const wantedMail = mails.find(({ user_mail_id }) => user_mail_id === wantedId);
      // The newest mail is at the top of the list. The list also returns there if only its first page is left: from the
      // end of this page, a mouse wheel couldn't load the next one.
      const scrollsToTop = !wantedMail || mails.length < this.leftList.count;
      this.leftList.setAdapter(new MailListAdapter([...mails]), scrollsToTop);

      const mailToShow = wantedMail ?? mails[0];
      if (mailToShow) void this.showMail(mailToShow);
      else this.showDetail(false);
    });
  }

  private loadMore(loadingState: LoadingState): void {
    const last = hub.mailManager.mails.at(-1);
    if (!last) {
      loadingState.finish();
      return;
    }

    void hub.mailManager.getMails(last.user_mail_id, (page) => {
      this.leftList.getAdapter()?.appendData(page ?? []);
      loadingState.finish();
    });
  }

  private showDetail(isVisible: boolean): void {
    this.mailDetailNode.active = isVisible;
    this.note.showState('loaded', isVisible);
  }

  private async showMail({ user_mail_id: id }: MailEntry): Promise<void> {
    hub.mailManager.currentMailId = id;
    this.leftList.notifyUpdate();

    const isCurrent = this.trackOpening('mail');
    await hub.mailManager.getMailDetail(id, () => {
      if (isCurrent()) this.showBody(id);
    });

    // If the mail couldn't be loaded, hide the loading message. The player can tap the mail again.
    if (isCurrent()) this.note.showState('loaded', true);
  }

  private showBody(id: number): void {
    const body = hub.mailManager.mailsDetails.get(id);
    if (!body) return;

    this.shownId = id;
    this.showDetail(true);
    this.title.text = fillPlaceholders(body.title, body.title_replace).slice(0, TITLE_LENGTH);

    // There are two areas for the text, because it has less room if the attachments are shown below it.
    const hasGifts = body.prop_info.length > 0;
    const textView = hasGifts ? this.leftLayout1 : this.leftLayout2;
    const content = hasGifts ? this.leftContent1 : this.leftContent2;
    this.leftLayout1.node.active = hasGifts;
    this.leftLayout2.node.active = !hasGifts;
    content.text = fillPlaceholders(body.info, body.info_replace);
    textView.scrollToTop();

    this.sendNode.y = hasGifts ? SENDER_Y.gifts : SENDER_Y.plain;
    this.sender.text = body.sender || '游戏大厅';

    const secondsLeft = body.valid_time - Math.floor(globalData.getServerTime() / 1000);
    this.valid_time.text = timeLeftText(secondsLeft);

    this.refreshMail();
  }

  /** Updates everything that changes when attachments are claimed. */
  private refreshMail(): void {
    const body = hub.mailManager.mailsDetails.get(this.shownId);
    if (body) {
      const hasGifts = body.prop_info.length > 0;
      this.lineNode.active = hasGifts;
      showRewards(this.giftsLayout, body.prop_info, 80);

      // Attachments that have been claimed are shown faded. While there are any to claim, the mail can't be deleted.
      const isClaimable = hasGifts && body.state !== MailState.DONE;
      this.giftsLayout.opacity = isClaimable ? 255 : 110;
      this.btn_get.active = isClaimable;
      this.btn_delete.active = !isClaimable;
    }

    this.leftList.notifyUpdate();
  }

  private claim(): void {
    const id = this.shownId;
    void hub.mailManager.getMailReward([id], (reply) => {
      if (!reply) return this.reloadAfterError();
      if (!successOrShowRefusal(reply)) return;

      // The server deletes some mails as soon as their attachments are claimed.
      const isDeleted = !hub.mailManager.mailsDetails.has(id);
      if (isDeleted) this.showList();
      else if (this.tog_delete.isChecked) this.delete(id);
      else this.refreshMail();
    });
  }

  private claimAll(): void {
    const allMails: number[] = [];
    void hub.mailManager.getMailReward(allMails, (reply) => {
      if (successOrNull(reply)) this.showList();
      else if (reply) hub.UiToast.showToast('当前邮件中没有可领取附件的邮件');
      else this.reloadAfterError();
    });
  }

  /**
   * Loads the mails again, because a claim without a response may have succeeded. If the connection was lost, this
   * happens after the reconnect anyway.
   */
  private reloadAfterError(): void {
    showNoReply();
    if (globalData.loginState) this.renew();
  }

  private confirmDelete(): void {
    const id = this.shownId;
    showQuestion({ message: '确定要删除该邮件吗？', ok: '确定', cancel: '取消' }, () => this.delete(id));
  }

  private delete(id: number): void {
    void hub.mailManager.deleteMail([id], (reply) => {
      if (successOrShowFailure(reply)) this.showList();
    });
  }
}
