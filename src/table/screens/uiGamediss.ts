import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableDataOrNull } from '../../core/state/openTable.ts';
import type { HandResult } from '../../core/wire/hall/coinRooms.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { showPlayer } from '../../services/player/showPlayer.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { leaveDeskIfNeeded, POOR, RICH } from '../../services/rooms/leaveOffer.ts';
import { balanceIn, currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { peekWhileHeld } from '../../ui/click/peekWhileHeld.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { setText } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { reportHandResult, showOffersAfterHand } from '../client/afterHand.ts';
import { isWatching } from '../client/mjClientBase.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { hideDetails } from '../client/showDetails.ts';
import { formatAmount, formatWithCurrency, tableCurrency } from '../coins/amounts.ts';
import { huntMark } from '../coins/hunt.ts';
import { RoundEnd } from '../coins/RoundEnd.ts';
import { showRefillCard } from '../coins/refillCard.ts';
import { mjTools } from '../mjTools.ts';
import { closeProfile } from '../players/playerProfile.ts';
import { allWords } from '../protocol/resultWords.ts';
import type { Seat } from '../protocol/seats.ts';
import { uigameDoubleStart } from '../start/uigameDoubleStart.ts';
import { showDanChange } from './danChange.ts';
import { outcomeWord, showOutcome } from './outcome.ts';
import {
  addPlayerRow,
  arrangeRow,
  fitAmounts,
  type PlayerRow,
  setRowState,
  showAmount,
  showPatterns,
} from './playerRow.ts';
import { seatPositionText } from './seatPositionText.ts';
import { ROW_POSITIONS, settlementLayout } from './settlementLayout.ts';
import { shareHand } from './shareHand.ts';
import { showVip } from './showVip.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamediss: uiGamediss;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    g_result_ui_show: [isShown: boolean];
    g_uigameresultshow: [];
  }
}

const BROKE_NOTE = { words: '破产', color: 'red' } as const;
const DOUBLED_NOTE = { words: '加倍', color: 'gold' } as const;
/** How long new players see their first settlement before the story of the introduction continues, in seconds. */
const STORY_DELAY = 2;
/** How long the player can read the result before an activity may cover it, in seconds. */
const READING_TIME = 4;
/** Selects activities: those with a button in the settlement, and those that open automatically after a hand. */
const { SETTLEMENT: IN_SETTLEMENT, AFTER_HAND: AFTER_RESULT } = SCENE_TYPE;

/**
 * Returns the player's balance after the hand. If the client hasn't received the new balance yet, it is calculated from
 * the result. A balance that was received may also include a jackpot.
 */
function currentBalance(oldBalance: number, score: number): number {
  const balance = balanceIn(currentRoom());
  return balance === oldBalance ? oldBalance + score : balance;
}

/** Returns the words that describe a player's hand in the settlement. There are none in card games. */
const handWordsOf = (site: Seat) => allWords(tableDataOrNull(mjDataBase)?.resultWords(site));

/** Settlement of a hand in a coin room, with the winners at the top and a button for the next hand. */
@window('ui_game_base://uiGamediss', settlementLayout)
export class uiGamediss extends formOf(settlementLayout) {
  private onClosed: () => void = () => {};
  private starter!: uigameDoubleStart;
  private roundEnd!: RoundEnd;
  /** The label with the player's own balance, and the balance before the hand. */
  private balanceLabel: Label | null = null;
  private oldBalance = 0;
  /** What the player has won or lost in the hand. */
  private ownScore = 0;
  /** For each seat, the player's row in the settlement and the words shown for their hand. */
  private readonly shownRows = new Map<Seat, { row: PlayerRow; words: readonly string[] }>();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;

    UIEventListener.Get(this.btnHall).Click(() => this.back_hall());
    UIEventListener.withSharedCooldown(this.btnClose).Click(() => this.back_hall(), AudioName.btnclose);
    UIEventListener.Get(this.btndetail).Click(() => eventMananger.sendEvent(GmeventName.g_uigameresultshow));
    peekWhileHeld(this.btnHide, this.root, this.background);

    UIEventListener.Get(this.btn_share).Click(() => shareHand());
    // A web page that embeds the game and the native app around it have their own ways to share.
    this.btn_share.active = !env.framed && !env.native;

    // The icon of the refill card shows or hides how long the card lasts.
    UIEventListener.Get(this.infinite).Click(() => {
      this.c_bg.active = !this.c_bg.active;
    });

    this.starter = this.next.addComponent(uigameDoubleStart);
    this.starter.init(this.next);
    this.roundEnd = new RoundEnd(this);
  }

  override reload(onClosed: () => void, result: HandResult): void {
    this.onClosed = onClosed;
    eventMananger.sendEvent(GmeventName.g_result_ui_show, true);

    const ownResult = result.players.find(({ user_id }) => user_id === globalData.myUid);
    this.ownScore = ownResult?.real_score ?? 0;

    this.showDetailsButton();
    const isLastHand = result.is_last_ju === 1;
    this.showNextHandButtons(isLastHand);

    // An open profile would cover the result, and the other window is for leaving before the end of the hand.
    closeProfile();
    hub.uiManager.HideFrm('uigameHitFly');

    // Whether the player has won, and the insurance cards, which pay back a part of a loss.
    showOutcome(this.root, ownResult ? this.outcomeWordOf(ownResult.real_score) : null);
    hub.baoPeiCardHelper.setShowBaoPeiCard(this.insure, ownResult?.real_score);
    this.showInsurance();

    // Balls, refill card and activities.
    void this.ball.refresh();
    this.c_bg.active = this.infinite.active = false;
    void showRefillCard(this, { claimsRefill: true });
    this.updateBallRecord();
    this.showActivities();

    this.prepareEnd(result);
    this.showRows(result);
  }

  /** Shows the buttons for the next hand, which depend on whether the room has series of hands. */
  private showNextHandButtons(isLastHand: boolean): void {
    const isSeries = this.roundEnd.showButtons(isLastHand);
    // A player who watches their assistant play can't start the next hand.
    this.next.active = !isSeries && !isWatching();
    // The price for doubling is that of the desk's room, which may differ from the room that the player has chosen.
    if (this.next.active) this.starter.setData(globalData.goldSiteID, true);
  }

  /**
   * Shows the buttons for leaving, unless another hand of a series follows, and opens further offers after a moment. In
   * the story for new players, the next part begins instead.
   */
  private prepareEnd(result: HandResult): void {
    const isInStory = hub.storyGuideHelper.isBack;
    this.btnHall.active = this.btnClose.active = !isInStory && !this.roundEnd.isBetweenHands;

    // Hiding the window cancels these timers.
    if (isInStory) {
      this.next.active = this.btndetail.active = false;
      this.scheduleOnce(() => void this.continueStory(), STORY_DELAY);
    } else {
      reportHandResult(this.ownScore);
      this.scheduleOnce(() => showOffersAfterHand(result, this.trackOpening()), READING_TIME);
    }
  }

  private showDetailsButton(): void {
    const { details, detailsName = '详情' } = globalData.getMjconfig()?.table ?? {};
    this.btndetail.active = !!details;
    setText(this.btndetail, detailsName);
  }

  /** Shows a row for each player, starting with the one who has won the most. */
  private showRows(result: HandResult): void {
    this.balanceLabel = null;
    this.shownRows.clear();

    // With fewer players than rows, the rows are moved down, so that they stay centered.
    const players = [...result.players].sort((a, b) => b.real_score - a.real_score);
    const rowNodes = this.rows.children;
    const unusedHeight = ROW_POSITIONS.step * (rowNodes.length - players.length);
    this.rows.y = ROW_POSITIONS.top - unusedHeight / 2;

    for (const [index, rowNode] of rowNodes.entries()) {
      rowNode.removeChildren();
      if (players[index]) this.showPlayer(rowNode, players[index], result);
    }

    const rows = [...this.shownRows.values()].map(({ row }) => row);
    fitAmounts(rows);
  }

  private showPlayer(rowNode: Node, player: HandResult['players'][number], result: HandResult): void {
    const { real_score: score, init_score: oldBalance, user_id: uid } = player;
    const site = mjTools.getUidToSiteInGame(uid);
    const words = handWordsOf(site);
    const row = this.addRow(rowNode, site, words);
    this.shownRows.set(site, { row, words });

    // After a reconnect right at the end of the hand, the players' details may still be missing.
    if (!row.lb_name.text) void showPlayer(uid, { head: row.head, name: row.lb_name, frame: row.frame });

    const isOwn = uid === globalData.myUid;
    const newBalance = isOwn ? currentBalance(oldBalance, score) : oldBalance + score;
    row.lb_coins.text = formatAmount(newBalance);
    showAmount(row.lb_score, score);
    showVip(row.vipspr, uid);

    this.addBadges(row, player, result);
    if (isOwn) this.completeOwnRow(row, oldBalance, result);
  }

  /** Adds a note about the player's result, and a mark on their portrait, such as where they sat. */
  private addBadges(row: PlayerRow, player: HandResult['players'][number], { players }: HandResult): void {
    const note = this.resultNoteOf(player);
    if (note) buildNode(badge(note.words, note.color), 'note', row.note);

    const { user_id: uid } = player;
    const mark = huntMark(players, uid, globalData.myUid) ?? this.seatMark(mjTools.getUidToSiteInGame(uid));
    row.target.active = !!mark;
    if (mark) buildNode(badge(mark.words, mark.isGood ? 'jade' : 'red'), 'mark', row.target);
  }

  /** Highlights the player's own row, and adds how their dan (rank) has changed. */
  private completeOwnRow(row: PlayerRow, oldBalance: number, result: HandResult): void {
    setRowState(row, 'chosen');

    // The balance may change while the settlement is open, for example after a purchase.
    this.balanceLabel = row.lb_coins;
    this.oldBalance = oldBalance;

    // The dan takes up some of the space for the names of the hand's patterns.
    showDanChange(row.dan, result);
    arrangeRow(row);
  }

  /** Updates the words that describe each hand, because they may arrive after the settlement has opened. */
  updateHandTexts(): void {
    if (!this.node.active) return;

    for (const [site, shownRow] of this.shownRows) {
      const words = handWordsOf(site);
      if (!words.length || words.join() === shownRow.words.join()) continue;
      shownRow.words = words;
      showPatterns(shownRow.row, site, words);
    }
  }

  /** Returns the name of the lettering that shows whether the player has won or lost. */
  protected outcomeWordOf(score: number): string | null {
    return outcomeWord(score);
  }

  /** Adds a row with a player's tiles and the words for their hand. */
  protected addRow(rowNode: Node, site: Seat, words: readonly string[]): PlayerRow {
    return addPlayerRow(rowNode, site, words);
  }

  /**
   * Returns the mark that says where a player sat, because the rows are sorted by result. Card games show this in their
   * own way, and in chess there is only one opponent.
   */
  protected seatMark(site: Seat): ReturnType<typeof huntMark> {
    const { isNotMahjong } = globalData.getMjconfig()?.table ?? {};
    const words = site === globalData.ownerSite ? '自己' : seatPositionText(site);
    return words && !isNotMahjong ? { words, isGood: true } : undefined;
  }

  /** Returns the note shown below a player's sum: that they are out of coins, or that their win was doubled. */
  protected resultNoteOf(player: HandResult['players'][number]) {
    const { init_score: oldBalance, real_score: score, is_double: doubling } = player;
    const isBroke = oldBalance + score <= 0;
    if (isBroke) return BROKE_NOTE;

    const isDoubledWin = doubling > 0 && score > 0;
    return isDoubledWin ? DOUBLED_NOTE : null;
  }

  override renew(): void {
    this.showActivities();
  }

  /** Shows the buttons of running activities. The hand just played counts towards some of them. */
  private showActivities(): void {
    const { goldSiteID: room } = globalData;
    const hasActivities = room > 0 && !isWatching();
    this.activeBtnArr.node.active = hasActivities;
    if (!hasActivities) return;

    void hub.activityManager.checkStaticActive(IN_SETTLEMENT, {
      room_id: String(room),
      ruletype: String(roomRow(room)?.ruletype ?? 0),
      golds_value: String(this.ownScore),
    });
    // The hand also counts towards the activities shown at the table.
    hub.uiManager.get_loaded_ui('UiGameMain')?.showActivities();
  }

  /**
   * Shows the balls that the player has won with the hand, then lets them fly to the ball counter. Enough balls open a
   * divine beast room.
   */
  updateBallRecord(): void {
    const ballsWon = tableDataOrNull(mjDataBase)?.ballrecordData;
    if (!ballsWon || !this.node.active) return;

    const { ball_id: ballItem, change_num: wonCount } = ballsWon;
    const props = [{ prop_id: ballItem, prop_num: wonCount }];
    hub.UiPropRewards.showProp({ props, okCallback: () => void this.ball.flyIn() });
  }

  /**
   * If insurance cards have paid back a part of the loss, shows the amount in place of the button that offers the
   * cards.
   */
  showInsurance(): void {
    const savedAmount = tableDataOrNull(mjDataBase)?.baoPeiInfo?.add_prop_num ?? 0;
    const hasPaidBack = savedAmount > 0;
    this.baopeiCard.node.active = hasPaidBack;
    if (hasPaidBack) this.insure.active = false;
    this.baopeiCard.text = `本局免输<color=${INK.sum}>${formatWithCurrency(savedAmount)}</color>`;
  }

  override onPlayShowEnd(): void {
    void showRefillCard(this, { claimsRefill: false });
  }

  override onPlayHideEnd(): void {
    eventMananger.sendEvent(GmeventName.g_result_ui_show, false);
    hideWindows('uigameBaoPeiUseTip', 'uigameBaoPeiCardBuyTip');
    this.onClosed();
  }

  // ---- after the settlement

  private async continueStory(): Promise<void> {
    const isCurrent = this.trackOpening();
    const isShown = await hub.storyGuideHelper.checkStoryGuide(false);
    if (!isShown && isCurrent()) this.btnHall.active = this.btnClose.active = true;
  }

  back_hall(): void {
    leaveDeskIfNeeded();
    this.leaveTable();
  }

  /**
   * Leaves the table. Players with enough coins to stay may first be offered another rule set (variant of the game).
   */
  protected leaveTable(): void {
    void hub.deskManager.checkGoldLeave(() => {
      this.hide();
      eventMananger.sendEvent(EventName.on_gamebf__closeroom);
    }, RICH);
  }

  /**
   * Offers players with too few coins another rule set (variant of the game). Waits until they have closed the
   * activities that open automatically after a hand.
   */
  @listen_method(EventName.on_act_scene_all_close)
  onOffersClosed(closed?: { scene_id: number } | null): void {
    if (closed?.scene_id === AFTER_RESULT && this.node.active) void hub.deskManager.checkGoldLeave(null, POOR);
  }

  /** Updates the player's balance when it has changed, for example after a purchase. */
  @listen_method(EventName.on_user_change)
  onUserChange({ uid, prop, newValue }: UserChange): void {
    if (uid === globalData.myUid && prop === tableCurrency().balanceField) this.updateBalance(newValue);
  }

  /** Updates the player's balance if the room's currency is kept in their bag. */
  @listen_method(EventName.on_bag_itemChange)
  onBagChange(): void {
    if (!tableCurrency().balanceField) this.updateBalance(currentBalance(this.oldBalance, this.ownScore));
  }

  private updateBalance(coins: number): void {
    if (this.node.active && this.balanceLabel?.isValid) this.balanceLabel.text = formatAmount(coins);
  }

  @listen_method(EventName.on_golg_ready)
  onReady(): void {
    if (!this.node.active) return;
    // The next hand is played at this desk, so the buttons that search for another desk are hidden.
    this.next.active = false;
    this.roundEnd.askForReady();
  }

  @listen_method([EventName.gold_re_start_match, EventName.gold_match_game, EventName.on_game_desk_init])
  onNextHand(): void {
    if (this.node.active) this.hide();
    // The window with the details of the last hand may still be open, because the next one can start automatically.
    hideDetails();
  }
}
