/** A phrase that players can say at the table with one tap. `audioId` is its sound clip. */
export interface Phrase {
  str: string;
  audioId: number;
}

const numberPhrases = (texts: string[]): Phrase[] => texts.map((str, audioId) => ({ str, audioId }));

/** Chat phrases that players can send at all mahjong tables. */
export const COMMON_PHRASES = numberPhrases([
  '盯上家，卡下家，洗光三家！',
  '小屁小屁，走向胜利！',
  '打牌能不能快点，天都要黑了！',
  '我牌都还没理顺，你这就胡了？',
  '都注意啊，我要开始表演啦！',
  '放学别跑，下一桌等你！',
  '恕我直言，这一局在座的各位都跑不了！',
]);

/** Chat phrases in the regional dialect. */
export const DIALECT_PHRASES = numberPhrases([
  '想跑了是吧？全国都解放了啊。',
  '楞嘛神，相面了哈？',
  '嘛钱不钱的，乐呵乐呵得了',
  '一把十三不靠',
  '混儿都将了啊',
  '会玩儿吗！净放生张',
  '水浅王八多，伸手就能摸',
]);

export const SICHUAN_PHRASES = numberPhrases([
  '快点撒，紧到悬啥子呢！',
  '几哈打老撒！瞌睡都出来了！',
  '顶上家，卡下家，洗白三家！',
  '牌从身边过，不如摸一个！',
  '只要不放炮 宁可不下教！',
  '先消勾，再打缺，最后就打清一色！',
  '自摸关3家，家家都洗白！',
]);
