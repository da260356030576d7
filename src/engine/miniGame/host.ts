interface Touch {
  identifier: number;
  clientX: number;
  clientY: number;
}
export interface TouchEvent {
  changedTouches: readonly Touch[];
}
type TouchMethod = (listener: (event: TouchEvent) => void) => void;
type KeyboardMethod = (listener: (input: { value: string }) => void) => void;

export interface HostCanvas extends HTMLCanvasElement {
  /** The platform's own canvases have no events. */
  addEventListener: any;
}

export interface HostAudio extends Omit<AudioContext, 'decodeAudioData'> {
  decodeAudioData(bytes: ArrayBuffer, done: (buffer: AudioBuffer) => void, failed: (error: unknown) => void): void;
}

interface Callbacks<Result> {
  success(result: Result): void;
  fail(error: unknown): void;
}

interface ReadOptions extends Callbacks<{ data: any }> {
  /** Path in the package, or of a downloaded file. */
  filePath: string;
  /** Without it, the content is an `ArrayBuffer`. */
  encoding?: 'utf8';
}

interface RequestOptions extends Callbacks<{ statusCode: number; data: any }> {
  url: string;
  /** Any other value than "json" leaves a text as it is. */
  dataType?: 'text';
  responseType: 'text' | 'arraybuffer';
  timeout?: number;
}

/** The functions of the mini-game platform that drawing, sound, input and files need. */
export interface Host {
  /** The first canvas is the screen; all others are invisible. */
  createCanvas(): HostCanvas;
  createImage(): HTMLImageElement;
  createPath2D(): Path2D;
  createWebAudioContext(): HostAudio;
  /** Returns the name of the font's family, or null if the file can't be read. */
  loadFont(path: string): string | null;
  decode(options: { data: ArrayBuffer; format: 'utf8' }): string;
  encode(options: { data: string; format: 'utf8' }): ArrayBuffer;

  getWindowInfo(): {
    windowWidth: number;
    windowHeight: number;
    pixelRatio: number;
    /** Missing on some devices without a notch. */
    safeArea?: { left: number; right: number; top: number; width: number; height: number };
  };
  /** Returns the place of the platform's own menu, which always lies over the upper right corner. */
  getMenuButtonBoundingClientRect(): { left: number; bottom: number };
  getDeviceInfo(): { platform: string };
  /** The query contains what a link or an invitation has added to the game's address. */
  getLaunchOptionsSync(): { query: Record<string, string | undefined> };
  onWindowResize(listener: () => void): void;
  onNetworkStatusChange(listener: (status: { isConnected: boolean }) => void): void;
  showModal(options: { title: string; content: string; showCancel: boolean; success(): void }): void;
  restartMiniProgram(options: object): void;
  exitMiniProgram(options: object): void;

  onTouchStart: TouchMethod;
  onTouchMove: TouchMethod;
  onTouchEnd: TouchMethod;
  onTouchCancel: TouchMethod;

  showKeyboard(options: {
    defaultValue: string;
    maxLength: number;
    multiple: boolean;
    confirmHold: boolean;
    confirmType: 'done';
    keyboardType: 'text' | 'number';
    success(): void;
  }): void;
  hideKeyboard(options: object): void;
  onKeyboardInput: KeyboardMethod;
  offKeyboardInput: KeyboardMethod;
  onKeyboardConfirm: KeyboardMethod;
  offKeyboardConfirm: KeyboardMethod;
  onKeyboardComplete: KeyboardMethod;
  offKeyboardComplete: KeyboardMethod;

  getStorageSync(key: string): string;
  setStorageSync(key: string, text: string): void;
  removeStorageSync(key: string): void;
  getStorageInfoSync(): { keys: string[] };

  getFileSystemManager(): { readFile(options: ReadOptions): void };
  request(options: RequestOptions): void;
}

declare const wx: Host;
/** The mini-game platform. */
export const host = wx;
