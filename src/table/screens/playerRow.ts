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
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { listRow, type RowState } from '../../ui/kit/skins/panels.ts';
import { handOf } from '../board/Board.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { formatSigned, tableCurrency } from '../coins/amounts.ts';
import type { Seat } from '../protocol/seats.ts';
import { danRow } from './danChange.ts';
import { GROUP_GAP, showTiles } from './handTiles.ts';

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
/** Vertical position of the patterns: below the tiles, and without tiles. */
const [PATTERNS_Y, LONE_PATTERNS_Y] = [-32, 0];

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
    'kinds@': autoLayout({ at: [-250, PATTERNS_Y], anchor: [0, 0.5], layout: { spacingX: PATTERN_GAP } }, {}),
    'target@': group({ at: [-470, -32], scale: 0.85, hidden: true }, {}),
    'dan@': danRow({ at: [DAN_X.alone, PATTERNS_Y], hidden: true }),
    'note@': group({ at: [468, -34], scale: 0.8 }, {}),
    'lb_score@Label': text('', { at: [500, 0], anchor: [1, 0.5], fontSize: 38, weight: 900 }),
  },
);

export type PlayerRow = FieldsOf<typeof playerRow>;

const [GAIN_COLOR, LOSS_COLOR] = ['#E0701A', '#5A6C9E'];
/** Width of the space for tiles, up to where the amount begins. If they don't fit, they are scaled down. */
const MAX_TILES_WIDTH = 590;
/** Name of the nodes for marks, which follow the patterns in the same line. */
const MARK = 'mark';

/**
 * Adds a row that shows a player at the end of the hand, with their tiles. `words` are the patterns of their hand, and
 * anything else that explains the result. The caller adds coins and score.
 */
export function addPlayerRow(parent: Node, site: Seat, words: readonly string[] = []): PlayerRow {
  const row = fieldsOf(buildNode(playerRow, 'player', parent), playerRow);
  showIdentity(row, site);
  showHandTiles(row, site);
  showPatterns(row, site, words);
  return row;
}

/** Shows the player's portrait and name, and whether they are the banker. */
function showIdentity(row: PlayerRow, site: Seat): void {
  const { currZhuangSite: banker, hidesBanker } = globalData.gameData!;
  const player = globalData.deskPlayers.find((other) => other.site === site);

  row.lb_name.text = player?.nick ?? '';
  row.banker.active = site === banker && !hidesBanker;
  row.coin.component(Sprite)!.picture = pictureAt(tableCurrency().icon);
  void showHead(row.head, player?.head);
  if (player) void globalData.setUserHeadframe(hub.userManager.getLocalUserData(player.uid).head_frame, row.frame);
}

/** Shows the tiles at the end of the hand, scaled down if they don't fit. */
function showHandTiles({ tiles }: PlayerRow, site: Seat): void {
  const data = globalData.gameData!;
  const seat = data.tilesOf(site);
  const hasTiles = !!seat && (handOf(seat).length > 0 || seat.melds.length > 0);
  if (!hasTiles) return;

  const hasWon = data.huSites.includes(site);
  showTiles(tiles, seat, tableData(mjDataBase).board.wild, { hasWon });
  tiles.setScale(Math.min(1, MAX_TILES_WIDTH / totalWidthOf(tiles.children)));
}

/** Changes a row's background, to highlight it or make it less prominent. */
export function setRowState({ tiles }: PlayerRow, state: RowState): void {
  tiles.parent!.ensureComponent(Sprite).picture = listRow(state);
}

/** Shows the patterns of a player's hand. The server may send them after the row was created. */
export function showPatterns(row: PlayerRow, site: Seat, words: readonly string[]): void {
  const data = globalData.gameData!;
  const hasWon = data.huSites.includes(site);
  row.kinds.removeChildren();

  // Texts that contain several patterns get a badge for each of them.
  const patterns = words.join(' ').split(' ').filter(Boolean);
  for (const pattern of patterns) buildNode(patternBadge(pattern, hasWon), pattern, row.kinds);

  // Only mahjong tables have marks.
  const isMahjong = !!data.tilesOf(site);
  const markNames = isMahjong ? tableData(mjDataBase).resultMarks(site) : [];
  for (const name of markNames) buildNode(image(`art://tiles/mark-${name}`, { size: [30, 30] }), MARK, row.kinds);

  arrangeRow(row);
}

/**
 * Places the player's tiles, the patterns of their hand and their dan (rank) where they fit. Call this after any of them
 * has been added or removed.
 */
export function arrangeRow(row: PlayerRow): void {
  const { tiles, kinds, dan } = row;
  const hasTiles = tiles.children.length > 0;
  const hasPatterns = kinds.children.some(({ name }) => name !== MARK);

  // Without patterns, the tiles are only slightly above the middle, because marks or the player's dan may still be shown
  // below them.
  tiles.y = hasPatterns ? TILES_Y : LONE_TILES_Y;
  kinds.y = hasTiles ? PATTERNS_Y : LONE_PATTERNS_Y;

  if (dan.active) fitPatternsAndDan(row);
  else kinds.setScale(Math.min(1, PATTERNS_WIDTH / totalWidthOf(kinds.children, PATTERN_GAP)));
}

/**
 * Moves the player's dan (rank) to the end of the line with the patterns. If they don't fit next to each other, both are
 * scaled down by the same factor, because the patterns alone would become too small to read.
 */
function fitPatternsAndDan({ kinds, dan, note }: PlayerRow): void {
  const hasNote = note.children.length > 0;
  const lineEnd = DAN_RIGHT_WIDTH + (hasNote ? DAN_X.beforeNote : DAN_X.alone);
  const neededWidth = totalWidthOf(kinds.children, PATTERN_GAP) + DAN_LEFT_WIDTH + DAN_RIGHT_WIDTH;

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
  label.text = formatSigned(score);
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

function patternBadge(words: string, hasWon: boolean) {
  const style = { fontSize: 20, weight: 700 } as const;
  const width = textWidth(words, { font: 'text', weight: 700, size: style.fontSize, spacing: 0 });
  return darkPanel(
    { size: [Math.round(width) + 18, 30], radius: 15 },
    { text: text(words, { ...style, color: hasWon ? INK.sum : INK.cream }) },
  );
}
