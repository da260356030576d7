import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { flatTile, tileSprites } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { WILD_FLAG } from '../board/Board.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import type { MarkName } from '../tiles/looks.ts';
import { closesAfterHand } from './closesAfterHand.ts';

/** Position of the wild tile during the hand: in the upper left corner, below the room's name. */
export const CORNER = { left: 24, top: 88 };
const [LARGE_WIDTH, SMALL_WIDTH] = [120, 44];
/** How long the turned-up tile takes to move to the corner, in seconds. */
const MOVE_TIME = 0.5;
/** Position of the mark on a small tile. It sticks out at the corner, because it would otherwise hide the number. */
const MARK_POSITION = [-20, 27] as const;

export const wildPanelLayout = screen({
  'rest@': autoLayout({ edge: CORNER, hidden: true, anchor: [0, 0.5], layout: { spacingX: 4 } }, {}),
  'glow@': image('art://light-glow', { at: [0, 40], size: [500, 500], glow: true, hidden: true }),
  'turned@': flatTile(LARGE_WIDTH, { at: [0, 40], hidden: true }),
});

/** The wild tile of the hand, and the tile that was turned up to determine it. */
export interface WildTile {
  paiVal: number;
  piziVal: readonly number[];
  /** Name of the mark that shows what kind of wild tile it is. */
  kind?: string;
}

/** Window that turns up a tile at the start of a hand, and then shows the wild tile in a corner during the hand. */
export class WildPanel extends closesAfterHand(formOf(wildPanelLayout)) {
  /** Whether the tiles that were turned up to determine the wild tile stay visible next to it. */
  protected readonly keepsTurnedTiles: boolean = false;

  /** Returns the mark for a tile, such as the one for wild tiles. By default, it is the same mark as on the table. */
  protected markOf(value: number, flag = 0): MarkName | null {
    return tableData(mjDataBase).markOf({ value, flag });
  }

  /** Returns the mark for a tile that was turned up to determine the wild tile. */
  protected markOfTurned(value: number): MarkName {
    return this.markOf(value) ?? 'pi';
  }

  /**
   * Shows the tile that was turned up from the wall, and moves it to the upper left corner of the screen, where the wild
   * tile appears. `reveal` is called when the wild tile becomes visible.
   */
  async showLaizi(wildTile: WildTile, reveal = () => {}): Promise<void> {
    const { paiVal: wildValue, piziVal: turnedValues } = wildTile;
    const { turned } = this;

    // A face-down tile appears in the middle.
    this.rest.active = false;
    turned.active = true;
    stopTweens(turned);
    turned.setPosition(0, 40).setScale(0.7);
    showFlatTile(turned, 0);
    await this.wait(0.2);

    // It is turned up.
    hub.AudioHelper.Self?.playClip(AudioName.oper_show);
    const [turnedValue] = turnedValues;
    if (turnedValue) showFlatTile(turned, turnedValue, this.markOfTurned(turnedValue));
    // The board doesn't contain the wild tile yet, so only its flag tells that it is wild.
    else showFlatTile(turned, wildValue, this.markOf(wildValue, WILD_FLAG));
    tween(turned).to(0.2, { scale: 1 }, { ease: 'backOut' }).start();
    this.flash();
    await this.wait(0.8);

    // It moves to the corner, where the wild tile appears.
    hub.AudioHelper.Self?.playClip(AudioName.oper_effect);
    this.moveToCorner(turned);
    await this.wait(MOVE_TIME);

    reveal();
    const wildNode = this.showLeftPai(wildTile);
    tween(wildNode).set({ scale: 0 }).to(0.2, { scale: 1 }, { ease: 'backOut' }).start();
  }

  private moveToCorner(tileNode: Node): void {
    this.rest.component(Widget)!.align();
    const corner = { x: this.rest.x + SMALL_WIDTH / 2, y: this.rest.y, scale: SMALL_WIDTH / LARGE_WIDTH };
    tween(tileNode).to(MOVE_TIME, corner, { ease: 'quadInOut' }).start();
  }

  /** Flashes a light around the tile that is turned up to determine the wild tile. */
  private flash(): void {
    const { glow } = this;
    stopTweens(glow);
    glow.active = true;
    glow.opacity = 255;
    glow.setScale(0.4);
    tween(glow)
      .to(0.3, { scale: 1 }, { ease: 'quadOut' })
      .to(0.4, { opacity: 0 })
      .call(() => {
        glow.active = false;
      })
      .start();
  }

  /**
   * Shows the wild tile in the upper left corner. If `keepsTurnedTiles` is set, the tiles that were turned up to
   * determine it are shown next to it. Returns the node of the wild tile.
   */
  showLeftPai({ paiVal: wildValue, piziVal: turnedValues, kind }: WildTile): Node {
    this.turned.active = false;
    this.rest.active = wildValue > 0;
    this.rest.removeChildren();

    if (this.keepsTurnedTiles) {
      for (const value of turnedValues) this.addSmallTile(value, this.markOfTurned(value));
    }
    const wildNode = this.addSmallTile(wildValue, this.markOf(wildValue));

    if (kind) buildNode(image(`art://tiles/mark-${kind}`, { size: [SMALL_WIDTH, SMALL_WIDTH] }), kind, this.rest);
    return wildNode;
  }

  private addSmallTile(value: number, mark: MarkName | null): Node {
    const tileNode = buildNode(flatTile(SMALL_WIDTH), `tile${value}`, this.rest);
    showFlatTile(tileNode, value, mark);
    tileSprites(tileNode).mark.node.setPosition(...MARK_POSITION);
    return tileNode;
  }
}
