import { ActiveType } from '../../core/constants/ActiveType.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { formatTime_obj } from '../../core/tools/times.ts';
import { Component } from '../../engine/Component.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { ACTIVITY_KINDS } from './kinds.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    actBtnTimeComponent: actBtnTimeComponent;
  }
}

/** For these types of activities, `endOverride` takes precedence over the end time in the activity's data. */
const OVERRIDABLE_TYPES: number[] = [ActiveType.ActKingComeBack, ActiveType.ActTypeRebornPackage];

/**
 * Returns when the activity's offer ends, as a timestamp in seconds, or 0 if it has no end. `activityData` is the
 * parsed `act_data` of the activity.
 */
function endTimeOf(type: number, activityData: object, endOverride: number): number {
  if (endOverride && OVERRIDABLE_TYPES.includes(type)) return endOverride;
  return ACTIVITY_KINDS[type]?.ends?.(activityData) || 0;
}

const secondsUntil = (endTime: number) => Math.floor(endTime - globalData.getServerTime() / 1000);

/** Shows a countdown to the end of an activity's offer on the activity's button. */
@registerClass('actBtnTimeComponent')
export class actBtnTimeComponent extends Component {
  /** The label with the remaining time. Hidden while there is no countdown. */
  cutTime: Label | null = null;

  reset(): void {
    // Ignore the response of an earlier call of `startActTime` that is still loading.
    trackLatest(this);
    this.unscheduleAll();
    if (this.cutTime) this.cutTime.node.active = false;
  }

  /**
   * Starts the countdown to the end of the activity's offer. When the offer has ended, `onEnd` runs. Without `onEnd`,
   * the countdown of the activity's next offer starts, or the node is hidden if none can be loaded.
   */
  async startActTime(type: number, actId: number, onEnd: (() => void) | null = null, endOverride = 0): Promise<void> {
    this.reset();

    const { cutTime } = this;
    if (!cutTime) return;

    const isCurrent = trackLatest(this);
    const detail = await hub.activityService.getActiveDetail(actId);
    if (!isCurrent()) return;

    const activityData = readJsonText(detail?.act_data);
    if (!activityData) {
      this.node.active = false;
      return;
    }

    const endTime = endTimeOf(type, activityData, endOverride);
    const isRunning = secondsUntil(endTime) > 0;
    if (isRunning) {
      const startNextOffer = () => {
        // The countdown ends within the offer's last second. Until that is over, the server still has the old offer.
        const secondsLeft = endTime - globalData.getServerTime() / 1000;
        if (secondsLeft > 0) this.scheduleOnce(startNextOffer, secondsLeft);
        else void this.startActTime(type, actId);
      };
      cutTime.node.active = true;
      this.countDown(type, endTime, onEnd ?? startNextOffer);
    } else if (onEnd) {
      onEnd();
    } else {
      this.node.active = false;
    }
  }

  /** Updates the text every second until the offer ends. */
  private countDown(type: number, endTime: number, onEnd: () => void): void {
    const showsMinutes = ACTIVITY_KINDS[type]?.countsDown === 'minutes';
    const updateText = () => {
      if (secondsUntil(endTime) <= 0) {
        this.reset();
        onEnd();
        return;
      }

      if (showsMinutes) this.setFuChouTimeStr(endTime);
      else this.setTimeStr(endTime);
    };

    updateText();
    this.schedule(updateText, 1);
  }

  /** Shows the remaining time as hours, minutes and seconds. Whole days are added to the hours. */
  setTimeStr(endTime: number): void {
    const { d: days, h: hours, mm, ss } = formatTime_obj(secondsUntil(endTime));
    const allHours = `${24 * days + hours}`.padStart(2, '0');
    if (this.cutTime) this.cutTime.text = `${allHours}:${mm}:${ss}`;
  }

  /** Shows the remaining time in minutes, rounded up. */
  setFuChouTimeStr(endTime: number): void {
    if (this.cutTime) this.cutTime.text = `剩${Math.ceil(secondsUntil(endTime) / 60)}分钟`;
  }
}
