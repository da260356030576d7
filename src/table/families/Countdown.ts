import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';

/** Seconds for a choice, shown on a label; at their end somebody else chooses. */
export class Countdown {
  private stopTicking: Stop = () => {};

  constructor(private readonly label: Label) {}

  start(seconds: number, onEnd: () => void): void {
    this.stop();
    let left = seconds;
    const show = () => {
      this.label.text = String(left);
    };
    show();
    this.stopTicking = clock.every(1000, () => {
      left--;
      show();
      if (left > 0) return;
      this.stop();
      onEnd();
    });
  }

  /** A player who does not choose in time lets the table play from now on. Friends wait for each other. */
  startFor(client: mjClientBase, choose: () => void): void {
    if (globalData.bfID > 0) return;
    this.start(client.data.trusteeshipState ? 1 : globalData.trusteeshipTime() - 1, () => {
      if (client.data.isServerTimed) return;
      if (!client.data.trusteeshipState) client.cmd_506(1);
      choose();
    });
    const hear = eventMananger.AddListener(EventName.CLICK_TUOGUAN, () => {
      this.stop();
      choose();
    });
    this.stopTicking = stopAll(this.stopTicking, hear);
  }

  /** However a choice ends, its time must end with it. */
  stop(): void {
    this.stopTicking();
    this.stopTicking = () => {};
    if (this.label.isValid) this.label.text = '';
  }
}
