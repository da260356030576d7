import { BATTLE_CURRENCY, type Currency, SECOND_CURRENCY } from '../../core/config/currencies.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { countDownByClock } from '../../engine/countDown.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { tableCurrency } from '../coins/amounts.ts';
import { closesAfterHand } from '../families/closesAfterHand.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { COIN_NOTE } from './coinNote.ts';
import { atSeats, elementsAtSeats } from './SeatPlace.ts';
import { headPosition } from './seatLayout.ts';
import { seatNotes } from './seatNotes.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamegoldflytip: uiGamegoldflytip;
  }
}

const layout = screen({
  'root@': seatNotes({ fontSize: 20 }),
  // The badge stays until the hand ends. It is shown on the portrait, because it would cover tiles next to the panel.
  'outs@': atSeats((view) => ({ out: badge('已认输', 'red', { at: headPosition(view), scale: 0.8, hidden: true }) })),
});

/** Colors of the countdown's text, from top to bottom, in rooms that aren't played for coins. */
const COLORS = new Map<Currency, readonly string[]>([
  [SECOND_CURRENCY, ['#BCF1E9']],
  [BATTLE_CURRENCY, ['#FFF6B8', '#F8A989']],
]);
const COIN_COLORS = ['#FFF6B8'];

/** How long a player who has run out of coins has to buy some, in seconds. */
const BUY_TIME = 55;

/** Marks players who have run out of coins: shows a countdown while they can buy some, then that they are out. */
@window('ui_game_base://uiGamegoldflytip', layout)
export class uiGamegoldflytip extends closesAfterHand(formOf(layout)) {
  private readonly countdownStops = new Map<Seat, () => void>();

  /** Shows a note at the seat of a player without coins. `kind` is a value of `COIN_NOTE`. */
  override reload(site: Seat, kind: number, seconds = BUY_TIME): void {
    this.hide_tips(site);

    const countdownLabel = this.labelOf(site);
    const isAtTable = !!countdownLabel;
    if (!isAtTable) return;

    if (kind === COIN_NOTE.givenUp) {
      const view = mjTools.site_2_index(site);
      elementsAtSeats(this.outs)[view]!.active = true;
    } else {
      this.startCountdown(site, countdownLabel, seconds);
    }
  }

  /** A player without coins has gone to the shop. The others now wait until `waitEnd` for everyone without coins. */
  @listen_method(EventName.fly_gotoPay)
  extendCountdowns(waitEnd: number): void {
    const secondsLeft = Math.round(waitEnd - serverTime.now() / 1000);
    for (const site of [...this.countdownStops.keys()]) this.reload(site, COIN_NOTE.countdown, secondsLeft);
  }

  private startCountdown(site: Seat, label: Label, seconds: number): void {
    label.node.parent!.active = true;
    label.colors = COLORS.get(tableCurrency()) ?? COIN_COLORS;

    const showSeconds = (secondsLeft: number) => {
      label.text = `充值中 ${secondsLeft}`;
    };

    const stopCountdown = countDownByClock(seconds, showSeconds, () => showSeconds(0));
    this.countdownStops.set(site, stopCountdown);
  }

  /** Ends the countdown at this seat. The badge of a player who has given up stays. */
  hide_tips(site: Seat): void {
    this.stopCountdown(site);
    const label = this.labelOf(site);
    if (label) label.node.parent!.active = false;
  }

  override onPlayHideEnd(): void {
    for (const site of this.countdownStops.keys()) this.stopCountdown(site);
    for (const mark of [...elementsAtSeats(this.root), ...elementsAtSeats(this.outs)]) mark.active = false;
  }

  private stopCountdown(site: Seat): void {
    this.countdownStops.get(site)?.();
    this.countdownStops.delete(site);
  }

  private labelOf(site: Seat): Label | null {
    return this.root.children[mjTools.site_2_index(site)]?.componentBelow(Label) ?? null;
  }
}
