import { MjSoundBase } from '../client/MjSoundBase.ts';

/** Plays the voices at mahjong tables in the dialect of Sichuan. */
export class xuezddMjSoundBase extends MjSoundBase {
  protected override readonly dialect = { language: '1', bundle: 'audio_xuezdd', first: 1, woman: '2' };
}
