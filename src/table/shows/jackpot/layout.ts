/*
 * Describes the three parts of the jackpot window: the icon with the fill level, the game with its
 * tiles, and the reward. All of them start hidden, and `uigamejackpot` shows and fills them. It
 * reads the parts by the names before the `@` in the keys, as nodes or, if a component is named
 * after the `@`, as that component. Renaming such a key therefore also affects the code that uses
 * it.
 */
import { dim, group, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../../ui/kit/elements/tiles.ts';
import { GOLD, INK } from '../../../ui/kit/palette.ts';

/** The four jackpots, starting with the smallest: its name, and the value of the tile that stands for it. */
export const JACKPOTS = [
  { name: '鸿福小奖', tile: 7 },
  { name: '鸿福中奖', tile: 5 },
  { name: '鸿福大奖', tile: 6 },
  { name: '鸿福巨奖', tile: 132 },
] as const;

/** Usual distance of the icon from the left edge of the screen. */
export const ICON_LEFT = 6;
const TILE_WIDTH = 92;
const COLUMNS = 6;
const NUMBER_STYLE = {
  fontSize: 20,
  weight: 900,
  color: '#ffffff',
  outline: '#5E0B18',
  outlineWidth: 6,
} as const;

/**
 * `row` starts with 0, while the jackpot types from the server start with 1, so type 3 belongs to
 * row 2. A row without an entry in `JACKPOTS` would throw. The three marks are at x = -36, 0 and
 * 36, and light up from the left.
 */
export const jackpotPanel = (row: number) =>
  darkPanel(
    { size: [274, 122] },
    {
      name: text(JACKPOTS[row]!.name, { at: [0, 38], fontSize: 22, weight: 700, color: INK.cream }),
      'icon@Sprite': image('art://item-coin', { at: [-104, 2], size: [36, 36] }),
      'sum@Label': text('', { at: [16, 2], size: [196, 34], fontSize: 26, weight: 900, color: GOLD[1], fit: 'shrink' }),
      'marks@': numberedKids(3, () => flatTile(26), { at: [-36, -36], step: [36, 0] }),
    },
  );

/** Returns the position of a tile. The tiles are in two rows, which are centered. */
function tilePosition(index: number): [x: number, y: number] {
  const column = index % COLUMNS;
  // With six columns, the middle is at 2.5, between two tiles. The tiles are 92 + 24 = 116 apart,
  // so index 0 is at x = -290 and index 5 at 290. Index 8 is in column 2 of the second row, at
  // [-58, -144].
  const middleColumn = (COLUMNS - 1) / 2;
  const isInFirstRow = index < COLUMNS;
  return [(column - middleColumn) * (TILE_WIDTH + 24), isInFirstRow ? 0 : -144];
}

/**
 * `JackpotTile` also passes this function to `fieldsOf` to find the parts of a cell. The text's
 * own `fontSize` has to come after the spread style, or 20 would replace it.
 */
export const tileCell = (index: number) =>
  group(
    { at: tilePosition(index) },
    {
      'light@': image('art://light-glow', { size: [230, 250], glow: true, hidden: true }),
      'tile@': flatTile(TILE_WIDTH),
      'lb_value@Label': text('', {
        ...NUMBER_STYLE,
        fontSize: 26,
        at: [0, 4],
        size: [TILE_WIDTH - 8, 76],
        fit: 'shrink',
        hidden: true,
      }),
    },
  );

/**
 * The chest is outside `board@`, because the board stays hidden while the chest opens. The finger
 * is in the same group as `list@`, since its position is calculated by adding a tile's position to
 * that of the list. Twelve tiles are always enough: a game turns over at most ten, namely eight
 * drawn ones, an extra one and the last. The rays are outside `rewardBg@`, so they turn at full
 * size while the reward grows from nothing.
 */
export const jackpotLayout = screen({
  'iconRoot@': group(
    { at: [-596, -33], size: [76, 96], edge: { left: ICON_LEFT }, hidden: true },
    {
      'fullLight@': image('art://light-glow', { at: [0, 12], size: [130, 130], glow: true, hidden: true }),
      'heap@Sprite': image('art://item-coin', { at: [0, 12], size: [68, 68] }),
      'bar@ProgressBar': progress({ at: [0, -28], size: [68, 12] }),
      'lb_percent@Label': text('', { ...NUMBER_STYLE, at: [0, -44] }),
    },
  ),
  'seletRoot@': screen(
    {
      dark: dim(0.8),
      'board@': group(
        {},
        {
          heading: title('翻牌赢鸿福奖', { at: [0, 306], fontSize: 46 }),
          note: text('翻出三张相同的牌，即可获得奖励！', { at: [0, 256], fontSize: 22, color: INK.cream }),
          'jackpotRoot@': numberedKids(4, jackpotPanel, { at: [-435, 172], step: [290, 0] }),
          'list@': numberedKids(12, tileCell, { at: [0, 12] }),
          'fingerRoot@': image('art://hand-pointing', { size: [92, 92], hidden: true }),
        },
      ),
      'chest@Sprite': image('art://item-box-closed', { size: [300, 300] }),
    },
    { hidden: true },
  ),
  'rewardRoot@': screen(
    {
      'rewardDark@': dim(0.82),
      'rays@': image('art://light-rays', { size: [1100, 1100], glow: true }),
      'rewardBg@': group(
        {},
        {
          'hykRoot@': group(
            { at: [0, 150] },
            {
              cat: image('art://cat-cheering', { size: [230, 243], at: [0, 76] }),
            },
          ),
          ribbon: image('art://ribbon-red', { at: [0, 40] }),
          'lb_title@Label': title('', { at: [0, 48], fontSize: 52 }),
          'rewardIcon@Sprite': image('art://item-coin-pile', { at: [0, -78], size: [128, 128] }),
          'lb_money@Label': title('', { at: [0, -186], size: [700, 80], fontSize: 64, fit: 'shrink' }),
          note: text('点击任意处继续', { at: [0, -286], fontSize: 22, color: INK.cream }),
        },
      ),
    },
    { hidden: true },
  ),
});
