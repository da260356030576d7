import { currencyOfItem } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { COINS } from '../../services/player/items.ts';
import { countOf, itemCountText } from '../../services/player/me.ts';
import { showItemIcon } from '../../services/player/showItemIcon.ts';
import type { View } from '../../table/protocol/seats.ts';
import { announceOper, announceSign } from '../../table/screens/announceOper.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { BUY_TILES_GAME_ID, maipai_action_type } from './actions.ts';
import { mainLayout } from './mainLayout.ts';
import { maipaimjClient } from './maipaimjClient.ts';
import { formatPoolShare, formatRewardTxt, nextPrice, type SessionRow, totalCost } from './rows.ts';
import { sendAction } from './sendAction.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uimaipaimjMain: uimaipaimjMain;
  }
}

const PRICE_COLOR = '#953313';
const UNAFFORDABLE_COLOR = '#DF3821';
/** How often the reward pool is updated, in seconds. */
const POOL_INTERVAL = 2;
/** The player's place on the screen. */
const OWN_VIEW = 0;
/** How long the sign that announces a move is shown, in seconds. */
const SIGN_TIME = 0.8;

/** Returns the configuration of the current room. */
const sessionRow = (): SessionRow | undefined => D.Session[globalData.entergame?.room_id ?? 0];

/**
 * Controls shown over the table: the room's name, the reward pool, and the buttons to start, buy a tile and give up.
 */
@window('ui_maipaimj://uimaipaimjMain', mainLayout)
export class uimaipaimjMain extends formOf(mainLayout) {
  private isMoneyFrozen = false;

  override init(node: Node): void {
    super.init(node);

    const onClick = (button: Node, action: () => void) => UIEventListener.withSharedCooldown(button).Click(action);
    onClick(this.btn_rule, () => {
      showForm('UiHallRule', BUY_TILES_GAME_ID, 0);
    });
    onClick(this.btn_exit, () => void this.exit());
    onClick(this.btn_startGame, () => this.startGame());
    onClick(this.btn_getCard, () => void this.buy());
    onClick(this.btn_getGiveup, () => this.giveUp());
  }

  override reload(): void {
    this.reset();
    this.setRoomInfo();
    this.setLianXu_count();
    this.setMoneyFrozen(false);
    this.unscheduleAll();
    void this.showRewardPool();
    this.schedule(() => void this.showRewardPool(), POOL_INTERVAL);
  }

  private get client(): maipaimjClient {
    return tableClient(maipaimjClient);
  }

  /** Id of the item that this room's prices are paid in. */
  private get currencyId(): number {
    return sessionRow()?.Prop_ID ?? COINS;
  }

  private get balance(): number {
    return countOf(this.currencyId);
  }

  private amount(count: number): string {
    return dovTools.formatItemNum(this.currencyId, count);
  }

  // ---- display

  reset(): void {
    for (const node of [this.btn_startGame, this.btn_getCard, this.btn_getGiveup, this.waitOutPai]) node.active = false;
    this.tingpaizhong.active = this.leijinode.active = false;
  }

  initInfo({ win_count = 0 }: { win_count?: number }): void {
    hub.maipaiLogic.win_count = win_count;
    this.setRoomInfo();
    this.setLianXu_count();
  }

  showStartGameBtn(isShown: boolean): void {
    this.btn_startGame.active = isShown;
    this.showMoney();
  }

  showMaiPaiBtn(isShown: boolean): void {
    this.btn_getCard.active = isShown;
  }

  showGiveUpBtn(isShown: boolean): void {
    this.btn_getGiveup.active = isShown;
  }

  showOutPaiTips(isShown: boolean): void {
    this.waitOutPai.active = isShown;
    this.setPromptsCovered(false);
  }

  /** Hides the discard hint and the buy button while the list of winning tiles is shown in their place. */
  setPromptsCovered(isCovered: boolean): void {
    this.waitOutPai.opacity = this.btn_getCard.opacity = isCovered ? 0 : 255;
  }

  showTingPaiZhong(isShown: boolean): void {
    this.tingpaizhong.active = isShown;
  }

  setRoomInfo(): void {
    const row = sessionRow();
    if (!row) return;
    this.label_roomname.text = row.Session;
    this.label_danbeireward.text = this.amount(row.Base_score);
    this.label_bilireward.text = formatPoolShare(row);
    for (const icon of [this.icon_start, this.icon_buy, this.icon_gold]) void showItemIcon(icon, row.Prop_ID);
  }

  setLianXu_count(count = hub.maipaiLogic.win_count): void {
    const requiredWins = sessionRow()?.ontinuous ?? 0;
    this.label_lianxucount.text = `${Math.min(count, requiredWins)}次`;
    this.label_counttips.text = `胡牌${requiredWins}次可分奖池`;
  }

  /** Shows what the tiles bought in this game have cost so far. */
  setLeiJi_count(): void {
    const row = sessionRow();
    this.leijinode.active = !!row;
    if (row) this.label_leiji.text = this.amount(totalCost(row, hub.maipaiLogic.buy_count));
  }

  setMaiPaiGold(): void {
    this.label_left.text = `还可买${hub.maipaiLogic.leavelPai}张`;
    this.showPrice(this.label_buygold, (row) => nextPrice(row, hub.maipaiLogic.buy_count));
  }

  private showPrice(label: Label, priceOf: (row: SessionRow) => number): void {
    const row = sessionRow();
    if (!row) return;
    const price = priceOf(row);
    label.text = this.amount(price);
    label.color = this.balance < price ? UNAFFORDABLE_COLOR : PRICE_COLOR;
  }

  /** While frozen, the shown balance stays as it is, although the server may already have paid the reward for a win. */
  setMoneyFrozen(isFrozen: boolean): void {
    this.isMoneyFrozen = isFrozen;
    this.showMoney();
  }

  @listen_method([EventName.on_user_change, EventName.on_bag_itemChange])
  showMoney(): void {
    if (!this.node.active || this.isMoneyFrozen) return;
    this.label_mygold.text = itemCountText(this.currencyId);
    this.showPrice(this.label_startgold, ({ lead }) => lead);
    this.setMaiPaiGold();
  }

  async showRewardPool(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = successOrNull(await sendAction(maipai_action_type.reward_pool));
    // If the request fails, the amount shown so far stays.
    if (response && isCurrent()) this.setRewardpoolLabel(response.act_data?.reward_pool ?? 0);
  }

  setRewardpoolLabel(amount: number): void {
    if (amount >= 0) this.label_rewardpool.text = formatRewardTxt(amount);
  }

  /** Announces a move of the player, such as a kong, with the effects that they have equipped. */
  callOut(code: number): void {
    void announceOper(this, OWN_VIEW, code);
  }

  announcementNodeOf(): Node {
    return this.effroot;
  }

  show_sign(view: View, name: string): Promise<void> {
    return announceSign(this, view, `art://tiles/call-${name}`, SIGN_TIME);
  }

  // ---- button handlers

  private startGame(): void {
    const missingAmount = (sessionRow()?.lead ?? 0) - this.balance;
    if (missingAmount > 0) this.offerTopUp((name) => `您的${name}不足,请前往补充${name}`, missingAmount);
    else void this.client.sendStartGame();
  }

  private async buy(): Promise<void> {
    const { isFull, leavelPai, buy_count } = hub.maipaiLogic;
    const row = sessionRow();
    if (!row || this.client.isPaying) return;
    if (isFull) return hub.UiToast.showToast('现在不能拿牌');
    if (leavelPai <= 0) return hub.UiToast.showToast('牌拿光了');

    const missingAmount = nextPrice(row, buy_count) - this.balance;
    if (missingAmount > 0) {
      return this.offerTopUp((name) => `当前剩余可开牌次数${leavelPai}次，\n是否前往补充${name}？`, missingAmount);
    }

    // The button is hidden while the purchase is running. It returns if the player didn't get a tile.
    this.showMaiPaiBtn(false);
    const isCurrent = this.trackOpening();
    const isBought = await this.client.buyTile();
    if (!isBought && isCurrent() && this.client?.isPlaying) this.showMaiPaiBtn(true);
  }

  /**
   * Asks a player who can't afford something whether they want to top up. `messageFor` returns the question for a
   * currency with this name.
   */
  private offerTopUp(messageFor: (name: string) => string, missingAmount: number): void {
    const { name } = currencyOfItem(this.currencyId);
    const question = { title: `${name}不足`, message: messageFor(name), ok: `补充${name}`, cancel: '取消' };

    showQuestion(question, () => void this.openTopUp(missingAmount));
  }

  /** Opens the shop. If an activity offers the missing coins, that offer is opened instead. */
  private async openTopUp(missingAmount: number): Promise<void> {
    if (this.currencyId === COINS) {
      const hasOpenedOffer = await hub.activityManager.checkMaiPaiActList(missingAmount);
      if (hasOpenedOffer) return;
    }
    if (!this.isRunning) return;

    const { shopPage } = currencyOfItem(this.currencyId);
    showForm('uiShoppingMallEx', shopPage);
  }

  private async exit(): Promise<void> {
    const { isPlaying, isPaying, data } = this.client;
    const isShowingWin = data.huing;
    if (isShowingWin) return;
    if (isPlaying || isPaying) return hub.UiToast.showToast('游戏过程中不能退出');

    // Some activities open an offer for players who are about to leave. They then stay at the table.
    const hasOpenedOffer = await hub.activityManager.checkActiveShow(SCENE_TYPE.LEAVING_BUY_TILES);
    const canLeave = !hasOpenedOffer && this.isRunning && !this.client.isPlaying;
    if (canLeave) eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  }

  private giveUp(): void {
    const message = `当前剩余可开牌次数${hub.maipaiLogic.leavelPai}次, \n 确定放弃牌局？`;
    showQuestion({ message, ok: '确定', cancel: '取消' }, async () => {
      const { client } = this;
      // The player can't give up while a purchase is running, because its response would continue the finished game.
      if (!client?.isPlaying || client.isPaying) return;
      const isEnded = await client.sendExitGame();
      if (isEnded && client === globalData.gameClient) await client.enterMaipaiGame(true);
    });
  }
}
