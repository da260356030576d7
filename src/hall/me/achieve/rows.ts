/*
 * Fills one row design for both achievements and achievement levels. `showAchievement` and
 * `showLevel` combine an entry from the server with its config row into a `RowView`, and `showRow`
 * writes that to the node. A click on the claim button goes through `hub.achieveMgr`, which
 * updates its lists first; the event sent afterwards makes the windows redraw from them and
 * present the rewards.
 */
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Achievement } from '../../../core/wire/hall/achievements.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { dressNameOf } from '../../../services/player/items.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { leftAligned, setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { rewardsOf } from './achievements.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    /** `rewards` is null if the achievements were only fetched again and no reward was claimed. */
    getAchieveAward: [rewards: Prop[] | null];
    /**
     * Never null, because a mere refetch is announced with `getAchieveAward`, even though it
     * renews the levels too.
     */
    getAchieveLevelAward: [rewards: Prop[]];
  }
}

/**
 * Equal to the width of the lists in both windows that use the row.
 */
const WIDTH = 760;
/** The `requirement` of achievements whose progress is an amount of the second currency. */
const SECOND_CURRENCY = 107;

/**
 * Shared by the rows of both windows, so that claims from different rows go through the same queue
 * object instead of one per row.
 */
const requests = new OneAtATime();

/** Row for an achievement or an achievement level. */
export const achievementRow = rowCard(
  { size: [WIDTH, 96] },
  {
    'pointLabel@Label': text('', { at: [-334, 0], fontSize: 32, weight: 900, color: '#D9831A' }),
    heading: autoLayout(
      { at: [-290, 24], anchor: [0, 0.5], layout: { spacingX: 10 } },
      {
        'nameLabel@Label': text('', { fontSize: 26, weight: 700 }),
        'titleNode@': badge('', 'violet', { size: [110, 28] }),
      },
    ),
    'desLabel@Label': text('', { at: [-290, -6], ...leftAligned(330, 28), fontSize: 20, color: INK.second }),
    'progressNode@ProgressBar': progress({ at: [-130, -31], size: [320, 14], light: true }),
    'itemNode@': autoLayout({ at: [134, 0], layout: { spacingX: 8, room: 190 } }, {}),
    'getBtn@': btn('领取', { at: [302, 0], size: [128, 56] }),
    'unfinishNode@': text('未完成', { at: [302, 0], fontSize: 24, weight: 700, color: INK.faded }),
    'finishedNode@': badge('已领取', 'bronze', { at: [302, 0] }),
  },
);

/**
 * What `showRow` needs to know, in a form that no longer depends on whether the row is an
 * achievement or a level.
 */
interface RowView {
  /** Text at the left edge: the points for an achievement, or the number of a level. */
  point: string;
  name: string;
  description: string;
  /** The title that the player gets. */
  title?: string;
  /** Progress of the achievement, from 0 to 1, or more if the player has done more than necessary. */
  progress: number;
  status: ClaimState;
  /**
   * Sends the claim and, if it succeeds, the event with the rewards. The result itself isn't used.
   */
  claim(): Promise<unknown>;
}

/**
 * Sets the optional parts as well, hiding the title badge if there is no title, so that a node
 * used for another entry before keeps nothing of it.
 */
function showRow(node: Node, rewards: Prop[], view: RowView): void {
  const parts = fieldsOf(node, achievementRow);
  parts.pointLabel.text = view.point;
  parts.nameLabel.text = view.name;
  parts.titleNode.active = !!view.title;
  setText(parts.titleNode, view.title ?? '');
  parts.desLabel.text = view.description;
  // A value of 12 where 10 are needed arrives as 1.2 and fills the bar completely.
  parts.progressNode.progress = Math.min(1, view.progress);
  showRewards(parts.itemNode, rewards, 72);

  // One of these three is visible.
  parts.unfinishNode.active = view.status === ClaimState.NOT_YET;
  parts.getBtn.active = view.status === ClaimState.CLAIMABLE;
  parts.finishedNode.active = view.status === ClaimState.CLAIMED;
  // `claim` is called inside the callback, so no request is sent unless `requests` runs it.
  UIEventListener.Get(parts.getBtn).Click(() => void requests.run(() => withWaitingOverlay(view.claim())));
}

export function showAchievement(node: Node, { id, status, progress: currentValue }: Achievement): void {
  const entry = D.achieveTask[id];
  // The manager leaves achievements without a config row out of its pages, so this guards calls
  // with other data.
  if (!entry) return;

  // Determined before the claim, because afterwards the manager may already hold the next stage of
  // the series, which has its own rewards. The event must carry those of the stage that was
  // claimed.
  const rewards = rewardsOf(entry);
  const claim = async () => {
    const reply = await hub.achieveMgr.getAchieveAward(id);
    if (reply) eventMananger.sendEvent(EventName.getAchieveAward, rewards);
  };

  // Stored amounts of the second currency are multiplied by a factor for display.
  const neededValue = entry.Parameter1;
  // With a ratio of 0.01, a stored 500 of 1000 is shown as 5/10. The bar below uses the stored
  // values, since the factor would cancel out.
  const displayFactor = entry.requirement === SECOND_CURRENCY ? globalData.ratio : 1;
  const progressText = `${currentValue * displayFactor}/${neededValue * displayFactor}`;

  showRow(node, rewards, {
    point: `+${entry.Point}`,
    name: entry.achieveName,
    description: `${entry.achieveDes}(${progressText})`,
    title: dressNameOf(entry.titleListId),
    progress: currentValue / neededValue,
    status,
    claim,
  });
}

/**
 * A level has no progress of its own, so the text and the bar compare the player's total points
 * with the points it needs. It passes no title, which hides the badge.
 */
export function showLevel(node: Node, { id, status }: { id: number; status: ClaimState }): void {
  const entry = D.achieveRank[id];
  if (!entry) return;

  const rewards = rewardsOf(entry);
  const claim = async () => {
    const reply = await hub.achieveMgr.getAchieveLevelAward(id);
    // Some servers don't say what they have given.
    if (reply) eventMananger.sendEvent(EventName.getAchieveLevelAward, reply.reward ?? rewards);
  };

  const { currPoint } = hub.achieveMgr;
  showRow(node, rewards, {
    point: `${id}`,
    name: entry.rankName,
    description: `成就点数 ${currPoint}/${entry.rankPoint}`,
    progress: currPoint / entry.rankPoint,
    status,
    claim,
  });
}
