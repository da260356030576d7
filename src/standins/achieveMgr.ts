/**
 * Types the hub's red-point check and supplies one that does nothing.
 */
declare module '../hub.ts' {
  interface Hub {
    achieveMgr: { checkRedPoint(): void };
  }
}

export const achieveMgr = { checkRedPoint: () => {} };
