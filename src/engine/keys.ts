import { Signal } from './Signal.ts';

/** Keys that players press, whatever the device calls them. */
export const keys = {
  /** Esc, or the back key of a phone, which leaves the game unless a listener sets `taken`. */
  back: new Signal<[press: { taken: boolean }]>(),
  /** Enter, outside of a field. */
  enter: new Signal(),
  /** Any other key, by its name in a browser. What is typed into a field isn't included. */
  typed: new Signal<[key: string]>(),
};
