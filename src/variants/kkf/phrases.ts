import type { Phrase } from '../../table/chat/phrases.ts';

/** Chat phrases in the regional dialect. */
export const PHRASES: Phrase[] = [
  '有胡就胡，苍蝇也是肉啊',
  '哎，你屋里欠钱买米吧',
  '搞快点活接',
  '好玩的事，搞乐大做莫斯',
  '你在用毛线上网啊',
  '你今天勺火蛮旺咧',
  '有点噶追求撒，莫总是屁',
].map((str, audioId) => ({ str, audioId }));
