import { globalData } from '../core/state/GlobalData.ts';
import { tableClient } from '../core/state/openTable.ts';
import type { Vec2 } from '../engine/math.ts';
import type { Node } from '../engine/Node.ts';
import { listenTouch } from '../engine/touch/listenTouch.ts';
import type { Touch } from '../engine/touch/Touch.ts';
import { NO_SOUND, UIEventListener } from '../ui/click/UIEventListener.ts';
import { window } from '../ui/forms/UI_CONFIG.ts';
import { formOf } from '../ui/forms/UiFrmBase.ts';
import { group, image, screen } from '../ui/kit/elements/basic.ts';
import { buildNode } from '../ui/kit/layout.ts';
import { chinaxqClient } from './chinaxqClient.ts';
import { chinaxqTools } from './chinaxqTools.ts';
import { PiecePictures } from './PiecePictures.ts';
import { BOARD_SCALE, BOARD_SIZE, placeOf, pointNear } from './places.ts';
import { colorOf, colorOfSeat, type Position, pieceAt, pointAt } from './position.ts';
import { targetsOf } from './rules.ts';

declare module '../ui/forms/Forms.ts' {
  interface Forms {
    chinaxqMain: chinaxqMain;
  }
}

const ringImage = (name: string, size: number) =>
  image(`art://chess/${name}`, { size: [size * BOARD_SCALE, size * BOARD_SCALE], hidden: true });

const layout = screen({
  'checkerboard@': group(
    { size: BOARD_SIZE },
    {
      'lastMark@': ringImage('ring-red', 130),
      'fromMark@': ringImage('ring-white', 76),
      'pieces@': group({}, {}),
      'lastRing@': ringImage('ring-white', 130),
      'chosenRing@': ringImage('ring-white', 130),
      'dots@': group({}, {}),
    },
  ),
});

/** Shows the pieces and lets the player move them. */
@window('ui_chinaxq://chinaxqMain', layout)
export class chinaxqMain extends formOf(layout) {
  private pictures!: PiecePictures;
  /** The points that the selected piece can move to. */
  private targets: number[] = [];

  override init(node: Node): void {
    super.init(node);
    this.pictures = new PiecePictures(this.pieces);
    UIEventListener.forQuickTaps(this.checkerboard).Click((touch) => this.tap(touch), NO_SOUND);
    // Players may choose a piece with one thumb and its target with the other.
    listenTouch(this.checkerboard, { everyFinger: true });
  }

  override reload(): void {
    this.align();
  }

  private get client(): chinaxqClient {
    return tableClient(chinaxqClient);
  }

  /** Shows the board in its current state. */
  align(): void {
    const { client } = this;
    const { board, curSelectQiziData: chosenPiece } = client.data;
    this.pictures.align(board.allChessData);

    this.mark(this.lastMark, board.lastMoveQizi);
    this.mark(this.lastRing, board.lastMoveQizi);
    this.mark(this.fromMark, board.lastMoveFrom);

    // Shows which piece the player has chosen, and where it can move. The point -1 stands for none.
    const hasChosen = chosenPiece && client.canMove;
    const chosenPoint = hasChosen ? pointAt(chosenPiece.X_AXIS, chosenPiece.Y_AXIS) : -1;
    this.mark(this.chosenRing, chosenPoint);
    this.pictures.choose(chosenPoint);
    this.showDots(hasChosen ? targetsOf(board.allChessData, chosenPoint) : []);
  }

  /** Puts a mark on a point, or hides it if `point` is -1. */
  private mark(node: Node, point: number): void {
    node.active = point >= 0;
    if (point >= 0) node.setPosition(...placeOf(point));
  }

  private showDots(targets: number[]): void {
    if (targets.join() === this.targets.join()) return;

    this.targets = targets;
    this.dots.removeChildren();

    for (const point of targets) {
      const size = 60 * BOARD_SCALE;
      buildNode(image('art://chess/dot', { at: placeOf(point), size: [size, size] }), String(point), this.dots);
    }
  }

  // ---- player actions

  private tap({ start, point, isAlone }: Touch): void {
    const pointUnder = ({ x, y }: Vec2) => {
      const position = this.checkerboard.toLocal({ x, y, z: 0 });
      return pointNear(position.x, position.y);
    };

    // While another finger plays, a thumb that only rests on the board may slip.
    const hasSlipped = !isAlone && pointUnder(start) !== pointUnder(point);
    if (!hasSlipped) this.touch(pointUnder(point));
  }

  /** Moves the selected piece to this point or, if one of the player's pieces is there, selects it. */
  touch(point: number): void {
    const { client } = this;
    if (point < 0 || !client.canMove) return;

    const { data, board } = client;
    const selectedPiece = data.curSelectQiziData;
    const isOwnPiece = colorOf(board.allChessData[point]!) === colorOfSeat(globalData.mySite);
    if (selectedPiece && this.targets.includes(point)) {
      data.curSelectQiziData = null;
      client.cmd_230(pointAt(selectedPiece.X_AXIS, selectedPiece.Y_AXIS), point);
    } else if (isOwnPiece) {
      data.curSelectQiziData = pieceAt(board.allChessData, point);
      chinaxqTools.playerSound('pick');
    }

    this.align();
  }

  // ---- animations

  deal(position: Position): Promise<void> {
    return this.pictures.deal(position);
  }

  async qiziMove(from: number, to: number): Promise<void> {
    this.showDots([]);
    for (const mark of [this.chosenRing, this.lastMark, this.lastRing, this.fromMark]) mark.active = false;
    await this.pictures.move(from, to);
  }

  /** Shows a captured piece again when the capture is taken back. */
  putBack(point: number, code: number): void {
    this.pictures.put(point, code);
  }
}
