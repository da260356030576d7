import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { clock } from '../../engine/clock.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hasFreeStamina } from '../../services/rooms/makeTen.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { rich, screen } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameConsumeTip: uigameConsumeTip;
  }
}

const LINE_HEIGHT = 32;

/** How long the notice takes to appear, stays, and takes to disappear, in seconds. */
const [APPEAR_TIME, READING_TIME, FADE_TIME] = [0.3, 1.4, 0.2];

/** Shown below the clock and the ribbon that announces the start of the hand. */
const layout = screen({
  'root@': darkPanel(
    { size: [420, 84], at: [0, -56] },
    { 'lb_tip@RichText': rich('', { fontSize: 24, color: INK.cream }) },
  ),
});

interface Prices {
  roomticket?: number;
  ceilingcoins?: number;
  gameType?: number;
}

const STAMINA_GAME_TYPE = 4;

/** Shows what a hand costs, and the room's payout cap. */
@window('ui_game_base://uigameConsumeTip', layout)
export class uigameConsumeTip extends formOf(layout) {
  /** How long other tips at the same position have to wait, in seconds. */
  get secondsLeft(): number {
    return this.node.active
      ? Math.max(0, APPEAR_TIME + READING_TIME + FADE_TIME - (clock.now() - this.shownAt) / 1000)
      : 0;
  }

  override reload(): void {
    const { roomticket = 0, ceilingcoins = 0, gameType } = (D.roomRule[globalData.goldSiteID] ?? {}) as Prices;
    const isSecondCurrency = globalData.isSuibeiRule();
    const costText = (value: number) => `<color=#ffd964>${dovTools.format(value, 2, isSecondCurrency ? 2 : 1)}</color>`;
    const costsStamina = gameType === STAMINA_GAME_TYPE;
    const isFree = costsStamina && hasFreeStamina();
    const lines =
      roomticket > 0 && !isFree ? [`本场门票消耗 ${costText(roomticket)}${costsStamina ? '点体力' : ''}`] : [];
    if (ceilingcoins > 0 && !costsStamina)
      lines.push(`单次${isSecondCurrency ? '穗贝' : '金币'}封顶 ${costText(ceilingcoins)}`);
    if (!lines.length) {
      this.hide();
      return;
    }
    this.lb_tip.text = lines.join('\n');
    transformOf(this.root).height = lines.length * LINE_HEIGHT + 18;
    stopTweens(this.root);
    this.root.opacity = 0;
    tween(this.root)
      .to(APPEAR_TIME, { opacity: 255 })
      .delay(READING_TIME)
      .to(FADE_TIME, { opacity: 0 })
      .call(() => this.hide())
      .start();
  }
}
