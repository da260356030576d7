/** The page that this one belongs to. */
export const hostPage = {
  /** Nothing is told to a page from anywhere else. A setting of the deployment; else the game's own origin. */
  origin: import.meta.env?.VITE_HOST_ORIGIN || (globalThis.location?.origin ?? ''),

  /** The page that opened this one, else the one around it. */
  get window(): Pick<Window, 'postMessage'> | null {
    const { opener, parent } = window;
    return [opener, parent].find((other) => other && other !== window) ?? null;
  },
};
