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

/** Phrases in dialect. Their sound clips are numbered after those of the other phrases. */
export const dialectPhrases: Phrase[] = [
  '麻溜儿出牌，别磨叽！',
  '哎呀妈呀，这牌老好了！',
  '你瞅瞅，这牌让你打的！',
  '咋整啊，手里全是小牌！',
  '这把稳了，嘎嘎的！',
  '别嘚瑟，好戏还在后头呢！',
  '你可拉倒吧，还想管我？',
  '得嘞，下把接着整！',
].map((str, at) => ({ str, audioId: phrases.length + at + 1 }));
