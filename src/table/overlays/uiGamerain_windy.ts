import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen } from '../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { skin } from '../../ui/kit/skin.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { Seat } from '../protocol/seats.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamerain_windy: uiGamerain_windy;
  }
}

registerSounds({ 'audio_eff://game_rainy': 'mj-rain', 'audio_eff://game_windy': 'mj-wind' });

const DROP_COUNT = 60;
const GUST_COUNT = 7;
/** Width of the rain, and how far above the middle of the table it starts. It ends equally far below the middle. */
const [RAIN_WIDTH, RAIN_HEIGHT] = [1500, 420];
/** How far the wind drives a raindrop to the left while it falls. */
const DROP_DRIFT = 210;
/** How far a gust of wind blows to both sides of its middle. */
const GUST_REACH = 260;
/** Position of the wind effect for each seat, starting with the player's own. */
const WIND_POSITIONS = [
  [0, -150],
  [360, 70],
  [0, 210],
  [-360, 70],
] as const;

const streak = (name: string, length: number, width: number) =>
  skin(`weather/${name}`, () => ({
    width: length,
    height: width,
    paint: (canvas, w, h) => {
      const gradient = canvas.createLinearGradient(0, 0, w, 0);
      gradient.addColorStop(0, 'rgba(210, 236, 255, 0)');
      gradient.addColorStop(0.7, 'rgba(225, 242, 255, 0.85)');
      gradient.addColorStop(1, 'rgba(255, 255, 255, 0)');
      canvas.fillStyle = gradient;
      canvas.fillRect(0, 0, w, h);
    },
  }));

export const layout = screen({
  'rain@': group({ at: [0, 0] }, {}),
  'windys@': numberedKids(WIND_POSITIONS.length, (view) => group({ at: WIND_POSITIONS[view] }, {})),
});

/** Shows rain over the table for a concealed kong, and wind at the player's seat for an open one. */
@window('ui_game_base://uiGamerain_windy', layout)
export class uiGamerain_windy extends formOf(layout) {
  override reload(seat: Seat, code: number): void {
    const isConcealedKong = code === Opt_Enum_MJ.OPT_AGANG;
    if (isConcealedKong) this.showRain();

    const isOpenKong = code === Opt_Enum_MJ.OPT_MGANG || code === Opt_Enum_MJ.OPT_BGANG;
    if (isOpenKong) this.showWind(mjTools.site_2_index(seat));
  }

  private showRain(): void {
    hub.AudioHelper.Self?.playClip('audio_eff://game_rainy');

    for (let drop = 0; drop < DROP_COUNT; drop++) {
      const x = (Math.random() - 0.5) * RAIN_WIDTH;
      const node = buildNode(image(streak('rain', 90, 3), { at: [x, RAIN_HEIGHT], angle: -75 }), 'drop', this.rain);
      const delay = Math.random();
      animateAcross(node, 0.45, delay, { x: x - DROP_DRIFT, y: -RAIN_HEIGHT });
    }
  }

  private showWind(view: number): void {
    hub.AudioHelper.Self?.playClip('audio_eff://game_windy');

    const holder = this.windys.children[view];
    if (!holder) return;

    for (let gust = 0; gust < GUST_COUNT; gust++) {
      const y = (gust - GUST_COUNT / 2) * 22;
      const node = buildNode(image(streak('wind', 240, 7), { at: [-GUST_REACH, y] }), 'gust', holder);
      // The gusts blow in three waves.
      const delay = (gust % 3) * 0.14 + Math.random() * 0.2;
      animateAcross(node, 0.6, delay, { x: GUST_REACH, y: y + 18 });
    }
  }

  override onPlayHideEnd(): void {
    for (const holder of [this.rain, ...this.windys.children]) holder.removeChildren();
  }
}

/** After `delay` seconds, shows the node, moves it to the target and removes it. */
function animateAcross(node: Node, seconds: number, delay: number, target: { x: number; y: number }): void {
  node.opacity = 0;
  tween(node)
    .delay(delay)
    .to(0.05, { opacity: 255 })
    .to(seconds, target)
    .call(() => node.destroy())
    .start();
}
