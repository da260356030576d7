import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import type { Point } from '../../cards/view/places.ts';
import { SeatArea } from '../../cards/view/SeatArea.ts';
import type { Node } from '../../engine/Node.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { make, type Place } from '../../ui/kit/layout.ts';
import { faceOfTile, isFlower } from './tileGame.ts';

/** Who plays alone says so in other words than a landlord. */
const WORDS: Record<string, string | undefined> = {
  'cards/say-jiaodizhu': 'tiles/call-hou',
  'cards/say-bujiao': 'tiles/call-buhou',
};
/** By view, the first tile of an open hand; from the middle of the screen. */
const OPEN: readonly Point[] = [
  [0, 0],
  [346, 248],
  [-190, 326],
  [-458, 248],
];

/** Words, clock and count of a seat; its tiles lie on the table. */
export class TileSeat extends SeatArea {
  override readonly few = 5;

  /** On the left the own panel stands below that of the neighbour. */
  protected override get counted(): Place {
    return this.view === 3 ? { at: [0, 42], edge: { left: 172 } } : super.counted;
  }

  protected override lay(): Node[] {
    return [];
  }

  protected override say(name: string, size: Point): void {
    super.say(WORDS[name] ?? name, size);
  }

  /** An open hand lies flat beside its player. */
  protected override showOpen(ids: readonly CardId[]): void {
    if (ids.length === this.open.children.length) return;
    this.open.removeChildren();
    const perLine = this.view === 2 ? 16 : 5;
    const [x, y] = OPEN[this.view]!;
    this.open.setPosition(x, y);
    for (const [at, id] of [...ids].sort((a, b) => b - a).entries()) {
      const place = [28.5 * (at % perLine), -39 * Math.floor(at / perLine)] as const;
      showFlatTile(
        make(flatTile(28, { at: place }), 'tile', this.open),
        faceOfTile(cardValue(id)),
        isFlower(cardValue(id)) ? 'lai' : null,
      );
    }
  }
}
