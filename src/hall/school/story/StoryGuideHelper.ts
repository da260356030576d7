import { D } from '../../../core/config/D.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { OnOffType } from '../../../core/config/OnOffType.ts';
import { GameScence } from '../../../core/constants/GameScence.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { report } from '../../../core/events/report.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrShowFailure, successOrShowRefusal } from '../../../core/tools/replies.ts';
import { ActivityAction } from '../../../core/wire/hall/activities.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { clock, type Stop } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { signInAgain } from '../../../net/login/signInAgain.ts';
import { request } from '../../../net/request.ts';
import { roomRow, roomToEnter } from '../../../services/rooms/roomRows.ts';
import { STORY_ROOM } from '../../../services/rooms/storyRoom.ts';
import { downloadTable } from '../../rooms/downloadTable.ts';

declare module '../../../hub.ts' {
  interface Hub {
    storyGuideHelper: StoryGuideHelper;
  }
}

/** Steps of the new players' story that the code refers to. */
const STEP = { seatRequested: 3, playingHand: 4, afterHand: 9, finished: 12 };
/** Steps of the new players' story in which a game is running, and the server has given the player a seat. */
const PLAYING_STEPS = [4, 6, 8];
/** Steps of the new players' story that send the player to a table for another hand. */
const RETURN_STEPS = [5, 7];
/**
 * Scene of the new players' story in which the host, a character at the table, asks the player to play the hand in her
 * place.
 */
const TABLE_SCENE = 101;
/** The row of `Client_Config` with the room to which the steps in `RETURN_STEPS` lead. */
const RETURN_ROOM_ROW = 9;
/** How long to wait for the message that the player has a seat, in milliseconds. */
const DESK_TIMEOUT = 15_000;
/**
 * How long to wait for the response to a request for a seat, in seconds. With a shorter timeout, the client would
 * return to the hall on a slow connection, although the server still assigns the seat.
 */
const SEAT_REQUEST_TIMEOUT = 20;

/**
 * Leads players who have never played a hand through a short story. The server stores the step. While the feature
 * switch is off, nothing is requested or shown.
 */
export class StoryGuideHelper {
  curGuide = 0;
  isGuideIng = false;
  /** Called once, when the player has to move for the first time in the hand that is part of the story. */
  canjuStartCallBack: (() => void) | null = null;
  /** Called once, when the player starts to play in place of the story's host, a character at the table. */
  canjuNextCallBack: (() => void) | null = null;
  private goldMateSussCallback: (() => void) | null = null;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  /** Another name for `isGuideIng`. */
  get canGuide(): boolean {
    return this.isGuideIng;
  }

  /** Whether the player is at the table where the new players' story lets them play a hand. */
  get isCanju(): boolean {
    return this.isGuideIng && this.curGuide === STEP.playingHand;
  }

  get isPlaying(): boolean {
    return this.isGuideIng && PLAYING_STEPS.includes(this.curGuide);
  }

  /**
   * Whether the player has just played the hand that is part of the new players' story, so that the story continues in
   * the hall.
   */
  get isBack(): boolean {
    return this.isGuideIng && this.curGuide === STEP.afterHand;
  }

  /** The stake of the room in which new players play a hand as part of the story. */
  get canjuDijin(): number {
    return roomRow(STORY_ROOM)?.golddeposit ?? 0;
  }

  // ---- progress

  /**
   * Fetches the step of the new players' story that the server has stored, and makes it the current one. Returns false if
   * the player has already played a hand, or if the story is over or unavailable.
   */
  async checkCurGuideState(): Promise<boolean> {
    const isStoryAvailable = onOffManager.getOnff(OnOffType.hall_cg) && !!roomRow(STORY_ROOM);
    if (!isStoryAvailable) return false;

    const [user, stepReply] = await Promise.all([hub.userManager.getMyHallUserInfo(0), request(Hall.getStoryStep)]);

    // Without the player's record, it is unknown whether they have played before, so they don't see the story.
    const hasRecord = !!user.name;
    if (!hasRecord) return false;

    const hasPlayedHand = Number(user.all_ju) > 0;
    if (hasPlayedHand) {
      // If the story hasn't reached its own hand yet, for example because the connection dropped, it continues after
      // that hand.
      const isBeforeHand = this.isGuideIng && this.curGuide < STEP.playingHand;
      if (isBeforeHand) this.stepTo(STEP.afterHand);
      return false;
    }

    const response = successOrShowRefusal(stepReply);
    if (!response) return false;

    this.stepTo(response.value);
    void hub.activityManager.getActiveTriggerList(SCENE_TYPE.TYPE_5);
    return this.isGuideIng;
  }

  private stepTo(step: number): void {
    this.curGuide = Math.min(step, STEP.finished);
    this.isGuideIng = step < STEP.finished;
  }

  /** Moves on to the next step of the story, and stores it on the server. */
  setGuide(): void {
    this.stepTo(this.curGuide + 1);
    void request(Hall.setStoryStep, { value: this.curGuide }).then(successOrShowRefusal);
    report('cg_story', { step: this.curGuide });
  }

  /** Continues the new players' story after the hand that is part of it. */
  setGuideToGift(): void {
    this.curGuide = STEP.afterHand - 1;
    this.setGuide();
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.stepTo(0);
    this.isGuideIng = false;
    this.clearCallbacks();
  }

  // ---- continuing the story

  /** Continues the story, unless the player has logged out in the meantime, or is at a table or on the way to one. */
  loginCheckGuide(): void {
    const isStayingInHall = hub.scenceManager.isInHall() && !globalData.isLoadGameScence;
    if (!isSignedIn() || !isStayingInHall) return;
    if (this.isPlaying) this.stepTo(STEP.afterHand);
    if (this.isGuideIng) void this.checkStoryGuide();
  }

  /**
   * Continues the story with another hand at a table, or with the next scene. Returns false if there is nothing to
   * show.
   */
  async checkStoryGuide(mayReturn = true): Promise<boolean> {
    const leadsToGame = mayReturn && this.checkReturnToGame();
    if (leadsToGame) {
      this.enterGuideGame(() => void this.joinAndEnterTable());
      return true;
    }

    return this.isGuideIng && this.showScene();
  }

  private async joinAndEnterTable(): Promise<void> {
    const hasJoined = await this.joinGuideGame();
    if (hasJoined) hub.deskManager.enter_game_scene(globalData.gameID);
  }

  /** Shows a scene of the story, by default that of the current step. */
  private async showScene(scene = this.curGuide): Promise<boolean> {
    const form = await hub.uiManager.getUiFrmPromise('uiHallStoryGuide');
    if (!form) return false;
    if (!form.node.active) form.show();
    void form.showGuide(scene);
    return true;
  }

  /**
   * Returns whether the new players' story continues with another hand at a table. If so, the room for that hand is
   * selected.
   */
  checkReturnToGame(): boolean {
    const roomId = D.Client_Config[RETURN_ROOM_ROW]?.globalInt32 ?? 0;
    const room = roomRow(roomId);
    if (!room || !RETURN_STEPS.includes(this.curGuide)) return false;

    globalData.chooseRoom(roomToEnter(room));
    return true;
  }

  /** Requests a seat in the selected room. Returns false if the request failed. */
  async joinGuideGame(): Promise<boolean> {
    const roomId = globalData.entergame?.room_id ?? 0;
    const seatRequest = request(Hall.startStoryHand, { room_id: roomId }, { timeout: SEAT_REQUEST_TIMEOUT });
    const response = successOrShowFailure(await seatRequest);
    if (!response) return false;

    void hub.activityService.reportActionDone(0, ActivityAction.MOVE);
    this.setGuide();
    return true;
  }

  // ---- the hand that is part of the story

  /** Downloads the table for the hand that is part of the story, while the player is still reading the first scenes. */
  preloadCanju(): void {
    const room = roomRow(STORY_ROOM);
    if (this.curGuide >= STEP.seatRequested || !room) return;
    globalData.chooseRoom({ ...roomToEnter(room), isNormal: false });
    void downloadTable(room.gameid);
  }

  /** Opens the scene of the selected room's game, unless it is already open. */
  enterGuideGame(onLoaded?: () => void): void {
    const { user_num = 4, game_id = 0 } = globalData.entergame ?? {};
    globalData.chooseGame(game_id, user_num);

    const isOpen = hub.scenceManager.getCurScence() === GameScence[game_id];
    if (!isOpen) void hub.scenceManager.enter_game(game_id, onLoaded);
  }

  /**
   * Opens the table as soon as the server has given the player a seat. If the server refuses, the story closes and
   * leaves the player in the hall.
   */
  async startCanju(): Promise<void> {
    // When the server announces the seat, `goldMateSussCallback` opens the table. There, `canjuStartCallBack` is called
    // when the player has to move for the first time.
    this.goldMateSussCallback = () => this.enterGuideGame();
    this.canjuStartCallBack = () => void this.showIntroduction();
    const stopWaiting = clock.after(DESK_TIMEOUT, () => this.recoverDesk());

    const hasJoined = await this.joinGuideGame();
    if (hasJoined) return;

    stopWaiting();
    this.clearCallbacks();
    hub.uiManager.HideFrm('uiHallStoryGuide');
  }

  /**
   * If the player is still in the hall after the timeout, the message with their seat was lost. Sign in again, because
   * the login leads to the table.
   */
  private recoverDesk(): void {
    const isWaiting = !!this.goldMateSussCallback && hub.scenceManager.isInHall();
    this.goldMateSussCallback = null;
    if (isWaiting) signInAgain();
  }

  /**
   * Shows the scene in which the story's host, a character at the table, asks the player to play the hand in her place.
   * If the story's window can't be opened, the hand begins at once.
   */
  private async showIntroduction(): Promise<void> {
    const isShown = await this.showScene(TABLE_SCENE);
    if (!isShown) this.takeOver();
  }

  /**
   * Called when the player starts to play in place of the story's host, a character at the table. The player's own
   * portrait then replaces hers.
   */
  takeOver(): void {
    hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
    const { canjuNextCallBack } = this;
    this.canjuNextCallBack = null;
    canjuNextCallBack?.();
  }

  private clearCallbacks(): void {
    this.canjuStartCallBack = null;
    this.canjuNextCallBack = null;
    this.goldMateSussCallback = null;
  }

  @listen_method(EventName.GOLD_MATE_SUSS)
  onMatched(): void {
    const { goldMateSussCallback } = this;
    this.goldMateSussCallback = null;
    if (isSignedIn()) goldMateSussCallback?.();
  }

  /**
   * Continues the story in the hall, so that players who have left the table or lost the connection also see its end.
   */
  @listen_method([EventName.on_reJoin_hall, EventName.on_gold_to_hall])
  async on_reJoin_hall(): Promise<void> {
    await this.checkCurGuideState();
    this.loginCheckGuide();
  }
}

/** Whether the player is logged in. The story must not appear over the login screen. */
const isSignedIn = () => !!hub.loginService.last_login_data;
