import { globalData } from '../../../core/state/GlobalData.ts';
import { formatTime_obj } from '../../../core/tools/times.ts';
import { clock } from '../../../engine/clock.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../../ui/kit/elements/basic.ts';
import { row } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { playSound } from '../sounds.ts';
import type { MatchPlayer } from './MatchPlayer.ts';
import { ALERT_COLOR, playerPanel } from './PlayerPanel.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlUser: c10ttlUser;
  }
}

/** Seconds before the end at which the players are warned, and from which the endless game counts down with a sound. */
const WARNING_SECONDS = 15;
const COUNTDOWN_SECONDS = 5;
/** Font sizes of the time and of the last seconds of the endless game, which are counted down in large digits. */
const [TIME_SIZE, COUNTDOWN_SIZE] = [30, 48];

const layout = screen({
  players: row(
    { size: [930, 84], edge: { right: 16, top: 6 }, gap: 10 },
    {
      'own@PlayerPanel': playerPanel,
      'clock@': darkPanel(
        { size: [130, 60], radius: 24 },
        { 'game_time@Label': text('', { font: 'text', fontSize: TIME_SIZE, weight: 900, color: '#FFFFFF' }) },
      ),
      'other@PlayerPanel': playerPanel,
    },
  ),
});

function clockText(seconds: number): string {
  const { h, hh, mm, ss } = formatTime_obj(seconds);
  return h ? `${hh}:${mm}:${ss}` : `${mm}:${ss}`;
}

/** Shows both players next to each other, with the clock of their game. */
@window('ui_c10ttl://c10ttlUser', layout)
export class c10ttlUser extends formOf(layout) {
  private endTime = 0;
  private shownSeconds = -1;

  override reload(players: readonly MatchPlayer[], watch: (seat: number) => void): void {
    const ownPlayer = players.find(({ isOwn }) => isOwn) ?? players[0]!;
    const opponent = players.find((player) => player !== ownPlayer)!;
    this.other.watch = () => watch(opponent.seat);
    this.own.show(ownPlayer);
    this.other.show(opponent);
  }

  /** Starts the clock. `seconds` is the time until the end, as sent by the server; 0 hides the clock. */
  set_GameTime(seconds: number): void {
    this.endTime = clock.now() + 1000 * seconds;
    this.clock.active = seconds > 0;
  }

  override update(): void {
    if (!this.clock.active) return;
    const remaining = Math.max(0, Math.ceil((this.endTime - clock.now()) / 1000));
    if (remaining === this.shownSeconds) return;

    this.shownSeconds = remaining;
    this.showRemaining(remaining);
  }

  private showRemaining(seconds: number): void {
    this.game_time.color = seconds <= WARNING_SECONDS ? ALERT_COLOR : '#FFFFFF';
    if (seconds === WARNING_SECONDS) showForm('c10ttlTips', '游戏将在15秒后结束', { isShort: true });

    const isEndless = !!globalData.c10_GameDesk?.game_Data.isEndless;
    const isCountdown = isEndless && seconds <= COUNTDOWN_SECONDS;
    this.game_time.fontSize = isCountdown ? COUNTDOWN_SIZE : TIME_SIZE;
    if (!isCountdown) {
      this.game_time.text = clockText(seconds);
      return;
    }

    // Each of the last seconds of the endless game is counted down with a sound and an animation.
    this.game_time.text = `${seconds}`;
    if (seconds > 0) playSound('game_daojishi');
    this.pulse();
  }

  private pulse(): void {
    const { node } = this.game_time;
    stopTweens(node);
    node.setScale(1.5);
    tween(node).to(0.8, { scale: 1 }).start();
  }

  override onPlayHideEnd(): void {
    this.clock.active = false;
  }
}
