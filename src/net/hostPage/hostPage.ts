/** The page that opened or embeds this one. */
export const hostPage = {
  /**
   * The only origin to which messages are sent. It can be set when the client is built; otherwise it is the game's own
   * origin.
   */
  origin: import.meta.env?.VITE_HOST_ORIGIN || (globalThis.location?.origin ?? ''),

  /** The page that opened this one, or else the one around it. */
  get window(): Pick<Window, 'postMessage'> | null {
    const { opener, parent } = window;
    // A page that isn't embedded is its own parent.
    return [opener, parent].find((other) => other && other !== window) ?? null;
  },
};
