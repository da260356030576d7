/*
 * Draws a boat race whose data comes in as one `RaceData` object, and the two windows that show it
 * by day and by night. `draw` fills in the texts, the ranking and the rewards each time, but hands
 * over to `showCourse` only when the distance differs from `drawnDistance`. `showCourse` places
 * the boats, compares the new position with the one stored at the last visit, slides the player's
 * boat and then stores the new position. That order matters, because storing first would leave
 * nothing to slide.
 */
import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { navTo } from '../../../../core/tools/navigation.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { showPlayer } from '../../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { group, heading, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { milestones } from '../../../../ui/kit/elements/milestones.ts';
import { nick } from '../../../../ui/kit/elements/nick.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { darkPanel, rowCard, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showItemTip, showRewardTip } from '../../../widgets/itemTip.ts';
import { showRankPlace } from '../../../widgets/placeMark.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { goalProgress } from '../../base/goalProgress.ts';
import { miniGameFormOf } from '../frame/MiniGame.ts';
import { periodText } from '../frame/period.ts';
import { gameScreen, slideInTopBar } from '../frame/stage.ts';
import { BOATS, boatLayout, showBoat, slideBoat } from './boat.ts';
import { hasSeenIntro, loadLastPosition, markIntroSeen, storePosition } from './lastVisit.ts';
import {
  boatMovement,
  courseProgress,
  distanceMarks,
  LANES,
  laneOf,
  type RaceData,
  type Racer,
  rewardForPlace,
} from './race.ts';
import { course, LANE } from './water.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActBoat: uiActBoat;
    uiActBoatZQ: uiActBoatZQ;
  }
}

/** Where the course starts on the screen and how long it is, in design units. */
const COURSE = { start: -520, length: 740 };
/**
 * Six marks with this pitch span 5 * 118 = 590 units, so the row ends at -480 + 590 = 110, before
 * the course does at 220.
 */
const MARK_ROW = { shown: 6, pitch: 118 };

/**
 * Used for the list items and also for the player's own row, so `showRacer` can fill in both
 * through the same field names.
 */
const rankRow = rowCard(
  { size: [292, 58] },
  {
    'place@Sprite': image(null, { at: [-120, 0], size: [40, 40] }),
    'name@Label': nick(170, { at: [-92, 11], anchor: [0, 0.5], fontSize: 20, weight: 700 }),
    'dis@Label': text('', { at: [-92, -13], anchor: [0, 0.5], fontSize: 18, color: INK.second }),
    'icon@Sprite': image(null, { at: [112, 0], size: [48, 48] }),
  },
);

const markLayout = group(
  {},
  {
    post: image('art://scene-lantern-round', { at: [0, 6], size: [26, 40] }),
    'num@Label': text('', {
      at: [0, -24],
      fontSize: 18,
      weight: 700,
      color: '#ffffff',
      outline: '#12455A',
      outlineWidth: 4,
    }),
  },
);

/**
 * Builds the same fields for both times of day; the title and the scenery behind them are all that
 * differ. `Race` depends on this, because its fields are typed after the day layout while it also
 * runs on the night layout.
 */
const layoutOf = (name: string, time: 'day' | 'night') =>
  gameScreen(name, course(time), {
    'marks@': group({ at: [COURSE.start + 40, 160] }, {}),
    'lanes@': group({}, {}),
    own: darkPanel(
      { at: [-470, 236], size: [300, 84], radius: 18 },
      {
        'mydis@Label': text('', { at: [0, 16], fontSize: 26, weight: 900, color: INK.sum }),
        'least@Label': text('', { at: [0, -20], fontSize: 18, color: INK.cream, size: [284, 26], fit: 'shrink' }),
      },
    ),
    ranking: tray(
      { at: [470, 34], size: [316, 452] },
      {
        title: heading('排行榜', { at: [0, 200], align: 'center' }),
        'ranks@ListView': list({ at: [-4, 22], size: [292, 316], item: rankRow, gap: 6, empty: '暂无排名' }),
        'myself@': { ...rankRow, place: { size: [292, 58], at: [-4, -184] } },
      },
    ),
    rewards: tray(
      { at: [-112, -278], size: [1034, 140] },
      { 'steps@Milestones': milestones({ at: [0, 4], size: [900, 110] }) },
    ),
    'btn_goplay@': btn(
      '去参赛',
      { at: [524, -278], size: [208, 88] },
      { 'finger@': image('art://hand-pointing', { at: [70, -40], size: [84, 84], hidden: true }) },
    ),
  });

const [dayLayout, moonLayout] = [layoutOf('赛龙舟', 'day'), layoutOf('中秋泛舟', 'night')];

/** A race with five boats. The player's own boat moves forward with every hand played. */
class Race extends miniGameFormOf(dayLayout) {
  declare currDetailData: RaceData;
  protected override readonly defaultDetails: Partial<RaceData> = { dis: 0, rank: 0 };
  /**
   * Typed as a plain string so that a subclass can put another boat here.
   */
  protected readonly look: string = BOATS.dragon;
  /**
   * The distance for which the boats were last placed. Claiming a reward doesn't change it, so boats that are still
   * moving aren't placed again.
   */
  private drawnDistance: number | null = null;

  override init(node: Node): void {
    super.init(node);
    // The boats are built once, in lane order. `showBoats` and `showCourse` rely on the index of a
    // child being its lane.
    for (let lane = 0; lane < LANES; lane++) buildNode(boatLayout, `${lane}`, this.lanes);
    UIEventListener.Get(this.btn_goplay).Click(() => this.goPlay());
    this.steps.tapped.on((index) => void this.onStepClick(index));
  }

  override reload(parms: ActivityParms): void {
    // Cleared before the base class runs, so that a draw started from there places the boats even
    // if the distance is the same as before.
    this.drawnDistance = null;
    super.reload(parms);
  }

  override renew(): void {
    // The other boats may have moved, for example because a new day has begun.
    this.drawnDistance = null;
    super.renew();
  }

  override onPlayShowEnd(): void {
    slideInTopBar(this.top);
  }

  override onPlayHideEnd(): void {
    // The finger's tween repeats forever, so it doesn't end by itself. A boat may also still be
    // sliding when the window closes.
    for (const node of [this.finger, ...this.lanes.children]) stopTweens(node);
    this.finger.active = false;
    super.onPlayHideEnd();
  }

  protected override draw(data: RaceData): void {
    this.actTime.text = periodText(this.currActiveData!, 'MM.dd');
    this.mydis.text = `已前进${data.dis}米`;
    // Without a minimum distance, the line stays empty.
    this.least.text = data.rank_min ? `前进距离达到${data.rank_min}米才会上榜` : '';
    this.btn_goplay.active = !!data.quick_goto;
    this.showRanks(data);
    this.showSteps(data);

    // `drawnDistance` starts as null, so the first draw places the boats even at distance 0. A
    // later draw with 120 after 120 skips them, while 150 after 120 places them again.
    const hasMoved = data.dis !== this.drawnDistance;
    if (hasMoved) this.showCourse(data);
    this.drawnDistance = data.dis;

    if (!hasSeenIntro(this.parms.act_id)) this.scheduleOnce(this.showIntro, RULES_DELAY);
  }

  protected override keepsRedDot({ move_rewards = [] }: RaceData): boolean {
    // A missing list counts as empty and gives false.
    return move_rewards.some(({ state }) => state === ClaimState.CLAIMABLE);
  }

  // ---- boats

  /** Shows the boats in their lanes, and moves the player's own boat forward from where it was at the last visit. */
  private showCourse({ dis, rank, show_boat = [] }: RaceData): void {
    const uid = globalData.myUid;
    const lane = laneOf(show_boat, uid);
    // The player's own entry is taken out because their boat is drawn from `dis` and `rank` of the
    // data itself. Otherwise it would take up two lanes.
    const others = show_boat.filter((racer) => racer.uid !== uid);
    // Has to come before `moveForward`, because it stops running tweens and sets the positions of
    // all boats.
    this.showBoats(others, { uid, dis, rank }, lane);

    const { act_id } = this.parms;
    const lastPosition = loadLastPosition(act_id);
    const allMarks = distanceMarks(lastPosition.dis, dis);
    // Keeps the marks at the end of the list: of eight distances, the first two are dropped.
    this.showMarks(allMarks.slice(-MARK_ROW.shown));

    const movement = boatMovement({ dis, lane }, lastPosition);
    // Not awaited, so the new position is stored at once. If the window closes during the slide,
    // the next visit still starts from the new position.
    if (movement) void this.moveForward(this.lanes.children[lane]!, movement);
    storePosition(act_id, { dis, lane });
  }

  private showMarks(distances: number[]): void {
    repeat(this.marks, markLayout, distances, (node, distance, index) => {
      // Relative to the row of marks: the third mark is at 2 * 118 = 236.
      node.x = index * MARK_ROW.pitch;
      fieldsOf(node, markLayout).num.text = `${distance}米`;
    });
  }

  /** Shows the player's own boat in its lane, and the boats of the other players in the remaining lanes. */
  private showBoats(others: Racer[], own: Racer, ownLane: number): void {
    // A copy, because `shift` below removes racers from the array.
    const remainingRacers = [...others];
    // The other racers fill the free lanes in their order. With the player in lane 2 and the
    // others A, B and C, lanes 0 and 1 get A and B, lane 3 gets C, and lane 4 is hidden. Racers
    // for whom no lane is left aren't shown.
    for (const [lane, node] of this.lanes.children.entries()) {
      // A slide that is still running would move the boat away from the position set next.
      stopTweens(node);
      // How far along a boat stands depends on its lane, not on the racer's distance. Lanes go
      // down the screen: lane 0 is at y 92, lane 2 at 92 - 120 = -28.
      node.setPosition(courseX(courseProgress(lane)), LANE.top - lane * LANE.pitch);

      const isOwnLane = lane === ownLane;
      const racer = isOwnLane ? own : remainingRacers.shift();
      node.active = !!racer;
      if (racer) showBoat(node, racer, isOwnLane, this.look);
    }
  }

  private async moveForward(boat: Node, { from, gain }: { from: number; gain: number }): Promise<void> {
    // The boat already stands at its new place, so the slide is given just the x position where it
    // starts.
    await slideBoat(boat, courseX(from));
    // The window may have been closed while the boat was sliding.
    if (this.isRunning) hub.UiToast.showToast(`你前进了${gain}米`, 2);
  }

  /** On the first visit, opens the rules automatically and then shows a finger that points out how to move forward. */
  private readonly showIntro = (): void => {
    // Marked before anything opens, so that later draws don't schedule the introduction again.
    markIntroSeen(this.parms.act_id);
    if (this.currActiveData?.act_rule) this.showRule();

    // The finger appears every few seconds until the window closes.
    const hideFinger = () => {
      this.finger.active = false;
    };
    const showFinger = () => {
      this.finger.active = true;
    };
    // One round takes five seconds: hidden for two, then shown for three. `onPlayHideEnd` stops
    // it.
    tween(this.finger).call(hideFinger).delay(2).call(showFinger).delay(3).forever().start();
  };

  // ---- ranking and rewards

  private showRanks({ top_10 = [], rank, dis, rank_rewards = [] }: RaceData): void {
    // The place in the list replaces the racer's own `rank`. Both count from 0, so the first row
    // gets place 1 in `showRacer`.
    this.ranks.show('players', top_10, (node, racer, index) =>
      showRacer(node, { ...racer, rank: index }, rank_rewards),
    );
    // The player's own row below the list.
    showRacer(this.myself, { uid: globalData.myUid, dis, rank }, rank_rewards);
  }

  private showSteps({ move_rewards = [], dis }: RaceData): void {
    const count = move_rewards.length;
    // The steps are spaced evenly, whatever their distances are: four rewards are at 0.25, 0.5,
    // 0.75 and 1.
    const steps = move_rewards.map(({ dis: goal, id, num, state }, index) => ({
      at: (index + 1) / count,
      title: `${goal}米`,
      icon: D.itemList[id]?.itemIcon,
      count: formatItemNum(id, num),
      state,
    }));

    const goals = move_rewards.map((reward) => reward.dis);
    // Dividing by the number of steps brings the progress to the same scale as `at`: a progress of
    // 2 with four rewards gives 0.5. The lower limit of 1 prevents a division by zero when there
    // are no rewards.
    this.steps.show(steps, goalProgress(goals, dis) / Math.max(1, count));
  }

  private async onStepClick(index: number): Promise<void> {
    // Read at the time of the tap, so the state is that of the latest data. An index without a
    // reward does nothing.
    const reward = this.currDetailData.move_rewards?.[index];
    if (reward?.state === ClaimState.CLAIMABLE) await this.claim({ distance: reward.dis });
    else if (reward) showItemTip(reward.id, this.steps.nodeOf(index));
  }

  private goPlay(): void {
    const { quick_goto } = this.currDetailData;
    // `draw` hides the button under the same condition.
    if (!quick_goto) return;
    hub.activityManager.clearTaskShowList();
    navTo(quick_goto);
    this.leave();
  }
}

/** Shows a player in the ranking, with the reward for their place. */
function showRacer(node: Node, { uid, dis = 0, rank }: Racer, rewards: NonNullable<RaceData['rank_rewards']>): void {
  const parts = fieldsOf(node, rankRow);
  // Counted from 1; 0 for a player without a rank.
  const place = rank + 1;
  // A rank of -1 gives place 0, which shows the text instead of a number.
  const placeLabel = showRankPlace(parts.place.node, place, place ? `${place}` : '暂无');
  // The text for players without a rank is longer than a number.
  if (!place) placeLabel.fontSize = 18;
  void showPlayer(uid, { name: parts.name });
  parts.dis.text = `${dis}米`;

  const rewardId = rewardForPlace(rewards, place);
  const reward = D.rewardConfig[rewardId];
  // Set both ways, because the player's own row is filled in again with every draw and may gain or
  // lose its reward.
  parts.icon.node.active = !!reward;
  if (reward?.reward_icon) void hub.util_ui.setStatic(parts.icon, { url: reward.reward_icon }, null);
  UIEventListener.Get(parts.icon.node).Click(() => showRewardTip(rewardId, parts.icon.node));
}

/** How long the player sees the race before the rules open, in seconds. */
const RULES_DELAY = 2;
/**
 * Converts progress along the course to an x position: 0 gives -520, 0.5 gives -150 and 1 gives
 * 220.
 */
const courseX = (progress: number) => COURSE.start + progress * COURSE.length;

@window('hall_boats://uiActBoat', dayLayout)
export class uiActBoat extends Race {}

/**
 * Same race as the day window, with the night layout and a different boat. The data and the
 * behaviour come from `Race`, so a change there affects both windows.
 */
@window('hall_boats://uiActBoatZQ', moonLayout)
export class uiActBoatZQ extends Race {
  protected override readonly look = BOATS.moon;
}
