import { type Game, newTile } from '../../rules/Game.ts';

/** A step of the tutorial: the text shown, the move that the player has to make and, if it concerns one, the column. */
export interface Step {
  says: string;
  act: 'open' | 'choose' | 'pair' | 'draw' | 'drop';
  column?: number;
}

export const LESSON: readonly Step[] = [
  { act: 'open', says: '请翻开第一行牌。' },
  { act: 'choose', column: 0, says: '翻开的牌可以进行组合操作\n请点击【四万】。' },
  {
    act: 'pair',
    column: 2,
    says: '<color=#fef66f>同花色，点数相加等于10\n</color>的两张牌可以消除\n请点击【六万】。',
  },
  { act: 'choose', column: 1, says: '消除后，下方的牌张会翻开\n这次我们试试【红中】。' },
  { act: 'pair', column: 0, says: '<color=#fef66f>相同的风牌</color>也可以消除\n来试试吧。' },
  { act: 'draw', says: '当没有可以消除的牌张时，\n可从剩余牌中翻开一张。' },
  { act: 'pair', column: 0, says: '如果有满足条件的牌张，\n也能消除。' },
  { act: 'draw', says: '出现空列时，会从剩余牌中\n自动补充一张\n现在再翻开一张吧。' },
  {
    act: 'drop',
    column: 0,
    says: '这次运气不太好...\n我们要把【一条】放入消牌\n区，才能继续翻牌。\n请把它拖动到【四筒】上方。',
  },
  { act: 'pair', column: 1, says: '太好了，快把【南风】消除\n吧！' },
  { act: 'choose', column: 2, says: '接下来是【五筒】。' },
  { act: 'pair', column: 1, says: '接下来是【五筒】。' },
];

export const PRAISE_TEXT = '恭喜！所有的牌张都被翻开\n就算胜利，你的实力很强啊！';

const COLUMN_VALUES = [
  [24, 5, 17],
  [5, 2, 36],
  [26, 36, 37],
];
const RESERVE_VALUES = [11, 35, 10, 2, 18];

/** Creates the tutorial's game. Its tiles are always the same. */
export function lessonGame(): Game {
  const game: Game = {
    columns: [],
    supply: null,
    reserve: [...RESERVE_VALUES],
    plan: null,
    pile: [],
    rest: 0,
    run: { cleared: 0, turnsWithoutPair: null },
    deadEnds: { count: 0, at: 0 },
    endless: null,
    lastId: 0,
  };

  game.columns = COLUMN_VALUES.map((values) => values.map((value) => newTile(game, value)));
  return game;
}
