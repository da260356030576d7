import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import type { Platform } from '../../engine/miniGame/host.ts';
import { hub } from '../../hub.ts';
import { setClipboardWriter } from '../copyBy.ts';
import { NativeButtons, type Place } from './NativeButtons.ts';
import { PlatformCalls, type Query, queryText } from './PlatformCalls.ts';
import { platform } from './platform.ts';
import { RewardedVideo } from './RewardedVideo.ts';

declare module '../../hub.ts' {
  interface Hub {
    /** The mini-game platform. Contains only the public members, so that tests can replace individual functions. */
    miniGame: Pick<MiniGame, keyof MiniGame>;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_sys_hide: [];
    on_sys_show: [];
    on_banner_loaded: [banners: [WechatMinigame.BannerAd]];
  }
}

/** The options with which the mini-game was opened or last brought to the foreground. */
export interface LaunchOptions {
  query: Record<string, string | undefined>;
  /** The platform's number for the way in which the game was opened. */
  scene?: number;
}

export interface Share
  extends Pick<WechatMinigame.ShareAppMessageOption, 'title' | 'imageUrl' | 'imageUrlId' | 'toCurrentGroup'> {
  query?: Query;
}

/** How often the platform changes the advertisement in the banner, in seconds. */
const BANNER_INTERVAL = 30;

/**
 * Gives access to the features of the mini-game platform that the engine doesn't cover: returning players, sharing,
 * advertisements, the platform's own buttons and live streams.
 */
export class MiniGame extends PlatformCalls {
  /** The options with which the game was opened or, after that, last brought to the foreground. */
  startQuery: LaunchOptions = { query: {} };
  /** Callbacks that run when the player returns: from sharing, and from a page of the video channel. */
  private shareCallbacks: (() => void)[] = [];
  private collageCallback: ((options: LaunchOptions) => void) | null = null;
  private readonly buttons = new NativeButtons();
  private readonly video = new RewardedVideo();
  private remoteVideo: WechatMinigame.Video | null = null;
  private bannerAd: WechatMinigame.BannerAd | null = null;
  private gameLiveStateChange: ((change: { state: string }) => void) | null = null;
  private isInitGameLiveStateChange = false;

  /** Prepares the features of the mini-game platform. Does nothing on other platforms. */
  wake(): Stop {
    const api = platform();
    if (!api) return () => {};

    const handleShow = (options: LaunchOptions) => this.show(options);
    const handleHide = () => {
      app.hidden.emit();
      eventMananger.sendEvent(EventName.on_sys_hide);
    };

    this.startQuery = api.getLaunchOptionsSync();
    api.onShow(handleShow);
    api.onHide(handleHide);
    api.setKeepScreenOn({ keepScreenOn: true });
    api.showShareMenu({ withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] });
    offerUpdates(api);

    const stopListening = app.sceneChanged.on(() => this.buttons.hideAll());
    const restoreClipboard = setClipboardWriter(
      (text) => new Promise((resolve, reject) => this.setClipboardData(text, resolve, reject)),
    );

    return () => {
      stopListening();
      restoreClipboard();
      api.offShow(handleShow);
      api.offHide(handleHide);
    };
  }

  /**
   * Called when the game returns to the foreground. Updates the query and runs the waiting callbacks before it sends
   * the event, so that the event's listeners find both done.
   */
  private show(options: LaunchOptions): void {
    this.startQuery = options;
    log.debug('shown', options);
    // This signs in again if the connection was lost, so it comes before the callbacks, which may send requests.
    app.shown.emit();

    // Remove the callbacks first, because they may add new ones for the next time. The latest one runs first.
    const { shareCallbacks, collageCallback } = this;
    this.shareCallbacks = [];
    this.collageCallback = null;
    for (const callback of shareCallbacks.reverse()) runSafely(callback);
    runSafely(() => collageCallback?.(options));

    this.updateShareMenu({ isUpdatableMessage: false, activityId: '' });
    eventMananger.sendEvent(EventName.on_sys_show);
  }

  get isMiniGame(): boolean {
    return env.miniGame;
  }

  getLaunchOptionsSync(): LaunchOptions {
    return platform()?.getLaunchOptionsSync() ?? { query: {} };
  }

  getStartQuery(): LaunchOptions {
    return this.startQuery;
  }

  /** Restarts the game. Before the login, the new start gets the same query, which may be a friend's invitation. */
  restart(): void {
    const hasUsedQuery = !hub.scenceManager.isInLoginScene();
    const path = hasUsedQuery ? undefined : `?${queryText(this.startQuery.query)}`;
    platform()?.restartMiniProgram({ path });
  }

  // ---- sharing

  share({ toCurrentGroup = false, ...share }: Share): void {
    platform()?.shareAppMessage({ ...shareContentOf(share), toCurrentGroup });
  }

  /**
   * `callback` runs when the player returns, whether or not they have shared, because the platform doesn't report that.
   */
  addShareEvent(callback: () => void): void {
    if (env.miniGame) this.shareCallbacks.push(callback);
  }

  /** `callback` runs when the player returns from a page of the video channel. It replaces the previous callback. */
  addCollageEvent(callback: (options: LaunchOptions) => void): void {
    this.collageCallback = callback;
  }

  /** Sets what is shared when the player uses the platform's own menu. */
  onShareAppMessage(content: () => Share): void {
    platform()?.onShareAppMessage(() => shareContentOf(content()));
  }

  onShareTimeline(content: () => Share): void {
    platform()?.onShareTimeline(() => shareContentOf(content()));
  }

  // ---- advertisements

  playRewardVideoAd(scene: number, unit: string, callback: (result: number) => void): void {
    void this.video.play(scene, unit, callback);
  }

  /** Loads a video advertisement that should start without a delay later. Unused so far. */
  async preLoadRewardVideoAd(options: { adUnitId: string }): Promise<void> {
    const ad = platform()?.createRewardedVideoAd(options);
    await ad?.load().catch((error) => log.debug('rewarded video', error));
  }

  /** Adds an advertising banner at the bottom of the screen. A listener of `on_banner_loaded` has to show it. */
  addBanner({ adUnitId, width, height }: { adUnitId: string; width: number; height: number }): void {
    this.bannerAd?.destroy();

    const left = (app.screen.width - width) / 2;
    const top = app.screen.height - height;
    const style = { left, top, width, height };
    const banner = platform()?.createBannerAd({ adUnitId, adIntervals: BANNER_INTERVAL, style }) ?? null;
    this.bannerAd = banner;
    banner?.onLoad(() => eventMananger.sendEvent(EventName.on_banner_loaded, [banner]));
    banner?.onError((error) => log.debug('banner', error));
  }

  hideBanner(): void {
    this.bannerAd?.hide();
  }

  // ---- buttons of the platform

  initUserInfoBtn_wechat(handleTap: WechatMinigame.UserInfoButtonOnTapCallback, place: Place): void {
    this.buttons.create('createUserInfoButton', place)?.onTap(handleTap);
  }

  showUserinfoBtn_wechat(): void {
    this.buttons.get('createUserInfoButton')?.show();
  }

  hideUserInfoBtn_wechat(): void {
    this.buttons.get('createUserInfoButton')?.hide();
  }

  initFeedBackBtn_wechat(handleTap: () => void, place: Place): void {
    this.buttons.create('createFeedbackButton', place)?.onTap(handleTap);
  }

  showFeedBackBtn_wechat(): void {
    this.buttons.get('createFeedbackButton')?.show();
  }

  hideFeedBackBtn_wechat(): void {
    this.buttons.get('createFeedbackButton')?.hide();
  }

  /**
   * Shows a button that opens the settings, where the player can allow access to their position. Every call adds a tap
   * listener.
   */
  createOpenSettingButton(handleTap: () => void, place: Place): void {
    const button = this.buttons.get('createOpenSettingButton') ?? this.buttons.create('createOpenSettingButton', place);
    button?.onTap(handleTap);
    button?.show();
  }

  hidegpssetting(): void {
    this.buttons.get('createOpenSettingButton')?.hide();
  }

  // ---- video and live

  /**
   * Returns the platform's video player. There is only one, so later calls return the same. Unused so far, like
   * `destroyRemoteVideo`; for windows that play a video.
   */
  createRemoteVideo(options: WechatMinigame.CreateVideoOption): WechatMinigame.Video | null {
    this.remoteVideo ??= platform()?.createVideo(options) ?? null;
    return this.remoteVideo;
  }

  destroyRemoteVideo(): void {
    this.remoteVideo?.destroy();
    this.remoteVideo = null;
  }

  getGameLiveState(): { isLive: boolean } | undefined {
    return platform()?.getGameLiveState?.();
  }

  /** Calls `handler` when the player starts or ends a live stream. A new handler replaces the previous one. */
  onGameLiveStateChange(handler: (change: { state: string }) => void): void {
    this.gameLiveStateChange = handler;

    // The platform gets only one listener, which calls the newest handler.
    if (this.isInitGameLiveStateChange) return;
    this.isInitGameLiveStateChange = true;
    platform()?.onGameLiveStateChange?.((change) => this.gameLiveStateChange?.(change));
  }

  offGameLiveStateChange(): void {
    this.gameLiveStateChange = null;
  }
}

/** Asks the player to restart the game when the platform has downloaded a new version. */
function offerUpdates(api: Platform): void {
  const updateManager = api.getUpdateManager();
  updateManager.onUpdateReady(() => {
    api.showModal({
      title: '更新提示',
      content: '新版本已经准备好，是否重启应用？',
      success: ({ confirm }) => {
        if (confirm) updateManager.applyUpdate();
      },
    });
  });
}

function shareContentOf({ title, imageUrl, imageUrlId = '', query }: Share) {
  return { title, imageUrl, imageUrlId, query: queryText(query) };
}

/** Runs a callback that has waited for the player's return to the game. If it fails, the other callbacks still run. */
function runSafely(action: () => void): void {
  try {
    action();
  } catch (error) {
    log.error('callback for the return to the game', error);
  }
}
