/** What this client runs on. Tests replace single values, so code has to read them at the time when they are needed. */
export const env = {
  browser: typeof document !== 'undefined',
  /** True if the page is shown inside a frame of another page. */
  framed: typeof window !== 'undefined' && window.parent !== window,
  /** True inside the native app around the client, on phones and desktops, which adds its bridge to the page. */
  native: 'nativeBridge' in globalThis,
  /**
   * True on the mini-game platform. Web pages may contain a library with the same global name, but without this
   * function.
   */
  miniGame: typeof (globalThis as { wx?: { getLaunchOptionsSync?: unknown } }).wx?.getLaunchOptionsSync === 'function',
  os: operatingSystem(),
  /** True in a build for development and tests, which has a test cashier, console access and developer switches. */
  testBuild: import.meta.env?.MODE !== 'production',
};

/** Whether the client runs in an ordinary browser. `env.browser` is also true in the native app and the mini-game. */
export const isPlainBrowser = (): boolean => env.browser && !env.native && !env.miniGame;

export type OperatingSystem = 'ios' | 'android' | 'windows' | 'mac' | 'other';

function operatingSystem(): OperatingSystem {
  const { userAgent = '', maxTouchPoints = 0 } = globalThis.navigator ?? {};
  if (/iPhone|iPad|iPod/.test(userAgent)) return 'ios';
  if (/Android/.test(userAgent)) return 'android';
  if (/Windows/.test(userAgent)) return 'windows';
  if (!/Mac OS/.test(userAgent)) return 'other';
  // Most iPads call themselves Macs, but only they have a touchscreen.
  return maxTouchPoints > 1 ? 'ios' : 'mac';
}
