import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import { tileSprites } from '../../../ui/kit/elements/tiles.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { showFlatTile } from '../../screens/flatTiles.ts';
import { JACKPOTS, tileCell } from './layout.ts';
import { FIRST_BONUS_VALUE } from './sequence.ts';

const QUESTION_FACE = 63;

/** A tile of the jackpot game. It lies face down until the player taps it. */
export class JackpotTile {
  /** The value on the tile's face. Null until the tile has been turned over. */
  value: number | null = null;
  private readonly tile: Node;
  private readonly words: Label;
  private readonly light: Node;

  constructor(
    readonly node: Node,
    index: number,
  ) {
    const { tile, light, lb_value } = fieldsOf(node, tileCell);
    this.tile = tile;
    this.light = light;
    this.words = lb_value;

    // The parts may still look as in the last game.
    this.words.node.active = false;
    this.light.active = false;
    showFlatTile(this.tile, 0);
    stopTweens(node);
    stopTweens(this.tile);
    this.tile.setScale(1);

    // The tiles appear one after the other.
    node.setScale(0);
    tween(node)
      .delay(0.08 * index)
      .to(0.5, { scale: 1 }, { ease: 'backOut' })
      .start();
  }

  /** Turns the tile over, and resolves when its value is visible. The values 1 to 4 stand for jackpots. */
  async turnUp(value: number): Promise<void> {
    this.value = value;

    const jackpot = JACKPOTS[value - 1];
    if (jackpot) {
      await this.flip(() => showFlatTile(this.tile, jackpot.tile));
      return;
    }

    // All other tiles first show a question mark, then their text: a bonus or another try.
    await this.flip(() => showFlatTile(this.tile, QUESTION_FACE));
    await tween(this.tile).delay(0.5).ended();

    const isBonus = value >= FIRST_BONUS_VALUE;
    await this.flip(() => this.showText(isBonus ? `+${value}%` : '再来\n一次'));
  }

  /** Shows how the tile is turned over. `showNewSide` is called halfway. */
  private async flip(showNewSide: () => void): Promise<void> {
    await tween(this.tile).to(0.1, { scaleX: 0 }).call(showNewSide).to(0.1, { scaleX: 1 }).ended();
  }

  private showText(words: string): void {
    tileSprites(this.tile).face.picture = null;
    this.words.text = words;
    this.words.node.active = true;
  }

  /** Highlights the tile as one of the three that have won. */
  highlight(): void {
    const { light } = this;
    light.active = true;
    light.opacity = 255;
    tween(light).to(0.25, { scale: 1.15 }).to(0.25, { scale: 1, opacity: 0 }).start();
    tween(this.tile).to(0.25, { scale: 1.12 }).to(0.25, { scale: 1 }).start();
  }
}
