import { tableData } from '../../core/state/openTable.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { createSpeechLookup } from '../../table/client/voices.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { kkfData } from './kkfData.ts';
import { SKIN, WILD } from './layingAside.ts';
import { PHRASES } from './phrases.ts';
import { COMMENTED_EVENTS } from './streamerComments.ts';

const STREAMER = 'audio_tofra';
const STANDARD_LANGUAGE = '2';
/**
 * Numbers of the sound clips for operations that are announced with different words in the dialect and in bought
 * voices.
 */
const DIALECT_CLIPS: Record<number, number | undefined> = { [SKIN]: 56, [WILD]: 55, [Opt_Enum_MJ.OPT_HU]: 58 };
const CLIP_TEXTS: Record<number, string> = { 55: '赖子杠', 56: '皮子杠', 58: '胡了撒' };

registerSounds({ 'audio_kkf://*': createSpeechLookup(PHRASES), [`${STREAMER}://*`]: createSpeechLookup(PHRASES) });

/** The voices of the two games with skin tiles (bonus tiles), which can speak the regional dialect. */
export class fkkkfMjSoundBase extends MjSoundBase {
  protected override readonly dialect = { language: '1', bundle: 'audio_kkf', first: 0, woman: '8' };
  override readonly words = { ...CLIP_TEXTS, ...Object.fromEntries(Object.values(COMMENTED_EVENTS)) };

  override async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    const voice = await this.voiceOf(site);
    const clipNumber = DIALECT_CLIPS[code];
    if (clipNumber && voice.language !== STANDARD_LANGUAGE) this.say(voice, clipNumber);
    else await super.playOper(site, code, tile);
  }
}

const isCommented = (code: number) => Object.values(COMMENTED_EVENTS).some(([clipNumber]) => clipNumber === code);

/**
 * Adds the voice of a streamer. This voice has special comments on some events, which replace the usual clips. The
 * server reports these events.
 */
export class kkfMjSoundBase extends fkkkfMjSoundBase {
  override async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    const isStreamer = (await this.voiceOf(site)).bundle === STREAMER;

    // These codes stand for special comments, which only the streamer has.
    if (isCommented(code)) {
      if (isStreamer) await this.speak(site, code);
      return;
    }

    // The streamer has already commented on some events, so the usual clip is left out.
    const isAlreadyCommented = !!DIALECT_CLIPS[code] || tableData(kkfData).skinMarks.has(tile);
    if (isStreamer && isAlreadyCommented) return;

    await super.playOper(site, code, tile);
  }
}
