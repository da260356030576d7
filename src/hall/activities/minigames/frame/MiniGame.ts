import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { showErrorCode } from '../../../../core/tools/errorMessages.ts';
import { successOrNull, successOrShowRefusal } from '../../../../core/tools/replies.ts';
import { canShare, type ShareWay, shareFor } from '../../../../core/tools/shareFor.ts';
import { watchAd } from '../../../../core/tools/watchAd.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import { Hall, type HallReply } from '../../../../core/wire/hallMessages.ts';
import { hub } from '../../../../hub.ts';
import { request } from '../../../../net/request.ts';
import { PendingTopUp } from '../../../../services/pay/PendingTopUp.ts';
import type { UserChange } from '../../../../services/player/UserData.ts';
import { payDiamonds } from '../../../../services/shop/payDiamonds.ts';
import { baseWithFields } from '../../../../ui/kit/layout.ts';
import {
  ActivityForm,
  type ActivityParms,
  type Claim,
  type ClaimOptions,
  type ClaimReply,
} from '../../base/ActivityForm.ts';
import { lockBalances } from '../../base/lockBalances.ts';

/** How a player's move in a small game is sent and shown. */
interface Move<Reply> {
  /** Sends the move to the server. Returns null if the server refused it or didn't respond. */
  send(): Promise<Reply | null>;
  /** Animates the result of the move. Hiding the window interrupts this, and `isCurrent` then returns false. */
  showResult?(reply: Reply, isCurrent: () => boolean): Promise<unknown>;
  /** Opens the popup with the prize. Also called if the animation of the result was interrupted. */
  showPrize?(reply: Reply): void;
}

/** The price of a move: an advertisement, a share, diamonds, or nothing. */
export interface Price {
  /** The advertisement that the player watches to pay for the move: a value of `AdSceneType`. */
  advert?: number;
  share?: ShareWay;
  diamonds?: number;
  /** Text added to the question whether to spend the diamonds. */
  purpose?: string;
  /**
   * Text shown when the player is asked to buy missing diamonds. It announces that the move follows automatically, so
   * the move is made right after the purchase. Without this text, the player has to tap again.
   */
  topUpNote?: string;
}

interface RunningMove {
  act_id: number;
  isCurrent: () => boolean;
  /** Whether the result and the prize have been shown, so that only the game's new state still has to arrive. */
  isResultShown: boolean;
}

/**
 * The base of activities that are small games. A move is sent to the server, then the result is shown, the prize is
 * given and the newest state is drawn. Only one move runs at a time. Until it has ended, the player can't claim rewards,
 * and until its result has been shown, they can't close the window.
 */
export class MiniGame extends ActivityForm {
  private runningMove: RunningMove | null = null;
  /** Resolves when the latest move has ended. */
  private latestMove = Promise.resolve();
  private stopWaiting: () => void = () => {};
  private readonly topUp = new PendingTopUp('minigame');

  /**
   * Whether a move is running. A move that was sent before the window was hidden counts until its response has arrived.
   */
  get isBusy(): boolean {
    return this.runningMove?.act_id === this.parms.act_id;
  }

  override reload(parms: ActivityParms): void {
    // Without `currActiveData`, no moves are possible until the server has sent the game's current state.
    this.currActiveData = null;
    super.reload(parms);
  }

  override onPlayHideEnd(): void {
    this.stopWaiting();
    this.topUp.forget();
    super.onPlayHideEnd();
  }

  override onDestroy(): void {
    this.stopWaiting();
    super.onDestroy();
  }

  override leave(): void {
    const { runningMove: move } = this;
    const isShowingResult = !!move?.isCurrent() && !move.isResultShown;
    if (!isShowingResult) super.leave();
  }

  override setActUi(detail: ActivityDetail): void {
    // Skip this state, because the running move will end with a newer one.
    if (this.runningMove?.isCurrent()) return;
    super.setActUi(detail);
    if (this.isRunning) this.showItemCounts();
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    if (this.isRunning && this.currActiveData) this.showItemCounts();
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid }: UserChange): void {
    if (uid === globalData.myUid) this.on_bag_itemChange();
  }

  /** Shows how many of the game's items the player has. Called after each `draw` and whenever the number changes. */
  protected showItemCounts(): void {}

  /** Shows why a move wasn't granted. */
  protected onRefused(errId: number): void {
    showErrorCode(errId);
  }

  /** Makes a move and then draws the game's new state. Does nothing if a move is already running. */
  protected makeMove<Reply extends object>(move: Move<Reply>): Promise<void> {
    if (this.isBusy || !this.currActiveData) return Promise.resolve();
    this.latestMove = this.runMove(move);
    return this.latestMove;
  }

  private async runMove<Reply extends object>(steps: Move<Reply>): Promise<void> {
    const { act_id } = this.parms;
    const move: RunningMove = { act_id, isCurrent: this.trackOpening(), isResultShown: false };
    this.runningMove = move;

    let newState: ActivityDetail | null | undefined;
    try {
      const reply = await this.sendAndAnimate(steps, move);
      if (reply) steps.showPrize?.(reply);
      move.isResultShown = true;

      // The response to some moves contains the game's new state. Otherwise, it is fetched.
      if (this.isRunning) newState = this.detailFrom(reply) ?? (await hub.activityService.getActiveDetail(act_id));
    } finally {
      // If the window has been opened for another activity, a move of that one may be running by now.
      if (this.runningMove === move) this.runningMove = null;
    }

    const isGameShown = this.isRunning && act_id === this.parms.act_id;
    if (!isGameShown) return;

    if (newState) this.setActUi(newState);
    else void this.refresh();
  }

  /**
   * Sends a move and animates its result. Until then, the balances in the hall stay as they are, because they would
   * reveal the prize.
   */
  private async sendAndAnimate<Reply extends object>(
    { send, showResult }: Move<Reply>,
    { act_id, isCurrent }: RunningMove,
  ): Promise<Reply | null> {
    if (showResult) lockBalances(true);
    try {
      const reply = await send();
      hub.activityManager.clearDetailCache(act_id);

      if (reply && showResult && isCurrent()) {
        // If the player hides the window, the prize is shown without waiting for the end of the animation.
        await Promise.race([showResult(reply, isCurrent), this.waitUntilHidden()]);
      }
      return reply;
    } finally {
      if (showResult) lockBalances(false);
    }
  }

  /** Sends a move as an action of the activity. */
  protected async sendAction(
    action_type: number,
    fields: object = {},
  ): Promise<HallReply<'reportActivityAction'> | null> {
    const { act_id } = this.parms;
    const message = { act_id, action_type, apk_id: AppConfig.ApkID, ...fields };
    return this.checkGranted(await request(Hall.reportActivityAction, message, { spends: true }));
  }

  /** Sends a move that draws a prize. */
  protected async requestPrize(fields: Claim = {}): Promise<ClaimReply | null> {
    const { act_id } = this.parms;
    const reply = this.checkGranted(await request(Hall.claimActivityReward, { act_id, ...fields }, { spends: true }));
    if (reply) this.isGotReward = true;
    return reply;
  }

  /** Claims a reward, but not while a move is running. */
  protected override async claim(fields: Claim = {}, options: ClaimOptions = {}): Promise<ClaimReply | null> {
    return this.isBusy ? null : super.claim(fields, options);
  }

  /** Lets the player pay for a move, then makes it. Does nothing if a move is already running. */
  protected payThen(price: Price, makeMove: () => void): void {
    if (!this.isBusy) this.pay(price, makeMove);
  }

  /**
   * Lets the player pay for getting more of a prize, then makes the move that claims it. The popup that offers this may
   * open before the move that won the prize has ended, so the new move waits for that.
   */
  protected payForMore(price: Price, makeMove: () => void): void {
    this.pay(price, () => void this.latestMove.then(makeMove));
  }

  private pay(price: Price, makeMove: () => void): void {
    const { advert, share, diamonds } = price;
    if (advert) watchAd(advert, makeMove, { owner: this });
    else if (share) this.share(share, makeMove);
    else if (diamonds) void this.payWithDiamonds(diamonds, price, makeMove);
    else makeMove();
  }

  private share(way: ShareWay, makeMove: () => void): void {
    if (canShare(way)) shareFor(this, way, makeMove);
    else hub.UiToast.showToast('非移动设备');
  }

  /** Makes the move if the player agrees to pay. A player with too few diamonds can buy some first. */
  private async payWithDiamonds(
    costNum: number,
    { purpose: desc = '', topUpNote }: Price,
    makeMove: () => void,
  ): Promise<void> {
    const isCurrent = this.trackOpening();
    const choice = await payDiamonds({ costNum, desc, desc2: topUpNote });
    if (!choice) return;

    if (choice !== 'diamonds') {
      // The player has chosen a top-up. Without `topUpNote`, they have to tap again afterwards to make the move.
      const moveFollows = !!topUpNote;
      // If no move follows, `window_flag` asks the server to show the diamonds that were bought.
      const param = moveFollows ? this.activity : { ...this.activity, window_flag: 1 };
      const isToppedUp = await this.topUp.order(choice.shopItem, choice.act_data, param);
      if (!isToppedUp || !moveFollows) return;
    }

    if (isCurrent()) makeMove();
  }

  private checkGranted<Reply extends { ret: number; err_id?: number }>(reply: Reply | null): Reply | null {
    // The game's window may already be closed: its prize popup can stay open and send another request, to multiply the
    // prize.
    if (!this.isRunning) return successOrShowRefusal(reply);

    const granted = successOrNull(reply);
    if (reply && !granted) this.onRefused(reply.err_id ?? 0);
    return granted;
  }

  /** Returns the activity's new details if the response to a claim contains them. */
  private detailFrom(reply: { act_data?: unknown } | null): ActivityDetail | null {
    const act_data = reply?.act_data;
    return typeof act_data === 'string' && this.currActiveData ? { ...this.currActiveData, act_data } : null;
  }

  private waitUntilHidden(): Promise<void> {
    return new Promise((done) => {
      this.stopWaiting = done;
    });
  }
}

/** Returns `MiniGame` as the base class of a small game whose page has this layout. */
export const miniGameFormOf = baseWithFields(MiniGame);
