import { globalData } from '../../../core/state/GlobalData.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';
import type { Node } from '../../../engine/Node.ts';
import { hallBg } from '../../../hall/widgets/HallBgComp.ts';
import { showHelp } from '../../../hall/widgets/showHelp.ts';
import { hub } from '../../../hub.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { dim, group, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { headFrame } from '../../../ui/kit/elements/headFrame.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { barButton, pageBar } from '../../shared/pageBar.ts';
import { showGifts } from '../../shared/showGifts.ts';
import type { c10ttlGameData } from '../board/c10ttlGameData.ts';
import { floorOf, priceOf } from '../levels.ts';
import { conditionsOf, conditionText, shownConditions } from '../rules/conditions.ts';
import { offerToShare, SHARE } from '../versus/shareButton.ts';
import { Tower, towerLayout } from './Tower.ts';
import { enterFloor, rewardsOfFloor } from './towerFloor.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlClimbingTowerMain: c10ttlClimbingTowerMain;
  }
}

const HELP_ID = 8019;
/** Maximum number of other players shown from the same floor. */
const MAX_NEIGHBOURS = 3;
const heading = { font: 'title', fontSize: 28, color: INK.sum } as const;

const climberRow = group(
  { size: [290, 58] },
  {
    'place@Label': text('', { at: [-124, 0], fontSize: 24, weight: 900, color: INK.sum }),
    'head@Sprite': image('art://face-01', { at: [-84, 0], size: [38, 38] }),
    'frame@Skeleton': headFrame({ at: [-84, 0], size: [38, 38] }),
    'name@Label': nick(124, { at: [-52, 0], anchor: [0, 0.5], fontSize: 20, color: INK.cream }),
    'floor@Label': text('', { at: [136, 0], anchor: [1, 0.5], fontSize: 20, weight: 700, color: INK.sum }),
  },
);

/** Another player on the same floor. */
const neighbour = group(
  { size: [90, 70] },
  {
    'head@Sprite': image('art://face-01', { at: [0, 12], size: [46, 46] }),
    'name@Label': nick(90, { at: [0, -24], fontSize: 20, color: INK.cream }),
  },
);

const layout = screen({
  'bg@HallBgComp': hallBg,
  shade: dim(0.35),
  'tower@': { ...towerLayout, place: { ...towerLayout.place, at: [0, -50] } },
  'panels@': group(
    {},
    {
      ranking: darkPanel(
        { at: [-440, -40], size: [330, 520] },
        {
          heading: text('摩天榜', { ...heading, at: [0, 226] }),
          'climbers@ListView': list({ at: [0, 47], size: [290, 308], item: climberRow, gap: 4 }),
          'nobody@Label': text('还没有人上榜', { color: INK.cream, hidden: true }),
          'sameFloor@': group(
            { at: [0, -142], hidden: true },
            {
              line: text('同层玩家', { fontSize: 20, weight: 700, color: INK.sum }),
              'neighbours@': autoLayout({ at: [0, -53], layout: { spacingX: 8 } }, {}),
            },
          ),
        },
      ),
      floor: darkPanel(
        { at: [440, -40], size: [330, 520] },
        {
          'floorName@Label': title('', { at: [0, 214], fontSize: 38 }),
          goalsName: text('通关条件', { ...heading, at: [0, 166] }),
          // Up to three lines.
          'goals@Label': text('', { at: [0, 105], fontSize: 22, lineHeight: 1.25, weight: 700, color: INK.cream }),
          rewardsName: text('通关奖励', { ...heading, at: [0, 44] }),
          'rewards@': autoLayout({ at: [0, -32], layout: { spacingX: 14, room: 290 } }, {}),
          'btn_start@': btn('挑战', { at: [0, -144], size: [240, 84] }),
          'cost@': group(
            { at: [0, -212], hidden: true },
            {
              icon: image('art://item-energy', { at: [-20, 0], size: [32, 32] }),
              'costNum@Label': text('', { at: [16, 0], fontSize: 22, weight: 900, color: INK.cream }),
            },
          ),
        },
      ),
    },
  ),
  'note@AnswerNote': answerNote('', { at: [420, -40], color: INK.cream, weight: 700 }),
  ...pageBar,
  'btn_share@': barButton('art://glyph-share', 3),
});

/** The page of the make-ten game's tower, with the player's floor, its goals, and a ranking by floors. */
@window('ui_c10ttl://c10ttlClimbingTowerMain', layout)
export class c10ttlClimbingTowerMain extends formOf(layout) {
  private towerView!: Tower;
  private floor = 0;

  override init(node: Node): void {
    super.init(node);
    this.towerView = new Tower(this.tower);
    this.note.retried.on(() => void this.load(false));
    UIEventListener.Get(this.btn_start).Click(() => enterFloor(this.floor, this));
    offerToShare(this.btn_share, this, SHARE.game);
    UIEventListener.Get(this.btn_help).Click(() => showHelp(HELP_ID));
    UIEventListener.Get(this.btn_setting).Click(() => showForm('c10ttlSetting'));
    UIEventListener.withSharedCooldown(this.btn_back).Click(() => {
      this.hide();
      showForm('c10ttlStart');
    });
  }

  /** If `showsClimb` is true, animates the floors that the player has climbed since the last visit. */
  override reload(showsClimb = false): void {
    this.climbers.scrollView?.scrollToTop();
    void this.load(showsClimb);
  }

  override renew(): void {
    void this.load(false);
  }

  private async load(showsClimb: boolean): Promise<void> {
    const isCurrent = this.trackOpening();
    // Hide the button until the floor is known, so that players don't pay for one they have already passed.
    this.btn_start.active = false;
    // If the page was loaded before, its content stays visible in the meantime.
    this.panels.active = this.floor > 0;
    this.note.showState('loading', this.floor);

    const response = await hub.GC10ttlService.req_climbingTower_info();
    if (!isCurrent()) return;
    if (response) this.showResponse(response, showsClimb);

    const isFloorKnown = this.floor > 0;
    this.panels.active = isFloorKnown;
    this.btn_start.active = isFloorKnown;
    this.note.showState(response ? 'loaded' : 'failed', this.floor);
  }

  private showResponse(response: HallReply<'getTowerFloor'>, showsClimb: boolean): void {
    const data: c10ttlGameData = globalData.c10_GameDesk.game_Data;
    const previousFloor = data.in_ClimbingTower_level;
    const currentFloor = response.current_layers;
    data.in_ClimbingTower_level = currentFloor;
    this.floor = currentFloor;

    const hasClimbed = previousFloor > 0 && currentFloor > previousFloor;
    if (showsClimb && hasClimbed) this.towerView.climb(previousFloor, currentFloor);
    else this.towerView.show(currentFloor);

    this.showFloor();
    this.showRanking(response);
  }

  private showFloor(): void {
    const row = floorOf(this.floor);
    this.floorName.text = `第${this.floor}层`;

    if (!row) {
      hub.UiToast.showToast('摩天塔开始游戏，关卡配置表异常');
      return;
    }

    this.goals.text = shownConditions(conditionsOf(row)).map(conditionText).join('\n');
    showGifts(this.rewards, rewardsOfFloor(this.floor), 84);

    const cost = priceOf(row.levelId);
    this.cost.active = cost > 0;
    this.costNum.text = `x${cost}`;
  }

  private showRanking({ rank = [], current_layers_users: others = [] }: HallReply<'getTowerFloor'>): void {
    this.nobody.node.active = !rank.length;
    this.climbers.show('players', rank, showClimber);
    this.sameFloor.active = others.length > 0;
    repeat(this.neighbours, neighbour, others.slice(0, MAX_NEIGHBOURS), (node, uid) => {
      void showPlayer(uid, fieldsOf(node, neighbour));
    });
  }
}

function showClimber(node: Node, { uid, layers }: { uid: number; layers: number }, index: number): void {
  const { place, head, frame, name, floor } = fieldsOf(node, climberRow);
  place.text = `${index + 1}`;
  floor.text = `第${layers}层`;
  void showPlayer(uid, { head, frame, name });
}
