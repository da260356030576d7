import type { Phrase } from '../table/chat/phrases.ts';

/** Chat phrases at the chess table. Most of those at the mahjong tables are about tiles. */
export const PHRASES: Phrase[] = [
  '快点走吧，我等得花儿都谢了！',
  '好棋，佩服佩服！',
  '别急，让我再想一想。',
  '小心，我要将军啦！',
  '这步棋，我早就看穿了！',
  '棋逢对手，痛快！',
  '不管输赢，下完再来一局！',
].map((str, audioId) => ({ str, audioId }));
