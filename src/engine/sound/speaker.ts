import { clock } from '../clock.ts';

/** A sound that is heard, or would be. */
export interface Voice {
  volume: number;
  /** Music fades, anything else is cut. */
  stop(): void;
}

export interface PlayOptions {
  /** 0 to 1. */
  volume: number;
  /** 1 is as recorded. */
  speed: number;
  loop: boolean;
}

/** What makes the sound of this platform. */
export interface Speaker {
  /** Holds back every sound, while a page in a frame makes its own. */
  quiet: boolean;
  /** `ended` is called once, when the sound ends by itself. */
  play(file: string, options: PlayOptions, ended: () => void): Voice;
  /** Lowers the music while an effect of that file sounds. */
  duck(file: string): void;
  /** False when it has no voice for Chinese. */
  say(text: string, pitch: number): boolean;
}

/** Without ears everything takes its time all the same. */
const silent: Speaker = {
  quiet: false,
  play(_file, { volume, loop }, ended) {
    const stop = loop ? () => {} : clock.after(1000, ended);
    return { volume, stop };
  },
  duck: () => {},
  say: () => false,
};

/** The speaker in use: silent until the page gives the browser's. */
export let speaker: Speaker = silent;

export function useSpeaker<S extends Speaker>(next: S): S {
  speaker = next;
  return next;
}
