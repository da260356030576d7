import { app } from '../app.ts';
import { files } from '../assets/files.ts';
import { waitForUrgentFiles } from '../assets/importDownloaded.ts';
import { publishedUrl } from '../assets/publishedUrl.ts';
import { clock } from '../clock.ts';
import { log } from '../log.ts';
import { onlineOrTimeout, RETRY_DELAY } from '../onlineOrTimeout.ts';
import { withTimeout } from '../withTimeout.ts';
import { effectFiles, effectsAdded, MUSIC } from './sounds.ts';
import type { PlayOptions, Speaker, Voice } from './speaker.ts';
import { type Output, WebVoice } from './WebVoice.ts';

/**
 * How late an effect may start after it was requested, in milliseconds. If its file loads later, the effect is dropped,
 * because it would no longer match what is on the screen.
 */
const MAX_EFFECT_DELAY = 300;
/** How long sounds wait for other files at most, in milliseconds. Over a dead connection, they may never arrive. */
const URGENT_FILES_TIMEOUT = 60_000;
/** How long music may take to load, as a multiple of the pause before the next attempt. */
const TIMEOUT_FACTOR = 10;
/** How loud music is while an effect lowers it, and how long it takes to get quieter and louder again, in seconds. */
const LOWERED_MUSIC = { volume: 0.5, fadeOut: 0.1, fadeIn: 0.8 };
const TOUCH_EVENTS = ['pointerdown', 'pointerup', 'touchend', 'keydown'];

/**
 * Plays sound in the browser, which allows it only after the first touch. Music requested before then starts with that
 * touch; effects are dropped.
 */
export class WebSpeaker implements Speaker {
  private output: Output | null = null;
  private muted = false;
  private readonly waiting = new Set<() => void>();
  private readonly buffers = new Map<string, Promise<AudioBuffer | null>>();
  /** Decodes sound files even while the browser doesn't allow any sound yet. */
  private readonly decoder = new OfflineAudioContext(1, 1, 44_100);

  /** Starts listening for touches, because browsers allow no sound before the first one. */
  wake(): this {
    for (const touch of TOUCH_EVENTS) addEventListener(touch, () => this.unlock(), { capture: true, passive: true });
    app.hidden.on(() => this.suspend());
    app.shown.on(() => this.resume());
    effectsAdded.on(() => void this.decodeEffects());
    return this;
  }

  get isMuted(): boolean {
    return this.muted;
  }

  set isMuted(on: boolean) {
    this.muted = on;
    if (on) this.suspend();
    else this.resume();
  }

  /** Plays a file. An effect that can't be heard now, or loads too late, is dropped, but `ended` is called anyway. */
  play(file: string, options: PlayOptions, ended: () => void): Voice {
    const music = MUSIC[file];
    const voice = new WebVoice(options, music);
    const isAudible = this.output?.context.state === 'running';

    if (music) this.afterFirstTouch(() => void this.playMusic(file, voice, ended));
    else if (options.loop) this.afterFirstTouch(() => void this.playEffect(file, voice, ended));
    else if (isAudible) void this.playEffect(file, voice, ended, MAX_EFFECT_DELAY);
    else clock.after(0, ended);

    return voice;
  }

  /** Calls `start` now or, if the browser doesn't allow sound yet, with the first touch. */
  private afterFirstTouch(start: () => void): void {
    if (this.output) start();
    else this.waiting.add(start);
  }

  /** Starts music once its file has loaded. Tries again until that succeeds or the music is stopped. */
  private async playMusic(file: string, voice: WebVoice, ended: () => void): Promise<void> {
    for (let retryDelay = RETRY_DELAY; ; retryDelay *= 2) {
      // Music files are large. On a slow connection, they would delay the files that the player is waiting for. Their low
      // priority only lets scripts overtake them, and only with HTTP/2.
      await letUrgentFilesLoad();
      if (voice.stopped) return;

      const buffer = await this.buffer(file, voice, TIMEOUT_FACTOR * retryDelay);
      if (voice.stopped) return;
      if (buffer) {
        voice.start(this.output!, buffer, ended);
        return;
      }

      await onlineOrTimeout(retryDelay);
    }
  }

  /** Starts an effect once its file has loaded, unless that takes `maxDelay` milliseconds or more. */
  private async playEffect(
    file: string,
    voice: WebVoice,
    ended: () => void,
    maxDelay = Number.POSITIVE_INFINITY,
  ): Promise<void> {
    // A looping effect may have been stopped before the first touch.
    if (voice.stopped) return;

    const latestStart = clock.now() + maxDelay;
    const buffer = await this.buffer(file);
    if (voice.stopped) return;

    const isInTime = clock.now() < latestStart;
    if (buffer && isInTime) voice.start(this.output!, buffer, ended);
    else ended();
  }

  /** Lowers the music while the effect from that file plays. */
  lowerMusic(file: string): void {
    void this.buffers.get(file)?.then((buffer) => {
      if (!this.output || !buffer) return;

      const { context } = this.output;
      const { gain } = this.output.music;
      const effectEnd = context.currentTime + buffer.duration;
      // Cancels what is still planned for an earlier effect.
      gain.cancelScheduledValues(context.currentTime);
      // The last argument is a time constant: the change is nearly complete after three times this time.
      gain.setTargetAtTime(LOWERED_MUSIC.volume, context.currentTime, LOWERED_MUSIC.fadeOut / 3);
      gain.setTargetAtTime(1, effectEnd, LOWERED_MUSIC.fadeIn / 3);
    });
  }

  /** Speaks a text. Returns false if that isn't possible, for example without a Chinese voice. */
  say(text: string, pitch: number): boolean {
    const speech = globalThis.speechSynthesis as SpeechSynthesis | undefined;
    const voice = speech && chineseVoice(speech.getVoices());
    // Browsers would speak even for a page that is hidden or was never touched.
    const maySpeak = this.output?.context.state === 'running';
    if (!voice || !maySpeak) return false;

    const utterance = new SpeechSynthesisUtterance(text);
    Object.assign(utterance, { voice, lang: voice.lang, pitch, rate: 1.2 });
    // Only the newest text is spoken; a queue of older ones would lag behind the game.
    speech.cancel();
    speech.speak(utterance);

    return true;
  }

  /** Called on every touch. Opens the output as soon as the browser allows sound, and later resumes it. */
  private unlock(): void {
    if (this.output) {
      this.resume();
      return;
    }

    // Browsers only allow sound once the finger is lifted, not when it touches the screen.
    const isStillForbidden = navigator.userActivation && !navigator.userActivation.hasBeenActive;
    if (isStillForbidden) return;

    const context = new AudioContext();
    const music = new GainNode(context);
    music.connect(context.destination);
    this.output = { context, music };
    // Safari on iOS ignores all texts until one is spoken during a touch, so the first one is empty.
    globalThis.speechSynthesis?.speak(new SpeechSynthesisUtterance(''));

    for (const start of this.waiting) start();
    this.waiting.clear();
    void this.decodeEffects();
  }

  private suspend(): void {
    void this.output?.context.suspend();
    globalThis.speechSynthesis?.cancel();
  }

  /**
   * Resumes the sound. Also called on every touch, because some browsers don't do so automatically after a phone call.
   */
  resume(): void {
    if (!this.muted) void this.output?.context.resume();
  }

  /**
   * Loads all effects one after another, so that they can be played without a delay. An effect that is played earlier
   * loads at once.
   */
  private async decodeEffects(): Promise<void> {
    if (!this.output) return;
    for (const file of effectFiles) {
      await letUrgentFilesLoad();
      await this.buffer(file);
    }
  }

  /**
   * Removes all decoded music from memory. Called before other music is decoded, because each piece takes a lot of
   * memory.
   */
  private releaseMusic(): void {
    for (const file of this.buffers.keys()) if (MUSIC[file]) this.buffers.delete(file);
  }

  /** Removes all decoded sounds from memory. Those that are needed again are loaded again. */
  releaseSounds(): void {
    this.buffers.clear();
  }

  /**
   * Loads and decodes a sound file. Returns null if that fails. For music, `musicVoice` ends the download when it is
   * stopped.
   */
  private buffer(file: string, musicVoice?: WebVoice, timeout?: number): Promise<AudioBuffer | null> {
    const known = this.buffers.get(file);
    if (known) return known;

    if (musicVoice) this.releaseMusic();
    const load = files
      .bytes(publishedUrl(`/sound/${file}.mp3`), timeout, musicVoice && 'low', musicVoice?.onStop)
      .then((bytes) => this.decoder.decodeAudioData(bytes))
      .catch((error) => {
        if (!musicVoice?.stopped) log.warn('sound', file, error);
        this.buffers.delete(file);
        return null;
      });
    this.buffers.set(file, load);

    return load;
  }
}

/** Waits until everything has loaded that the player needs more than sounds, or until that takes too long. */
const letUrgentFilesLoad = () => withTimeout(waitForUrgentFiles(), URGENT_FILES_TIMEOUT).catch(() => {});

/**
 * Returns the voice for Chinese texts, if there is one. Devices may also have voices from Taiwan and Hong Kong, and Macs
 * have artificial ones, which all come first in the alphabet. The player's usual voice is the default one.
 */
function chineseVoice(voices: readonly SpeechSynthesisVoice[]): SpeechSynthesisVoice | undefined {
  const chineseVoices = voices.filter(({ lang }) => /^(?:zh|cmn)/i.test(lang));
  const mainlandVoices = chineseVoices.filter(({ lang }) => /cn$/i.test(lang));
  return mainlandVoices.find((voice) => voice.default) ?? mainlandVoices[0] ?? chineseVoices[0];
}
