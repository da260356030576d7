import { Signal } from './Signal.ts';

/** What players press beside the screen, whatever the device calls it. */
export const keys = {
  /** Esc, or a phone's own way back, which leads out of the game unless somebody takes it. */
  back: new Signal<[press: { taken: boolean }]>(),
  /** Enter, outside of a field. */
  enter: new Signal(),
  /** Any other key, by its name in a browser; not what is written into a field. */
  typed: new Signal<[key: string]>(),
};
