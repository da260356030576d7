import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { GradeChange, HandResult } from '../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { showDanIcon, showStars, starRow, swellStar } from '../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../hub.ts';
import { danView } from '../../services/dan/danView.ts';
import { HALL_WINDOW } from '../../services/player/OfferQueue.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { group, image, leftAligned, text } from '../../ui/kit/elements/basic.ts';
import { progress } from '../../ui/kit/elements/inputs.ts';
import { type FieldsOf, fieldsOf, type NodeProps, withOwnFields } from '../../ui/kit/layout.ts';
import { UI_NAME } from '../../ui/UI_NAME.ts';
import { type DanRules, type DanStep, danSteps } from './danSteps.ts';

/** Delay before the bar with the player's dan (rank) moves, and how long each of its steps takes, in seconds. */
const [START_DELAY, STEP_TIME] = [1.2, 0.8];

/**
 * Row that shows a player's dan (rank): its badge and stars, the progress towards the next one, and the last change.
 */
export const danRow = withOwnFields((place: NodeProps) =>
  group(place, {
    'icon@Sprite': image(null, { at: [-162, 0], size: [26, 26] }),
    'stars@': starRow({ at: [-96, 0] }, 18),
    'bar@ProgressBar': progress({ at: [26, 0], size: [132, 22], light: true }),
    'score@Label': text('', {
      at: [26, 0],
      fontSize: 20,
      weight: 700,
      color: '#ffffff',
      outline: '#3A1424',
      outlineWidth: 4,
    }),
    'change@Label': text('', { at: [95, 0], ...leftAligned(60, 26), fontSize: 20, weight: 900, color: '#E0701A' }),
  }),
);
type Parts = FieldsOf<typeof danRow>;

/**
 * Returns the text for the change of a player's dan (rank) or points. After a lost hand that cost no points, the text
 * says so.
 */
function changeText(change: GradeChange, hasLost = false): string {
  const { old_dan_id: oldDan, old_score: oldScore, cur_dan_id: newDan, cur_score: newScore } = change;
  if (newDan > oldDan) return '↑';
  if (newDan < oldDan) return '↓';

  const gain = newScore - oldScore;
  if (!gain) return hasLost ? '不扣分' : '';
  return gain > 0 ? `+${gain}` : `${gain}`;
}

const danRules: DanRules = {
  isTop: (dan) => hub.danManager.isMaxDan(dan),
  fullScoreOf: (dan) =>
    hub.danManager.isMaxDan(dan) ? hub.danManager.maxNeedScore : (danView(dan)?.row.needScore ?? 1),
};

/** Shows in the settlement how a hand has changed the player's dan (rank): first the old state, then the change. */
export function showDanChange(danNode: Node, { new_grade_info, players }: HandResult): void {
  const { gameID, myUid } = globalData;
  const hasGameDans = hub.danManager.danOnOff && !!D.VQrankgame[gameID];
  const ownChange = hasGameDans ? new_grade_info?.[myUid] : undefined;
  danNode.active = !!ownChange;
  if (!ownChange) return;

  // The cached responses still contain the old dan (rank).
  hub.danManager.clearMapData();

  const steps = danSteps(ownChange, danRules);
  const hasLost = players.some(({ user_id, real_score }) => user_id === myUid && real_score < 0);
  animateSteps(danNode, steps, changeText(ownChange, hasLost));

  const animationSeconds = START_DELAY + STEP_TIME * steps.length;
  offerNewLevel(ownChange, animationSeconds);
}

/** Shows the player's dan (rank) before the hand, then moves its bar through the steps, with `text` next to it. */
function animateSteps(danNode: Node, steps: readonly DanStep[], text: string): void {
  const parts = fieldsOf(danNode, danRow);
  parts.change.text = '';

  const [firstStep] = steps;
  showStep(parts, firstStep!, firstStep!.from);

  const showChange = () => {
    parts.change.text = text;
  };
  const animation = tween(danNode).delay(START_DELAY).call(showChange);

  for (const [index, step] of steps.entries()) {
    if (index > 0) animation.call(() => swellChangedStar(parts, step));
    const showScore = (score: number) => showStep(parts, step, Math.round(score));
    animation.count(STEP_TIME, step.from, step.to, showScore, { ease: 'quadInOut' });
  }

  animation.start();
}

/** Emphasizes the star that the player has gained or lost at the beginning of this step. */
function swellChangedStar({ stars }: Parts, { dan, starStart, from }: DanStep): void {
  const starCount = hub.danManager.danIdToStarNum(dan, starStart);
  const isGain = from === 0;
  swellStar(stars, isGain ? starCount - 1 : starCount);
}

function showStep(parts: Parts, { dan, starStart, fullScore }: DanStep, score: number): void {
  const icon = danView(dan)?.row.danIcon3;
  if (icon) showDanIcon(parts.icon, icon);
  showStars(parts.stars, hub.danManager.danIdToStarNum(dan, starStart));
  parts.bar.progress = score / fullScore;
  parts.score.text = `${score}/${fullScore}`;
}

/**
 * Opens the window that congratulates the player on a higher level of dans (ranks), once the settlement has shown the
 * change. If the player continues before that, the window opens after the next hand or in the hall.
 */
function offerNewLevel(change: GradeChange, animationSeconds: number): void {
  const levelOf = (dan: number) => danView(dan)?.row.danLV ?? 0;
  const hasNewLevel = levelOf(change.cur_dan_id) > levelOf(change.old_dan_id);
  if (!hasNewLevel) return;

  // The server counts positions in the ranking from 0, and the window shows them from 1.
  const ranks = { old_sort: change.old_rank + 1, cur_sort: change.cur_rank + 1 };

  // The window is requested again when it opens, because the player may have returned to the hall since it was loaded.
  // The window loaded at the table no longer exists there.
  const openWindow = () => showForm('uiNewDan', { ...change, ...ranks });
  const prepareWindow = async () => {
    await sleep(1000 * animationSeconds);
    await hub.uiManager.getUiFrmPromise('uiNewDan');
    return openWindow;
  };

  // The queue calls `openWindow` only while the settlement or the hall is in front.
  void hub.userManager.queueOffer(prepareWindow, [UI_NAME.uiGamediss, HALL_WINDOW]);
}
