import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { successOrShowRefusal } from '../../core/tools/replies.ts';
import { MAX_COVER_SECONDS } from '../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { TreasureRun } from '../../core/wire/hall/beastRooms.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { askToConfirm } from '../../net/questions.ts';
import { PendingTopUp } from '../../services/pay/PendingTopUp.ts';
import { COINS } from '../../services/player/items.ts';
import { payDiamonds } from '../../services/shop/payDiamonds.ts';
import { closeProfile } from '../../table/players/playerProfile.ts';
import { parseResultWords } from '../../table/protocol/resultWords.ts';
import { showTiles } from '../../table/screens/handTiles.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, rich, setText, text } from '../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { INK } from '../../ui/kit/palette.ts';
import { BeastClient } from './BeastClient.ts';
import { CountedSum } from './CountedSum.ts';
import { duelData } from './duelData.ts';
import { greatSign } from './greatSign.ts';
import { type Price, runOptions } from './run.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameshennbzdiss: Treasure;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    change_total_score: [total: number];
  }
}

const actionButton = (words: string, color: 'paper' | 'jade' | 'gold') =>
  btn(words, { color, size: [190, 80], fontSize: 30, sub: ' ' });

export const treasureLayout = dialog(
  { size: [980, 620], title: '神兽宝藏', staysOpen: true },
  {
    'hands@RichText': rich('', { at: [0, 196], fontSize: 26, weight: 700, color: INK.second }),
    'btnFeelback@': btn('意见反馈', { color: 'paper', at: [398, 196], size: [140, 50] }),
    'tiles@': autoLayout({ at: [0, 140], layout: { spacingX: 0 } }, {}),
    'sign@Sprite': image(null, { at: [300, 20], size: [272, 130] }),
    'rays@': image('art://light-rays', { at: [0, 14], size: [330, 330], glow: true, hidden: true }),
    'chest@Sprite': image(null, { at: [0, 14], size: [180, 180] }),
    'sum@Label': text('', { at: [0, -96], fontSize: 56, weight: 900, color: '#E0701A' }),
    'gain@Label': text('', { at: [0, -140], fontSize: 24, color: INK.second }),
    buttons: autoLayout(
      { at: [0, -222], layout: { spacingX: 16 } },
      {
        'btndetail@': btn('详情', { color: 'jade', size: [120, 66] }),
        'btnLeave@': closeOnTap(btn('返回大厅', { color: 'paper', size: [180, 66] })),
        'btnTake@': actionButton('领取', 'jade'),
        'btnMore@': actionButton('多倍领取', 'gold'),
        'btnAgain@': actionButton('再来一局', 'gold'),
      },
    ),
  },
);

function formatCost({ hasAdvert, diamonds }: Price): string {
  if (hasAdvert) return '看广告';
  return diamonds ? `${diamonds}钻石` : '免费';
}

/** Texts for what the player pays for, and for what happens automatically after a top-up. */
const AGAIN_TEXTS = { desc: '再来一局', desc2: '充值成功后，将自动开始下一局' };
const CLAIM_TEXTS = { desc: '领取奖励', desc2: '充值成功后，将自动领取奖励' };

/**
 * Window shown after each hand of a run (a series of hands). The player can play the next hand or take the treasure.
 * The window also opens when a player returns to an unfinished run.
 */
export class Treasure extends formOf(treasureLayout) {
  private readonly runningAction = new OneAtATime();
  private readonly topUp = new PendingTopUp('beast');
  private sumCounter!: CountedSum;
  private run!: TreasureRun;
  /** The player has come from the hall and has no seat at the table yet. */
  private isEntry = false;
  /** Whether the room is open, so that the player can continue the run. */
  private isOpen = true;
  /** The player has claimed the treasure, but no response has arrived yet. */
  private hasClaimed = false;

  override init(node: Node): void {
    super.init(node);
    this.sumCounter = new CountedSum(this.sum);

    const bindButton = (target: Node, action: () => Promise<void>) =>
      UIEventListener.Get(target).Click(() => void this.runningAction.run(action));
    bindButton(this.btnAgain, () => this.continueRun());
    bindButton(this.btnTake, () => this.take(1));
    bindButton(this.btnMore, () => this.take(this.run.multi_n));
    bindButton(this.btnLeave, () => this.leave());
    UIEventListener.Get(this.btndetail).Click(() => eventMananger.sendEvent(GmeventName.g_uigameresultshow));
    UIEventListener.Get(this.btnFeelback).Click(() => showForm('UiHallFeedback'));
    this.btnFeelback.active = !env.native;
  }

  private get options() {
    const { ticketsType = [], ticketsCounts = [] } = D.godBeastRoom[this.run.room_id] ?? {};
    return runOptions(this.run, { ticketsType, ticketsCounts }, this.isOpen);
  }

  override reload(run: TreasureRun, isEntry = false): void {
    this.run = run;
    this.isEntry = isEntry;
    this.isOpen = true;
    this.hasClaimed = false;
    closeProfile();

    const { total_score, cur_score: gain = 0 } = run;
    this.hands.text = titleOf(run);
    this.gain.text = isEntry ? '' : gainText(gain);

    this.chest.picture = pictureAt(total_score ? 'art://item-box-open' : 'art://item-box-closed');
    this.rays.active = gain > 0;
    stopTweens(this.rays);
    tween(this.rays).by(12, { angle: -144 }).forever().start();

    this.showHand();
    this.showOptions();
    // Shows the sum before the last hand. Its gain is added once the window is fully open.
    const previousSum = total_score - gain;
    this.sumCounter.show(previousSum);
    void this.updateOpenState();
  }

  override renew(): void {
    void this.updateOpenState();
  }

  /** Once the window is fully open, the sum counts up by the gain of the last hand. */
  override onPlayShowEnd(): void {
    const { total_score, cur_score = 0 } = this.run;
    if (!cur_score) return;

    eventMananger.sendEvent('change_total_score', total_score);
    hub.AudioHelper.Self?.playClip(AudioName.eff_add_score);
    void this.sumCounter.countTo(total_score).then(() => this.bounceChest());
  }

  private bounceChest(): void {
    if (!this.node.active) return;
    hub.AudioHelper.Self?.playClip(AudioName.reward);
    tween(this.chest.node).to(0.15, { scale: 1.2 }).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
  }

  /** Shows the player's final hand and, for a great pattern, its name in special lettering. */
  private showHand(): void {
    this.tiles.removeChildren();
    this.sign.picture = null;
    this.btndetail.active = false;
    if (this.isEntry) return;

    const { board, record } = tableData(duelData);
    const { mySite } = globalData;
    const hasWon = record?.husite === mySite;
    const ownSeat = board.seats[mySite];
    if (ownSeat) showTiles(this.tiles, ownSeat, [], { hasWon });

    // Without a winner, there are no details.
    this.btndetail.active = !!record;
    if (!hasWon) return;

    // The main pattern comes first.
    const [patternName = ''] = parseResultWords(record.scoreArr[mySite]?.strContent).patterns;
    const sign = greatSign(patternName);
    if (sign) this.sign.picture = pictureAt(sign);
  }

  /**
   * Updates the choices depending on whether the room is still open. This is requested from the server, because a wrong
   * device clock could hide a treasure that is still available. If the treasure has already been paid out, the window
   * closes.
   */
  private async updateOpenState(): Promise<void> {
    const isCurrent = this.trackOpening();
    const rooms = await hub.shenshouService.getShenshouRoomList();
    if (!rooms || !isCurrent()) return;

    this.isOpen = rooms.data[this.run.room_id]?.active === 1;
    this.showOptions();

    // Claiming the treasure closes the room. If the room is closed and a claim has had no response, the response may
    // have been lost.
    const mayBePaidOut = this.hasClaimed && !this.isOpen;
    if (!mayBePaidOut) return;

    const isPaidOut = await this.isPaidOut();
    if (isPaidOut && isCurrent()) this.openRoomList();
  }

  /** Whether the server has already paid out the treasure, although its response got lost. */
  private async isPaidOut(): Promise<boolean> {
    const { room_id, ju, total_score } = this.run;
    const runs = await hub.shenshouService.getShenshouRecordList();
    if (!runs) return false;

    return runs.data.some(
      (entry) => entry.room_id === room_id && entry.ju === ju && entry.score === total_score && entry.recv,
    );
  }

  /** Shows a button for each possible choice, with its price below. */
  private showOptions(): void {
    const { again, take, takeMore } = this.options;
    showPrice(this.btnAgain, again);
    showPrice(this.btnTake, take);
    showPrice(this.btnMore, takeMore);

    const { multi_n: factor } = this.run;
    setText(this.btnMore, factor === 2 ? '双倍领取' : `${factor}倍领取`);
  }

  // ---- the player's choices

  private async continueRun(): Promise<void> {
    const isCurrent = this.trackOpening();
    await withWaitingOverlay(this.updateOpenState(), MAX_COVER_SECONDS);

    const { again } = this.options;
    if (!isCurrent()) return;

    if (again) {
      await this.payAndRun(again, AGAIN_TEXTS, async () => this.startHand());
      return;
    }

    const message = '神兽已离开，不能继续进行对战了。宝藏即将关闭，请领取奖励后退出宝藏';
    await askToConfirm({ message, ok: '确定' });
  }

  private startHand(): void {
    this.hide();

    const client = tableClient(BeastClient);
    if (this.isEntry) {
      client.sitDown();
      return;
    }

    // Clears the last hand and its opponent from the table.
    eventMananger.sendEvent(EventName.gold_re_start_match);
    client.startGame();
  }

  /** Takes the treasure `times` times, which ends the run. */
  private async take(times: number): Promise<void> {
    const { again, take, takeMore } = this.options;
    const price = times > 1 ? takeMore : take;
    if (!price) return;

    const canPlayOn = again !== null;
    if (canPlayOn) {
      const question = { message: '领取后本次宝藏之旅结束，确定领取吗？', ok: '领取', cancel: '我再想想' };
      const isConfirmed = await askToConfirm(question);
      if (!isConfirmed) return;
    }

    await this.payAndRun(price, CLAIM_TEXTS, () => this.claim(times));
  }

  /**
   * Asks the player to spend the diamonds, or to top up if they have too few, before `action` runs. The server deducts
   * the diamonds itself.
   */
  private async payAndRun({ diamonds }: Price, words: typeof CLAIM_TEXTS, action: () => Promise<void>): Promise<void> {
    const isCurrent = this.trackOpening();
    // If the price isn't in diamonds, the player needs neither a question nor a top-up, so the action runs at once.
    const payment = diamonds ? await payDiamonds({ costNum: diamonds, ...words }) : 'diamonds';
    const isCancelled = !payment;
    if (isCancelled || !isCurrent()) return;

    const hasEnoughDiamonds = payment === 'diamonds';
    if (hasEnoughDiamonds) return action();

    // The player has chosen a top-up. It isn't awaited, so that they can choose something else during the payment.
    void this.topUp.order(payment.shopItem, payment.act_data).then((isPaid) => {
      if (isPaid && isCurrent()) void this.runningAction.run(action);
    });
  }

  private async claim(times: number): Promise<void> {
    const isCurrent = this.trackOpening();
    this.hasClaimed = true;

    const response = await hub.shenshouService.getShenshouReward(this.run.room_id, times);
    if (!isCurrent() || !response) return;

    this.hasClaimed = false;
    if (!successOrShowRefusal(response)) return;

    const { gold_num: coins } = response;
    if (coins > 0) {
      const props = [{ prop_id: COINS, prop_num: coins }];
      hub.UiPropRewards.showProp({ props, okCallback: () => this.openRoomList() });
    } else {
      this.openRoomList();
    }
  }

  private openRoomList(): void {
    this.hide();
    void hub.scenceManager.enter_hall(() => showForm('uiShenshouRoom'), false);
  }

  private async leave(): Promise<void> {
    const isCurrent = this.trackOpening();
    // The room may have closed while the window was open.
    await withWaitingOverlay(this.updateOpenState(), MAX_COVER_SECONDS);
    if (!isCurrent()) return;

    if (this.options.losesAll) {
      const message = '宝藏入口已关闭，退出后将不能再领取本次奖励，需要再考虑下吗？';
      // Only the button in this dialog gives up the reward. Closing the dialog in any other way keeps it.
      const isConfirmed = await askToConfirm({ message, ok: '放弃奖励', cancel: '我再想想' });
      if (!isConfirmed) return;
    }

    if (!isCurrent()) return;
    if (this.options.leave) return this.endRun();

    this.hide();
    eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  }

  /** Ends a run (a series of hands) that has brought no winnings. Otherwise the server would keep its room occupied. */
  private async endRun(): Promise<void> {
    const isCurrent = this.trackOpening();
    await hub.shenshouService.getShenshouReward(this.run.room_id, 1);
    if (isCurrent()) this.openRoomList();
  }

  override onPlayHideEnd(): void {
    this.topUp.forget();
  }
}

/** Shows the price on a button. Hides the button if the player can't choose it. */
function showPrice(button: Node, price: Price | null): void {
  button.active = !!price;
  if (price) setSubtitle(button, formatCost(price));
}

/** Returns the room's name, and which hand of the run (a series of hands) has been played. */
function titleOf({ room_id, ju: handNumber, ju_limit: handCount }: TreasureRun): string {
  const roomName = D.godBeastRoom[room_id]?.roomname ?? '';
  const isLastHand = handNumber === handCount;
  const handText = isLastHand ? '最后一局' : `第<color=#E65218>${handNumber}</color>/${handCount}局`;
  return `${roomName}　${handText}`;
}

const gainText = (gain: number): string => (gain ? `本局 +${gain.toLocaleString('en')}` : '本局没有收获');
