import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { ProgressBar } from '../../engine/widgets/ProgressBar.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { showDanIcon, showStars, starRow } from '../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../hub.ts';
import { danView } from '../../services/dan/danView.ts';
import { HALL_WINDOW } from '../../services/player/OfferQueue.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { progress } from '../../ui/kit/elements/inputs.ts';
import type { NodeProps } from '../../ui/kit/layout.ts';
import { UI_NAME } from '../../ui/UI_NAME.ts';
import type { HandResult } from '../handResults.ts';
import { type DanStep, danSteps, type GradeChange } from './danSteps.ts';

/** How long before the bar moves, and how long each step takes, in seconds. */
const [START_DELAY, STEP_TIME] = [1.2, 0.8];

/** Row with the badge, the stars, the progress towards the next one, and the change after this hand. */
export const danRow = (place: NodeProps) =>
  group(place, {
    icon: image(null, { at: [-162, 0], size: [26, 26] }),
    stars: starRow({ at: [-96, 0] }, 18),
    bar: progress({ at: [26, 0], size: [132, 22], light: true }),
    score: text('', {
      at: [26, 0],
      fontSize: 20,
      weight: 700,
      color: '#ffffff',
      outline: '#3A1424',
      outlineWidth: 4,
    }),
    change: text('', { at: [95, 0], anchor: [0, 0.5], fontSize: 20, weight: 900, color: '#E0701A' }),
  });

/** Text for the change, shown next to the bar. Players who lose but keep their points are told so. */
function changeText({ old_dan_id, cur_dan_id, old_score, cur_score }: GradeChange, hasLost = false): string {
  if (cur_dan_id > old_dan_id) return '↑';
  if (cur_dan_id < old_dan_id) return '↓';
  const gain = cur_score - old_score;
  if (!gain) return hasLost ? '不扣分' : '';
  return gain > 0 ? `+${gain}` : `${gain}`;
}

/** Shows the player's dan in their row of the settlement: first the old state, then how it changes to the new one. */
export function showDanChange(line: Node, { new_grade_info, players }: HandResult): void {
  const change = (new_grade_info as Record<number, GradeChange | undefined> | undefined)?.[globalData.myUid];
  line.active = hub.danManager.danOnOff && !!change;
  if (!change || !line.active) return;
  const { danManager } = hub;
  const steps = danSteps(change, {
    isTop: (dan) => danManager.isMaxDan(dan),
    needOf: (dan) => (danManager.isMaxDan(dan) ? danManager.maxNeedScore : (danView(dan)?.row.needScore ?? 1)),
  });
  const changeLabel = line.child('change')!.component(Label)!;
  changeLabel.text = '';
  const hasLost = players.some(({ user_id, real_score }) => user_id === globalData.myUid && real_score < 0);
  showStep(line, steps[0]!, steps[0]!.from);
  const animation = tween(line)
    .delay(START_DELAY)
    .call(() => {
      changeLabel.text = changeText(change, hasLost);
    });
  for (const step of steps) {
    animation.count(STEP_TIME, step.from, step.to, (score) => showStep(line, step, Math.round(score)), {
      ease: 'quadInOut',
    });
  }
  animation.call(() => danManager.clearMapData()).start();
  offerNewLevel(change, START_DELAY + STEP_TIME * steps.length);
}

function showStep(line: Node, { dan, base, need }: DanStep, score: number): void {
  const icon = danView(dan)?.row.danIcon3;
  if (icon) showDanIcon(line.child('icon')!.component(Sprite)!, icon);
  showStars(line.child('stars')!, hub.danManager.danIdToStarNum(dan, base));
  line.child('bar')!.component(ProgressBar)!.progress = score / need;
  line.child('score')!.component(Label)!.text = `${score}/${need}`;
}

/**
 * Opens a window about a new level once the bar has reached it. If the player continues before that, the window opens
 * after the next hand or in the hall.
 */
function offerNewLevel(change: GradeChange, seconds: number): void {
  const levelOf = (dan: number) => danView(dan)?.row.danLV ?? 0;
  if (levelOf(change.cur_dan_id) <= levelOf(change.old_dan_id)) return;
  const ranks = { old_sort: change.old_rank + 1, cur_sort: change.cur_rank + 1 };
  const offer = async () => {
    await sleep(1000 * seconds);
    await hub.uiManager.getUiFrmPromise('uiNewDan');
    // A player who has left the table by now needs the window in the hall's scene.
    return () => hub.uiManager.getUiFrm('uiNewDan', (form) => form.show({ ...change, ...ranks }));
  };
  void hub.userManager.queueOffer(offer, [UI_NAME.uiGamediss, HALL_WINDOW]);
}
