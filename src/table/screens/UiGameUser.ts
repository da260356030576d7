import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableDataOrNull } from '../../core/state/openTable.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { GONE } from '../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { handlePush, type PushHandlers } from '../../core/wire/pushes.ts';
import type { Node } from '../../engine/Node.ts';
import { shake } from '../../engine/shake.ts';
import { tween } from '../../engine/tween.ts';
import { withTimeout } from '../../engine/withTimeout.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { COINS } from '../../services/player/items.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { balanceIn, currentRoom } from '../../services/rooms/roomRows.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { loadRanks } from '../client/deskRanks.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { type Badge, mjDataBase } from '../client/mjDataBase.ts';
import { playerBadges } from '../client/playerBadges.ts';
import { tableCurrency } from '../coins/amounts.ts';
import { type Balance, loadDeskBalances } from '../coins/balances.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { ThrowQueue } from '../throwing/ThrowQueue.ts';
import { chatFrameOf } from './chatFrames.ts';
import { showFansCards } from './fansCards.ts';
import { SeatPanel } from './SeatPanel.ts';
import { showChatBubble, showEmoteBubble } from './speech.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameUser: UiGameUser;
  }
}

const layout = screen({});

/** Reads from push messages which players have lost their connection or returned. */
const connectionUpdates: PushHandlers<{ uid: number; isOnline: boolean }[]> = {
  deskPlayerDisconnected: ({ op_user_id }) => [{ uid: op_user_id, isOnline: false }],
  deskPlayerConnectionChanged: ({ uid, flag }) => [{ uid, isOnline: flag === 1 }],
  tournamentPlayerConnectionChanged: ({ uid, flag }) => [{ uid, isOnline: flag === 1 }],
  friendSeatsChanged: ({ room_user }) =>
    room_user.map(({ uid, u_netstate }) => ({ uid, isOnline: u_netstate !== GONE })),
};

/**
 * How long to wait for the payments of a finished hand, in seconds. Afterwards, the same time is the limit for showing
 * all earlier moves.
 */
const PAYMENT_TIMEOUT = 4;
/** How a panel shakes that was hit: distances from its place, and the seconds from one to the next. */
const [HEAD_SHAKE, HEAD_SHAKE_TIME] = [[35, 0, 20, 0, 7, 0, 3, 0], 0.08];

/** True at a coin table whose hand hasn't begun or has ended. Balances that change then aren't part of a payment. */
const isBetweenCoinHands = () => globalData.isForCoins() && globalData.deskStateType !== DeskState.playing;

/** True during a hand for coins that are only paid after its end. */
const isBeforePayments = () => globalData.isForCoins() && !!globalData.getMjconfig()?.table?.paysAfterHand;

/** Updates the balance that is shown next to a streamer's code. */
const updateStreamCard = (score: number) =>
  eventMananger.sendEvent(EventName.ExchangeData_Update, [globalData.currExchangeData, score]);

/** Window with a panel for each player at the table, which also shows their marks for the current hand. */
@window('ui_game_base://UiGameUser', layout)
export class UiGameUser extends formOf(layout) {
  private panels: SeatPanel[] = [];
  /** Whether a payment of the current hand has been shown. */
  private hasPayments = false;
  private readonly thrownItems = new ThrowQueue(this, (view) => this.panels[view]?.headPosition);

  override init(node: Node): void {
    super.init(node);
    this.panels = [0, 1, 2, 3].map((view) => new SeatPanel(node, view));
    void hub.strenghelper.syncTip(node);
  }

  /** Called when a player sits down, and at the start of each hand. */
  override reload(): void {
    this.reflash();
    for (const panel of this.panels) panel.showTitle();
    this.showMarks();
    void this.loadFriendStates();
  }

  /** Updates the panels of all players. */
  reflash(): void {
    for (const view of this.panels.keys()) this.updatePlayerInfo(view);
  }

  updatePlayerInfo(view: View): void {
    this.panels[view]?.show(this.playerAt(view));
  }

  /** Updates only the names, because those of bots arrive after the panels have opened. */
  showNames(): void {
    for (const player of globalData.deskPlayers) this.panelOf(player.site)?.showName(player);
  }

  override onPlayHideEnd(): void {
    this.thrownItems.stop();
  }

  /** Returns the player at this place. Players who have just been found are left out until their data has arrived. */
  private playerAt(view: View): DeskPlayer | undefined {
    const isSearching = globalData.deskStateType === DeskState.searching;
    if (isSearching && view !== 0) return undefined;

    const site = mjTools.index_2_site(view);
    return globalData.deskPlayers.find((player) => player.site === site);
  }

  // ---- marks of a hand

  hideflg(): void {
    this.thrownItems.clear();
    for (const panel of this.panels) panel.removeHandMarks();
  }

  show_zhuang(): void {
    const { currZhuangSite: banker, hidesBanker } = globalData.gameData!;
    const bankerView = hidesBanker ? -1 : mjTools.site_2_index(banker);
    for (const [view, panel] of this.panels.entries()) panel.setMark('flgzhuang', view === bankerView);
  }

  showHeadLight(view: View): void {
    for (const [panelView, panel] of this.panels.entries()) panel.setMark('light', panelView === view);
  }

  /** Hides the countdown of all players except the one whose turn it is. */
  SetInitCount(activeSite: Seat): void {
    for (const [view, panel] of this.panels.entries()) {
      if (mjTools.index_2_site(view) !== activeSite) panel.showTime('');
    }
  }

  /** Shows a player's remaining time. */
  SetleftCount(site: Seat, text: string): void {
    this.panelOf(site)?.showTime(text);
  }

  /** Updates the marks and badges at each player's panel. */
  showMarks(): void {
    const { gameData } = globalData;
    if (!gameData) return;

    for (const [view, panel] of this.panels.entries()) {
      const site = mjTools.index_2_site(view);
      const handMarks = gameData.seatMarks(site);
      const badges = [...(handMarks.badges ?? []), ...this.badgesOfPlayer(view)];
      panel.showMarks({ ...handMarks, badges }, site);
    }
  }

  /** Returns the badges that don't depend on the hand but on the player at this seat, such as those for their rank. */
  private badgesOfPlayer(view: View): Badge[] {
    const player = this.playerAt(view);
    return player ? playerBadges(tableDataOrNull(mjDataBase) ?? {}, player) : [];
  }

  /** Marks the players who rank among the best at this game. */
  @listen_method([EventName.on_update_desk_rank, EventName.ON_GAME_RECONNECT])
  async onRanks(): Promise<void> {
    const hasRanks = await loadRanks();
    if (hasRanks && this.isValid) this.showMarks();
  }

  /** Briefly shows the fan club cards that players have equipped. */
  showFansCard(): void {
    const uids = this.panels.map((_, view) => this.playerAt(view)?.uid ?? 0);
    const cards = this.panels.map(({ fansCard }) => fansCard);
    void showFansCards(cards, uids);
  }

  // ---- tournaments

  set_matchfenArr(score: number, site: Seat): void {
    const player = globalData.deskPlayers.find((entry) => entry.site === site);
    // Stores the player's score, so that the panel also shows it the next time.
    if (player) player.score = score;
    this.panelOf(site)?.showPoints(score);
    if (site === globalData.mySite) updateStreamCard(score);
  }

  /**
   * Shows a medal for a player's rank at a tournament's table. `rank` is 1 to 3; with any other value, there is no
   * medal.
   */
  set_matchrankArr(rank: number, site: Seat): void {
    this.panelOf(site)?.showRankMedal(rank);
  }

  // ---- chat

  talk(view: View, words: string): void {
    if (this.panels[view]) showChatBubble(this.node, view, words, chatFrameOf(view));
  }

  showEmote(view: View, emote: string): void {
    if (this.panels[view]) showEmoteBubble(this.node, view, emote);
  }

  /** Center of a player's portrait, relative to the center of the screen. */
  headPositionOf(view: View): readonly [x: number, y: number] {
    return this.panels[view]?.headPosition ?? [0, 0];
  }

  /** Shakes the panel of a player who was hit by an item. */
  shakeHead(view: View): void {
    const panel = this.panels[view]?.node;
    if (!panel) return;

    shake(panel, ({ y }) => {
      const movement = tween(panel);
      for (const offset of HEAD_SHAKE) movement.to(HEAD_SHAKE_TIME, { y: y + offset });
      return movement;
    });
  }

  /** Throws an item from one player to another. */
  attack(from: View, to: View, goods: number): void {
    this.thrownItems.add(from, to, goods);
  }

  // ---- state of the players

  set_userdelegate(view: View, on: boolean): void {
    this.panels[view]?.setMark('delegate', on);
  }

  /** Marks a player as out of coins; `isBroke` is false once they have some again. */
  showBroke(site: Seat, isBroke: boolean, isAnimated = true): void {
    this.panelOf(site)?.showBroke(isBroke, isAnimated);
  }

  /**
   * Marks the players whose stakes are doubled. `isDoubled` has an entry for each seat. At the start of a hand the
   * doublings are also announced.
   */
  updateDoubleState(isDoubled: boolean[], isAnnounced = false): void {
    // The announcements appear in the table's main window.
    const main = isAnnounced ? hub.uiManager.get_loaded_ui('UiGameMain') : null;
    const isAnyDoubled = isDoubled.includes(true);
    if (main && isAnyDoubled) hub.AudioHelper.Self?.playClip(AudioName.oper_effect);

    for (const [site, isSeatDoubled] of isDoubled.entries()) {
      const announcementNode = main?.announcementNodeOf(mjTools.site_2_index(site));
      this.panelOf(site)?.showUserDouble(isSeatDoubled, announcementNode);
    }
  }

  /** Moves announced signs, such as those for the suits that the players have given up, to the players' panels. */
  flySignsToPanels(): void {
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    if (!main) return;
    for (const [view, panel] of this.panels.entries()) panel.flySignFrom(main.announcementNodeOf(view));
  }

  updateGoldGameOffline(uid: number, isOnline = true): void {
    this.panelOf(mjTools.getUidToSiteInGame(uid))?.setMark('offline', !isOnline);
  }

  private panelOf(site: Seat): SeatPanel | undefined {
    return this.panels[mjTools.site_2_index(site)];
  }

  // ---- push messages from the hall

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    for (const { uid, isOnline } of handlePush(connectionUpdates, id, message) ?? []) {
      if (uid && uid !== globalData.myUid) this.updateGoldGameOffline(uid, isOnline);
    }
  }

  /**
   * For friend rooms, the server only sends changes of the players' connections, so a player who returns to the table
   * requests the current state.
   */
  private async loadFriendStates(): Promise<void> {
    const { bfID: bf_id } = globalData;
    if (bf_id <= 0) return;
    const isCurrent = this.trackOpening();
    const room = successOrNull(await request(Hall.getFriendSeats, { bf_id }));
    if (room && isCurrent()) this.on_deal_hallmsg(Hall.friendSeatsChanged.id, room);
  }

  /**
   * Shows the players' balances after a payment. If `newBalances` is missing, they are fetched. Does nothing in
   * tournaments, which are played for points.
   */
  @listen_method(GmeventName.g_goldPiaofenEnd)
  async onBalances(newBalances?: Balance[]): Promise<void> {
    const { deskPlayers, matchID } = globalData;
    const isTournament = matchID > 0;
    if (isTournament) return;

    if (newBalances) this.hasPayments = true;
    const balances = newBalances ?? (await loadDeskBalances());

    // While the balances were loading, the player may have moved on to another desk.
    const haveOthersSatDown = deskPlayers !== globalData.deskPlayers;
    if (!this.isValid || haveOthersSatDown) return;

    for (const balance of balances) this.updateBalance(balance);
  }

  private updateBalance({ uid, cur_score: coins }: Balance): void {
    const player = globalData.deskPlayers.find((other) => other.uid === uid);
    if (player) player.score = coins;
    this.panelOf(mjTools.getUidToSiteInGame(uid))?.rollBalanceTo(coins);
    if (uid === globalData.myUid) updateStreamCard(coins);
  }

  /**
   * Updates the panel when the player has changed their portrait, or when a player's coins change other than by a
   * payment of the current hand.
   */
  @listen_method(EventName.on_user_change)
  onUserChange({ uid, prop, newValue }: UserChange): void {
    const player = globalData.deskPlayers.find((other) => other.uid === uid);
    if (!player) return;

    const isOwnPortrait = prop === 'head' && uid === globalData.myUid;
    if (isOwnPortrait) {
      player.head = newValue;
      this.panelOf(player.site)?.refreshHead(player);
    }

    // Rooms with another currency show its balance instead of the coins.
    const showsCoins = tableCurrency().item === COINS;
    const areCoinsChanged = prop === 'gold_bean';
    if (!areCoinsChanged || !showsCoins) return;

    if (isBetweenCoinHands()) {
      const readCoins = () => hub.userManager.getLocalUserData(uid).gold_bean;
      void this.showBalanceAfterPayments(uid, readCoins);
    } else if (uid === globalData.myUid && isBeforePayments()) {
      this.updateBalance({ uid, cur_score: newValue });
    }
  }

  /** Updates the player's balance if the room's currency is kept in their bag. */
  @listen_method(EventName.on_bag_itemChange)
  onBagChange(): void {
    if (!isBetweenCoinHands() || tableCurrency().balanceField) return;
    void this.showBalanceAfterPayments(globalData.myUid, () => balanceIn(currentRoom()));
  }

  @listen_method(EventName.on_game_desk_init)
  onHand(): void {
    this.hasPayments = false;
  }

  /**
   * Updates a player's balance. If the hand has just ended, waits until its payments have been shown, which may arrive
   * after its end. `readBalance` is called only then.
   */
  private async showBalanceAfterPayments(uid: number, readBalance: () => number): Promise<void> {
    const { deskPlayers, deskStateType } = globalData;
    const hasHandEnded = deskStateType === DeskState.over;
    if (hasHandEnded) await this.waitForPayments();

    const haveOthersSatDown = deskPlayers !== globalData.deskPlayers;
    if (!haveOthersSatDown) void this.onBalances([{ uid, cur_score: readBalance() }]);
  }

  private async waitForPayments(): Promise<void> {
    const client = globalData.gameClient as Partial<mjClientBase> | undefined;
    if (!this.hasPayments) await this.wait(PAYMENT_TIMEOUT);

    // The last payment may not have been shown yet, because earlier moves are still being shown.
    const allMovesShown = Promise.resolve(client?.paymentsShown);
    await withTimeout(allMovesShown, 1000 * PAYMENT_TIMEOUT).catch(() => {});
  }

  /** Called when the player moves on to another desk. They are then shown alone, with their balance. */
  @listen_method(EventName.gold_re_start_match)
  onSearch(): void {
    if (globalData.isForCoins()) this.showMyInitInfo(balanceIn(currentRoom()));
  }

  /** Shows only the player themselves, because the other seats are empty between two hands. */
  showMyInitInfo(score: number): void {
    const ownPlayer = globalData.deskPlayers.find(({ uid }) => uid === globalData.myUid);
    if (ownPlayer) ownPlayer.score = score;
    for (const [view, panel] of this.panels.entries()) panel.show(view === 0 ? ownPlayer : undefined);
  }
}
