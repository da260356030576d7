import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { showErrorCode } from '../../../../core/tools/errorMessages.ts';
import { canShare, type ShareWay, shareFor } from '../../../../core/tools/shareFor.ts';
import { watchAd } from '../../../../core/tools/watchAd.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import type { HallReply } from '../../../../core/wire/hallMessages.ts';
import type { Component } from '../../../../engine/Component.ts';
import { hub } from '../../../../hub.ts';
import { request } from '../../../../net/request.ts';
import { AwaitedTopUp } from '../../../../services/pay/AwaitedTopUp.ts';
import { payDiamonds } from '../../../../services/shop/payDiamonds.ts';
import type { Element } from '../../../../ui/kit/layout.ts';
import { ActivityForm, type ActivityParms, type Claim, type ClaimReply } from '../../base/ActivityForm.ts';

/** One move of the player. */
export interface Move<Reply> {
  /** `act` or `take`; null when it wasn't granted, or nobody knows. */
  ask(): Promise<Reply | null>;
  /** Shows what came of it. Hiding the window cuts it short; `still` then says no. */
  show?(reply: Reply, still: () => boolean): Promise<unknown>;
  /** What follows, whether it was seen to its end or not: the popup with the prize. */
  won?(reply: Reply): void;
}

/** What a move costs; one of these, or nothing. */
export interface Price {
  /** Of `AdSceneType`. */
  advert?: number;
  share?: ShareWay;
  diamonds?: number;
  /** Goes on the question whether to spend the diamonds. */
  purpose?: string;
  /** Diamonds that have to be bought first pay for the move at once, as their offer says; else it takes another tap. */
  follows?: string;
}

interface Running {
  act_id: number;
  still: () => boolean;
}

/**
 * The base of an activity that is a small game. A move asks the server, shows what came of it, gives the prize and ends
 * with the newest state. There is one at a time, and until it has ended the window neither closes nor claims.
 */
export class MiniGame extends ActivityForm {
  private running: Running | null = null;
  private cutShort: () => void = () => {};
  private readonly topUp = new AwaitedTopUp('minigame');

  /** A move runs. One that was asked for before the window was hidden counts until its answer is there. */
  get isBusy(): boolean {
    return this.running?.act_id === this.parms.act_id;
  }

  override reload(parms: ActivityParms): void {
    // Nothing can be played before the server has said how things stand.
    this.currActiveData = null;
    super.reload(parms);
  }

  override onPlayHideEnd(): void {
    this.cutShort();
    this.topUp.forget();
    super.onPlayHideEnd();
  }

  override onDestroy(): void {
    this.cutShort();
    super.onDestroy();
  }

  override leave(): void {
    if (!this.running?.still()) super.leave();
  }

  override setActUi(detail: ActivityDetail): void {
    // A move in sight ends with a newer state.
    if (this.running?.still()) return;
    super.setActUi(detail);
    if (this.isRunning) this.drawCounts();
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    if (this.isRunning && this.currActiveData) this.drawCounts();
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid }: { uid: number }): void {
    if (uid === globalData.myUid) this.on_bag_itemChange();
  }

  /** For what the player has of the game's items, after each drawing and whenever that changes. */
  protected drawCounts(): void {}

  /** Why a move wasn't granted. */
  protected onRefused(errId: number): void {
    showErrorCode(errId);
  }

  /** Makes a move, unless one runs. */
  protected async play<Reply extends object>({ ask, show, won }: Move<Reply>): Promise<void> {
    if (this.isBusy || !this.currActiveData) return;
    const { act_id } = this.parms;
    const own = { act_id, still: this.opening() };
    this.running = own;
    let detail: ActivityDetail | null | undefined;
    try {
      const reply = await ask();
      hub.activityManager.clearDetailCache(act_id);
      if (reply && show && own.still()) await Promise.race([show(reply, own.still), this.hidden()]);
      if (reply) won?.(reply);
      if (this.isRunning) detail = this.detailIn(reply) ?? (await hub.activityService.getActiveDetail(act_id));
    } finally {
      if (this.running === own) this.running = null;
    }
    if (!this.isRunning || act_id !== this.parms.act_id) return;
    if (detail) this.setActUi(detail);
    else void this.refresh();
  }

  /** A move as an action of the activity. */
  protected async act(action_type: number, fields: object = {}): Promise<HallReply<108023> | null> {
    const { act_id } = this.parms;
    const what = { act_id, action_type, apk_id: AppConfig.ApkID, ...fields };
    return this.granted(await request(108023, what, { spends: true }));
  }

  /** A move that draws a prize. */
  protected async take(fields: Claim = {}): Promise<ClaimReply | null> {
    const { act_id } = this.parms;
    const reply = this.granted(await request(108003, { act_id, ...fields }, { spends: true }));
    if (reply) this.isGotReward = true;
    return reply;
  }

  /** Rewards that are merely due wait for the end of a move. */
  protected override async claim(fields: Claim = {}, keep = true): Promise<ClaimReply | null> {
    return this.isBusy ? null : super.claim(fields, keep);
  }

  /** Lets the player pay for a move in its way, and then makes it. */
  protected pay(price: Price, then: () => void): void {
    const { advert, share, diamonds } = price;
    if (this.isBusy) return;
    if (advert) watchAd(advert, then, { owner: this });
    else if (share) this.share(share, then);
    else if (diamonds) void this.spend(diamonds, price, then);
    else then();
  }

  private share(way: ShareWay, then: () => void): void {
    if (canShare(way)) shareFor(this, way, then);
    else hub.UiToast.showToast('非移动设备');
  }

  private async spend(costNum: number, { purpose: desc = '', follows }: Price, then: () => void): Promise<void> {
    const still = this.opening();
    const way = await payDiamonds({ costNum, desc, desc2: follows });
    if (!way) return;
    // Where nothing follows, the server is asked to show the diamonds.
    const param = { ...this.activity, ...(follows ? {} : { window_flag: 1 }) };
    const hasThem = way === 'diamonds' || ((await this.topUp.order(way.shopItem, way.act_data, param)) && follows);
    if (hasThem && still()) then();
  }

  private granted<Reply extends { ret: number; err_id?: number }>(reply: Reply | null): Reply | null {
    if (reply?.ret === 1) return reply;
    if (!reply) return null;
    if (this.isRunning) this.onRefused(reply.err_id ?? 0);
    // What was won may be multiplied after the window has closed.
    else showErrorCode(reply.err_id);
    return null;
  }

  /** Answers to a claim repeat what the activity says. */
  private detailIn(reply: { act_data?: unknown } | null): ActivityDetail | null {
    const act_data = reply?.act_data;
    return typeof act_data === 'string' && this.currActiveData ? { ...this.currActiveData, act_data } : null;
  }

  private hidden(): Promise<void> {
    return new Promise((done) => {
      this.cutShort = done;
    });
  }
}

/** The base of a small game whose page has this layout. */
export function miniGameOf<Binds>(_page: Element<any, Binds>): new () => MiniGame & Omit<Binds, keyof Component> {
  return MiniGame as never;
}
