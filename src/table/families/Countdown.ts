import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { countByClock } from '../../engine/countDown.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';

/** Seconds left when the player is reminded; the middle of the table turns red then. */
export const LATE = 5;

/** Each second of the player's own time goes through here. */
export function remind(left: number): void {
  if (left === LATE) hub.AudioHelper.Self?.playClip(AudioName.time_low);
}

/** Seconds for a choice, shown on a label; at their end somebody else chooses. */
export class Countdown {
  private stopTicking: Stop = () => {};

  constructor(private readonly label: Label) {}

  /** With null it is somebody else's time, and only shown. */
  start(seconds: number, onEnd: (() => void) | null): void {
    this.stop();
    const tell = (left: number) => {
      // It has gone with its table; the player may be asked at another one by now.
      if (!this.label.isValid) return this.stop();
      this.label.text = String(left);
      if (onEnd) remind(left);
    };
    this.stopTicking = countByClock(seconds, tell, () => {
      this.stop();
      if (this.label.isValid) onEnd?.();
    });
  }

  /**
   * A player who does not choose in time lets the table play from now on. Friends wait for each other. With `again` he is
   * asked, who takes his tiles back before the table has chosen for him.
   */
  startFor(client: mjClientBase, choose: () => void, again: () => void): void {
    if (globalData.isAmongFriends()) return;
    const { data } = client;
    const seconds = Math.max(1, data.takeThinkTime() - 1);
    const isPlayedFor = data.trusteeshipState;
    this.start(isPlayedFor ? 1 : seconds, () => {
      if (isPlayedFor && !data.trusteeshipState) return again();
      if (data.isServerTimed) return;
      if (!isPlayedFor) client.cmd_506(1);
      choose();
    });
    const takeOver = () => {
      this.stop();
      choose();
    };
    this.stopTicking = stopAll(
      this.stopTicking,
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, takeOver),
      // The server may say so only after the question.
      eventMananger.AddListener(EventName.on_played_for, () => {
        if (!isPlayedFor && !data.isServerTimed) takeOver();
      }),
    );
  }

  /** However a choice ends, its time must end with it. */
  stop(): void {
    this.stopTicking();
    this.stopTicking = () => {};
    if (this.label.isValid) this.label.text = '';
  }
}
