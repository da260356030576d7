/** Options of functions that the platform's typings don't list. */
interface Options<Result = unknown> {
  success?(result: Result): void;
  fail?(error: WechatMinigame.GeneralCallbackResult): void;
  complete?(): void;
}

/** Canvas on which the platform draws the player's friends. The game itself has no access to their data. */
export interface OpenDataContext extends Omit<WechatMinigame.OpenDataContext, 'canvas'> {
  canvas: HTMLCanvasElement;
}

interface WindowInfo extends Omit<WechatMinigame.WindowInfo, 'safeArea'> {
  /** Missing on some devices without a notch. */
  safeArea?: WechatMinigame.SafeArea;
}

interface ShareMenuOptions extends Omit<WechatMinigame.UpdateShareMenuOption, 'templateInfo'> {
  /** The ID of a template isn't required: the example in the typings leaves it out. */
  templateInfo?: Partial<WechatMinigame.UpdatableMessageFrontEndTemplateInfo>;
}

/** Functions that the typings describe wrongly or not at all. */
interface CorrectedFunctions {
  // Canvases and images can be used like those of a browser, but have no events.
  createCanvas(): HTMLCanvasElement;
  createImage(): HTMLImageElement;
  getOpenDataContext(): OpenDataContext;
  /** Returns the name of the font's family, or null if the file can't be read. */
  loadFont(path: string): string | null;
  getWindowInfo(): WindowInfo;

  updateShareMenu(options: ShareMenuOptions): void;
  /** The listener returns what is shared. */
  onShareAppMessage(listener: () => Partial<WechatMinigame.OnShareAppMessageListenerResult>): void;
  onShareTimeline(listener: () => Partial<WechatMinigame.OnShareTimelineListenerResult>): void;

  // Not all versions of the platform have the functions for live streams.
  openChannelsLiveCollection?(options: Options & { openIds: readonly string[] }): void;
  checkGameLiveEnabled?(options: Options<{ isEnabled: boolean }>): void;
  startGameLive?(options: Options): void;
  getUserGameLiveDetails?(options: Options): void;
  getUserCurrentGameliveInfo?(options: Options): void;
  getGameLiveState?(): { isLive: boolean } | undefined;
  onGameLiveStateChange?(listener: (change: { state: string }) => void): void;
}

/**
 * The API of the mini-game platform. The client needs version 2.25.3 of the platform's base library, which added
 * `getWindowInfo` and `getDeviceInfo`. The typings say since when each function exists; check that newer ones exist before
 * you call them.
 */
export interface Platform extends Omit<WechatMinigame.Wx, keyof CorrectedFunctions>, CorrectedFunctions {}

declare const wx: Platform;
/** The mini-game platform, for modules that only its own build contains. All others call `platform()`. */
export const host = wx;
