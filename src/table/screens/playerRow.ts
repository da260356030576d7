import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { textWidth } from '../../engine/text/measure.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { showHead } from '../../services/player/showPlayer.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { headFrame } from '../../ui/kit/elements/headFrame.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel, rowCard } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { listRow, type RowState } from '../../ui/kit/skins/panels.ts';
import { COVERED_FLAG, handOf, type SeatTiles, type Tile } from '../board/Board.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { currencyIcon, formatHandResult } from '../coins/amounts.ts';
import type { Seat } from '../protocol/seats.ts';
import { danRow } from './danChange.ts';
import { showFlatTile } from './flatTiles.ts';

const WIDTH = 1054;
const HEAD_SIZE = 60;
/**
 * Space between the names of a hand's patterns, and the maximum width of all these names together. They have less room
 * in a row that also shows the player's dan (rank).
 */
const PATTERN_GAP = 6;
const PATTERNS_WIDTH = 690;
/** Horizontal position of the player's dan (rank): before a note about the result, and without one. */
const DAN_X = { beforeNote: 286, alone: 344 };
/** How far the dan extends to the left of its position, including a gap, and to the right. */
const [DAN_LEFT_WIDTH, DAN_RIGHT_WIDTH] = [184, 155];
/** Vertical position of a player's tiles: with the names of the hand's patterns below them, and without. */
const [TILES_Y, LONE_TILES_Y] = [14, 6];

const playerRow = rowCard(
  { size: [WIDTH, 97] },
  {
    'head@Sprite': image('art://face-01', { at: [-470, 0], size: [HEAD_SIZE, HEAD_SIZE] }),
    'frame@Skeleton': headFrame({ at: [-470, 0], size: [HEAD_SIZE, HEAD_SIZE] }),
    'banker@': image('art://tiles/mark-zhuang', { at: [-444, 26], size: [30, 30], hidden: true }),
    'order@Sprite': image(null, { at: [-496, 22], size: [36, 36], hidden: true }),
    'lb_name@Label': nick(170, { at: [-419, 16], anchor: [0, 0.5], fontSize: 22, weight: 700 }),
    'coin@': image('art://item-coin', { at: [-408, -18], size: [24, 24] }),
    'lb_coins@Label': text('', { at: [-388, -18], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'vipspr@Sprite': image(null, { at: [-284, -18], size: [50, 21], hidden: true }),
    'tiles@': autoLayout({ at: [-250, TILES_Y], anchor: [0, 0.5], layout: { spacingX: 0 } }, {}),
    'kinds@': autoLayout({ at: [-250, -32], anchor: [0, 0.5], layout: { spacingX: PATTERN_GAP } }, {}),
    'target@': group({ at: [-470, -32], scale: 0.85, hidden: true }, {}),
    'dan@': danRow({ at: [DAN_X.alone, -32], hidden: true }),
    'note@': group({ at: [468, -34], scale: 0.8 }, {}),
    'lb_score@Label': text('', { at: [500, 0], anchor: [1, 0.5], fontSize: 38, weight: 900 }),
  },
);

export type PlayerRow = FieldsOf<typeof playerRow>;

const [GAIN_COLOR, LOSS_COLOR] = ['#E0701A', '#5A6C9E'];
const TILE_WIDTH = 36;
const GROUP_GAP = 10;
/** Width of the space for tiles, up to where the amount begins. If they don't fit, they are scaled down. */
const MAX_TILES_WIDTH = 590;

/**
 * Adds a row that shows a player at the end of the hand, with their tiles. `text` contains the patterns and, after a
 * colon, what they are worth together. The caller adds coins and score.
 */
export function addPlayerRow(parent: Node, site: Seat, text = ''): PlayerRow {
  const row = fieldsOf(buildNode(playerRow, 'player', parent), playerRow);
  showIdentity(row, site);
  showHand(row, site);
  showPatterns(row, site, text);
  return row;
}

/** Shows the player's portrait and name, and whether they are the banker. */
function showIdentity(row: PlayerRow, site: Seat): void {
  const { currZhuangSite: banker, hidesBanker } = globalData.gameData!;
  const player = globalData.deskPlayers.find((other) => other.site === site);

  row.lb_name.text = player?.nick ?? '';
  row.banker.active = site === banker && !hidesBanker;
  row.coin.component(Sprite)!.picture = pictureAt(currencyIcon());
  void showHead(row.head, player?.head);
  if (player) void globalData.setUserHeadframe(hub.userManager.getLocalUserData(player.uid).head_frame, row.frame);
}

/**
 * Shows the tiles at the end of the hand, scaled down if they don't fit. Without tiles, the patterns are centered
 * vertically.
 */
function showHand(row: PlayerRow, site: Seat): void {
  const data = globalData.gameData!;
  const seat = data.tilesOf(site);
  const hasTiles = !!seat && (handOf(seat).length > 0 || seat.melds.length > 0);
  if (!hasTiles) {
    row.kinds.y = 0;
    return;
  }

  const hasWon = data.huSites.includes(site);
  showTiles(row.tiles, seat, tableData(mjDataBase).board.wild, { hasWon });
  const tilesWidth = totalWidthOf(row.tiles.children);
  row.tiles.setScale(Math.min(1, MAX_TILES_WIDTH / tilesWidth));
}

/** Changes a row's background, to highlight it or make it less prominent. */
export function setRowState({ tiles }: PlayerRow, state: RowState): void {
  tiles.parent!.ensureComponent(Sprite).picture = listRow(state);
}

/** Shows the patterns of a player's hand. The server may send them after the row was created. */
export function showPatterns(row: PlayerRow, site: Seat, text: string): void {
  const data = globalData.gameData!;
  const hasWon = data.huSites.includes(site);
  row.kinds.removeChildren();

  const patterns = text.split(/[ :]/).filter(Boolean);
  for (const pattern of patterns) buildNode(patternBadge(pattern, hasWon), pattern, row.kinds);

  // Marks follow the patterns. Tables without tiles have none.
  const hasTiles = !!data.tilesOf(site);
  const markNames = hasTiles ? tableData(mjDataBase).resultMarks(site) : [];
  for (const name of markNames) buildNode(image(`art://tiles/mark-${name}`, { size: [30, 30] }), name, row.kinds);

  // Without patterns, the tiles are only slightly above the middle. Marks or the player's dan (rank) may still be shown
  // below them.
  row.tiles.y = patterns.length ? TILES_Y : LONE_TILES_Y;
  fitPatterns(row);
}

/**
 * Moves the player's dan (rank) to the end of the line. If the patterns don't fit before it, both are scaled down by the
 * same factor, because the patterns alone would become too small to read.
 */
export function fitPatterns({ kinds, dan, note }: Pick<PlayerRow, 'kinds' | 'dan' | 'note'>): void {
  const patternsWidth = totalWidthOf(kinds.children, PATTERN_GAP);
  if (!dan.active) {
    kinds.setScale(Math.min(1, PATTERNS_WIDTH / patternsWidth));
    return;
  }

  const danX = note.children.length ? DAN_X.beforeNote : DAN_X.alone;
  const lineEnd = danX + DAN_RIGHT_WIDTH;
  const neededWidth = patternsWidth + DAN_LEFT_WIDTH + DAN_RIGHT_WIDTH;
  const scale = Math.min(1, (lineEnd - kinds.x) / neededWidth);
  kinds.setScale(scale);
  dan.setScale(scale);
  dan.x = lineEnd - scale * DAN_RIGHT_WIDTH;
}

function totalWidthOf(nodes: readonly Node[], gap = 0): number {
  let width = 0;
  for (const node of nodes) width += transformOf(node).width + gap;
  return width;
}

/** Shows how many coins or points a player has won or lost. Only a loss has the color for losses. */
export function showAmount(label: Label, score: number): void {
  label.text = formatHandResult(score);
  label.color = score < 0 ? LOSS_COLOR : GAIN_COLOR;
}

/** Scales the amounts of all players down by the same factor, so that none overlaps the tiles to its left. */
export function fitAmounts(rows: readonly PlayerRow[]): void {
  const fittingScales = rows.map(({ tiles, lb_score: { node: amount } }) => {
    const tilesEnd = tiles.x + totalWidthOf(tiles.children) * tiles.scaleX;
    // The amount is aligned to the right, so its position is its end.
    const availableWidth = amount.x - tilesEnd - GROUP_GAP;
    return availableWidth / transformOf(amount).width;
  });

  const commonScale = Math.min(1, ...fittingScales);
  for (const { lb_score } of rows) lb_score.node.setScale(commonScale);
}

/**
 * Shows a player's melds and hand tiles, with the winning tile set apart. Concealed kongs look the same for all
 * players.
 */
export function showTiles(row: Node, seat: SeatTiles, wildValues: number[], { hasWon }: { hasWon: boolean }): void {
  const data = tableData(mjDataBase);
  const addTile = (tile: Tile) => {
    const wildMark = wildValues.includes(tile.value) ? data.wildMark : null;
    showFlatTile(addFlatTile(row), data.faceOf(tile), data.markOf(tile) ?? wildMark);
  };
  const addGap = () => buildNode(flatTile(GROUP_GAP, { opacity: 0 }), 'gap', row);

  for (const { tiles } of seat.melds) {
    for (const [index, tile] of tiles.entries()) {
      // The fourth tile of a concealed kong is open and shows what kong it is. The others show their backs.
      const isFourthTile = index === 3;
      const isCovered = tile.flag === COVERED_FLAG && !isFourthTile;
      if (isCovered) showFlatTile(addFlatTile(row), 0);
      else addTile(tile);
    }
    addGap();
  }

  // `sortTiles` starts on the right.
  for (const tile of data.sortTiles(seat).reverse()) addTile(tile);

  // If the player has won, the drawn tile is the winning one.
  if (hasWon) addGap();
  for (const tile of seat.drawn) addTile(tile);

  const turnedUpWithWin = seat.rows.beside;
  if (turnedUpWithWin) {
    addGap();
    for (const tile of turnedUpWithWin) addTile(tile);
  }
}

const addFlatTile = (row: Node) => buildNode(flatTile(TILE_WIDTH), 'tile', row);

function patternBadge(words: string, hasWon: boolean) {
  const style = { fontSize: 20, weight: 700 } as const;
  const width = textWidth(words, { font: 'text', weight: 700, size: style.fontSize, spacing: 0 });
  return darkPanel(
    { size: [Math.round(width) + 18, 30], radius: 15 },
    { text: text(words, { ...style, color: hasWon ? INK.sum : INK.cream }) },
  );
}
