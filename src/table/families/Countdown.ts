import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { countDownByClock } from '../../engine/countDown.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';

/** Seconds left when the player is warned. The clock in the middle of the table turns red then. */
export const WARNING_SECONDS = 5;

/** Value of `cmd_506` that turns auto-play on. */
const AUTO_PLAY_ON = 1;

/** Called for each second of the player's own time. Plays the warning when `WARNING_SECONDS` seconds are left. */
export function playTimeWarning(secondsLeft: number): void {
  if (secondsLeft === WARNING_SECONDS) hub.AudioHelper.Self?.playClip(AudioName.time_low);
}

/** Counts down the seconds for a choice on a label. */
export class Countdown {
  private stopTicking: Stop = () => {};

  constructor(private readonly label: Label) {}

  /**
   * Counts down on the label, then calls `onEnd`. If another player has to choose, `onEnd` is null: the time is only
   * displayed, without a warning sound.
   */
  start(seconds: number, onEnd: (() => void) | null): void {
    this.stop();

    const showSeconds = (secondsLeft: number) => {
      // The label was destroyed with its table. The player may already be choosing at another table.
      if (!this.label.isValid) {
        this.stop();
        return;
      }

      this.label.text = String(secondsLeft);
      if (onEnd) playTimeWarning(secondsLeft);
    };

    this.stopTicking = countDownByClock(seconds, showSeconds, () => {
      this.stop();
      if (this.label.isValid) onEnd?.();
    });
  }

  /**
   * Starts the countdown for the player's own choice, except in friend rooms, which have no time limit. When the time
   * is up, turns on auto-play and calls `choose`, unless the server measures the time itself. If auto-play is already
   * on, the countdown takes only a second. `onAutoPlayOff` is called instead if the player turns auto-play off within
   * that second.
   */
  startFor(client: mjClientBase, choose: () => void, onAutoPlayOff: () => void): void {
    if (globalData.isAmongFriends()) return;

    const { data } = client;
    // If the client chooses when the time is up, it does so a second early, so that the choice arrives in time.
    const reserve = data.isServerTimed ? 0 : 1;
    const seconds = Math.max(1, data.takeThinkTime() - reserve);
    const wasAutoPlayOn = data.trusteeshipState;

    if (wasAutoPlayOn) {
      this.start(1, () => {
        const isStillOn = data.trusteeshipState;
        if (!isStillOn) onAutoPlayOff();
        else if (!data.isServerTimed) choose();
      });
    } else {
      this.start(seconds, () => {
        if (data.isServerTimed) return;
        client.cmd_506(AUTO_PLAY_ON);
        choose();
      });
    }

    // If auto-play is turned on during the countdown, the choice is made at once.
    const chooseNow = () => {
      this.stop();
      choose();
    };
    // The server may ask for the choice first and report only afterwards that auto-play is on.
    const onReportedByServer = () => {
      if (!wasAutoPlayOn && !data.isServerTimed) chooseNow();
    };

    this.stopTicking = combineStops(
      this.stopTicking,
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, chooseNow),
      eventMananger.AddListener(EventName.on_played_for, onReportedByServer),
    );
  }

  /** Stops the countdown. Must be called whenever the player's choice ends, for whatever reason. */
  stop(): void {
    this.stopTicking();
    this.stopTicking = () => {};
    if (this.label.isValid) this.label.text = '';
  }
}
