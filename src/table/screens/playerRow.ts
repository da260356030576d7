import { globalData } from '../../core/state/GlobalData.ts';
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
import type { mjDataBase } from '../client/mjDataBase.ts';
import { currencyIcon, formatHandResult } from '../coins/amounts.ts';
import type { Seat } from '../protocol/seats.ts';
import { danRow } from './danChange.ts';
import { showFlatTile } from './flatTiles.ts';

const WIDTH = 1054;
const HEAD_SIZE = 60;
/**
 * Space between the patterns of a hand, and the width for all of them: alone in their line, and in front of the
 * player's dan.
 */
const PATTERN_GAP = 8;
const PATTERNS_WIDTH = { alone: 690, beforeDan: 352 };
/** Vertical position of the tiles above the patterns. */
const TILES_Y = 14;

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
    'dan@': danRow({ at: [286, -32], hidden: true }),
    'note@': group({ at: [468, -34], scale: 0.8 }, {}),
    'lb_score@Label': text('', { at: [500, 0], anchor: [1, 0.5], fontSize: 38, weight: 900 }),
  },
);

export type PlayerRow = FieldsOf<typeof playerRow>;

const TILE_WIDTH = 36;
const GROUP_GAP = 10;
/** Width of the space for tiles, up to where the amount begins. If they don't fit, they are scaled down. */
const MAX_TILES_WIDTH = 590;

/**
 * Adds a row that shows a player at the end of the hand, with their tiles. `text` contains the patterns and, after a
 * colon, what they are worth together. The caller adds coins and score.
 */
export function addPlayerRow(parent: Node, site: Seat, text = ''): PlayerRow {
  const data = globalData.gameData as mjDataBase;
  const { currZhuangSite, hidesBanker, huSites } = data;
  const player = globalData.deskPlayers.find((other) => other.site === site);
  const row = fieldsOf(buildNode(playerRow, 'player', parent), playerRow);
  row.lb_name.text = player?.nick ?? '';
  row.banker.active = site === currZhuangSite && !hidesBanker;
  row.coin.component(Sprite)!.picture = pictureAt(currencyIcon());
  void showHead(row.head, player?.head);
  if (player) void globalData.setUserHeadframe(hub.userManager.getLocalUserData(player.uid).head_frame, row.frame);
  const seat = data.tilesOf(site);
  const hasWon = huSites.includes(site);
  if (seat && (handOf(seat).length || seat.melds.length)) showTiles(row.tiles, seat, data.board.wild, { hasWon });
  else row.kinds.y = 0;
  row.tiles.setScale(Math.min(1, MAX_TILES_WIDTH / totalWidthOf(row.tiles.children)));
  showPatterns(row, site, text);
  return row;
}

/** Changes a row's background, to highlight it or make it less prominent. */
export function setRowState({ tiles }: PlayerRow, state: RowState): void {
  tiles.parent!.ensureComponent(Sprite).picture = listRow(state);
}

/** Shows the patterns of a player's hand. The server may send them after the row was created. */
export function showPatterns(row: PlayerRow, site: Seat, text: string): void {
  const data = globalData.gameData as mjDataBase;
  const hasWon = data.huSites.includes(site);
  const kinds = text.split(/[ :]/).filter(Boolean);
  // Leaves room below the tiles, where marks or the player's dan may be shown.
  row.tiles.y = kinds.length ? TILES_Y : 6;
  row.kinds.removeChildren();
  for (const words of kinds) buildNode(patternBadge(words, hasWon), words, row.kinds);
  const marks = data.tilesOf(site) ? data.resultMarks(site) : [];
  for (const mark of marks) buildNode(image(`art://tiles/mark-${mark}`, { size: [30, 30] }), mark, row.kinds);
  fitPatterns(row);
}

/** Scales the patterns down if they don't fit in their line. */
export function fitPatterns({ kinds, dan }: Pick<PlayerRow, 'kinds' | 'dan'>): void {
  const maxWidth = dan.active ? PATTERNS_WIDTH.beforeDan : PATTERNS_WIDTH.alone;
  kinds.setScale(Math.min(1, maxWidth / totalWidthOf(kinds.children, PATTERN_GAP)));
}

const totalWidthOf = (nodes: readonly Node[], gap = 0) =>
  nodes.reduce((sum, node) => sum + transformOf(node).width + gap, 0);

/** Shows an amount in the colour for a gain or a loss. */
export function showAmount(label: Label, score: number): void {
  label.text = formatHandResult(score);
  label.color = score > 0 ? '#E0701A' : '#5A6C9E';
}

/** Gives all amounts the same size, so that none overlaps the tiles next to it. */
export function fitAmounts(rows: readonly PlayerRow[]): void {
  const scales = rows.map(({ tiles, lb_score: { node } }) => {
    const end = tiles.x + totalWidthOf(tiles.children) * tiles.scaleX;
    return (node.x - end - GROUP_GAP) / transformOf(node).width;
  });
  for (const { lb_score } of rows) lb_score.node.setScale(Math.min(1, ...scales));
}

/** Shows the melds, then the hand, then the winning tile. Concealed kongs look the same for all players. */
export function showTiles(row: Node, seat: SeatTiles, wild: number[], { hasWon }: { hasWon: boolean }): void {
  const data = globalData.gameData as mjDataBase;
  const addTile = (tile: Tile, isCovered = false) => {
    const node = buildNode(flatTile(TILE_WIDTH), 'tile', row);
    const mark = data.markOf(tile) ?? (wild.includes(tile.value) ? data.wildMark : null);
    if (isCovered) showFlatTile(node, 0);
    else showFlatTile(node, data.faceOf(tile), mark);
  };
  const gap = () => buildNode(flatTile(GROUP_GAP, { opacity: 0 }), 'gap', row);
  for (const { tiles } of seat.melds) {
    // The fourth tile is open and shows what kong it is.
    for (const [index, tile] of tiles.entries()) addTile(tile, tile.flag === COVERED_FLAG && index !== 3);
    gap();
  }
  for (const tile of data.sortTiles(seat).reverse()) addTile(tile);
  if (hasWon) gap();
  for (const tile of seat.drawn) addTile(tile);
  // Tiles that were turned up together with the winning tile.
  if (seat.rows.beside) gap();
  for (const tile of seat.rows.beside ?? []) addTile(tile);
}

function patternBadge(words: string, hasWon: boolean) {
  const style = { fontSize: 20, weight: 700 } as const;
  const width = textWidth(words, { font: 'text', weight: 700, size: style.fontSize, spacing: 0 });
  return darkPanel(
    { size: [Math.round(width) + 24, 30], radius: 15 },
    { text: text(words, { ...style, color: hasWon ? INK.sum : INK.cream }) },
  );
}
