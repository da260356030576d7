import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { registerClass } from '../../engine/registry.ts';
import { AudioSource } from '../../engine/sound/AudioSource.ts';
import type { Sound } from '../../engine/sound/sounds.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Toggle } from '../../engine/widgets/Toggle.ts';
import { hub } from '../../hub.ts';
import { AudioName } from './AudioName.ts';

declare module '../../hub.ts' {
  interface Hub {
    AudioHelper: typeof AudioHelper;
  }
}

/** Plays music, effects and the assistant's voice, each from a source of its own, as the settings allow. */
@registerClass('AudioHelper')
export class AudioHelper extends Component {
  /** Null until the start-up node, which has this component, has started. */
  static Self: AudioHelper | null = null;

  audioBGM!: AudioSource;
  audioOther!: AudioSource;
  audioAssistant!: AudioSource;
  private _curr_bgm = '';
  private stopListening: Stop = () => {};

  override start(): void {
    AudioHelper.Self = this;

    // The node has one child for each source.
    const [music, other, assistant] = this.node.children.map((child) => child.ensureComponent(AudioSource));
    this.audioBGM = music!;
    this.audioOther = other!;
    this.audioAssistant = assistant!;
    this.audioBGM.loop = true;

    EventHelper.listen(this);
    this.stopListening = Toggle.tapped.on(({ sound }) => this.playClip(sound));
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
    this.stopListening();
    if (AudioHelper.Self === this) AudioHelper.Self = null;
  }

  /** Plays this music or, without a name, the one that was chosen last. */
  playBGM(name?: string): void {
    this._curr_bgm = name || this._curr_bgm || 'back';
    void this.playBGMByName(this._curr_bgm);
  }

  /** Plays music unless it is switched off. If the music can't be loaded, there is silence. */
  async playBGMByName(name: string): Promise<void> {
    if (!settingHelper.game_music) return;

    const { audioBGM } = this;
    // Plays the clip requested last, not the one that loads last.
    const isCurrent = trackLatest(audioBGM);
    const isAlreadyPlaying = audioBGM.playing && audioBGM.clip?.name === name;
    if (isAlreadyPlaying) return;

    const clip = await loadSound(`audio_bg://${name}`);
    // The player may have switched off the music meanwhile.
    if (!isCurrent() || !settingHelper.game_music) return;

    // Two names may stand for the same tune, which then keeps playing.
    const isSameTune = clip && audioBGM.playing && clip.files[0] === audioBGM.clip?.files[0];
    if (isSameTune) {
      audioBGM.clip = clip;
      return;
    }

    audioBGM.stop();
    if (!clip) return;

    audioBGM.clip = clip;
    audioBGM.play();
  }

  /** Changes the volume over 2 seconds. */
  setBGMVolume(volume: number): void {
    stopTweens(this.audioBGM);
    tween(this.audioBGM).to(2, { volume }).start();
  }

  /** Plays a clip once, in addition to everything else that is playing. */
  playClip(address: string): void {
    void this.loadAndPlay(address, (clip) => this.audioOther.playOneShot(clip));
  }

  /** Unused so far; for sounds that last until `stopAudioOtherClip` is called. */
  playClip_Loop(address: string, loop = false): void {
    this.playOnSource(this.audioOther, address, loop);
  }

  stopAudioOtherClip(): void {
    this.stopSource(this.audioOther);
  }

  playAssistantClip(address: string): void {
    this.playOnSource(this.audioAssistant, address, false);
  }

  stopAssistantClip(): void {
    this.stopSource(this.audioAssistant);
  }

  /** Starts or stops the music when the player changes the setting for it. */
  @listen_method(EventName.on_setting_change)
  on_setting_change(key: string, _oldValue: unknown, isOn: unknown): void {
    if (key !== 'game_music') return;
    if (isOn) this.playBGM();
    else this.audioBGM.stop();
  }

  @listen_method(EventName.on_update_bgmusic)
  on_update_bgmusic(): void {
    this.playBGM();
  }

  @listen_method(EventName.on_refused)
  on_refused(): void {
    this.playClip(AudioName.refused);
  }

  @listen_method(EventName.on_form_moved_in)
  on_form_moved_in(): void {
    this.playClip(AudioName.opened);
  }

  @listen_method(EventName.on_bought)
  on_bought(): void {
    this.playClip(AudioName.bought);
  }

  /** Replaces what a source is playing, unless it has been stopped or given another clip by the time this one loads. */
  private playOnSource(source: AudioSource, address: string, loop: boolean): void {
    const isCurrent = trackLatest(source);
    void this.loadAndPlay(address, (clip) => {
      if (isCurrent()) replaceClip(source, clip, loop);
    });
  }

  /** Also stops a clip that is still loading. Does nothing while sounds are switched off. */
  private stopSource(source: AudioSource): void {
    if (!settingHelper.game_sound) return;

    // Makes `isCurrent` false for the clip that is still loading.
    trackLatest(source);
    source.stop();
  }

  /** Loads a sound and passes it to `play`, unless sounds are switched off. */
  private async loadAndPlay(address: string, play: (clip: Sound) => void): Promise<void> {
    if (!settingHelper.game_sound || !address) return;

    const clip = await loadSound(address);
    // The player may have switched off the sounds meanwhile.
    if (!this.isValid || !settingHelper.game_sound) return;

    if (clip) play(clip);
    else log.info('没有该声音', address);
  }
}

function loadSound(address: string): Promise<Sound | null> {
  return hub.assetHelper.load_res(address, 'audio');
}

function replaceClip(source: AudioSource, clip: Sound, loop: boolean): void {
  source.stop();
  source.clip = clip;
  source.loop = loop;
  source.play();
}
