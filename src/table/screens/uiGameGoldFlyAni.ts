import { registerSounds } from '../../engine/sound/sounds.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { atSeats, positionInFreeArea } from './SeatPlace.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameGoldFlyAni: uiGameGoldFlyAni;
  }
}

/** Width of the sign that announces that a player is out of coins. Its picture is shown at half its size. */
const SIGN_WIDTH = 190;

const SOUNDS = { out: 'audio_xuezdd://gold_pochan', back: 'audio_xuezdd://gold_fuhuo' };
registerSounds({ [SOUNDS.out]: 'chess-resign', [SOUNDS.back]: 'ui-vip-up' });

const layout = screen({ 'root@': atSeats(() => ({})) });

/** Announces that a player is out of coins, or is back in the game. */
@window('ui_game_base://uiGameGoldFlyAni', layout)
export class uiGameGoldFlyAni extends formOf(layout) {
  /** Announces at a player's panel that they are out of the game or back in it. `signName` is the picture's name. */
  show_Ani(site: Seat, isOut: boolean, signName = isOut ? 'pochan' : 'wangzheguilai'): void {
    const view = mjTools.site_2_index(site);
    const seat = this.root.children[view];
    if (!seat) return;

    const position = positionInFreeArea(view, SIGN_WIDTH);
    const sign = buildNode(image(`art://tiles/call-${signName}`, { at: position }), 'sign', seat);

    sign.setScale(0.8);
    hub.AudioHelper.Self?.playClip(isOut ? SOUNDS.out : SOUNDS.back);
    tween(sign)
      .to(0.18, { scale: 0.5 }, { ease: 'cubicOut' })
      .delay(1.2)
      .to(0.2, { opacity: 0 })
      .call(() => sign.destroy())
      .start();
  }
}
