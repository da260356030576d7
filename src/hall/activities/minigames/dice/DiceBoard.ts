import { D } from '../../../../core/config/D.ts';
import { ItemType } from '../../../../core/constants/items.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import { sum } from '../../../../core/tools/sum.ts';
import { registerAnimations } from '../../../../engine/animation/figures.ts';
import { Component } from '../../../../engine/Component.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Picture } from '../../../../engine/Picture.ts';
import { registerClass } from '../../../../engine/registry.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { hub } from '../../../../hub.ts';
import { drawBox, drawShape, verticalGradient } from '../../../../ui/kit/brush.ts';
import { element, group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { skeleton } from '../../../../ui/kit/elements/figures.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { buildNode, type Element, fieldsOf, type NodeProps } from '../../../../ui/kit/layout.ts';
import { GOLD, LACQUER } from '../../../../ui/kit/palette.ts';
import { skin } from '../../../../ui/kit/skin.ts';
import { cellCount, cellPosition, facesLeft, type Track } from './track.ts';

declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    DiceBoard: DiceBoard;
  }
}

/** A reward on a cell of the board. */
export interface GridReward {
  /** The index of the cell with the reward. The server may leave it out if it is 0. */
  id: number;
  /** The row of `rewardConfig` with the reward for landing on the cell. */
  reward: number;
  /** Address of a picture behind the reward. */
  background?: string;
}

const STEP_SOUND = 'hall_dice://step';
registerSounds({ [STEP_SOUND]: 'chess-place' });

/** The player's piece, a boat that rocks on the water. */
const PIECE = 'hall_dice://piece';
const rocking = { y: { 0: 0, 0.5: 4, 1: 0 }, angle: { 0: -3, 0.5: 3, 1: -3 } };
registerAnimations({
  [PIECE]: {
    parts: { boat: { picture: 'art://item-sail', size: [96, 96] } },
    animations: { daiji: { seconds: 2.6, parts: { boat: rocking } } },
  },
});

const CELL_SIZE = 92;
/** How far the piece stands above the center of its cell, and how high it hops. */
const PIECE_OFFSET = 26;
const HOP_HEIGHT = 42;

const cell = group(
  { size: [CELL_SIZE, CELL_SIZE] },
  {
    'ground@Sprite': image(null, { size: [CELL_SIZE, CELL_SIZE] }),
    'bg@Sprite': image(null, { size: [CELL_SIZE - 10, CELL_SIZE - 10] }),
    'icon@Sprite': image(null, { at: [0, 10], size: [54, 54] }),
    'count@Label': text('', {
      at: [0, -27],
      size: [CELL_SIZE - 10, 24],
      fit: 'shrink',
      fontSize: 20,
      weight: 900,
      color: '#7C0F18',
    }),
  },
);

/**
 * Returns the picture and the amount of a reward on a cell. Skins have no amount. `amountPrefix` is the text in front
 * of the amount.
 */
function rewardViewOf(rewardId: number, amountPrefix: string): { icon: string; count: string } {
  const reward = D.rewardConfig[rewardId];
  if (!reward) return { icon: '', count: `id:${rewardId}` };

  const { prop_ids: items = [], prop_nums: amounts = [] } = reward;
  const [firstItem = 0] = items;
  const totalAmount = sum(amounts);
  const itemIcon = items.map((item) => D.itemList[item]?.itemIcon).find(Boolean);
  const isSkin = D.itemList[firstItem]?.itemType === ItemType.DRESS;

  return {
    icon: reward.reward_icon || itemIcon || '',
    count: isSkin ? '' : amountPrefix + formatItemNum(firstItem, totalAmount),
  };
}

function fillStartCell(node: Node, reward: GridReward | undefined, amountPrefix: string): void {
  fillCell(node, reward, amountPrefix);
  const { count, ground } = fieldsOf(node, cell);
  ground.picture = cellGround('start');
  if (!reward) count.text = '起点';
}

function fillCell(node: Node, reward: GridReward | undefined, amountPrefix: string): void {
  const { icon, count, bg, ground } = fieldsOf(node, cell);
  const rewardView = reward && rewardViewOf(reward.reward, amountPrefix);
  ground.picture = cellGround(reward ? 'reward' : 'plain');
  count.text = rewardView?.count ?? '';
  showPicture(icon, rewardView?.icon);
  showPicture(bg, reward?.background);
}

/** Shows a picture on a cell, or hides the sprite if there is no address. */
function showPicture(sprite: Sprite, url?: string): void {
  sprite.node.active = !!url;
  if (url) void hub.util_ui.setStatic(sprite, { url });
}

/** The board of a dice game: a track of cells, and the piece that moves along it. */
@registerClass('DiceBoard')
export class DiceBoard extends Component {
  track!: Track;
  cells!: Node;
  piece!: Node;
  /** The horizontal and the vertical distance from one cell of the board to the next. */
  pitch: readonly [x: number, y: number] = [0, 0];
  /** Text in front of the amounts on the cells. */
  amountPrefix = '';
  /** The cell on which the player's piece is. */
  private pieceCell = 0;

  /** Shows the rewards on the cells. `startReward` is a row of `rewardConfig` for cell 0, or 0 if there is none. */
  showRewards(rewards: readonly GridReward[], startReward = 0): void {
    const { track, amountPrefix } = this;
    const allRewards = startReward ? [...rewards, { id: 0, reward: startReward }] : rewards;
    const rewardOn = (cellIndex: number) => allRewards.find(({ id = 0 }) => id === cellIndex);

    const positions = Array.from({ length: cellCount(track) }, (_, cellIndex) => cellPosition(track, cellIndex));
    repeat(this.cells, cell, positions, (node, [column, row], cellIndex) => {
      this.placeCell(node, column, row);
      if (cellIndex === 0) fillStartCell(node, rewardOn(0), amountPrefix);
      else fillCell(node, rewardOn(cellIndex), amountPrefix);
    });
  }

  private placeCell(node: Node, column: number, row: number): void {
    const { columns, rows } = this.track;
    const [pitchX, pitchY] = this.pitch;
    const middleColumn = (columns - 1) / 2;
    const middleRow = (rows - 1) / 2;
    node.setPosition((column - middleColumn) * pitchX, (middleRow - row) * pitchY);
  }

  /** Puts the piece on a cell, without an animation. */
  placePiece(cellIndex: number): void {
    const { piece } = this;
    stopTweens(piece);
    this.pieceCell = cellIndex;
    this.updateDirection();
    Object.assign(piece, this.piecePosition(cellIndex));
  }

  /** Lets the piece hop from cell to cell. */
  async movePiece(steps: number): Promise<void> {
    for (let step = 0; step < steps; step++) {
      this.pieceCell = (this.pieceCell + 1) % cellCount(this.track);
      this.updateDirection();
      await this.hopTo(this.piecePosition(this.pieceCell));
      hub.AudioHelper.Self?.playClip(STEP_SOUND);
    }
  }

  private async hopTo(to: { x: number; y: number }): Promise<void> {
    const { piece } = this;
    const from = { x: piece.x, y: piece.y };
    /** Returns where the piece is after this part of the hop. `part` goes from 0 (start) to 1 (landing). */
    const hopPosition = (part: number) => ({
      x: from.x + (to.x - from.x) * part,
      y: from.y + (to.y - from.y) * part + HOP_HEIGHT * Math.sin(Math.PI * part),
      z: 0,
    });
    await tween(piece).delay(0.1).path(0.34, hopPosition).delay(0.06).ended();
  }

  private updateDirection(): void {
    this.piece.scaleX = facesLeft(this.track, this.pieceCell) ? -1 : 1;
  }

  private piecePosition(cellIndex: number): { x: number; y: number } {
    const { x, y } = this.cells.children[cellIndex]!;
    return { x, y: y + PIECE_OFFSET };
  }
}

export function diceBoard(
  options: NodeProps & { track: Track; pitch: readonly [number, number]; amountPrefix?: string },
): Element<'DiceBoard' | 'UITransform'> {
  const { track, pitch, amountPrefix = '' } = options;
  return element<'DiceBoard'>(options, (node) => {
    const cells = buildNode(group({}, {}), 'cells', node);
    const piece = buildNode(skeleton(PIECE, { loop: 'daiji' }), 'piece', node);
    node.addComponent(DiceBoard, { track, pitch, amountPrefix, cells, piece });
  });
}

const GROUNDS = {
  plain: ['#EAF7FF', '#B5DCEE', '#6FA9C6'],
  reward: ['#FFFDF2', '#FFE6A6', GOLD[3]],
  start: ['#FFD9C2', '#F59A7C', LACQUER[2]],
} as const;

/** Painted on cells without a reward, so that the track looks like water. */
const WAVES = 'M22 38q8 -9 16 0 8 9 16 0 8 -9 16 0M22 54q8 -9 16 0 8 9 16 0 8 -9 16 0';

const cellGround = (kind: keyof typeof GROUNDS): Picture =>
  skin(`dice cell/${kind}`, () => ({
    width: CELL_SIZE,
    height: CELL_SIZE,
    shadow: [4, 2, 8],
    paint: (canvas) => {
      const [light, dark, rim] = GROUNDS[kind];
      // The shadow, the rim, and the surface with a fine line near its edge.
      drawBox(canvas, 0, 5, CELL_SIZE, CELL_SIZE, 18, '#12071F', { alpha: 0.35, blur: 3 });
      drawBox(canvas, 0, 0, CELL_SIZE, CELL_SIZE, 18, rim);
      drawBox(canvas, 3, 3, CELL_SIZE - 6, CELL_SIZE - 10, 15, verticalGradient(light, dark));
      drawBox(canvas, 7, 7, CELL_SIZE - 14, CELL_SIZE - 18, 11, '#FFFFFF', { line: 1.5, alpha: 0.7 });

      if (kind !== 'plain') return;
      drawShape(canvas, WAVES, [0, 0, CELL_SIZE, CELL_SIZE], '#5E9DBF', { line: 3.5, alpha: 0.45 });
    },
  }));
