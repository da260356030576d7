import { AppConfig } from '../../core/config/AppConfig.ts';
import {
  applyEnvironmentFile,
  applyLaunchRecord,
  applyOverrides,
  applyStartInfo,
  applyUpdate,
  applyVersionFile,
} from '../../core/config/configLayers.ts';
import { GClipboard } from '../../core/config/GClipboard.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { app } from '../../engine/app.ts';
import { files } from '../../engine/assets/files.ts';
import { loadBeforeMusic } from '../../engine/assets/importDownloaded.ts';
import { readyToShow } from '../../engine/assets/preloading.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { askToRestart, askToRestartUntil, offerRestartIfSlow, restart } from '../../net/askToRestart.ts';
import { CLOSING } from '../../net/connection/NetHelper.ts';
import { TAP_LOGIN_CHANNELS } from '../../net/login/channels.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import { showQuestion } from '../../net/questions.ts';
import { HallNode } from '../../net/scenes/HallNode.ts';
import { choosePayment } from '../../services/pay/choosePayment.ts';
import { frameRate } from '../../ui/forms/frameRate.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import { applyDeveloperSwitches } from '../main/debug/developerSwitches.ts';
import { HotConfigCheck } from './HotConfigCheck.ts';
import { logUncaught } from './logUncaught.ts';
import { prepareHall, prepareLogin } from './prepare.ts';
import { shellUpdates } from './shellUpdates.ts';

declare module '../../hub.ts' {
  interface Hub {
    myApp: MyApp;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_load_bundle_ok: [];
    [EventName.on_sys_login]: [];
  }
}

/** How long the health notice is shown, in milliseconds. */
const HEALTH_NOTICE_TIME = 1500;
/** Maximum time that the screen stays covered between login and hall, in seconds. Long enough for a slow connection. */
const MAX_COVER_TIME = 20;

/**
 * Takes the player from the page load to the hall, and back to the login when a session ends. It outlives all scenes.
 */
export class MyApp {
  private readonly hotConfig = new HotConfigCheck();
  private loginPrepared: Promise<unknown> = Promise.resolve();

  wake(): Stop {
    return combineStops(
      EventHelper.listen(this),
      app.hidden.on(() => this.onEventHide()),
      app.shown.on(() => this.onEventShow()),
    );
  }

  /** Starts the client: from the empty page to the update screen, which continues from there. */
  async start(): Promise<void> {
    logUncaught();
    hub.Gh5Sdk.init();
    void readClipboard();
    await this.initNativeSdk();

    // Choose the payment first, because it depends on the channel's name, which the login strategy may change.
    choosePayment();
    hub.loginService.initLoginStrategy();

    applyLaunchSettings();

    // Request the server addresses before the background scene, because the scene's pictures use up all connections.
    const addresses = this.loadAddresses();
    await app.showScene('hall');
    this.setFrameRate();
    hub.GRedSystem.init();
    hub.AudioHelper.Self?.playBGM('back');

    const isIosShell = env.native && env.os === 'ios';
    const noticeFinished = isIosShell ? null : showHealthNotice();

    // Nothing works without the server addresses, so let the player retry.
    const hasAddresses = await offerRestartIfSlow(addresses);
    if (!hasAddresses) {
      askToRestart();
      return;
    }

    applyDeveloperSwitches();
    // Fetch the file list of the configuration tables already while the update screen checks for updates.
    void hub.remoteAssetsHelper.load_url('ab_config://globalConfig');
    hub.thinkingHelper.init();

    // Let the health notice finish. On a slow connection it has already disappeared by now.
    await noticeFinished;
    showForm('UiUpdater');
    logBuild();
  }

  /** Stores what the native shell reports about itself and the network. */
  private async initNativeSdk(): Promise<void> {
    const info = await hub.GSdkHelper.askStartInfo();
    globalData.store({ START_INFO: info ?? {} });
    applyStartInfo(info);
    if (!env.native) return;

    if (env.os !== 'windows') {
      const network = await hub.GSdkHelper.getNetType();
      globalData.store({ netType: Number.parseInt(`${network?.networktype}`, 10) || 0 });
    }

    if (env.os === 'ios') hub.GSdkHelper.thirdSdkInit({ action: '1', configID: `${AppConfig.ApkID}` });
  }

  /** Loads the server addresses from the environment's file; returns false if that fails. */
  private async loadAddresses(): Promise<boolean> {
    const readFile = () => files.text(`/resources/appconfig_${AppConfig.ENV}.txt`, 'no-cache').catch(() => null);
    const encodedText = await retryUntilReply(readFile);
    const fields = encodedText && dovTools.decodeText(encodedText);
    if (!fields) return false;

    applyEnvironmentFile(fields);
    applyVersionFile((await hub.remoteAssetsHelper.getConfigVer()) as Record<string, unknown> | null);

    return true;
  }

  // ---- the steps after the update screen

  /** Continues the start after the update check. */
  @listen_method(EventName.on_update_over)
  on_update_over(version?: string): void {
    applyUpdate(Number(hub.GControl.greatwall) || 0, version);

    if (env.native) {
      // The native shell can redirect requests to other server addresses in two ways, each with its own switch.
      const switchFor = (mode: number) => (AppConfig.USE_GREATWALL === mode ? '1' : '0');
      void hub.GSdkHelper.setGreatWall({ gw_1: switchFor(1), gw_2: switchFor(2) });
    }

    hub.uiManager.HideFrm('UiUpdater');
    void this.loadBundles();
  }

  private async loadBundles(): Promise<void> {
    this.loginPrepared = prepareLogin();
    if (await hub.assetHelper.getBundle('game')) globalData.store({ packLoaded: globalData.packLoaded + 1 });
    for (const name of ['ab_effect', 'plist_res']) void hub.assetHelper.getBundle(name);
    await hub.assetHelper.getBundle('spine_ui');
    showForm('UiPreload');
  }

  /** Opens the login screen once all configuration tables have loaded. `failedCount` tells how many couldn't be. */
  @listen_method(EventName.on_load_remote_config_over)
  async on_load_remote_config_over(failedCount: number): Promise<void> {
    if (failedCount > 0) {
      askToRestart();
      return;
    }

    eventMananger.sendEvent(EventName.on_load_bundle_ok);
    await offerRestartIfSlow(this.loginPrepared);
    hub.uiManager.HideFrm('UiPreload');
    showAndSetUp('uiLoginMain', (login) => {
      // A player who has signed in on this device before is signed in automatically.
      const hasStoredLogin = !!hub.loginService.getAutoLoginData();
      const hasAgreed = login.getToggleIsCheck();
      const needsTap = TAP_LOGIN_CHANNELS.includes(AppConfig.channelName);
      if (hasStoredLogin && hasAgreed && !needsTap) void hub.loginService.call_login();

      const preparation = prepareHall();
      // On a slow connection, the hall would otherwise have no pictures until the music has loaded.
      loadBeforeMusic(preparation);
      // A failure is only logged here, because the login loads the hall again and reports a failure to the player.
      preparation.catch((error) => log.warn('the hall is not prepared', error));
    });
  }

  // ---- events after the start

  /** Shows the hall after a login, and then notifies the other parts of the client. */
  @listen_method(EventName.on_tcp_login_success)
  async on_tcp_login_success(): Promise<void> {
    // Called at every login instead of at the start, because the code of this manager may not have been loaded before.
    hub.shushuPushManager.init();
    closePreviews();

    const isCurrent = trackLatest(this);
    const isInHall = app.scene.name === 'hall';

    const removeCover = coverLogin();
    const storyCheck = hub.storyGuideHelper.checkCurGuideState();
    // A player who returns to a hand must not wait for this, because the table still shows an old state. The story only
    // matters there if it is already running.
    if (isInHall || hub.storyGuideHelper.isGuideIng) await storyCheck;
    if (isInHall) await drawHall();
    removeCover();

    // The player has signed out in the meantime, or has signed in again, in which case this method runs again.
    if (!globalData.loginState || !isCurrent()) return;

    void hub.userManager.updateTitle(0);
    if (isInHall) await this.showHall();
    void hub.loginService.restoreScene();
    eventMananger.sendEvent(EventName.on_sys_login);
    this.hotConfig.start();
  }

  /** Shows the hall's main screen, which is dark while the new players' story begins. */
  private async showHall(): Promise<void> {
    const main = await hub.uiManager.getUiFrmPromise('UiHallMain');
    if (main) {
      main.show();
      main.setGuideBgMask(isGuideAtStart());
    }

    hub.uiManager.HideFrm('UiPreload');
    showForm('uiClickAnim');
  }

  @listen_method(EventName.on_show_login_window)
  on_show_login_window(_channel: unknown, message?: string): void {
    hub.UiWaiting.hideWaiting();
    hub.scenceManager._enter_loginMain(true, () => hub.UiToast.showToast(message || '登录超时,请您重新登录', 1.5));
  }

  /** Called when the window with this name couldn't be loaded. */
  @listen_method(EventName.on_load_bundle_err)
  async on_load_bundle_err(name: string): Promise<void> {
    if (!isConnected()) return;
    if (await needsRestart()) offerUpdate();
    else offerReconnect(name);
  }

  @listen_method(EventName.on_load_bundle_late)
  on_load_bundle_late(loading: Promise<unknown>): void {
    const isBusy = globalData.deskStateType === DeskState.playing || hub.uiManager.getUIVisible('UiHallTip');
    if (globalData.loginState && !isBusy) void askToRestartUntil(loading);
  }

  @listen_method(EventName.on_new_version)
  on_new_version(message: unknown): void {
    if (hub.scenceManager.isInGamesceen()) return;
    const text = typeof message === 'string' ? message : '';
    showQuestion({ message: text || '检测到新版本', ok: '更新' }, restart);
  }

  @listen_method(EventName.on_setting_change)
  on_setting_change(key: string): void {
    if (key === 'frame_rate' && !settingHelper.frame_rate) this.setFrameRate();
  }

  /** Always uses the highest frame rate, whatever has been stored. */
  private setFrameRate(): void {
    settingHelper.frame_rate = true;
    frameRate.dovHighFPS = true;
    frameRate.set(60);
  }

  private onEventHide(): void {
    globalData.setInBackground(true);
  }

  private onEventShow(): void {
    globalData.setInBackground(false);
    hub.AudioHelper.Self?.playBGM();
    if (hub.scenceManager.isInLoginScene()) return;
    const isClosing = hub.netHelper.wantTo === CLOSING;
    if (!isConnected() || isClosing) hub.loginService.TCPLogin();
  }
}

/** Reads which environment and app package to use. The server addresses depend on that. */
function applyLaunchSettings(): void {
  if (env.miniGame) applyLaunchRecord((globalThis as { dovConf?: object }).dovConf ?? {});
  applyOverrides({ env: dovTools.getQuery('env'), apkid: dovTools.getQuery('apkid') });
}

const isConnected = (): boolean => hub.netHelper.WsState === 1;

/** Closes previews of skins, which may still be open from before the connection was lost. */
function closePreviews(): void {
  for (const name of ['uiTablePreview', 'uipanicpreview'] as const)
    if (hub.uiManager.get_loaded_ui(name)) hub.uiManager.HideFrm(name);
}

/**
 * Covers the login screen, which stays open until the hall is ready, so that the player can't start another login.
 * Returns a function that removes the cover.
 */
function coverLogin(): Stop {
  if (!hub.uiManager.getUIVisible('uiLoginMain')) return () => {};
  return hub.UiWaiting.showWaiting('正在进入大厅', MAX_COVER_TIME);
}

function logBuild(): void {
  log.info(
    'start',
    AppConfig.channelId,
    AppConfig.channelAppId,
    AppConfig.channelName,
    AppConfig.deviceName,
    AppConfig.versionName,
    AppConfig.versionCode,
    AppConfig.ENV,
    AppConfig.VERSION,
  );
}

/** Draws the hall before it is shown, so that it appears complete. */
async function drawHall(): Promise<void> {
  const main = await hub.uiManager.getUiFrmPromise('UiHallMain');
  if (main && !main.node.active) await readyToShow(main.node);
}

/**
 * True if the hall has to be dark because the new players' story is about to begin. False if a link takes the player
 * elsewhere.
 */
function isGuideAtStart(): boolean {
  const { isGuideIng, curGuide } = hub.storyGuideHelper;
  const isLinkElsewhere = env.miniGame && globalData.isFirstLogin && !!hub.miniGame.getLaunchOptionsSync().query.goto;
  const isBeforeTable = curGuide < 3;
  return isGuideIng && isBeforeTable && !isLinkElsewhere;
}

/**
 * True if a file that can't be loaded is missing or damaged, so that reconnecting doesn't help. In a browser, the client
 * has then been updated on the server since this page was opened. A cache may still have some of the old files, so this
 * checks which script the newest client starts with.
 */
async function needsRestart(): Promise<boolean> {
  // The mini-game platform updates the game itself.
  if (env.miniGame) return false;

  // A native app with updates has all files on the device. The next start replaces a damaged update.
  if (shellUpdates()) return true;

  const response = await fetch('/client.js', { cache: 'no-store' }).catch(() => null);
  // A hotspot may send its login page in place of any file, until the player has signed in there.
  const isPage = !!response?.headers.get('Content-Type')?.includes('html');
  if (!response?.ok || isPage) return response?.status === 404;

  const ownScript = import.meta.url.slice(import.meta.url.lastIndexOf('/') + 1);
  const client = await response.text().catch(() => ownScript);
  return !client.includes(ownScript);
}

/** Asks the player to restart the client, because a new version is on the server. */
function offerUpdate(): void {
  // During a hand the player may postpone the update and play on without the window that failed to load. The next
  // window that fails to load asks again.
  const isPlaying = globalData.deskStateType === DeskState.playing;
  showQuestion({ message: '检测到新版本', ok: '更新', cancel: isPlaying ? '稍后' : undefined }, restart);
}

/** Asks the player to connect again, because a window couldn't be loaded. */
function offerReconnect(failedWindow: string): void {
  const reconnect = () => {
    if (isConnected()) signInAgain();
  };

  // `showQuestion` opens the window `UiHallTip`, so it can't be used if that one has failed to load.
  if (failedWindow === 'UiHallTip') reconnect();
  else showQuestion({ message: '当前网络较差,请尝试重新连接', ok: '重新连接' }, reconnect);
}

/** Shows the health notice for a moment. */
async function showHealthNotice(): Promise<void> {
  const notice = app.scene.canvas.child(HallNode.HEALTH_NOTICE);
  if (!notice) return;

  notice.active = true;
  hub.GSdkHelper.closeSplash();
  await sleep(HEALTH_NOTICE_TIME);
  if (notice.isValid) notice.active = false;
}

/** Reads developer switches from the clipboard. The start continues without waiting for them. */
async function readClipboard(): Promise<void> {
  const reply = await hub.GSdkHelper.getClipStr();
  if (reply?.code === '0' && reply.clipStr) GClipboard.parse(reply.clipStr);
}
