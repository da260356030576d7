import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock } from '../../engine/clock.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hasFreeStamina } from '../../services/rooms/makeTen.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { rich, screen } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { formatAmount, tableCurrency } from '../coins/amounts.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameConsumeTip: uigameConsumeTip;
  }
}

const LINE_HEIGHT = 32;

/** How long the notice about the cost of a hand takes to appear, stays, and takes to disappear, in seconds. */
const [APPEAR_TIME, READING_TIME, FADE_TIME] = [0.3, 1.4, 0.2];

/** The tip is shown below the clock and below the ribbon that announces the start of the hand. */
const layout = screen({
  'root@': darkPanel(
    { size: [420, 84], at: [0, -56] },
    { 'lb_tip@RichText': rich('', { fontSize: 24, color: INK.cream }) },
  ),
});

/** Value of `gameType` for games whose hands cost stamina instead of coins. */
const STAMINA_GAME_TYPE = 4;

/** Returns what a hand in the current room costs, and the room's payout cap, with a line for each. */
function costLines(): string[] {
  const room = D.roomRule[globalData.goldSiteID];
  const { roomticket: ticketPrice = 0, ceilingcoins: payoutCap = 0, gameType } = room ?? {};

  // Some games cost stamina instead of coins, so there is no payout cap to show. An item can make them free.
  const costsStamina = gameType === STAMINA_GAME_TYPE;
  if (costsStamina) {
    const hasPrice = ticketPrice > 0 && !hasFreeStamina();
    return hasPrice ? [`本场门票消耗 ${amountText(ticketPrice)}点体力`] : [];
  }

  const lines: string[] = [];
  if (ticketPrice > 0) lines.push(`本场门票消耗 ${amountText(ticketPrice)}`);
  if (payoutCap > 0) lines.push(`单次${tableCurrency().name}封顶 ${amountText(payoutCap)}`);
  return lines;
}

/** Returns an amount in the room's currency as highlighted text. */
const amountText = (amount: number): string => `<color=#ffd964>${formatAmount(amount)}</color>`;

/** Notice at the start of a hand that shows what the hand costs, and the room's payout cap. */
@window('ui_game_base://uigameConsumeTip', layout)
export class uigameConsumeTip extends formOf(layout) {
  /** How long other tips at the same position have to wait, in seconds. */
  get secondsLeft(): number {
    if (!this.node.active) return 0;
    const secondsShown = (clock.now() - this.shownAt) / 1000;
    return Math.max(0, APPEAR_TIME + READING_TIME + FADE_TIME - secondsShown);
  }

  override reload(): void {
    const lines = costLines();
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
