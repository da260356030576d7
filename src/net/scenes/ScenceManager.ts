import { BATTLE_ROOM_GAME, GameScence, isGameScene, MAKE_TEN } from '../../core/constants/GameScence.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { deskModelOf } from '../../core/state/dress.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { LobbyParameters } from '../../core/state/tableRecords.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { MAX_LOAD_SECONDS, withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { ActivityAction } from '../../core/wire/hall/activities.ts';
import { app } from '../../engine/app.ts';
import { files } from '../../engine/assets/files.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import { UI_CONFIG } from '../../ui/forms/UI_CONFIG.ts';
import { askToRestart } from '../askToRestart.ts';
import { HallNode } from './HallNode.ts';

declare module '../../hub.ts' {
  interface Hub {
    scenceManager: ScenceManager;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_reJoin_hall: [showsPopups?: boolean];
    on_gold_to_hall: [];
  }
}

const HALL_SCENE = 'hall';
const OFFLINE_GAME = 'gamemain_maipaimj';
const TABLE_VOLUME = 0.3;
/** How long a scene may load before a restart is offered, in milliseconds. */
const SLOW_LOAD_TIMEOUT = 30_000;
/** Which part of the loading window's bar the download of the tables fills, on platforms that download them at once. */
const DOWNLOAD_SHARE = 0.8;

const RESULT_WINDOWS = ['uibfresult', 'MatchMyRewardWindow', 'MatchMyRewardWindow_new'] as const;

/** Moves the player between login, hall and tables, and reports which of them is open. */
export class ScenceManager {
  private changeId = 0;

  /**
   * Starts a scene change and cancels any earlier one. The returned function returns false once a newer change has
   * started.
   */
  private startChange(): () => boolean {
    const changeId = ++this.changeId;
    globalData.store({ isLoadGameScence: false });
    return () => changeId === this.changeId;
  }

  // ---- the hall

  /**
   * Opens the hall, or the lobby that the player came from. With `rejoin`, the hall checks again for popups to show.
   */
  enter_hall(onReady?: (() => void) | null, rejoin = true): Promise<void> {
    return this.openHall(() => {
      if (globalData.enterGoldMainParms) showLobby(globalData.enterGoldMainParms, onReady);
      else showHall(onReady, rejoin);
    });
  }

  /**
   * Opens the player's town from a table. When they leave the town, they arrive in the hall, not in the lobby they were
   * in before the table.
   */
  enterSelfTownFromGame(): Promise<void> {
    return this.openHall(() => {
      globalData.returnToLobby(null);
      hub.townBaseManager.enterSelfTown();
    });
  }

  private async openHall(showWindows: () => void): Promise<void> {
    this.startChange();
    globalData.store({ isInThirdGame: false, isguide: false });
    void hub.activityService.reportActionDone(0, ActivityAction.MOVE);
    const isShown = await app.showScene(HALL_SCENE);
    if (!isShown) return;

    const background = app.scene.canvas.child(HallNode.GROUND);
    if (background) background.active = false;
    this.setHallbgVisible(true);
    showWindows();
    hub.AudioHelper.Self?.playBGM('back');
    hub.AudioHelper.Self?.setBGMVolume(1);
    showForm('uiClickAnim');
  }

  /** Shows or hides the cover of the hall. Once shown, it disappears automatically after a second. */
  setHallbgVisible(visible: boolean): void {
    const cover = app.scene.canvas.child(HallNode.COVER);
    if (!cover) return;

    cover.active = visible;
    stopTweens(cover);
    if (!visible) return;

    const hide = () => {
      cover.active = false;
    };
    tween(cover).delay(1).call(hide).start();
  }

  /** Signs the player out and shows the login screen. */
  _enter_loginMain(resetAgreement = true, onShown?: () => void): void {
    this.startChange();
    hub.uiManager.get_loaded_ui('UiMarquee')?.stop();
    // Announcements can also wait while the player is at a table, where there is no news bar. The manager doesn't exist
    // until the hall's features have loaded.
    hub.marqueeManager?.clear();
    hub.loginService.switchAccount(resetAgreement);
    // The next login leads to the hall. Otherwise, the next table would still lead back to the lobby that was open before.
    globalData.returnToLobby(null);

    const showLogin = () => {
      hub.uiManager.hideAllUiFrm();
      showAndSetUp('uiLoginMain', () => onShown?.());
    };

    if (this.isInGamesceen()) void this.enter_hall(showLogin);
    else showLogin();
  }

  // ---- games

  /** Opens the table of a game. With `onPreloaded` the scene is only loaded, and the caller shows it. */
  async enter_game(gameId: number, onPreloaded?: () => void): Promise<void> {
    const isCurrent = this.startChange();
    hub.miniGame.hideBanner();

    // The bundle that all tables need is loaded only once.
    if (globalData.packLoaded <= 0) {
      const bundle = await hub.assetHelper.getBundle('game');
      if (!isCurrent()) return;

      if (!bundle) {
        askToRestart();
        return;
      }
      globalData.store({ packLoaded: globalData.packLoaded + 1 });
    }

    const scene = GameScence[gameId];
    if (!scene) log.debug('找不到游戏id加载场景的配置，请检查游戏场景配置！gameid:', gameId);
    // The make-ten puzzle isn't played at a desk.
    const hasDesk = scene !== MAKE_TEN;

    globalData.store({ isLoadGameScence: true });
    const isLoaded = await loadScene(scene, isCurrent, async () => {
      if (hasDesk) await this.load_desk_model();
      await sleep(500);
    });
    if (!isCurrent()) return;

    globalData.store({ isLoadGameScence: false });
    if (!isLoaded) return;

    // The player may be in a separate game when a tournament starts or a reconnect returns them to a table.
    if (hasDesk) globalData.store({ isInThirdGame: false });
    if (onPreloaded) return onPreloaded();

    const isShown = await app.showScene(scene!);
    if (isShown) playGameMusic(hasDesk);
  }

  /** Opens a game that has its own scene, separate from the tables. */
  async enter_thirdGame(sceneName: string, onLoaded?: () => void): Promise<void> {
    const isCurrent = this.startChange();
    globalData.chooseRoom({ isNormal: true });
    globalData.store({ isInThirdGame: true });

    const loadWindows = sceneName === MAKE_TEN ? loadMakeTenWindows : async () => {};
    globalData.store({ isLoadGameScence: true });
    const isLoaded = await loadScene(sceneName, isCurrent, loadWindows);
    if (!isCurrent()) return;
    globalData.store({ isLoadGameScence: false });

    const isShown = isLoaded && (await app.showScene(sceneName));
    if (!isShown) {
      globalData.store({ isInThirdGame: false });
      return;
    }

    onLoaded?.();
    hub.AudioHelper.Self?.playBGM('c10_bgm');
  }

  exit_thirdGGame(): void {
    void this.enter_hall();
    hub.AudioHelper.Self?.playBGM('back');
  }

  /** Loads the player's desk skin before the table opens. */
  async load_desk_model(): Promise<void> {
    const name = deskModelOf(hub.userManager.getLocalUserData(globalData.myUid).eff_paizhuo);
    if (name) await hub.assetHelper.load_res(`ab_effect://desk_model/${name}`, 'prefab');
  }

  // ---- where the player is

  /** Name of the current scene; empty before the first one opens. */
  getCurScence(): string {
    return app.scene.name;
  }

  isInHall(): boolean {
    return this.getCurScence() === HALL_SCENE;
  }

  isInGamesceen(): boolean {
    return isGameScene(this.getCurScence());
  }

  isInOfflineGame(): boolean {
    return this.getCurScence() === OFFLINE_GAME;
  }

  /** Whether the result of a hand is shown. */
  isInResult(): boolean {
    const names = Object.keys(UI_CONFIG) as WindowName[];
    return names.some((name) => UI_CONFIG[name]!.isResult && this.isInSpecificUi(name));
  }

  /**
   * True if a hand, friend room or tournament has ended, even if its result isn't shown yet. Notices must not cover the
   * result.
   */
  isAtEnd(): boolean {
    const isHandOver = this.isInGamesceen() && globalData.deskStateType === DeskState.over;
    if (isHandOver || this.isInResult()) return true;

    return RESULT_WINDOWS.some((name) => this.isInSpecificUi(name));
  }

  isInSpecificUi(name: WindowName): boolean {
    return hub.uiManager.getUIVisible(name);
  }

  /** True while the login screen is shown, and before it, while the client starts. */
  isInLoginScene(): boolean {
    if (this.isInSpecificUi('uiLoginMain')) return true;

    const firstWindows = ['uiLoginMain', 'UiHallMain', 'UiGoldMain'] as const;
    const isStarting = !firstWindows.some((name) => hub.uiManager.get_loaded_ui(name));
    return isStarting && !this.isInGamesceen();
  }
}

/** Plays the background music of a game. At a table, it is quieter than elsewhere. */
function playGameMusic(hasDesk: boolean): void {
  const audio = hub.AudioHelper.Self;
  if (!hasDesk) {
    audio?.playBGM('c10_bgm');
    return;
  }

  audio?.playBGM('bg_game_2');
  audio?.setBGMVolume(TABLE_VOLUME);
}

/** Loads the windows of the make-ten puzzle, and waits for the one that is shown first. */
async function loadMakeTenWindows(): Promise<void> {
  await hub.uiManager.getUiFrmPromise('c10ttlStart');

  for (const name of ['c10ttlMatching', 'c10ttlEndlessMatching'] as const) {
    // The windows for matches against other players may not be registered.
    const isRegistered = !!UI_CONFIG[name];
    if (isRegistered) hub.uiManager.getUiFrm(name);
  }
}

/** Shows the coin-room lobby from which the player went to the table. */
function showLobby(parameters: LobbyParameters, onReady?: (() => void) | null): void {
  const isBattleRoom = parameters.game_id === BATTLE_ROOM_GAME;
  showAndSetUp(
    isBattleRoom ? 'UiGoldMain_other' : 'UiGoldMain',
    () => {
      // Popups that were delayed until the player left the table can appear in the lobby, too.
      hub.userManager.showNextFun();
      if (!isBattleRoom) hub.activityManager.checkReturnRoomActList();
      onReady?.();
    },
    parameters,
  );
}

/** Shows the main window of the hall. The event about the player's return is sent in the next frame. */
function showHall(onReady: (() => void) | null | undefined, rejoin: boolean): void {
  const wasLoaded = !!hub.uiManager.get_loaded_ui('UiHallMain');
  const sendRejoinEvent = () => eventMananger.sendEvent(EventName.on_reJoin_hall, rejoin);

  showAndSetUp('UiHallMain', (form) => {
    if (wasLoaded) {
      onReady?.();
      form.scheduleOnce(sendRejoinEvent, 0);
      return;
    }

    form.scheduleOnce(() => {
      if (onReady) {
        sendRejoinEvent();
        onReady();
      } else {
        eventMananger.sendEvent(EventName.on_gold_to_hall);
      }

      report('c_home_back');
    }, 0);
  });
}

/**
 * Loads a scene behind the loading window. `prepare` loads what else the scene needs, and runs first. Returns false if
 * the scene can't be loaded; the player then stays in the current one.
 */
async function loadScene(
  scene: string | undefined,
  isCurrent: () => boolean,
  prepare: () => Promise<void>,
): Promise<boolean> {
  // On a slow connection, the loading window itself takes a while to load.
  const pendingWindow = hub.uiManager.getUiFrmPromise('UiHallLoading');
  const loading = await withWaitingOverlay(pendingWindow, MAX_LOAD_SECONDS, isCurrent);
  if (!isCurrent()) return false;

  loading?.show('努力加载中，请等待...');
  const hideLoading = () => {
    if (loading?.isValid) loading.hide();
  };
  const isDownloaded = await downloadTables((share) => {
    if (loading?.isValid) loading.update_progress(DOWNLOAD_SHARE * share);
  });
  const cancelRestartOffer = offerRestart(isCurrent, hideLoading);
  if (isDownloaded) await prepare();
  const isLoaded = isDownloaded && isCurrent() && !!scene && (await app.preloadScene(scene));
  cancelRestartOffer();
  if (isLoaded) return true;

  // A newer scene change may already use the loading window, so leave it open.
  if (!isCurrent()) return false;

  hideLoading();
  const isKnownScene = !!scene && app.hasScene(scene);
  // Either the connection is down, or the server no longer has the files for this outdated page.
  if (isKnownScene) askToRestart();
  else showNotOpenYet();

  return false;
}

/** Downloads what all tables need if it isn't there yet. Returns false if that failed. */
async function downloadTables(onProgress: (share: number) => void): Promise<boolean> {
  try {
    await files.downloadPart('tables', onProgress);
    return true;
  } catch (error) {
    log.error('the tables could not be downloaded', error);
    return false;
  }
}

/**
 * Offers a restart if loading takes too long. Code requested while the connection was down never arrives, and browsers
 * report no error. The offer waits until the player is connected again.
 */
function offerRestart(isCurrent: () => boolean, hideLoading: () => void): Stop {
  let closeQuestion: Stop = () => {};
  const stopTimer = clock.every(SLOW_LOAD_TIMEOUT, () => {
    if (!isCurrent()) {
      stopTimer();
      return;
    }

    const isSignedIn = globalData.loginState;
    if (!isSignedIn) return;

    stopTimer();
    hideLoading();
    closeQuestion = askToRestart();
  });

  return () => {
    stopTimer();
    closeQuestion();
  };
}
