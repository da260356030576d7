import { clock } from '../clock.ts';

/** A sound that is playing, or that the silent speaker pretends to play. */
export interface Voice {
  volume: number;
  /** Fades music out; any other sound stops at once. */
  stop(): void;
}

export interface PlayOptions {
  /** Volume from 0 to 1. */
  volume: number;
  /** 1 is the recorded speed. */
  speed: number;
  loop: boolean;
}

/** The sound output of the platform. */
export interface Speaker {
  /** Suspends all sound while an embedded page plays its own. */
  isMuted: boolean;
  /** Plays a file. `ended` is called once when the sound ends on its own, not after `stop`. */
  play(file: string, options: PlayOptions, ended: () => void): Voice;
  /** Lowers the music while the effect from that file plays. */
  lowerMusic(file: string): void;
  /** Speaks a text. Returns false if that isn't possible, for example without a Chinese voice. */
  say(text: string, pitch: number): boolean;
}

/** Plays nothing, but its sounds take time and end like real ones. */
const silent: Speaker = {
  isMuted: false,
  play(_file, { volume, loop }, ended) {
    const stop = loop ? () => {} : clock.after(1000, ended);
    return { volume, stop };
  },
  lowerMusic: () => {},
  say: () => false,
};

/** The speaker in use: silent until the page sets the browser's speaker. */
export let speaker: Speaker = silent;

export function setSpeaker<S extends Speaker>(next: S): S {
  speaker = next;
  return next;
}
