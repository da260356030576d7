import type { CardSeat } from '../../cards/board/CardBoard.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import type { CountBadgeStyle } from '../../cards/view/CardCountBadge.ts';
import type { Point } from '../../cards/view/places.ts';
import { SeatArea, type SeatState } from '../../cards/view/SeatArea.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type NodeProps } from '../../ui/kit/layout.ts';
import { faceOfTile, isFlower } from './tileGame.ts';

/**
 * Images that answer whether a player plays alone. They replace the images for becoming the landlord, which other card
 * games show.
 */
const SIGNS: Record<string, string | undefined> = {
  'cards/say-jiaodizhu': 'tiles/call-hou',
  'cards/say-bujiao': 'tiles/call-buhou',
};
/**
 * For each view (position on this screen): where an image shows in which place the player has finished, such as first
 * or second. The player's tiles were there before.
 */
const FINISH_BADGE_POSITIONS: readonly Point[] = [
  [0, -250],
  [362, 110],
  [0, 310],
  [-362, 110],
];
/**
 * For each view (position on this screen): where the first tile of a revealed hand is, the number of tiles in a line,
 * and the width of a tile.
 */
const OPEN_HANDS: readonly { at: Point; line: number; width: number }[] = [
  { at: [0, 0], line: 16, width: 28 },
  { at: [312, 230], line: 5, width: 24 },
  // To the right of the lamp that warns of few remaining tiles.
  { at: [-90, 328], line: 16, width: 26 },
  { at: [-410, 230], line: 5, width: 24 },
];

/**
 * Where the number of tiles is shown for the players at the sides of the screen: next to their panels, because badges
 * are below these.
 */
const SIDE_COUNT_PLACES: Record<number, NodeProps | undefined> = {
  1: { at: [0, 42], edge: { right: 164 } },
  3: { at: [0, 42], edge: { left: 164 } },
};

/** Shows a player's calls, revealed hand and number of tiles. Their other tiles are drawn in 3D on the table. */
export class TileSeat extends SeatArea {
  protected override get countBadgeStyle(): CountBadgeStyle {
    const style = super.countBadgeStyle;
    return {
      ...style,
      place: SIDE_COUNT_PLACES[this.view] ?? style.place,
      addBack: (badge) => showFlatTile(buildNode(flatTile(40), 'back', badge), 0),
      lowCount: 5,
      keepsWarning: true,
    };
  }

  /** Shows or hides the number of tiles. It is hidden while they are being dealt. */
  showTileCount(isVisible: boolean): void {
    this.countBadge.node.opacity = isVisible ? 255 : 0;
  }

  /**
   * Never shows a countdown here, because the compass in the middle of the table shows it for all players. The badges
   * with the players' places are removed when the hand ends.
   */
  override show(seat: CardSeat, state: SeatState): void {
    const place = state.isOver ? 0 : seat.place;
    super.show({ ...seat, place }, { ...state, turn: null });
  }

  protected override get finishBadgePlace(): NodeProps {
    return { at: FINISH_BADGE_POSITIONS[this.view] };
  }

  protected override makeCards(): null {
    return null;
  }

  protected override showSeatWord(name: string): void {
    super.showSeatWord(SIGNS[name] ?? name);
  }

  /** Shows a revealed hand as flat tiles next to its player. */
  protected override showOpen(ids: readonly CardId[]): void {
    // A revealed hand only changes when tiles leave it.
    const isUnchanged = ids.length === this.openHand.children.length;
    if (isUnchanged) return;

    const { at: firstTileAt, line: tilesPerLine, width } = OPEN_HANDS[this.view]!;
    this.openHand.removeChildren();
    this.openHand.setPosition(...firstTileAt);

    const columnWidth = 1.02 * width;
    const lineHeight = 1.39 * width;
    const highestFirst = ids.toSorted((a, b) => b - a);
    for (const [index, id] of highestFirst.entries()) {
      const column = index % tilesPerLine;
      const line = Math.floor(index / tilesPerLine);
      const tile = flatTile(width, { at: [column * columnWidth, -line * lineHeight] });
      const value = cardValue(id);
      showFlatTile(buildNode(tile, 'tile', this.openHand), faceOfTile(value), isFlower(value) ? 'lai' : null);
    }
  }
}
