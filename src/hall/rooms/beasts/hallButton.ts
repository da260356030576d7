/*
 * Adds a countdown to a hall menu button and refreshes it when the player arrives in the hall. An
 * arrival event leads to a request for the rooms, and the closing times from the answer are then
 * worked off one after another, the end of one countdown starting the next. Nothing is requested
 * on load, so the label stays hidden until the first such event.
 */
import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { Component } from '../../../engine/Component.ts';
import type { Stop } from '../../../engine/clock.ts';
import { registerClass } from '../../../engine/registry.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { closingTimes } from '../../../services/rooms/beastRooms.ts';
import { text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../ui/kit/elements/countDownTo.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { menuEntry } from '../../main/featureButtons.ts';
import { formatClock } from './times.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    btn_shenshou: btn_shenshou;
  }
}

/** Events after which the player may be in the hall. */
const ARRIVAL_EVENTS = [
  EventName.on_sys_login,
  EventName.on_reJoin_hall,
  EventName.on_gold_to_hall,
  EventName.on_match_to_hall,
  EventName.on_assistant_to_hall,
];
const labelStyle = {
  at: [0, 40],
  fontSize: 20,
  weight: 900,
  color: INK.sum,
  outline: '#3A0610',
  outlineWidth: 6,
} as const;

/** Countdown above the hall's button for the divine-beast rooms. It shows when the first of the open rooms closes. */
@registerClass('btn_shenshou')
export class btn_shenshou extends Component {
  private time!: Label;
  /**
   * Does nothing until `onLoad` replaces it, so `onDestroy` can call it either way.
   */
  private stop: Stop = () => {};

  override onLoad(): void {
    this.time = buildNode(text('', { ...labelStyle, hidden: true }), 'time', this.node).component(Label)!;
    this.stop = combineStops(
      ...ARRIVAL_EVENTS.map((event) => eventMananger.AddListener(event, () => void this.refresh())),
    );
  }

  private async refresh(): Promise<void> {
    // Taken before the request, so that an answer overtaken by a newer refresh is dropped.
    const isCurrent = trackLatest(this);
    const response = await hub.shenshouService.getShenshouRoomList();
    // A failed request leaves a countdown that is already running as it is.
    if (!response || !isCurrent()) return;
    this.showCountdown(closingTimes(response.data));
  }

  /** Counts down to each of the rooms' closing times in turn, and then hides the label. */
  private showCountdown(times: readonly number[]): void {
    // With the times [30, 90], this counts down to 30, then calls itself with [90], and at last
    // with an empty list, which hides the label. The times must be in ascending order.
    const [nextTime, ...laterTimes] = times;
    this.time.node.active = nextTime !== undefined;
    if (nextTime === undefined) return;
    countDownTo(this, this.time, nextTime, { write: formatClock, done: () => this.showCountdown(laterTimes) });
  }

  override onDestroy(): void {
    this.stop();
  }
}

export const beastEntry = () => withComponent(menuEntry('btn_shenshou'), 'btn_shenshou', btn_shenshou);
