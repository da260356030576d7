import { type Cell, emptyHand, type Game, ROWS } from '../rules/Game.ts';

/** The tiles of the tutorial's grid, row by row from the top. */
const GRID_VALUES = [
  [23, 15, 16, 17, 37, 24],
  [38, 7, 5, 12, 40, 14],
  [7, 5, 26, 27, 11, 10],
  [7, 32, 5, 28, 14, 14],
  [34, 33, 28, 29, 18, 18],
] as const;
const WALL_VALUES = [27, 37, 24, 32, 40, 23, 38, 24, 26, 28, 10, 10];
const HAND_VALUES = [
  [37, 38, 39],
  [10, 11, 12],
];

export const GUIDE_COLUMNS = GRID_VALUES[0].length;

/**
 * Creates the tutorial's game, which is always the same. Refills come from the wall (the stock of tiles) in its fixed
 * order.
 */
export function guideGame(): Game {
  let id = 0;
  const tile = (value: number) => ({ id: id++, value });
  const hand = emptyHand();
  for (const [at, values] of HAND_VALUES.entries()) hand[at] = values.map(tile);

  return {
    columns: Array.from({ length: GUIDE_COLUMNS }, (_, column) =>
      Array.from({ length: ROWS }, (_, row) => tile(GRID_VALUES[row]![column]!)),
    ),
    wall: WALL_VALUES.map(tile),
    hand,
    forced: Number.POSITIVE_INFINITY,
  };
}

const [PALE, GOLD] = ['#e9ffec', '#fef66f'];
type Line = readonly [color: string, words: string];

interface Step {
  lines: readonly Line[];
  /** The cells whose tiles the player can take in this step of the tutorial. */
  cells?: readonly Cell[];
  /** The group of the hand that the player has to return to the wall. */
  closes?: number;
  /** Whether the player has to declare the hand in this step of the tutorial. */
  declares?: boolean;
}

const at = (row: number, column: number): Cell => ({ row, column });

export const STEPS: readonly Step[] = [
  {
    lines: [
      [PALE, '简单教教你吧，一学就会'],
      [GOLD, '请按住牌张，沿箭头滑动'],
    ],
    cells: [at(0, 1), at(0, 2), at(0, 3)],
  },
  {
    lines: [
      [PALE, '我们再来试试'],
      [GOLD, '斜向的牌张也能组合'],
    ],
    cells: [at(1, 3), at(2, 4), at(2, 5)],
  },
  {
    lines: [
      [PALE, '填满下方的格子就能胡牌'],
      [GOLD, '我们还差一副对子了'],
    ],
    cells: [at(4, 4), at(4, 5)],
  },
  {
    lines: [
      [PALE, '能胡牌了！但是...'],
      [PALE, '现在就胡有点可惜了，'],
      [GOLD, '我们把这组排消除掉吧'],
    ],
    closes: 0,
  },
  { lines: [[PALE, '再加上这组牌']], cells: [at(3, 5), at(4, 4), at(4, 5)] },
  { lines: [[GOLD, '好了，点击胡牌吧']], declares: true },
  {
    lines: [
      [GOLD, '胡过的牌张将洗入牌库，'],
      [PALE, '重新出现在发牌区。'],
      [PALE, '先说到这，去体验游戏吧。'],
    ],
  },
];

export const wordsOf = ({ lines }: Step): string =>
  lines.map(([color, text]) => `<color=${color}>${text}</color>`).join('\n');
