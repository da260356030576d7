/*
 * Draws a picture hidden under a grid of jigsaw covers and lets the player pay with items to
 * remove them in order. Everything on screen is derived from the server's data: `draw` hands it to
 * the methods for the covers, the next piece, the rewards and the red dot, which read it through
 * the same few helpers. The unlock button sends the index of the first covered piece through
 * `makeMove`, whose result step fades that cover out. A tap on a milestone claims its reward or
 * explains the item.
 */
import { D } from '../../../../core/config/D.ts';
import { RewardState } from '../../../../core/constants/miniGames.ts';
import { fromOneBased } from '../../../../core/wire/ClaimState.ts';
import { ActivityAction } from '../../../../core/wire/hall/activities.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { sourceOf } from '../../../../services/player/items.ts';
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
import { isUncovered, type JigsawData, nextPiece, redDotCount } from './jigsaw.ts';
import { pieceCover } from './piece.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActJigsawEncounter: uiActJigsawEncounter;
  }
}

const UNLOCK_SOUND = 'hall_jigsaw://opened';
registerSounds({ [UNLOCK_SOUND]: 'ui-unlock' });

/**
 * A piece's index is turned into a place with these counts, so they suit a list of 9 pieces. A
 * tenth one would be put in a fourth row, below the picture.
 */
const [COLUMNS, ROWS] = [3, 3];
const [PIECE_WIDTH, PIECE_HEIGHT] = [178, 116];
const PICTURE_SIZE = [COLUMNS * PIECE_WIDTH, ROWS * PIECE_HEIGHT] as const;

/**
 * The picture stays empty here, because its outline depends on the piece's place in the grid;
 * `showCovers` fills it in.
 */
const cover = group(
  {},
  {
    'cover@Sprite': image(null, { size: [PIECE_WIDTH, PIECE_HEIGHT] }),
    'mark@': image('art://item-puzzle', { size: [56, 56] }),
  },
);

/**
 * Frame, picture and covers share the centre (-154, 68), so positions counted from the middle of
 * `puzzle` fall on the picture. The card is 14 larger in both directions, which leaves a rim of 7
 * on each side.
 */
const page = group(
  { size: PAGE_SIZE },
  {
    frame: card({ at: [-154, 68], size: [PICTURE_SIZE[0] + 14, PICTURE_SIZE[1] + 14] }, {}),
    picture: clipped(
      { at: [-154, 68], size: PICTURE_SIZE },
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
  /**
   * Narrows the type of the inherited field. `declare` keeps this line from creating a field of
   * its own that could overwrite the inherited value.
   */
  declare currDetailData: JigsawData;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnUnlock).Click(() => void this.unlock(), AudioName.btnclick);
    this.rewards.tapped.on((index) => void this.onRewardClick(index));
  }

  protected override draw(data: JigsawData): void {
    this.showCovers(data);
    this.showNextPiece(data);
    this.showRewards(data);
    this.setRedDotCount(redDotCount(data));
  }

  private showCovers(data: JigsawData): void {
    const nextIndex = nextPiece(data);
    // With 3 columns and 3 rows, the middle is (1, 1). Piece 5 is in column 2 and row 1, so it
    // lands at (178, 0) from the centre.
    const middleColumn = (COLUMNS - 1) / 2;
    const middleRow = (ROWS - 1) / 2;

    repeat(this.puzzle, cover, data.conf?.puzzle ?? [], (node, _, index) => {
      const column = index % COLUMNS;
      const row = Math.floor(index / COLUMNS);
      // The row is subtracted from the middle, not the other way round, because y grows upwards
      // while row 0 is the top one.
      node.setPosition((column - middleColumn) * PIECE_WIDTH, (middleRow - row) * PIECE_HEIGHT);
      node.active = !isUncovered(data, index);

      // Undoes an animation in which the cover has disappeared.
      stopTweens(node);
      // The tween has to be stopped before this, or its next step would overwrite the scale and
      // opacity again.
      node.setScale(1);
      node.opacity = 255;

      const parts = fieldsOf(node, cover);
      parts.cover.picture = pieceCover(index, [COLUMNS, ROWS], PIECE_WIDTH, PIECE_HEIGHT);
      // Only the piece that can be uncovered next has a bright mark. When `nextIndex` is -1, no
      // index matches.
      parts.mark.opacity = index === nextIndex ? 255 : 90;
    });
  }

  private showRewards(data: JigsawData): void {
    const { puzzle = [], progress = [] } = data.conf ?? {};
    // At least 1, so that a missing configuration doesn't lead to a division by zero.
    const pieceCount = Math.max(1, puzzle.length);
    const states = data.active?.progress_state ?? [];
    const steps = progress.map((reward, index) => {
      const { max: requiredPieces } = reward;
      const { num = 0, state } = states[index] ?? {};
      // A reward for 6 of 9 pieces sits two thirds of the way along the bar. Its title is capped,
      // so a `num` of 7 still reads 6/6.
      return {
        at: requiredPieces / pieceCount,
        title: `${Math.min(num, requiredPieces)}/${requiredPieces}`,
        icon: D.itemList[reward.prop_id]?.itemIcon,
        count: amountOf(reward),
        state: fromOneBased(state),
      };
    });

    // The filling is counted from the pieces themselves, while the titles use the `num` that the
    // server reports for each reward.
    const openedCount = puzzle.filter((_, index) => isUncovered(data, index)).length;
    this.rewards.show(steps, openedCount / pieceCount);
  }

  /** Shows what the next piece costs and how much of it the player has, or that the picture is complete. */
  private showNextPiece(data: JigsawData): void {
    const { conf, active } = data;
    const nextIndex = nextPiece(data);
    // `nextIndex` is -1 if no covered piece is left or there are no states. The lookup then gives
    // undefined, which switches the panel to its completed look.
    const cost = conf?.puzzle[nextIndex];
    const isComplete = !cost;
    this.done.node.active = isComplete;
    this.btnUnlock.active = !isComplete;
    this.icon.node.active = !isComplete;
    void showItemIcon(this.icon, cost?.prop_id ?? 0);

    if (isComplete) {
      this.percent.text = '';
      this.getInfo.text = '';
      return;
    }

    const { prop_id: item, prop_num: price } = cost;
    const ownedCount = active?.puzzle_state[nextIndex]?.num ?? 0;
    // Capped at the price: a player who has 7 items for a price of 5 sees 5/5.
    this.percent.text = `${Math.min(ownedCount, price)}/${price}`;
    this.getInfo.text = sourceOf(item);
  }

  /**
   * Reads the index once, before the request. When `showResult` runs, the data may already count
   * this piece as uncovered, and `nextPiece` would then return the following one.
   */
  private unlock(): Promise<void> {
    const puzzle_index = nextPiece(this.currDetailData);
    if (puzzle_index < 0) return Promise.resolve();

    return this.makeMove({
      send: () => this.sendAction(ActivityAction.UNLOCK_PIECE, { puzzle_index }),
      showResult: () => {
        // The children are in the order of the puzzle list, because `showCovers` creates them from
        // it, so the piece's index is also the child's index.
        const node = this.puzzle.children[puzzle_index]!;
        hub.AudioHelper.Self?.playClip(UNLOCK_SOUND);
        hub.UiToast.showToast('解锁成功');
        // The cover shrinks, because a growing one would disappear below its neighbors.
        return tween(node).to(0.6, { opacity: 0, scale: 0.7 }).ended();
      },
    });
  }

  /**
   * Only an available reward is claimed, by its position in `progress`. For one that is already
   * claimed or not yet reached, the tap shows the item's tip beside it.
   */
  private async onRewardClick(index: number): Promise<void> {
    const { conf, active } = this.currDetailData;
    if (active?.progress_state?.[index]?.state === RewardState.Available) await this.claim({ progress_index: index });
    else showItemTip(conf?.progress[index]?.prop_id ?? 0, this.rewards.nodeOf(index));
  }
}
