import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { SharePointType, share_type } from '../../net/share/SharePointType.ts';
import { showPlayer } from '../../services/player/showPlayer.ts';
import { giveUpDesk, POOR, RICH } from '../../services/rooms/leaveOffer.ts';
import { currencyOf, currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { setText } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/rewards.ts';
import { make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { afterHand, countHand } from '../client/afterHand.ts';
import { isWatching } from '../client/mjClientBase.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { hideDetails } from '../client/showDetails.ts';
import { amount, withCurrency } from '../coins/amounts.ts';
import { showEndless } from '../coins/endless.ts';
import { huntMark } from '../coins/hunt.ts';
import { RoundEnd } from '../coins/RoundEnd.ts';
import type { HandResult } from '../handResults.ts';
import { mjTools } from '../mjTools.ts';
import { closeCard } from '../players/openCard.ts';
import type { Seat } from '../protocol/seats.ts';
import { uigameDoubleStart } from '../start/uigameDoubleStart.ts';
import { showDanChange } from './danChange.ts';
import { letPeek } from './letPeek.ts';
import { outcomeWord, showOutcome } from './outcome.ts';
import { addPlayerRow, fitKinds, fitSums, type PlayerRow, setGround, showKinds, showSum } from './playerRow.ts';
import { seatWord } from './seatWord.ts';
import { ROWS, settlementLayout } from './settlementLayout.ts';
import { showVip } from './showVip.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamediss: uiGamediss;
  }
}

const BROKE = { words: '破产', color: 'red' } as const;
const DOUBLED = { words: '加倍', color: 'gold' } as const;
/** Seconds for who sees his first settlement. */
const SEEN = 2;
/** So long the player reads what the hand has brought, before an activity may cover it. */
const READ = 4;

/** The player's own: a jackpot may have come in already, or what the hand has brought not yet. */
function coinsNow(before: number, score: number): number {
  const { balance } = currencyOf(currentRoom());
  return balance === before ? before + score : balance;
}

/** Cards tell nothing there. */
const wordsOf = (site: Seat) => (globalData.gameData as Partial<mjDataBase>).resultWords?.(site);

function shareHand(): void {
  if (env.miniGame) hub.shareHelper.doShare(SharePointType.type_6);
  else void hub.shareHelper.tryShare(share_type.type_6);
}

/** How a hand in a coin room ended, from the winners down; the next one is a tap away. */
@window('ui_game_base://uiGamediss', settlementLayout)
export class uiGamediss extends formOf(settlementLayout) {
  private done: () => void = () => {};
  private starter!: uigameDoubleStart;
  private round!: RoundEnd;
  /** What the player himself has, and had before the hand. */
  private purse: Label | null = null;
  private before = 0;
  /** What the hand has brought him. */
  private score = 0;
  /** What is said of each seat's hand. */
  private readonly named = new Map<Seat, { row: PlayerRow; words: string | undefined }>();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btnHall).Click(() => this.back_hall());
    UIEventListener.Get(this.btndetail).Click(() => eventMananger.sendEvent(GmeventName.g_uigameresultshow));
    UIEventListener.Get(this.btnClose, true, true).Click(() => this.back_hall(), AudioName.btnclose);
    letPeek(this.btnHide, this.root, this.background);
    UIEventListener.Get(this.btn_share).Click(() => shareHand());
    // The host page and the shell have ways of their own.
    this.btn_share.active = !env.framed && !env.native;
    UIEventListener.Get(this.infinite).Click(() => {
      this.c_bg.active = !this.c_bg.active;
    });
    this.starter = this.next.addComponent(uigameDoubleStart);
    this.starter.init(this.next);
    this.round = new RoundEnd(this);
  }

  override reload(done: () => void, result: HandResult): void {
    this.done = done;
    eventMananger.sendEvent(GmeventName.g_result_ui_show, true);
    const players = [...result.players].sort((a, b) => b.real_score - a.real_score);
    const { details, detailsName = '详情' } = globalData.getMjconfig()?.table ?? {};
    this.btndetail.active = !!details;
    setText(this.btndetail, detailsName);
    // Who watches his assistant has no next hand to begin.
    this.next.active = !this.round.show(result.is_last_ju === 1) && !isWatching();
    if (this.next.active) this.starter.setData(currentRoom(), true);
    // Who looked somebody up has the hand's result before him.
    closeCard();
    hub.uiManager.HideFrm('uigameHitFly');
    const own = players.find(({ user_id }) => user_id === globalData.myUid);
    showOutcome(this.root, own ? this.outcomeOf(own.real_score) : null);
    hub.baoPeiCardHelper.setShowBaoPeiCard(this.insure, own?.real_score);
    this.showSaved();
    void this.ball.refresh();
    this.c_bg.active = this.infinite.active = false;
    void showEndless(this, true);
    this.updateBallRecord();
    this.score = own?.real_score ?? 0;
    this.showActivities();
    // Nothing leads away from the story.
    const isTold = hub.storyGuideHelper.isBack;
    this.btnHall.active = this.btnClose.active = !isTold && !this.round.isBetween;
    // A hidden window forgets what it has scheduled.
    if (isTold) {
      this.next.active = this.btndetail.active = false;
      this.scheduleOnce(() => void this.goOnWithStory(), SEEN);
    } else {
      countHand(own?.real_score ?? 0);
      this.scheduleOnce(() => afterHand(result), READ);
    }
    this.purse = null;
    this.named.clear();
    this.rows.y = ROWS.top - (ROWS.step * (this.rows.children.length - players.length)) / 2;
    for (const [at, place] of this.rows.children.entries()) {
      place.removeChildren();
      if (players[at]) this.showPlayer(place, players[at], result);
    }
    fitSums([...this.named.values()].map(({ row }) => row));
  }

  private showPlayer(place: Node, player: HandResult['players'][number], result: HandResult): void {
    const { real_score: score, init_score: before, user_id } = player;
    const site = mjTools.getUidToSiteInGame(user_id);
    const words = wordsOf(site);
    const row = this.addRow(place, site, words);
    this.named.set(site, { row, words });
    const isOwn = user_id === globalData.myUid;
    // Who came back just as the hand ended has not heard who sits here.
    if (!row.lb_name.text) void showPlayer(user_id, { head: row.head, name: row.lb_name, frame: row.frame });
    row.lb_coins.text = amount(isOwn ? coinsNow(before, score) : before + score);
    if (isOwn) {
      setGround(row, 'chosen');
      this.purse = row.lb_coins;
      this.before = before;
    }
    showSum(row.lb_score, score);
    showVip(row.vipspr, user_id);
    const note = this.noteFor(player);
    if (note) make(badge(note.words, note.color), 'note', row.note);
    if (isOwn) {
      showDanChange(row.dan, result);
      fitKinds(row);
    }
    const mark = huntMark(result.players, user_id, globalData.myUid) ?? this.seatMark(site);
    row.target.active = !!mark;
    if (mark) make(badge(mark.words, mark.isGood ? 'jade' : 'red'), 'mark', row.target);
  }

  /** The table may tell only now what the hands are called: the sums come from the hall. */
  showNames(): void {
    if (!this.node.active) return;
    for (const [site, told] of this.named) {
      const words = wordsOf(site);
      if (!words || words === told.words) continue;
      told.words = words;
      showKinds(told.row, site, words);
    }
  }

  /** The lettering that says how the hand went for the player. */
  protected outcomeOf(score: number): string | null {
    return outcomeWord(score);
  }

  /** What lay before a player, with the words for it. */
  protected addRow(place: Node, site: Seat, words?: string): PlayerRow {
    return addPlayerRow(place, site, words);
  }

  /** Where he sat: the rows stand in another order. Cards say it in their own way, and at chess there is one other. */
  protected seatMark(site: Seat): ReturnType<typeof huntMark> {
    const { isWithoutTiles } = globalData.getMjconfig()?.table ?? {};
    const words = seatWord(site);
    return words && !isWithoutTiles ? { words, isGood: true } : undefined;
  }

  /** What stands below a sum. */
  protected noteFor({ init_score, real_score, is_double }: HandResult['players'][number]) {
    if (init_score + real_score <= 0) return BROKE;
    return is_double > 0 && real_score > 0 ? DOUBLED : null;
  }

  override renew(): void {
    this.showActivities();
  }

  /** The way to what runs at the moment; a hand counts for some of it. */
  private showActivities(): void {
    const { goldSiteID } = globalData;
    this.activeBtnArr.node.active = goldSiteID > 0 && !isWatching();
    if (!this.activeBtnArr.node.active) return;
    void hub.activityManager.checkStaticActive(SCENE_TYPE.TYPE_11, {
      room_id: String(goldSiteID),
      ruletype: String(roomRow(goldSiteID)?.ruletype ?? 0),
      golds_value: String(this.score),
    });
    // The hand counts for what lies on the table, too.
    hub.uiManager.get_loaded_ui('UiGameMain')?.showActivities();
  }

  /** Shows what the hand has brought, then lets it fly to the others. */
  updateBallRecord(): void {
    const won = (globalData.gameData as mjDataBase).ballrecordData;
    if (!won || !this.node.active) return;
    const props = [{ prop_id: won.ball_id, prop_num: won.change_num }];
    hub.UiPropRewards.showProp({ props, okCallback: () => void this.ball.flyIn() });
  }

  /** What insurance has given back, in place of its offer. */
  showSaved(): void {
    const saved = (globalData.gameData as mjDataBase).baoPeiInfo?.add_prop_num ?? 0;
    this.baopeiCard.node.active = saved > 0;
    if (saved > 0) this.insure.active = false;
    this.baopeiCard.text = `本局免输<color=${INK.sum}>${withCurrency(saved)}</color>`;
  }

  override onPlayShowEnd(): void {
    void showEndless(this, false);
  }

  override onPlayHideEnd(): void {
    eventMananger.sendEvent(GmeventName.g_result_ui_show, false);
    for (const name of ['uigameBaoPeiUseTip', 'uigameBaoPeiCardBuyTip']) hub.uiManager.HideFrm(name);
    this.done();
  }

  // ---- what comes next

  private async goOnWithStory(): Promise<void> {
    const isShown = await hub.storyGuideHelper.checkStoryGuide(false);
    if (!isShown && this.isValid) this.btnHall.active = this.btnClose.active = true;
  }

  back_hall(): void {
    giveUpDesk();
    this.leaveTable();
  }

  /** Another game may be offered first. */
  protected leaveTable(): void {
    void hub.deskManager.checkGoldLeave(() => {
      this.hide();
      eventMananger.sendEvent(EventName.on_gamebf__closeroom);
    }, RICH);
  }

  /** The same when the hand's own offers have been seen. */
  @listen_method(EventName.on_act_scene_all_close)
  onOffersClosed(closed?: { scene_id: number } | null): void {
    if (closed?.scene_id === SCENE_TYPE.TYPE_3 && this.node.active) void hub.deskManager.checkGoldLeave(null, POOR);
  }

  /** The player has bought or been given coins. */
  @listen_method(EventName.on_user_change)
  onUserChange({ uid, prop, newValue }: { uid: number; prop: string; newValue: number }): void {
    if (uid === globalData.myUid && prop === 'gold_bean' && !globalData.isSuibeiRule()) this.showPurse(newValue);
  }

  /** The same where another currency counts, which lies in his bag. */
  @listen_method(EventName.on_bag_itemChange)
  onBagChange(): void {
    if (globalData.isSuibeiRule()) this.showPurse(coinsNow(this.before, this.score));
  }

  private showPurse(coins: number): void {
    if (this.node.active && this.purse?.isValid) this.purse.text = amount(coins);
  }

  @listen_method(EventName.on_golg_ready)
  onReady(): void {
    if (!this.node.active) return;
    // The way on leads to this desk, also where hands usually stand alone.
    this.next.active = false;
    this.round.askForReady();
  }

  @listen_method([EventName.gold_re_start_match, EventName.gold_match_game, EventName.on_game_desk_init])
  onNextHand(): void {
    if (this.node.active) this.hide();
    // They stand above it, and he may not have asked for the next one himself.
    hideDetails();
  }
}
