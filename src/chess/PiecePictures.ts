import { Node } from '../engine/Node.ts';
import { stopTweens, tween } from '../engine/tween.ts';
import { image } from '../ui/kit/elements/basic.ts';
import { buildNode } from '../ui/kit/layout.ts';
import { BOARD_SCALE, placeOf } from './places.ts';
import { colorOf, KIND, kindOf, type Position, RED } from './position.ts';

const PICTURE_NAMES: Record<number, readonly [red: string, black: string]> = {
  [KIND.rook]: ['ju', 'ju'],
  [KIND.knight]: ['ma', 'ma'],
  [KIND.elephant]: ['xiang', 'xiang'],
  [KIND.advisor]: ['shi', 'shi'],
  [KIND.king]: ['shuai', 'jiang'],
  [KIND.cannon]: ['pao', 'pao'],
  [KIND.pawn]: ['bing', 'zu'],
};
const PIECE_SIZE = 120 * BOARD_SCALE;
/** In its picture the disc is slightly above the middle, so the picture is shifted down. */
const PICTURE_PLACE = { at: [0, -4 * BOARD_SCALE], size: [PIECE_SIZE, PIECE_SIZE] } as const;

/** The parts of a move, in seconds: the piece slides while it is lifted, then it is put down. */
const SLIDE_SECONDS = 0.2;
const LIFT_SECONDS = 0.1;
const LIFTED_SCALE = 1.5;
const CHOSEN_SCALE = 1.2;

export function makePiece(code: number, parent: Node): Node {
  const [color, at] = colorOf(code) === RED ? (['red', 0] as const) : (['black', 1] as const);
  const node = parent.add(new Node(String(code)));
  buildNode(image(`art://chess/piece-${color}`, PICTURE_PLACE), 'normal_bg', node);
  buildNode(image(`art://chess/${color}-${PICTURE_NAMES[kindOf(code)]![at]}`, PICTURE_PLACE), 'normal_val', node);
  return node;
}

/** The pieces on the board. Each one keeps its node for the whole game. */
export class PiecePictures {
  private readonly nodes = new Map<number, Node>();
  private readonly movingNodes = new Set<Node>();

  constructor(private readonly parent: Node) {}

  /** Updates the pieces to match the position. Those that are still moving are left alone. */
  align(position: Position): void {
    for (const [point, code] of position.entries()) {
      let node = this.nodes.get(point);
      if (node && node.name !== String(code)) {
        node.destroy();
        this.nodes.delete(point);
        node = undefined;
      }
      if (!code) continue;
      if (!node) {
        node = makePiece(code, this.parent);
        this.nodes.set(point, node);
      }
      if (!this.movingNodes.has(node)) node.setPosition(...placeOf(point));
    }
  }

  /** Puts the pieces on the board one after another. */
  async deal(position: Position): Promise<void> {
    this.align(position);
    const nodes = [...this.nodes.values()];
    for (const [at, node] of nodes.entries()) {
      node.setScale(0);
      tween(node)
        .delay(0.025 * at)
        .to(0.16, { scale: 1 }, { ease: 'backOut' })
        .start();
    }
    await tween(this.parent)
      .delay(0.025 * nodes.length + 0.16)
      .ended();
  }

  async move(from: number, to: number): Promise<void> {
    const node = this.nodes.get(from);
    if (!node) return;
    const capturedNode = this.nodes.get(to);
    this.nodes.delete(from);
    this.nodes.set(to, node);
    this.movingNodes.add(node);
    if (capturedNode) {
      tween(capturedNode)
        .delay(SLIDE_SECONDS)
        .call(() => capturedNode.destroy())
        .start();
    }
    node.index = this.parent.children.length - 1;
    const [x, y] = placeOf(to);
    stopTweens(node);
    await tween(node)
      .play(
        tween(node).to(SLIDE_SECONDS, { x, y }, { ease: 'cubicOut' }),
        tween(node).to(LIFT_SECONDS, { scale: LIFTED_SCALE }),
      )
      .to(LIFT_SECONDS, { scale: 1 }, { ease: 'cubicIn' })
      .ended();
    this.movingNodes.delete(node);
  }

  /** Lifts a piece and puts down the others. */
  choose(point: number): void {
    for (const [at, node] of this.nodes) {
      const scale = at === point ? CHOSEN_SCALE : 1;
      if (this.movingNodes.has(node) || node.scaleX === scale) continue;
      stopTweens(node);
      tween(node).to(0.2, { scale }, { ease: 'quadOut' }).start();
    }
  }
}
