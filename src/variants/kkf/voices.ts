import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { spokenIn } from '../../table/client/voices.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { kkfData } from './kkfData.ts';
import { SKIN, WILD } from './layingAside.ts';
import { PHRASES } from './phrases.ts';
import { TURNS } from './turns.ts';

const STREAMER = 'audio_tofra';
const STANDARD = '2';
/** Clips for operations that have different words in the dialect and in bought voices. */
const OWN_CLIPS: Record<number, number | undefined> = { [SKIN]: 56, [WILD]: 55, [Opt_Enum_MJ.OPT_HU]: 58 };
const CLIP_TEXTS: Record<number, string> = { 55: '赖子杠', 56: '皮子杠', 58: '胡了撒' };

registerSounds({ 'audio_kkf://*': spokenIn(PHRASES), [`${STREAMER}://*`]: spokenIn(PHRASES) });

/** Speaks the regional dialect. */
export class fkkkfMjSoundBase extends MjSoundBase {
  protected override readonly dialect = { language: '1', bundle: 'audio_kkf', first: 0, woman: '8' };
  override readonly words = { ...CLIP_TEXTS, ...Object.fromEntries(Object.values(TURNS)) };

  override async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    const voice = await this.voiceOf(site);
    const number = OWN_CLIPS[code];
    if (number && voice.language !== STANDARD) this.say(voice, number);
    else await super.playOper(site, code, tile);
  }
}

const isTurn = (code: number) => Object.values(TURNS).some(([number]) => number === code);

/**
 * Adds the streamer's voice. The server announces the events on which it has a special comment, which replaces the
 * usual clip.
 */
export class kkfMjSoundBase extends fkkkfMjSoundBase {
  override async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    const isStreamer = (await this.voiceOf(site)).bundle === STREAMER;
    if (isTurn(code)) {
      if (isStreamer) await this.speak(site, code);
      return;
    }
    const isAnnounced = !!OWN_CLIPS[code] || (globalData.gameData as kkfData).skins.includes(tile);
    if (!isStreamer || !isAnnounced) await super.playOper(site, code, tile);
  }
}
