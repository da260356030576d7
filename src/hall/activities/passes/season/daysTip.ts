import type { RichText } from '../../../../engine/widgets/RichText.ts';
import { hub } from '../../../../hub.ts';

/** Shows the number of days left in the season, but only near its end and to players who still lack many levels. */
export function showDaysLeft(tip: RichText): void {
  const { qslManager } = hub;
  const left = `距离活动结束:<color=#feff9a>${qslManager.getOverTime()}</color>天`;
  tip.node.parent!.active = qslManager.checkShowBuyAll();
  tip.text = `<color=#fef7f6>${left}</c>`;
}
