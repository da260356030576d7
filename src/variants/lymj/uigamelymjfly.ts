/*
 * Plays the animation that the winner sees after a win with `KONG_WIN`. Each `reload` rebuilds the
 * row of tiles, restarts the movement and the sound, and schedules the closing. The form may be
 * reloaded while an earlier run is still going, so every step first clears what that run left
 * behind. `showKongWin` in the table waits for the same `FLIGHT_SECONDS`.
 */
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { FLIGHT_SECONDS } from './ciHu.ts';
import type { messages } from './messages.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamelymjfly: uigamelymjfly;
  }
}

const TILE_WIDTH = 90;
/** Vertical position of the tiles at first, and in front of the player's hand. */
const [START_Y, HAND_Y] = [40, -230];

const layout = screen({
  'rays@': image('art://light-rays', { at: [0, START_Y], size: [900, 900], glow: true }),
  'tiles@': autoLayout({ at: [0, START_Y], layout: { spacingX: 4 } }, {}),
});

/** Shows the winning kong with the wild tile next to it. All these tiles then drop onto the player's hand. */
@window('ui_lymj://uigamelymjfly', layout)
export class uigamelymjfly extends closesAfterHand(formOf(layout)) {
  /** In a recorded hand, the kong was a separate move, so `PaiArr` is missing. */
  override reload({ PaiArr = [], paiArr }: Pick<MessageOf<typeof messages.KONG_WIN>, 'PaiArr' | 'paiArr'>): void {
    const kong = PaiArr.map(({ paiVal }) => paiVal);
    const wildTile = paiArr[0]!.paiVal;
    this.fillTiles(kong, wildTile);

    this.dropTiles();
    hub.AudioHelper.Self?.playClip(AudioName.eff_hu_liuguang);

    // A timer left from an earlier run would close the form in the middle of the new animation.
    this.unscheduleAll();
    // The movement takes 0.2 + 0.7 + 0.3 = 1.2 seconds, so the tiles rest in front of the hand for
    // the last 0.3 of the 1.5 seconds.
    this.scheduleOnce(() => this.hide(), FLIGHT_SECONDS);
  }

  private fillTiles(kong: readonly number[], wildTile: number): void {
    this.tiles.removeChildren();
    for (const value of kong) showFlatTile(buildNode(flatTile(TILE_WIDTH), 'kong', this.tiles), value);
    // An invisible tile of a third of the width, 30, sets the wild tile apart from the kong. An
    // automatic layout has no other way here to widen a single space.
    buildNode(flatTile(TILE_WIDTH / 3, { opacity: 0 }), 'gap', this.tiles);
    showFlatTile(buildNode(flatTile(TILE_WIDTH), 'wild', this.tiles), wildTile, 'ci');
  }

  private dropTiles(): void {
    const { tiles, rays } = this;
    for (const node of [tiles, rays]) stopTweens(node);
    // The previous run ended at `HAND_Y` with a scale of 0.6, so both are set back before the new
    // one starts.
    tiles.setPosition(0, START_Y).setScale(1.5);
    tween(tiles)
      .to(0.2, { scale: 1.1 }, { ease: 'backOut' })
      .delay(0.7)
      .to(0.3, { y: HAND_Y, scale: 0.6 }, { ease: 'quadIn' })
      .start();

    // The last run faded the rays out completely. They now stay for 0.2 + 0.7 = 0.9 seconds and
    // fade while the tiles drop, so a change to the times of one tween must be made in the other
    // too.
    rays.opacity = 255;
    tween(rays).delay(0.9).to(0.3, { opacity: 0 }).start();
  }
}
