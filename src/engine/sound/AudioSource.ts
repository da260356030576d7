import { Component } from '../Component.ts';
import { registerClass } from '../registry.ts';
import { playEffect } from './effects.ts';
import type { Sound } from './sounds.ts';
import { speaker, type Voice } from './speaker.ts';

/** Plays one main sound, such as music or a spoken line, and any number of effects on top of it. */
@registerClass('AudioSource')
export class AudioSource extends Component {
  clip: Sound | null = null;
  loop = false;
  private loudness = 1;
  private voice: Voice | null = null;

  /** Volume from 0 to 1. */
  get volume(): number {
    return this.loudness;
  }

  set volume(volume: number) {
    this.loudness = volume;
    if (this.voice) this.voice.volume = volume;
  }

  get playing(): boolean {
    return !!this.voice;
  }

  /** Plays the clip from the beginning. */
  play(): void {
    this.stop();
    if (!this.clip || !this.isValid) return;

    const { files, say, pitch = 1 } = this.clip;
    if (say && speaker.say(say, pitch)) return;

    const voice = speaker.play(files[0]!, { volume: this.volume, speed: 1, loop: this.loop }, () => {
      if (this.voice === voice) this.voice = null;
    });
    this.voice = voice;
  }

  stop(): void {
    this.voice?.stop();
    this.voice = null;
  }

  playOneShot(clip: Sound): void {
    playEffect(clip, this.volume);
  }

  override onDestroy(): void {
    this.stop();
  }
}
