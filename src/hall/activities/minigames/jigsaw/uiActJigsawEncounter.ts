import { D } from '../../../../core/config/D.ts';
import { RewardState } from '../../../../core/constants/miniGames.ts';
import { ActivityAction } from '../../../../core/wire/hall/activities.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { amountOf } from '../../../../services/player/rewards/rewards.ts';
import { showItemIcon } from '../../../../services/player/showItemIcon.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { clipped, group, heading, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { milestones } from '../../../../ui/kit/elements/milestones.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { card, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { showItemTip } from '../../../widgets/itemTip.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { miniGameFormOf } from '../frame/MiniGame.ts';
import { isOpen, type JigsawData, nextPiece, openCount } from './jigsaw.ts';
import { pieceCover } from './piece.ts';

const OPENED = 'hall_jigsaw://opened';
registerSounds({ [OPENED]: 'ui-unlock' });

const GRID = [3, 3] as const;
const PIECE = [178, 116] as const;
const PICTURE = [GRID[0] * PIECE[0], GRID[1] * PIECE[1]] as const;

const cover = group(
  {},
  { 'cover@Sprite': image(null, { size: PIECE }), 'mark@': image('art://item-puzzle', { size: [56, 56] }) },
);

const page = group(
  { size: PAGE_SIZE },
  {
    frame: card({ at: [-154, 68], size: [PICTURE[0] + 14, PICTURE[1] + 14] }, {}),
    picture: clipped(
      { at: [-154, 68], size: PICTURE },
      { scene: image('art://hall-day', { size: [800, 480], at: [60, -10] }) },
    ),
    'puzzle@': group({ at: [-154, 68] }, {}),
    side: tray(
      { at: [282, 68], size: [290, 362] },
      {
        title: heading('揭开图画', { at: [0, 146], align: 'center' }),
        'icon@Sprite': image('art://item-puzzle', { at: [0, 46], size: [128, 128] }),
        'percent@Label': text('', { at: [0, -44], fontSize: 32, weight: 900 }),
        'getInfo@Label': text('', { at: [0, -82], fontSize: 20, color: INK.second, size: [260, 28], fit: 'shrink' }),
        'btnUnlock@': btn('解锁拼图', { at: [0, -136], size: [230, 72] }),
        'done@Label': heading('图画已完成', { at: [0, 0], align: 'center' }),
      },
    ),
    'rewards@Milestones': milestones({ at: [-16, -178], size: [720, 110] }),
    'btn_rule@': ruleBtn({ at: [402, 222] }),
  },
);

/** A jigsaw that the player uncovers piece by piece, with rewards along the way. */
@activityWindow(
  'hall_jigsaw://uiActJigsawEncounter',
  { title: '奇遇拼图', hostedAt: 'ui_act://uiActJigsawEncounter' },
  page,
)
export class uiActJigsawEncounter extends miniGameFormOf(page) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnUnlock).Click(() => void this.unlock(), AudioName.btnclick);
    this.rewards.tapped.on((at) => void this.tapReward(at));
  }

  protected override draw(data: JigsawData): void {
    const { puzzle = [], progress = [] } = data.conf ?? {};
    const next = nextPiece(data);
    repeat(this.puzzle, cover, puzzle, (node, _, at) => {
      const parts = fieldsOf(node, cover);
      const [x, y] = [at % GRID[0], Math.floor(at / GRID[0])];
      stopTweens(node);
      node.setPosition((x - 1) * PIECE[0], (1 - y) * PIECE[1]);
      node.setScale(1);
      node.opacity = 255;
      node.active = !isOpen(data, at);
      parts.cover.picture = pieceCover(at, GRID, ...PIECE);
      parts.mark.opacity = at === next ? 255 : 90;
    });
    this.showNext(data, next);
    const states = data.active?.progress_state ?? [];
    const steps = progress.map((reward, at) => {
      const { num = 0, state = RewardState.None } = states[at] ?? {};
      const stateNames = { [RewardState.Available]: 'open', [RewardState.Done]: 'claimed' } as const;
      return {
        at: reward.max / Math.max(1, puzzle.length),
        title: `${Math.min(num, reward.max)}/${reward.max}`,
        icon: D.itemList[reward.prop_id]?.itemIcon,
        count: amountOf(reward),
        state: stateNames[state as 2 | 3] ?? 'locked',
      };
    });
    const opened = puzzle.filter((_, at) => isOpen(data, at)).length;
    this.rewards.show(steps, opened / Math.max(1, puzzle.length));
    this.showDots(openCount(data));
  }

  private showNext({ conf, active }: JigsawData, next: number): void {
    const cost = conf?.puzzle[next];
    const item = D.itemList[cost?.prop_id ?? 0];
    const owned = active?.puzzle_state[next]?.num ?? 0;
    this.btnUnlock.active = !!cost;
    this.done.node.active = !cost;
    this.icon.node.active = !!cost;
    this.percent.text = cost ? `${Math.min(owned, cost.prop_num)}/${cost.prop_num}` : '';
    this.getInfo.text = cost ? (item?.getInfo ?? '') : '';
    void showItemIcon(this.icon, cost?.prop_id ?? 0);
  }

  private unlock(): Promise<void> {
    const puzzle_index = nextPiece(this.currDetailData);
    if (puzzle_index < 0) return Promise.resolve();
    return this.play({
      ask: () => this.act(ActivityAction.UNLOCK_PIECE, { puzzle_index }),
      show: () => {
        const node = this.puzzle.children[puzzle_index]!;
        hub.AudioHelper.Self?.playClip(OPENED);
        hub.UiToast.showToast('解锁成功');
        return tween(node).to(0.15, { scale: 1.12 }).to(0.45, { opacity: 0, scale: 1.3 }).ended();
      },
    });
  }

  private async tapReward(at: number): Promise<void> {
    const { conf, active }: JigsawData = this.currDetailData;
    if (active?.progress_state?.[at]?.state === RewardState.Available) await this.claim({ progress_index: at });
    else showItemTip(conf?.progress[at]?.prop_id ?? 0, this.rewards.node.child('steps')!.children[at]!);
  }
}
