import { sleep } from '../core/timers/sleep.ts';
import { Node } from '../engine/Node.ts';
import { stopTweens, tween } from '../engine/tween.ts';
import { image } from '../ui/kit/elements/basic.ts';
import { buildNode } from '../ui/kit/layout.ts';
import { BOARD_SCALE, placeOf } from './places.ts';
import { colorOf, KIND, kindOf, type Position, RED } from './position.ts';

/** Names of the signs on the pieces. */
const SIGNS: Record<number, { red: string; black: string }> = {
  [KIND.rook]: { red: 'ju', black: 'ju' },
  [KIND.knight]: { red: 'ma', black: 'ma' },
  [KIND.elephant]: { red: 'xiang', black: 'xiang' },
  [KIND.advisor]: { red: 'shi', black: 'shi' },
  [KIND.king]: { red: 'shuai', black: 'jiang' },
  [KIND.cannon]: { red: 'pao', black: 'pao' },
  [KIND.pawn]: { red: 'bing', black: 'zu' },
};
const PIECE_SIZE = 120 * BOARD_SCALE;
/** In its picture the disc is slightly above the middle, so the picture is shifted down. */
const PICTURE_PLACE = { at: [0, -4 * BOARD_SCALE], size: [PIECE_SIZE, PIECE_SIZE] } as const;

/** The parts of a move, in seconds: the piece slides while it is lifted, then it is put down. */
export const SLIDE_SECONDS = 0.2;
const LIFT_SECONDS = 0.1;
/** The time between two pieces that are put on the board, and how long each takes to appear, in seconds. */
const [DEAL_INTERVAL, APPEAR_SECONDS] = [0.025, 0.16];
const LIFTED_SCALE = 1.5;
const CHOSEN_SCALE = 1.2;

export function makePiece(code: number, parent: Node): Node {
  const color = colorOf(code) === RED ? 'red' : 'black';
  const sign = SIGNS[kindOf(code)]![color];
  const node = parent.add(new Node(String(code)));
  buildNode(image(`art://chess/piece-${color}`, PICTURE_PLACE), 'normal_bg', node);
  buildNode(image(`art://chess/${color}-${sign}`, PICTURE_PLACE), 'normal_val', node);
  return node;
}

/** The pieces on the board. Each one keeps its node when it moves. */
export class PiecePictures {
  private readonly nodes = new Map<number, Node>();
  private readonly movingNodes = new Set<Node>();

  constructor(private readonly parent: Node) {}

  /** Updates the pieces to match the position. Those that are still moving are left alone. */
  align(position: Position): void {
    for (const [point, code] of position.entries()) this.put(point, code);
  }

  /** Shows a piece on a point, or none if `code` is 0. A piece that is still moving to this point is left alone. */
  put(point: number, code: number): void {
    const node = this.updatePiece(point, code);
    if (node && !this.movingNodes.has(node)) node.setPosition(...placeOf(point));
  }

  /** Replaces the piece on a point if it is a different one now. Returns undefined if the point is empty. */
  private updatePiece(point: number, code: number): Node | undefined {
    const node = this.nodes.get(point);
    if (node?.name === String(code)) return node;

    node?.destroy();
    this.nodes.delete(point);
    if (!code) return undefined;

    const newNode = makePiece(code, this.parent);
    this.nodes.set(point, newNode);

    return newNode;
  }

  /** Puts the pieces on the board one after another. */
  async deal(position: Position): Promise<void> {
    this.align(position);

    const nodes = [...this.nodes.values()];
    for (const [index, node] of nodes.entries()) {
      node.setScale(0);
      tween(node)
        .delay(DEAL_INTERVAL * index)
        .to(APPEAR_SECONDS, { scale: 1 }, { ease: 'backOut' })
        .start();
    }

    // A tween would stand still while the page is hidden, and the opponent would have to wait.
    await sleep(1000 * (DEAL_INTERVAL * nodes.length + APPEAR_SECONDS));
  }

  /** Moves the piece on one point to another. A captured piece disappears when the moving one arrives. */
  async move(from: number, to: number): Promise<void> {
    const node = this.nodes.get(from);
    if (!node) return;

    const capturedNode = this.nodes.get(to);
    if (capturedNode) {
      tween(capturedNode)
        .delay(SLIDE_SECONDS)
        .call(() => capturedNode.destroy())
        .start();
    }

    this.nodes.delete(from);
    this.nodes.set(to, node);
    this.movingNodes.add(node);

    // Puts the moving piece in front of all others.
    node.index = this.parent.children.length - 1;

    // The piece is lifted while it slides to its new place, and then put down.
    stopTweens(node);
    const [x, y] = placeOf(to);
    const slide = tween(node).to(SLIDE_SECONDS, { x, y }, { ease: 'cubicOut' });
    const lift = tween(node).to(LIFT_SECONDS, { scale: LIFTED_SCALE });
    await tween(node).play(slide, lift).to(LIFT_SECONDS, { scale: 1 }, { ease: 'cubicIn' }).ended();
    this.movingNodes.delete(node);
  }

  /** Lifts a piece and puts down the others. */
  choose(point: number): void {
    for (const [piecePoint, node] of this.nodes) {
      const scale = piecePoint === point ? CHOSEN_SCALE : 1;
      const isDone = node.scaleX === scale;
      if (isDone || this.movingNodes.has(node)) continue;
      stopTweens(node);
      tween(node).to(0.2, { scale }, { ease: 'quadOut' }).start();
    }
  }
}
