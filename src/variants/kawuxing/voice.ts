import { registerSounds } from '../../engine/sound/sounds.ts';
import type { Phrase } from '../../table/chat/phrases.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { createSpeechLookup } from '../../table/client/voices.ts';

/** Chat phrases in the regional dialect. */
export const PHRASES: Phrase[] = [
  '不要莫后悔！',
  '上碰下自摸！',
  '你今儿手气好得很那！',
  '搞快点儿撒，又在搞大胡！',
  '有碰才有杠！',
  '这是啥垃圾牌撒！',
  '做人莫太贪心了！',
  '你又在磨磨唧唧抓子撒！',
].map((str, audioId) => ({ str, audioId }));

registerSounds({ 'audio_kwx://*': createSpeechLookup(PHRASES) });

export class kwxMjSoundBase extends MjSoundBase {
  protected override readonly dialect = { language: '1', bundle: 'audio_kwx', first: 0, woman: '8' };
}
