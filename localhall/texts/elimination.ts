import { xxlType } from '../tables/xxlType.ts';

/** The points and the description of each winning pattern. In the tower, some only count on later floors. */
const PATTERNS = xxlType.rows.map(({ name, point, wordTips, unlock }) => {
  const firstFloor = unlock ?? 1;
  const towerNote = firstFloor > 1 ? `摩天塔第${firstFloor}关起计分。` : '';
  return `${name}，${point}分。${wordTips}。${towerNote}`;
});

/** The texts of the elimination game's help pages. */
export const texts: Record<string, readonly string[]> = {
  help_8020: [
    '按住一张牌，滑过相邻的牌再松手：两张相同的牌是对子，三张相同的是刻子，同花色连续的三张是顺子。横、竖、斜都可以相连。',
    '消除的牌会落入下方的手牌区，上面的牌随之落下，并从牌库补满。',
    '花牌是赖子，可以代替任意一张牌，每组最多用一张。',
    '凑齐四组牌和一副对子就可以胡牌，牌型越大得分越高。不想要的一组可以点叉放回牌库。',
    '道具：提示标出一组可以消除的牌，换牌交换任意两张牌的位置，洗牌重新发一遍牌，撤回退回上一步。',
    '没有可以消除的牌，手牌又没有凑齐时，游戏失败。',
    '手牌同时符合几种牌型时，得分相加，但被其他牌型包含的不重复计分。各牌型的得分如下：',
    ...PATTERNS,
  ],
  help_8021: ['在积分挑战中，限定时间内胡牌得分越高，排名越高。', '榜单记录每位玩家的最高得分，每周一结算。'],
  help_8022: ['在竞速挑战中，达到目标分用时越短，排名越高。', '榜单记录每位玩家的最短用时，每周一结算。'],
};
