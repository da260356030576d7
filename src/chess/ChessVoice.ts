/*
 * Registers the chess phrases as sounds when the module loads, and names the same bundle in the
 * class that plays them, so both must match.
 */
import { registerSounds } from '../engine/sound/sounds.ts';
import { MjSoundBase } from '../table/client/MjSoundBase.ts';
import { createSpeechLookup } from '../table/client/voices.ts';
import { PHRASES } from './phrases.ts';

const PHRASE_BUNDLE = 'audio_chinaxq_chat';
registerSounds({ [`${PHRASE_BUNDLE}://*`]: createSpeechLookup([], 0, PHRASES) });

/** Speaks the chat phrases of the chess table. */
export class ChessVoice extends MjSoundBase {
  protected override readonly phraseBundle = PHRASE_BUNDLE;
}
