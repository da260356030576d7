import { D } from '../../../core/config/D.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { OnOffType } from '../../../core/config/OnOffType.ts';
import { GAME_TYPE } from '../../../core/constants/GAME_TYPE.ts';
import { GameScence } from '../../../core/constants/GameScence.ts';
import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { report } from '../../../core/events/report.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { ActivityAction } from '../../../core/wire/hall/activities.ts';
import { app } from '../../../engine/app.ts';
import { clock, type Stop } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { signInAgain } from '../../../net/login/signInAgain.ts';
import { request } from '../../../net/request.ts';
import { roomRow, toEnter } from '../../../services/rooms/roomRows.ts';
import { STORY_ROOM } from '../../../services/rooms/storyRoom.ts';
import { doneOrTold } from '../../../services/shared/replies.ts';

declare module '../../../hub.ts' {
  interface Hub {
    storyGuideHelper: StoryGuideHelper;
  }
}

/** Steps that matter to others: in the room of the story, back from a game, and over. */
const STEP = { asked: 3, playing: 4, back: 9, over: 12 };
/** A game of the story is on: the server has seated the player. */
const PLAYING = [4, 6, 8];
/** The story leads back to a game from here. */
const RETURNS = [5, 7];
/** The host asks the player to play for her. */
const AT_TABLE = 101;
/** Milliseconds until a desk that was promised must be there. */
const PATIENCE = 15_000;

/**
 * Leads a player who has never played a hand through a short story. The server keeps the step; while the switch is off
 * nothing is asked and nothing shown.
 */
export class StoryGuideHelper {
  curGuide = 0;
  isGuideIng = false;
  /** Runs once, with the first question of the story's hand. */
  canjuStartCallBack: (() => void) | null = null;
  /** Runs once, when the player goes on from there. */
  canjuNextCallBack: (() => void) | null = null;
  private goldMateSussCallback: (() => void) | null = null;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  /** The same, as others ask for it. */
  get canGuide(): boolean {
    return this.isGuideIng;
  }

  /** The player sits in the room of the story. */
  get isCanju(): boolean {
    return this.isGuideIng && this.curGuide === STEP.playing;
  }

  get isPlaying(): boolean {
    return this.isGuideIng && PLAYING.includes(this.curGuide);
  }

  /** The story waits for the end of the settlement. */
  get isBack(): boolean {
    return this.isGuideIng && this.curGuide === STEP.back;
  }

  get canjuDijin(): number {
    return (roomRow(STORY_ROOM) as { golddeposit?: number } | undefined)?.golddeposit ?? 0;
  }

  // ---- how far the player came

  /** Asks the server, unless the player knows the game already. True while the story goes on. */
  async checkCurGuideState(): Promise<boolean> {
    if (!onOffManager.getOnff(OnOffType.hall_cg) || !roomRow(STORY_ROOM)) return false;
    const [user, told] = await Promise.all([hub.userManager.getMyHallUserInfo(0), request(117061)]);
    // Nobody who may have played is taken for a new player.
    if (!user.name) return false;
    if (Number(user.all_ju) > 0) {
      // A lost line may have kept his steps to the table from him.
      if (this.isGuideIng && this.curGuide < STEP.playing) this.stepTo(STEP.back);
      return false;
    }
    const reply = doneOrTold(told);
    if (!reply) return false;
    this.stepTo(reply.value);
    void hub.activityManager.getActiveTriggerList(5);
    return this.isGuideIng;
  }

  private stepTo(step: number): void {
    this.curGuide = Math.min(step, STEP.over);
    this.isGuideIng = step < STEP.over;
  }

  setGuide(): void {
    this.stepTo(this.curGuide + 1);
    void request(117060, { value: this.curGuide }).then(doneOrTold);
    report('cg_story', { step: this.curGuide });
  }

  /** The hand is over: the story goes on from there. */
  setGuideToGift(): void {
    this.curGuide = STEP.back - 1;
    this.setGuide();
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.stepTo(0);
    this.isGuideIng = false;
    this.forgetHand();
  }

  // ---- where it goes on

  /** Who has signed out by now, or is on his way to a table, is left alone. */
  loginCheckGuide(): void {
    if (!isSignedIn() || !hub.scenceManager.isInHall() || globalData.isLoadGameScence) return;
    if (this.isPlaying) this.stepTo(STEP.back);
    if (this.isGuideIng) void this.checkStoryGuide();
  }

  /** False when there is nothing that could be shown. */
  async checkStoryGuide(mayReturn = true): Promise<boolean> {
    if (!mayReturn || !this.checkReturnToGame()) return this.isGuideIng && this.tell();
    this.enterGuideGame(() => void this.joinGuideGame().then((isIn) => isIn && this.enterTable()));
    return true;
  }

  /** Shows a scene of the story, that of the current step unless one is given. */
  private async tell(scene = this.curGuide): Promise<boolean> {
    const form = await hub.uiManager.getUiFrmPromise('uiHallStoryGuide');
    if (!form) return false;
    if (!form.node.active) form.show();
    void form.showGuide(scene);
    return true;
  }

  /** Names the room to which the player returns, if he does. */
  checkReturnToGame(): boolean {
    const row = roomRow(D.Client_Config[9]?.globalInt32 ?? 0);
    if (!RETURNS.includes(this.curGuide) || !row) return false;
    globalData.entergame = toEnter(row);
    return true;
  }

  async joinGuideGame(): Promise<boolean> {
    const reply = doneOrTold(await request(113019, { room_id: globalData.entergame?.room_id ?? 0 }));
    if (!reply) return false;
    void hub.activityService.reportActionDone(0, ActivityAction.MOVE);
    this.setGuide();
    return true;
  }

  private enterTable(): void {
    hub.deskManager.enter_game_scene(globalData.gameID);
  }

  // ---- the hand of the story

  /** The table loads while the player reads. */
  preloadCanju(): void {
    const row = roomRow(STORY_ROOM);
    if (this.curGuide >= STEP.asked || !row) return;
    globalData.entergame = { ...toEnter(row), isNormal: false };
    void app.preloadScene(GameScence[row.gameid]!);
    void hub.assetHelper.getBundle('ui_game_base');
  }

  enterGuideGame(onLoaded?: () => void): void {
    const { user_num = 4, game_id = 0 } = globalData.entergame ?? {};
    Object.assign(globalData, { pNumMax: user_num, gameID: game_id, gameType: GAME_TYPE.NET_GAME });
    if (hub.scenceManager.getCurScence() !== GameScence[game_id]) void hub.scenceManager.enter_game(game_id, onLoaded);
  }

  /** Leads to the table as soon as the server has seated the player; refused, he finds his own way from the hall. */
  async startCanju(): Promise<void> {
    this.canjuStartCallBack = () => void this.introduce();
    this.goldMateSussCallback = () => this.enterGuideGame();
    clock.after(PATIENCE, () => this.lookForDesk());
    if (await this.joinGuideGame()) return;
    this.forgetHand();
    hub.uiManager.HideFrm('uiHallStoryGuide');
  }

  /** The message that names the desk is lost, unless a login has led there meanwhile. */
  private lookForDesk(): void {
    const isWaiting = !!this.goldMateSussCallback && hub.scenceManager.isInHall();
    this.goldMateSussCallback = null;
    if (isWaiting) signInAgain();
  }

  /** Without the window the hand begins at once. */
  private async introduce(): Promise<void> {
    if (!(await this.tell(AT_TABLE))) this.takeOver();
  }

  /** The player plays from here on, under his own face. */
  takeOver(): void {
    hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
    const { canjuNextCallBack } = this;
    this.canjuNextCallBack = null;
    canjuNextCallBack?.();
  }

  private forgetHand(): void {
    this.canjuStartCallBack = this.canjuNextCallBack = this.goldMateSussCallback = null;
  }

  @listen_method(EventName.GOLD_MATE_SUSS)
  onMatched(): void {
    const { goldMateSussCallback } = this;
    this.goldMateSussCallback = null;
    if (isSignedIn()) goldMateSussCallback?.();
  }

  /** Also who left the table, or lost it with his line, hears the end of the story. */
  @listen_method([EventName.on_reJoin_hall, EventName.on_gold_to_hall])
  async on_reJoin_hall(): Promise<void> {
    await this.checkCurGuideState();
    this.loginCheckGuide();
  }
}

/** The login screen is no place for a story. */
const isSignedIn = () => !!hub.loginService.last_login_data;
