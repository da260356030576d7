import { Signal } from './Signal.ts';

/** Keys that players press, whatever the device calls them. */
export const keys = {
  /** Esc, or the back key of a phone, which leaves the game unless a listener sets `taken`. */
  back: new Signal<[press: { taken: boolean }]>(),
  /** Enter, unless it is pressed in an input field. */
  enter: new Signal(),
  /**
   * Any key except Enter, Esc and the back key, by its name in a browser. What is typed into an input field isn't
   * included.
   */
  typed: new Signal<[key: string]>(),
};
