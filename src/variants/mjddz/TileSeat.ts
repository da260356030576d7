import type { CardSeat } from '../../cards/board/CardBoard.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import type { Point } from '../../cards/view/places.ts';
import { SeatArea, type SeatState } from '../../cards/view/SeatArea.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type NodeProps } from '../../ui/kit/layout.ts';
import { faceOfTile, isFlower } from './tileGame.ts';

/** Signs for playing alone. They replace the card tables' signs for becoming the landlord. */
const SIGNS: Record<string, string | undefined> = {
  'cards/say-jiaodizhu': 'tiles/call-hou',
  'cards/say-bujiao': 'tiles/call-buhou',
};
/** Position of a hand's tiles, by view. Once the player has no tiles left, their final place is shown there. */
const PLACE_POSITIONS: readonly Point[] = [
  [0, -250],
  [362, 110],
  [0, 310],
  [-362, 110],
];
/** By view: position of a revealed hand's first tile, number of tiles in a line, and their width. */
const OPEN_HANDS: readonly { at: Point; line: number; width: number }[] = [
  { at: [0, 0], line: 16, width: 28 },
  { at: [312, 230], line: 5, width: 24 },
  { at: [-130, 328], line: 16, width: 28 },
  { at: [-410, 230], line: 5, width: 24 },
];

/** Shows a seat's announcements and its number of tiles. The tiles themselves are drawn on the table. */
export class TileSeat extends SeatArea {
  override readonly lowCardCount = 5;
  protected override readonly keepsWarning = true;
  private shownPlace = 0;

  /** At the sides, the number of tiles is next to the panel, because the badges are below it. */
  protected override get countPlace(): NodeProps {
    const places: Record<number, NodeProps> = {
      1: { at: [0, 42], edge: { right: 164 } },
      3: { at: [0, 42], edge: { left: 164 } },
    };
    return places[this.view] ?? super.countPlace;
  }

  protected override addCardBack(): void {
    showFlatTile(buildNode(flatTile(40), 'back', this.badge), 0);
  }

  /** Never shows a countdown, because the compass does that for all players. */
  override show(seat: CardSeat, state: SeatState): void {
    super.show({ ...seat, place: 0 }, { ...state, turn: null });
    this.showPlace(state.isOver ? 0 : seat.place);
  }

  /** The final place can be shown at once: it doesn't cover the player's last play, which is elsewhere. */
  private showPlace(place: number): void {
    if (place === this.shownPlace) return;
    this.shownPlace = place;
    this.node.child('rank')?.destroy();
    if (!place) return;
    const picture = image(`art://cards/place-${place}`, { at: PLACE_POSITIONS[this.view], size: [120, 60] });
    buildNode(picture, 'rank', this.node);
  }

  protected override makeCards(): null {
    return null;
  }

  protected override showSeatWord(name: string, size: Point): void {
    super.showSeatWord(SIGNS[name] ?? name, size);
  }

  /** Shows a revealed hand as flat tiles next to its player. */
  protected override showOpen(ids: readonly CardId[]): void {
    if (ids.length === this.openHand.children.length) return;
    this.openHand.removeChildren();
    const { at: firstTileAt, line: tilesPerLine, width } = OPEN_HANDS[this.view]!;
    this.openHand.setPosition(...firstTileAt);
    const [stepX, stepY] = [1.02 * width, -1.39 * width];
    for (const [index, id] of ids.toSorted((a, b) => b - a).entries()) {
      const position = [stepX * (index % tilesPerLine), stepY * Math.floor(index / tilesPerLine)] as const;
      const value = cardValue(id);
      const tileNode = buildNode(flatTile(width, { at: position }), 'tile', this.openHand);
      showFlatTile(tileNode, faceOfTile(value), isFlower(value) ? 'lai' : null);
    }
  }
}
