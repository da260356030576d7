import { registerSounds } from '../../../engine/sound/sounds.ts';

export type Speaker = 'guest' | 'rival' | 'phone' | 'host';

export const NAMES: Record<Speaker, string> = { guest: '小满', rival: '阿福', phone: '手机铃声', host: '月牙儿' };

interface Line {
  speaker: Speaker;
  text: string;
  /** Picture of the speaker during this line. */
  picture: string;
  /** How long the text takes to appear, in seconds. */
  typingTime: number;
  /** If set, the story continues after this time, in seconds, instead of showing a button. */
  continueAfter?: number;
}

/** The lines of the story, by the number of their voice clip. A clip that is too long is cut off by the next one. */
export const LINES: Record<number, Line> = {
  1: { speaker: 'guest', text: '三条，不要啦！', picture: 'art://rabbit-greeting', typingTime: 0.1 },
  2: { speaker: 'rival', text: '碰！正等着它呢。', picture: 'art://fox-happy', typingTime: 0.2 },
  3: { speaker: 'rival', text: '我这把可大了，小心哦！', picture: 'art://fox-greeting', typingTime: 0.8 },
  4: { speaker: 'host', text: '喂？好的，我马上就到！', picture: 'art://cat-happy', typingTime: 0.4 },
  5: { speaker: 'host', text: '我去去就回，这把你替我打！', picture: 'art://cat-pointing', typingTime: 0.8 },
  6: { speaker: 'host', text: '我回来啦！', picture: 'art://cat-greeting', typingTime: 0.3 },
  7: { speaker: 'host', text: '哇，清一色！你手气真好！', picture: 'art://cat-praise', typingTime: 0.4 },
  8: { speaker: 'host', text: '谢谢你！礼物快打开看看。', picture: 'art://cat-gift', typingTime: 0.5 },
  9: { speaker: 'host', text: '今晚玩得开心吗？', picture: 'art://cat-happy', typingTime: 0.2 },
  10: { speaker: 'host', text: '高手桌也等着你，一起来吧！', picture: 'art://cat-cheering', typingTime: 0.3 },
  11: { speaker: 'phone', text: '叮铃铃……叮铃铃……', picture: 'hall_story://phone', typingTime: 0, continueAfter: 2.5 },
};

/** Pitch of the voices in the new players' story. Small characters have high ones. */
const PITCH: Record<Speaker, number> = { guest: 1.4, rival: 0.9, phone: 1, host: 1.2 };

registerSounds({
  'audio_yindao://page': 'ui-page-turn',
  ...Object.fromEntries(
    Object.entries(LINES).map(([clip, { speaker, text }]) => [
      `audio_yindao://DB${clip}`,
      speaker === 'phone' ? 'ui-match-found' : { say: text, pitch: PITCH[speaker], file: 'ui-message' },
    ]),
  ),
});
