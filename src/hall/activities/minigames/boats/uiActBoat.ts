import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { navTo } from '../../../../core/tools/navigation.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import type { Node } from '../../../../engine/Node.ts';
import { storage } from '../../../../engine/storage.ts';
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
import { miniGameFormOf } from '../frame/MiniGame.ts';
import { goalProgress } from '../frame/motions.ts';
import { periodText } from '../frame/period.ts';
import { gameScreen, slideInTopBar } from '../frame/stage.ts';
import { BOATS, boatLayout, showBoat } from './boat.ts';
import {
  boatMovement,
  courseProgress,
  distanceMarks,
  getRewardid,
  getShowRank,
  LANES,
  type RaceData,
  type Racer,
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
const MARK_ROW = { shown: 6, pitch: 118 };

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
    'btn_goplay@': btn('去参赛', { at: [524, -278], size: [208, 88] }),
    'finger@': image('art://hand-pointing', { at: [560, -226], size: [84, 84], hidden: true }),
  });

const [dayLayout, moonLayout] = [layoutOf('赛龙舟', 'day'), layoutOf('中秋泛舟', 'night')];

/** A race with five boats. The player's own boat moves forward with every hand played. */
class Race extends miniGameFormOf(dayLayout) {
  protected override readonly blank = { dis: 0, rank: 0 };
  protected readonly look: string = BOATS.dragon;
  /**
   * The distance for which the boats were last placed. Claiming a reward doesn't change it, so boats that are still
   * moving aren't placed again.
   */
  private drawnDistance: number | null = null;

  override init(node: Node): void {
    super.init(node);
    for (let lane = 0; lane < LANES; lane++) buildNode(boatLayout, `${lane}`, this.lanes);
    UIEventListener.Get(this.btn_goplay).Click(() => this.goPlay());
    this.steps.tapped.on((index) => void this.onStepClick(index));
  }

  override reload(parms: ActivityParms): void {
    this.drawnDistance = null;
    super.reload(parms);
  }

  override onPlayShowEnd(): void {
    slideInTopBar(this.top);
  }

  override onPlayHideEnd(): void {
    for (const node of [this.finger, ...this.lanes.children]) stopTweens(node);
    this.finger.active = false;
    super.onPlayHideEnd();
  }

  protected override draw(data: RaceData): void {
    this.actTime.text = periodText(this.currActiveData!, 'MM.dd');
    this.mydis.text = `已前进${data.dis}米`;
    this.least.text = data.rank_min ? `前进距离达到${data.rank_min}米才会上榜` : '';
    this.showRanks(data);
    this.showSteps(data);
    this.btn_goplay.active = !!data.quick_goto;
    if (data.dis !== this.drawnDistance) this.showCourse(data);
    this.drawnDistance = data.dis;
    if (!this.loadValue(FINGER_KEY)) this.scheduleOnce(this.showIntro, RULES_DELAY);
  }

  protected override hasMore({ move_rewards = [] }: RaceData): boolean {
    return move_rewards.some(({ state }) => state === 1);
  }

  // ---- boats

  private showCourse({ dis, rank, show_boat = [] }: RaceData): void {
    const uid = globalData.myUid;
    const lane = getShowRank(show_boat, uid);
    const before = { dis: Number(this.loadValue('')), lane: Number(this.loadValue('_rank') || LANES) };
    const marks = distanceMarks(before.dis, dis).slice(-MARK_ROW.shown);
    repeat(this.marks, markLayout, marks, (node, distance, index) => {
      node.x = index * MARK_ROW.pitch;
      fieldsOf(node, markLayout).num.text = `${distance}米`;
    });
    const others = show_boat.filter((racer) => racer.uid !== uid);
    for (const [index, node] of this.lanes.children.entries()) {
      const racer: Racer | undefined = index === lane ? { uid, dis, rank } : others.shift();
      stopTweens(node);
      node.active = !!racer;
      node.setPosition(courseX(courseProgress(index)), LANE.top - index * LANE.pitch);
      if (racer) showBoat(node, racer, index === lane, this.look);
    }
    const slide = boatMovement({ dis, lane }, before);
    if (slide) void this.slide(this.lanes.children[lane]!, slide);
    this.saveValue('', dis);
    this.saveValue('_rank', lane);
  }

  private async slide(node: Node, { from, gain }: { from: number; gain: number }): Promise<void> {
    const { figure, tag } = fieldsOf(node, boatLayout);
    const { x } = node;
    figure.play('chuan_kaidong', true);
    tag.node.active = false;
    node.x = courseX(from);
    await tween(node).delay(1).to(1, { x }).ended();
    tag.node.active = true;
    figure.play('chuan_daiji', true);
    if (this.isRunning) hub.UiToast.showToast(`你前进了${gain}米`, 2);
  }

  /** Returns a value saved on this device when the player last saw the race. */
  private loadValue(suffix: string): string {
    return storage.get(this.keyOf(suffix)) ?? '';
  }

  private saveValue(suffix: string, value: number): void {
    storage.set(this.keyOf(suffix), `${value}`);
  }

  private keyOf(suffix: string): string {
    const [name, rest] = suffix === FINGER_KEY ? [`ActBoat${FINGER_KEY}`, ''] : ['ActBoat', suffix];
    return `${AppConfig.ENV}_${globalData.myUid}_${name}_${this.parms.act_id}${rest}`;
  }

  /** On the first visit, opens the rules automatically and then shows a finger that points out how to move forward. */
  private readonly showIntro = (): void => {
    this.saveValue(FINGER_KEY, 1);
    if (this.currActiveData?.act_rule) this.showRule();
    const show = (on: boolean) => () => {
      this.finger.active = on;
    };
    tween(this.finger).call(show(false)).delay(2).call(show(true)).delay(3).forever().start();
  };

  // ---- ranking and rewards

  private showRanks({ top_10 = [], rank, dis, rank_rewards = [] }: RaceData): void {
    const fillRow = (node: Node, uid: number, distance: number, place: number) => {
      const parts = fieldsOf(node, rankRow);
      const reward = getRewardid(rank_rewards, place || UNRANKED);
      const row = D.rewardConfig[reward];
      showRankPlace(parts.place.node, place, place ? `${place}` : '暂无');
      if (!place) parts.place.node.child('place')!.component('Label')!.assign({ fontSize: 18 });
      void showPlayer(uid, { name: parts.name });
      parts.dis.text = `${distance}米`;
      parts.icon.node.active = !!row;
      if (row?.reward_icon) void hub.util_ui.setStatic(parts.icon, { url: row.reward_icon });
      UIEventListener.Get(parts.icon.node).Click(() => showRewardTip(reward, parts.icon.node));
    };
    const showRow = (node: Node, index: number, { uid, dis = 0 }: (typeof top_10)[number]) =>
      fillRow(node, uid, dis, index + 1);
    // The list is drawn again after every move and then keeps its scroll position.
    this.ranks.setAdapterV2(top_10, showRow, !this.ranks.count);
    fillRow(this.myself, globalData.myUid, dis, rank + 1);
  }

  private showSteps({ move_rewards = [], dis }: RaceData): void {
    const count = move_rewards.length;
    const steps = move_rewards.map(({ dis: goal, id, num, state }, index) => ({
      at: (index + 1) / count,
      title: `${goal}米`,
      icon: D.itemList[id]?.itemIcon,
      count: formatItemNum(id, num),
      state: (['locked', 'open', 'claimed'] as const)[state] ?? 'locked',
    }));
    const goals = move_rewards.map((reward) => reward.dis);
    this.steps.show(steps, goalProgress(goals, dis) / Math.max(1, count));
  }

  private async onStepClick(index: number): Promise<void> {
    const reward = (this.currDetailData as RaceData).move_rewards?.[index];
    if (reward?.state === 1) await this.claim({ distance: reward.dis });
    else if (reward) showItemTip(reward.id, this.steps.node.child('steps')!.children[index]!);
  }

  private goPlay(): void {
    const { quick_goto }: RaceData = this.currDetailData;
    if (!quick_goto) return;
    hub.activityManager.clearTaskShowList();
    navTo(quick_goto);
    this.leave();
  }
}

const FINGER_KEY = '_finger';
/** How long the player sees the race before the rules open, in seconds. */
const RULES_DELAY = 2;
/** The place used for a player without a rank. */
const UNRANKED = 99_999;
const courseX = (progress: number) => COURSE.start + progress * COURSE.length;

@window('hall_boats://uiActBoat', dayLayout)
export class uiActBoat extends Race {}

@window('hall_boats://uiActBoatZQ', moonLayout)
export class uiActBoatZQ extends Race {
  protected override readonly look = BOATS.moon;
}
