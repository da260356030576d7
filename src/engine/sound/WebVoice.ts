import { Signal } from '../Signal.ts';
import { MAX_MUSIC_VOLUME, type Music } from './sounds.ts';
import type { PlayOptions, Voice } from './speaker.ts';

/** The audio output that sounds are connected to. */
export interface Output {
  context: AudioContext;
  /** The volume of all music, which is lowered while some effects play. */
  music: GainNode;
}

const MUSIC_FADE = 0.8;
/** Fade time for everything but music, in seconds: short enough to sound immediate, long enough not to crackle. */
const EFFECT_FADE = 0.02;

/** One playing sound. Its volume can be changed, or the sound stopped, even before its file has loaded. */
export class WebVoice implements Voice {
  stopped = false;
  readonly onStop = new Signal();
  private readonly fadeSeconds: number;
  private context: AudioContext | null = null;
  private gain: GainNode | null = null;
  private source: AudioBufferSourceNode | null = null;

  constructor(
    private readonly options: PlayOptions,
    private readonly music: Music | undefined,
  ) {
    this.fadeSeconds = music ? MUSIC_FADE : EFFECT_FADE;
  }

  get volume(): number {
    return this.options.volume;
  }

  set volume(volume: number) {
    this.options.volume = volume;
    this.fadeTo(this.loudness, this.fadeSeconds);
  }

  /** Starts to play the loaded sound. `ended` is called when it ends on its own, not after `stop`. */
  start(output: Output, buffer: AudioBuffer, ended: () => void): void {
    const { context } = output;
    const { speed, loop } = this.options;
    this.context = context;

    // Music begins silently and is faded in. It has an output of its own, which some effects make quieter.
    const startVolume = this.music ? 0 : this.loudness;
    this.gain = new GainNode(context, { gain: startVolume });
    this.gain.connect(this.music ? output.music : context.destination);
    this.fadeTo(this.loudness, this.fadeSeconds);

    const loopRange = this.music && { loopStart: this.music.from, loopEnd: this.music.to };
    this.source = new AudioBufferSourceNode(context, { buffer, playbackRate: speed, loop, ...loopRange });
    this.source.onended = () => {
      this.gain?.disconnect();
      if (!this.stopped) ended();
    };

    this.source.connect(this.gain);
    this.source.start();
  }

  /** Fades the sound out. */
  stop(): void {
    if (this.stopped) return;
    this.stopped = true;
    this.onStop.emit();
    this.fadeTo(0, this.fadeSeconds);

    if (!this.source || !this.context) return;
    const fadeEnd = this.context.currentTime + this.fadeSeconds * 1.5;
    this.source.stop(fadeEnd);
  }

  /** The volume of this sound. That of music is multiplied by the one of its piece. */
  private get loudness(): number {
    const { volume } = this.options;
    return this.music ? Math.min(volume * this.music.volume, MAX_MUSIC_VOLUME) : volume;
  }

  /** Changes the volume gradually. Has no effect before the sound has started. */
  private fadeTo(volume: number, seconds: number): void {
    if (!this.gain || !this.context) return;
    // After three times this time, the difference from the target volume can't be heard any more.
    const timeConstant = seconds / 3;
    this.gain.gain.setTargetAtTime(volume, this.context.currentTime, timeConstant);
  }
}
