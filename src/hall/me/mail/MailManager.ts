import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { MailBody, MailEntry } from '../../../core/wire/hall/mails.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';
import type { Stop } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { MailState, mailService } from './MailService.ts';

declare module '../../../hub.ts' {
  interface Hub {
    mailManager: MailManager;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_mail_change: [change: number];
  }
}

type Reply = Awaited<ReturnType<typeof mailService.deleteMail>>;
type Claim = HallReply<'claimMailItems'>['data'];
type Done = (reply: Reply) => void;

/** Argument of `on_mail_change`: one mail fewer needs the player's attention. */
const MAIL_DONE = 2;
const notifyRedDots = () => eventMananger.sendEvent(EventName.on_mail_change, MAIL_DONE);

/** Mails with attachments only need no attention any more once these have been claimed. */
const stateAfterReading = ({ prop_info }: MailBody) => (prop_info.length > 0 ? MailState.READ : MailState.DONE);

/** Stores the mails listed so far, newest first, and the bodies loaded so far. */
export class MailManager {
  mails: MailEntry[] = [];
  readonly mailsDetails = new Map<number, MailBody>();
  /** Id of the mail selected in the window. */
  currentMailId = 0;
  private readonly claims = new OneAtATime();

  wake(): Stop {
    return eventMananger.AddListener(EventName.on_account_change, () => this.clearMails());
  }

  /**
   * Adds the mails after the mail `lastId` to the list, or starts the list again if `lastId` is 0. `done` receives the new
   * mails, or null if the request fails or is refused.
   */
  async getMails(lastId: number, done: (page: MailEntry[] | null) => void): Promise<void> {
    if (!lastId) this.mails = [];
    const { mails } = this;

    const response = await mailService.getMails(lastId);
    // Ignore the response if the list was started again after this request.
    if (mails !== this.mails) return;

    const reply = successOrShowRefusal(response);
    if (!reply) return done(null);

    // A page may contain mails that are already listed.
    const listedIds = new Set(mails.map((mail) => mail.user_mail_id));
    const newMails = reply.data.filter((mail) => !listedIds.has(mail.user_mail_id));
    mails.push(...newMails);

    done(newMails);
  }

  /** Loads the mail's body and marks the mail as read. `done` is only called if the body is available. */
  async getMailDetail(id: number, done: () => void): Promise<void> {
    const body = this.mailsDetails.get(id) ?? (await this.fetchBody(id));
    if (!body) {
      hub.UiToast.showToast('获取信息失败！');
      return;
    }

    // The body may have been loaded earlier, but still be unread because marking it failed.
    if (body.state === MailState.UNREAD) await this.changeMailState([id], stateAfterReading(body));

    done();
  }

  private async fetchBody(id: number): Promise<MailBody | null> {
    const reply = successOrNull(await mailService.getMailDetail(id));
    if (!reply) return null;
    // If the body was requested twice, keep the first one, because it may have been marked as read since.
    if (!this.mailsDetails.has(id)) this.mailsDetails.set(id, reply.data);
    return this.mailsDetails.get(id)!;
  }

  async changeMailState(ids: number[], state: number, done?: Done): Promise<void> {
    const reply = await mailService.changeMailState(ids, state);
    if (successOrShowFailure(reply)) {
      for (const id of ids) this.markRead(id);
    }
    done?.(reply);
  }

  private markRead(id: number): void {
    const body = this.mailsDetails.get(id);
    // Do nothing if the mail was already marked, or its attachments were claimed, in the meantime.
    if (body?.state !== MailState.UNREAD) return;

    const state = stateAfterReading(body);
    this.setState(id, state);
    if (state === MailState.DONE) notifyRedDots();
  }

  /** Only one claim runs at a time. Otherwise a second tap would cause an error, because nothing is left to claim. */
  async getMailReward(ids: number[], done: Done): Promise<void> {
    if (this.claims.isBusy) return;

    const reply = await this.claims.run(() => withWaitingOverlay(mailService.getMailReward(ids)));
    const claim = successOrNull(reply);
    if (claim) this.applyClaim(ids, claim.data);
    done(reply);
  }

  /** Marks the claimed mails as done. An empty list of ids means that all mails were claimed. */
  private applyClaim(ids: number[], { reward_count, del_mail_ids }: Claim): void {
    const isClaimOfAll = !ids.length;
    if (isClaimOfAll) {
      for (const body of this.mailsDetails.values()) body.state = MailState.DONE;
      // The red dot counts the mails, so it is notified once for each.
      for (let count = 0; count < reward_count; count++) notifyRedDots();
    }

    for (const id of ids) {
      const isListed = this.setState(id, MailState.DONE);
      if (isListed) notifyRedDots();
    }

    // The server deletes some mails as soon as their attachments are claimed.
    for (const id of del_mail_ids) this.mailsDetails.delete(id);
  }

  async deleteMail(ids: number[], done: Done): Promise<void> {
    const reply = await withWaitingOverlay(mailService.deleteMail(ids));
    if (successOrNull(reply)) {
      this.mails = this.mails.filter((mail) => !ids.includes(mail.user_mail_id));
      for (const id of ids) this.mailsDetails.delete(id);
    }
    done(reply);
  }

  /** Changes the state of a mail, both in its body and in the list. Returns false if the mail isn't listed. */
  private setState(id: number, state: number): boolean {
    const body = this.mailsDetails.get(id);
    if (body) body.state = state;

    const mail = this.mails.find((each) => each.user_mail_id === id);
    if (!mail) return false;
    mail.state = state;
    if (state === MailState.DONE) mail.prop_state = 0;
    return true;
  }

  private clearMails(): void {
    this.mails = [];
    this.mailsDetails.clear();
    this.currentMailId = 0;
  }
}
