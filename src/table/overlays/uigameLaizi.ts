import { globalData } from '../../core/state/GlobalData.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { ofOneHand } from '../families/ofOneHand.ts';
import { showFlatTile } from '../screens/flatTiles.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameLaizi: uigameLaizi;
  }
}

const WIDTH = 44;

const layout = screen({
  'laiziroot@': live(
    { edge: { left: 24, top: 88 }, anchor: [0, 0.5], size: [200, 64], layout: { spacingX: 4 } },
    Object.fromEntries([0, 1, 2, 3].map((at) => [at, flatTile(WIDTH)])),
  ),
});

/** The wild tiles of a hand, where there can be more than two. */
@window('ui_game_base://uigameLaizi', layout)
export class uigameLaizi extends ofOneHand(formOf(layout)) {
  override reload(wild: readonly number[]): void {
    if (!wild.length) {
      this.hide();
      return;
    }
    hub.AudioHelper.Self?.playClip(AudioName.oper_show);
    const { wildMark } = globalData.gameData as mjDataBase;
    for (const [at, tile] of this.laiziroot.children.entries()) {
      tile.active = (wild[at] ?? 0) > 0;
      showFlatTile(tile, wild[at] ?? 0, wildMark);
      stopTweens(tile);
      tile.setScale(0);
      tween(tile)
        .delay(0.15 * at)
        .to(0.25, { scale: 1 }, { ease: 'backOut' })
        .start();
    }
  }
}
