import type { Phrase } from '../../table/chat/phrases.ts';

/** Phrases that players can say at card tables; `audioId` is the sound clip. */
export const phrases: Phrase[] = [
  '快点吧，我等得花儿都谢了！',
  '你的牌打得也太好了！',
  '不要吵了，专心玩游戏吧！',
  '我炸你个桃花朵朵开！',
  '出来混，迟早要还的！',
  '大家好，很高兴见到各位！',
  '不好意思，我要离开一会儿。',
  '再见了，我会想念大家的！',
].map((str, at) => ({ str, audioId: at + 1 }));
