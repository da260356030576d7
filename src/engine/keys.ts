import { Signal } from './Signal.ts';

/** What the listeners of `keys.back` have done with a key press. */
export interface BackPress {
  /** Whether a listener has handled the key. Otherwise, the back key of a phone leaves the game. */
  taken: boolean;
  /** Whether the key had no effect, because nothing is open. Pressing it again then leaves the game. */
  ignored?: boolean;
}

/** Keys that players press, whatever the device calls them. */
export const keys = {
  /** Esc, or the back key of a phone. */
  back: new Signal<[press: BackPress]>(),
  /** Enter, unless it is pressed in an input field. */
  enter: new Signal(),
  /**
   * Any key except Enter, Esc and the back key, by its name in a browser. What is typed into an input field isn't
   * included.
   */
  typed: new Signal<[key: string]>(),
};
