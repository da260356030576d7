import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { showErrorCode } from '../../../core/tools/errorMessages.ts';
import type { MailEntry } from '../../../core/wire/hall/mails.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { ask } from '../../../net/ask.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { LoadingState } from '../../../ui/list/LoadingState.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { mailLayout } from './layout.ts';
import { MailListAdapter } from './MailItem.ts';
import { MailState } from './MailService.ts';
import { filledIn, timeLeft } from './mailTexts.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallMail: UiHallMail;
  }
}

const TITLE_LENGTH = 11;
/** Heights of the sender's line below a text with attachments and below one without. */
const SENDER = { gifts: -70.5, plain: -148 };

/** The mailbox: the list on the left, the chosen mail on the right. */
@window('hall_mail://UiHallMail', mailLayout)
export class UiHallMail extends formOf(mailLayout) {
  /** Whose text stands there: what the buttons are about, also while the chosen one is still on its way. */
  private shownId = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    // The second tap of a double one on the hall's button lands here and must not close it again.
    UIEventListener.Get(this.btn_get).Click(() => this.claim());
    UIEventListener.Get(this.btn_getAll).Click(() => this.claimAll());
    UIEventListener.Get(this.btn_delete).Click(() => this.askToDelete());
    UIEventListener.Get(this.btn_fast).Click(() => {
      void hub.deskManager.checkAndEnterGameByRoomId(hub.deskManager.gethallFastGame());
      // What it was opened from would come back over the game.
      this.setFrom('');
      this.hide();
    });
    this.note.again.on(() => this.showList());
    const loading = new LoadingState(5, 3000);
    loading.setLoadingMore(() => this.loadMore(loading));
    this.leftList.setLoadingState(loading);
  }

  /** `from` names the window it was opened from, when that isn't the hall. */
  override reload(from?: string): void {
    this.btn_fast.active = from !== 'MatchMainWindow';
    this.leftList.setAdapter(new MailListAdapter());
    this.mailDetailNode.active = false;
    this.note.tell(0);
    this.showList();
  }

  @listen_method(EventName.on_mail_selectChange)
  on_mail_selectChange(entry: MailEntry): void {
    this.showMail(entry);
  }

  /** The line may have taken the answer to a claim with it. */
  override renew(): void {
    hub.mailManager.mailsDetails.clear();
    this.showList(hub.mailManager.currentMailId);
  }

  /** What was shown stays until the new list is there; then the wanted mail comes up, or the newest. */
  private showList(wanted = 0): void {
    const { mailManager } = hub;
    mailManager.mails = [];
    mailManager.getMails(0, (page) => {
      if (!this.isValid) return;
      if (!page) return this.note.tell(Number(this.mailDetailNode.active), false);
      const { mails } = mailManager;
      const shown = mails.find(({ user_mail_id }) => user_mail_id === wanted) ?? mails[0];
      this.leftList.setAdapter(new MailListAdapter([...mails]));
      if (shown) this.showMail(shown);
      else this.showDetail(false);
    });
  }

  private loadMore(loading: LoadingState): void {
    const last = hub.mailManager.mails.at(-1);
    if (!last) {
      loading.finish();
      return;
    }
    hub.mailManager.getMails(last.user_mail_id, (page) => {
      this.leftList.getAdapter()?.appendData(page ?? []);
      loading.finish();
    });
  }

  private showDetail(on: boolean): void {
    this.mailDetailNode.active = on;
    this.note.tell(Number(on), true);
  }

  private showMail({ user_mail_id: id }: MailEntry): void {
    hub.mailManager.currentMailId = id;
    this.leftList.notifyUpdate();
    void hub.mailManager.getMailDetail(id, () => {
      // Another one may have been chosen meanwhile.
      if (id === hub.mailManager.currentMailId && this.isValid) this.fill(id);
    });
  }

  private fill(id: number): void {
    const body = hub.mailManager.mailsDetails.get(id);
    if (!body) return;
    this.shownId = id;
    this.showDetail(true);
    this.title.text = filledIn(body.title, body.title_replace).slice(0, TITLE_LENGTH);
    const gifts = body.prop_info.length > 0;
    this.leftLayout1.node.active = gifts;
    this.leftLayout2.node.active = !gifts;
    const [view, content] = gifts ? [this.leftLayout1, this.leftContent1] : [this.leftLayout2, this.leftContent2];
    content.text = filledIn(body.info, body.info_replace);
    view.scrollToTop();
    this.sendNode.y = gifts ? SENDER.gifts : SENDER.plain;
    this.valid_time.text = timeLeft(body.valid_time - Math.floor(globalData.getServerTime() / 1000));
    this.sender.text = body.sender || '游戏大厅';
    this.refreshMail();
  }

  /** What a claim changes. */
  private refreshMail(): void {
    const body = hub.mailManager.mailsDetails.get(this.shownId);
    if (body) {
      this.lineNode.active = body.prop_info.length > 0;
      showRewards(this.giftsLayout, body.prop_info, 80);
      const waiting = body.prop_info.length > 0 && body.state !== MailState.DONE;
      // What was taken is there no more.
      this.giftsLayout.opacity = waiting ? 255 : 110;
      this.btn_get.active = waiting;
      this.btn_delete.active = !waiting;
    }
    this.leftList.notifyUpdate();
  }

  private claim(): void {
    const id = this.shownId;
    hub.mailManager.getMailReward([id], (reply) => {
      if (!reply) this.lookAgain();
      else if (reply.ret !== 1) showErrorCode(reply.err_id);
      // The server deletes some mails with the claim.
      else if (!hub.mailManager.mailsDetails.has(id)) this.showList();
      else if (this.tog_delete.isChecked) this.delete(id);
      else this.refreshMail();
    });
  }

  private claimAll(): void {
    hub.mailManager.getMailReward([], (reply) => {
      if (reply?.ret === 1) this.showList();
      else if (reply) hub.UiToast.showToast('当前邮件中没有可领取附件的邮件');
      else this.lookAgain();
    });
  }

  /** A claim without an answer may have been granted. A new line looks by itself. */
  private lookAgain(): void {
    showErrorCode(null);
    if (globalData.loginState) this.renew();
  }

  private askToDelete(): void {
    const id = this.shownId;
    ask({ message: '确定要删除该邮件吗？', ok: '确定', cancel: '取消' }, () => this.delete(id));
  }

  private delete(id: number): void {
    hub.mailManager.deleteMail([id], (reply) => {
      if (reply?.ret === 1) this.showList();
      else showErrorCode(reply?.err_id);
    });
  }
}
