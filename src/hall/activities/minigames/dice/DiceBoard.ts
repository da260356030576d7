import { D } from '../../../../core/config/D.ts';
import { ItemType } from '../../../../core/constants/items.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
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

/** A cell with a reward. */
export interface GridReward {
  id: number;
  /** Row of `rewardConfig`. */
  reward: number;
  /** Address of a picture behind the reward. */
  background?: string;
}

const STEP_SOUND = 'hall_dice://step';
registerSounds({ [STEP_SOUND]: 'chess-place' });

const CELL_SIZE = 92;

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

/** Returns the picture and the amount of a reward on a cell. */
function rewardViewOf(id: number, times: string): { icon: string; count: string } {
  const row = D.rewardConfig[id];
  if (!row) return { icon: '', count: `id:${id}` };
  const [first = 0] = row.prop_ids;
  const sum = row.prop_nums.reduce((all, count) => all + count, 0);
  const icon = row.reward_icon || row.prop_ids.map((item) => D.itemList[item]?.itemIcon).find(Boolean) || '';
  return { icon, count: D.itemList[first]?.itemType === ItemType.DRESS ? '' : times + formatItemNum(first, sum) };
}

function fillCell(node: Node, isStart: boolean, cellReward: GridReward | undefined, times: string): void {
  const { icon, count, bg, ground } = fieldsOf(node, cell);
  const rewardView = cellReward && rewardViewOf(cellReward.reward, times);
  ground.picture = cellGround(isStart ? 'start' : cellReward ? 'reward' : 'plain');
  count.text = rewardView?.count ?? (isStart ? '起点' : '');
  showPicture(icon, rewardView?.icon);
  showPicture(bg, cellReward?.background);
}

/** Shows a picture on a cell, or hides the sprite if there is no address. */
function showPicture(sprite: Sprite, url?: string): void {
  sprite.node.active = !!url;
  if (url) void hub.util_ui.setStatic(sprite, { url });
}

/** A track of cells, and the piece that moves along it. */
@registerClass('DiceBoard')
export class DiceBoard extends Component {
  track!: Track;
  /** Distance from one cell to the next. */
  pitch: readonly [x: number, y: number] = [0, 0];
  /** Text in front of the amounts. */
  times = '';
  /** The cell on which the piece is. */
  private at = 0;

  showRewards(rewards: readonly GridReward[], start = 0): void {
    const { track, pitch, times } = this;
    const cells = Array.from({ length: cellCount(track) }, (_, at) => cellPosition(track, at));
    const all = start ? [...rewards, { id: 0, reward: start }] : rewards;
    repeat(this.node.child('cells')!, cell, cells, (node, [column, row], at) => {
      node.setPosition((column - (track.columns - 1) / 2) * pitch[0], ((track.rows - 1) / 2 - row) * pitch[1]);
      const reward = all.find(({ id = 0 }) => id === at);
      fillCell(node, at === 0, reward, times);
    });
  }

  place(at: number): void {
    const { piece } = this;
    stopTweens(piece);
    this.at = at;
    this.updateDirection();
    Object.assign(piece, this.piecePosition(at));
  }

  /** Moves the piece from cell to cell. */
  async walk(steps: number): Promise<void> {
    const { piece } = this;
    for (let step = 0; step < steps; step++) {
      this.at = (this.at + 1) % cellCount(this.track);
      this.updateDirection();
      const [from, to] = [{ x: piece.x, y: piece.y }, this.piecePosition(this.at)];
      const hopPosition = (part: number) => ({
        x: from.x + (to.x - from.x) * part,
        y: from.y + (to.y - from.y) * part + 42 * Math.sin(Math.PI * part),
        z: 0,
      });
      await tween(piece).delay(0.1).path(0.34, hopPosition).delay(0.06).ended();
      hub.AudioHelper.Self?.playClip(STEP_SOUND);
    }
  }

  private get piece(): Node {
    return this.node.child('piece')!;
  }

  private updateDirection(): void {
    this.piece.scaleX = facesLeft(this.track, this.at) ? -1 : 1;
  }

  private piecePosition(at: number): { x: number; y: number } {
    const { x, y } = this.node.child('cells')!.children[at]!;
    return { x, y: y + 26 };
  }
}

export function diceBoard(
  options: NodeProps & { track: Track; pitch: readonly [number, number]; times?: string },
): Element<'DiceBoard' | 'UITransform'> {
  const { track, pitch, times = '' } = options;
  return element<'DiceBoard'>(options, (node) => {
    buildNode(group({}, {}), 'cells', node);
    buildNode(image('art://item-sail', { size: [96, 96] }), 'piece', node);
    node.addComponent(DiceBoard, { track, pitch, times });
  });
}

const GROUNDS = {
  plain: ['#EAF7FF', '#B5DCEE', '#6FA9C6'],
  reward: ['#FFFDF2', '#FFE6A6', GOLD[3]],
  start: ['#FFD9C2', '#F59A7C', LACQUER[2]],
} as const;

/** Painted on cells without a reward, so that the track looks like water. */
const WAVES = 'M22 38q8 -9 16 0t16 0t16 0M22 54q8 -9 16 0t16 0t16 0';

const cellGround = (kind: keyof typeof GROUNDS): Picture =>
  skin(`dice cell/${kind}`, () => ({
    width: CELL_SIZE,
    height: CELL_SIZE,
    shadow: [4, 2, 8],
    paint: (canvas) => {
      const [light, dark, rim] = GROUNDS[kind];
      drawBox(canvas, 0, 5, CELL_SIZE, CELL_SIZE, 18, '#12071F', { alpha: 0.35, blur: 3 });
      drawBox(canvas, 0, 0, CELL_SIZE, CELL_SIZE, 18, rim);
      drawBox(canvas, 3, 3, CELL_SIZE - 6, CELL_SIZE - 10, 15, verticalGradient(light, dark));
      drawBox(canvas, 7, 7, CELL_SIZE - 14, CELL_SIZE - 18, 11, '#FFFFFF', { line: 1.5, alpha: 0.7 });
      if (kind === 'plain')
        drawShape(canvas, WAVES, [0, 0, CELL_SIZE, CELL_SIZE], '#5E9DBF', { line: 3.5, alpha: 0.45 });
    },
  }));
