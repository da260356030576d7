import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { showRankPlace } from '../../hall/widgets/placeMark.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { addPlayerRow, arrangeRow, type PlayerRow } from '../../table/screens/playerRow.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { handCapacity, type MarketTile } from './Market.ts';
import { withoutEmptyPlaces } from './MarketBoard.ts';
import type { messages } from './messages.ts';
import { showTile } from './showTile.ts';
import { zzqData } from './zzqData.ts';

const TILE_WIDTH = 36;

/**
 * Adds a row for a player at the end of a round: their place in the ranking, their tiles, and the value of their hand.
 */
export function addMarketRow(parent: Node, site: Seat, rank = 0): PlayerRow {
  const { result } = tableData(zzqData).board;
  const hand = result?.playerInfos.find(({ pSite }) => pSite === site);
  const row = addPlayerRow(parent, site, hand && [hand.huName, `${hand.score}倍`]);

  const rankNode = row.order.node;
  rankNode.active = rank > 0;
  showRankPlace(rankNode, rank);
  // The number is shown on top of the portrait's frame, so it needs an outline.
  rankNode.componentBelow(Label)!.assign({ color: '#ffffff', outline: '#3A1424', outlineWidth: 5 });

  if (hand) {
    showHand(row.tiles, hand, TILE_WIDTH);
    arrangeRow(row);
  }

  return row;
}

type SentHand = Pick<MessageOf<typeof messages.LAST_HAND>, 'handInfos' | 'aGangInfos'>;

const tileOf = ({ paiVal: value, paiFlag: flag }: SentHand['handInfos'][number]): MarketTile => ({ value, flag });
const COVERED_TILE: MarketTile = { value: 0, flag: 0 };

/**
 * Returns the tiles of a hand in a row. A kong takes the space of three tiles, of which only the middle one is face up.
 */
export const tilesInRow = ({ handInfos, aGangInfos }: SentHand): MarketTile[] => [
  ...aGangInfos.flatMap((tile) => [COVERED_TILE, tileOf(tile), COVERED_TILE]),
  ...withoutEmptyPlaces(handInfos).map(tileOf),
];

/** Shows the tiles of a hand in a row, followed by its free places. */
export function showHand(row: Node, hand: SentHand, width: number): void {
  row.removeChildren();

  const tiles = tilesInRow(hand);
  for (const tile of tiles) showTile(buildNode(flatTile(width), 'tile', row), tile);

  const freePlaces = handCapacity(tiles) - tiles.length;
  for (let index = 0; index < freePlaces; index++) buildNode(flatTile(width, { opacity: 90 }), 'free', row);
}

/** Marks a player who has no coins left. */
export function markBroke(row: PlayerRow): void {
  const { parent } = row.tiles;
  row.tiles.opacity = row.kinds.opacity = 110;
  buildNode(image('art://tiles/call-pochan', { at: [0, 0], size: [168, 80] }), 'loseMask', parent!);
}
