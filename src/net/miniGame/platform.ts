import { env } from '../../engine/env.ts';

/** Options of a call to the mini-game platform, including the callbacks for its result. */
export interface Options<Result = any> {
  success?(result: Result): void;
  fail?(error: unknown): void;
  complete?(): void;
  [field: string]: unknown;
}

/** The options with which the mini-game was opened or last brought to the foreground. */
export interface LaunchOptions {
  query: Record<string, string | undefined>;
  /** The platform's number for the way in which the game was opened. */
  scene?: number;
}

/** Position and size in screen pixels, measured from the upper left corner. */
export interface Place {
  left: number;
  top: number;
  width: number;
  height: number;
}

export interface NativeButton {
  onTap(tapped: (result: any) => void): void;
  show(): void;
  hide(): void;
  destroy(): void;
}

export interface VideoAd {
  load(): Promise<unknown>;
  show(): Promise<unknown>;
  onClose(closed: (result?: { isEnded: boolean }) => void): void;
}

export interface Banner {
  onLoad(loaded: () => void): void;
  onError(failed: (error: unknown) => void): void;
  show(): unknown;
  hide(): void;
  destroy(): void;
}

export interface ShareContent {
  title?: string;
  imageUrl?: string;
  imageUrlId?: string;
  query?: string;
}

export interface PlatformTouch {
  timeStamp: number;
  changedTouches: readonly { clientX: number; clientY: number }[];
}

type Call<Result = any> = (options: Options<Result>) => unknown;
type ButtonMaker = (look: { type: 'image'; image: string; style: Place }) => NativeButton;
type TouchMethod = (listener: (event: PlatformTouch) => void) => void;

/** Functions of the mini-game platform that get the caller's options unchanged. */
export interface PlainCalls {
  updateShareMenu: Call;
  getSystemInfo: Call<{ benchmarkLevel?: number }>;
  chooseMedia: Call;
  openChannelsUserProfile: Call;
  openChannelsActivity: Call;
  openChannelsLive: Call;
  openChannelsLiveCollection: Call;
  startGameLive: Call;
  /** Missing in older versions of the platform. */
  checkGameLiveEnabled?: Call<{ isEnabled: boolean }>;
  getUserGameLiveDetails: Call;
  getUserCurrentGameliveInfo: Call;
}

export interface PlatformSocket {
  onOpen(listener: () => void): void;
  onClose(listener: () => void): void;
  onError(listener: () => void): void;
  onMessage(listener: (message: { data: ArrayBuffer | string }) => void): void;
  send(options: { data: ArrayBuffer | string }): void;
  close(options: { fail(error: { errMsg?: string }): void }): void;
}

interface PlatformRequest {
  url: string;
  method: 'GET' | 'POST';
  data?: string;
  dataType?: 'json';
  header?: Record<string, string>;
  success(reply: { statusCode: number; data: any }): void;
  fail(error: unknown): void;
}

/** The part of the mini-game platform's global API that the client uses. */
export interface Platform extends PlainCalls {
  connectSocket(options: { url: string; fail(error: unknown): void }): PlatformSocket;
  getNetworkType(options: { success(reply: { networkType: string }): void }): void;
  request(options: PlatformRequest): void;
  login(options: { success(reply: { code?: string }): void; fail(error: unknown): void }): void;
  exitMiniProgram(): void;
  setStorageSync(key: string, text: string): void;
  getStorageSync(key: string): string;

  getLaunchOptionsSync(): LaunchOptions;
  onShow(listener: (options: LaunchOptions) => void): void;
  onHide(listener: () => void): void;
  offShow(listener: (options: LaunchOptions) => void): void;
  offHide(listener: () => void): void;
  getUpdateManager(): { onUpdateReady(listener: () => void): void; applyUpdate(): void };
  showModal: Call<{ confirm: boolean }>;
  setKeepScreenOn: Call;
  /** Missing in older versions of the platform. */
  setPreferredFramesPerSecond?(rate: number): void;

  showShareMenu: Call;
  onShareAppMessage(content: () => ShareContent): void;
  onShareTimeline(content: () => ShareContent): void;
  shareAppMessage(content: ShareContent & { toCurrentGroup: boolean }): void;

  createRewardedVideoAd(options: { adUnitId: string }): VideoAd;
  createBannerAd(options: { adUnitId: string; adIntervals: number; style: Place }): Banner;
  createUserInfoButton: ButtonMaker;
  createFeedbackButton: ButtonMaker;
  createOpenSettingButton: ButtonMaker;
  createVideo(options: object): { destroy(): void };

  getClipboardData: Call<{ data: string }>;
  setClipboardData: Call;
  getLocation: Call<{ longitude: number; latitude: number }>;
  getSetting: Call<{ authSetting: Record<string, boolean | undefined> }>;
  getFileSystemManager(): { readFile: Call<{ data: string | ArrayBuffer }> };
  openCustomerServiceConversation: Call;
  requestSubscribeMessage: Call<Record<string, string>>;
  navigateToMiniProgram: Call;

  getGameLiveState(): { isLive: boolean } | undefined;
  onGameLiveStateChange(listener: (change: { state: string }) => void): void;

  onTouchStart: TouchMethod;
  onTouchEnd: TouchMethod;
  onTouchCancel: TouchMethod;
}

/** Returns the platform's API, or undefined if the game doesn't run on the mini-game platform. */
export const platform = () => (env.miniGame ? (globalThis as unknown as { wx: Platform }).wx : undefined);
