import { jumpNumberAction } from '../../../core/tools/moves.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { storage } from '../../../engine/storage.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, group, image, rich, screen, text } from '../../../ui/kit/elements/basic.ts';
import { backBtn, btn } from '../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { clothPicture } from '../../shared/pictures.ts';
import { Board, type BoardHost, boardLayout } from '../board/Board.ts';
import { flyCups } from '../board/flyCups.ts';
import { GUIDE_OPENED_KEY } from '../hall/mjxxlStart.ts';
import type { Plan } from '../rules/deal.ts';
import { copyGame, type Game, isComplete, tileAt } from '../rules/Game.ts';
import { huTypesOf } from '../rules/huTypes.ts';
import { declareHand, problemOf, returnGroup, takeSet } from '../rules/moves.ts';
import type { Tile } from '../rules/tiles.ts';
import { playSound } from '../sounds.ts';
import { GUIDE_COLUMNS, guideGame, STEPS, wordsOf } from './steps.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlNewGuide: mjxxlNewGuide;
  }
}

/**
 * Settings for random refills. They have no effect here, because the tutorial's refills come from the wall in a fixed
 * order.
 */
const NO_PLAN: Plan = { strategy1: [1, 0, 0], strategy2: [0, 0] };
const EXAMPLE_SCORE = 500;
/** Horizontal and vertical distance from the center of the pointing hand to its fingertip. */
const FINGERTIP = 36;
/** Height of each line in the text box, and of the space above and below all lines together. */
const [LINE_HEIGHT, TEXT_PADDING] = [36, 50];
/** Position of the lower edge of the text box. */
const TEXT_BOTTOM = -56;

const arrowLayout = darkPanel(
  { size: [44, 44], radius: 22 },
  { glyph: image('art://glyph-arrow-right', { size: [34, 34], color: INK.sum }) },
);

const layout = screen({
  cloth: image(clothPicture('sea'), { size: [2800, 1600] }),
  shade: dim(0.2),
  'board@': boardLayout(GUIDE_COLUMNS, { at: [0, 42] }),
  tips: group(
    { at: [-424, 110] },
    {
      cat: image('art://cat-pointing', { at: [0, -150], size: [170, 180] }),
      'bg_tips@': darkPanel(
        { size: [350, 80], radius: 20 },
        { 'label_tips@RichText': rich('', { fontSize: 26, weight: 700, align: 'center' }) },
      ),
    },
  ),
  'score@': darkPanel(
    { at: [424, 190], size: [220, 60], radius: 28 },
    {
      'cup_icon@': group({ at: [-74, 0] }, { cup: image('art://game-trophy', { size: [60, 51] }) }),
      'label_target@Label': text('0', { at: [20, 0], fontSize: 30, weight: 900, color: INK.sum }),
    },
  ),
  'btn_up_step@': btn('上一步', { at: [424, 80], size: [180, 64], color: 'blue' }),
  'btn_guide_start@': btn('开始游戏', { at: [424, -20], size: [210, 74], color: 'jade' }),
  'arrows@': group({}, {}),
  'finger@': image('art://hand-pointing', { size: [108, 108] }),
  'btn_back@': backBtn({ edge: { left: 18, top: 14 } }),
});

/** Tutorial of the tile-matching game. In each step, the player can only make the move that it explains, or go back. */
@window('ui_mjxxl://mjxxlNewGuide', layout)
export class mjxxlNewGuide extends formOf(layout) implements BoardHost {
  private view!: Board;
  private game!: Game;
  private _nowStep = 0;
  /** The game as it was when each step began, so that the player can go back a step. */
  private snapshots: Game[] = [];
  private isDeclaring = false;
  private stopListening: Stop = () => {};

  override init(node: Node): void {
    super.init(node);
    this.view = new Board(this.board, this);
    this.stopListening = this.view.wake();
    UIEventListener.Get(this.btn_up_step).Click(() => this.stepBack());
    UIEventListener.Get(this.btn_guide_start).Click(() => this.hide());
  }

  override unload(): void {
    super.unload();
    this.stopListening();
  }

  override reload(): void {
    storage.set(GUIDE_OPENED_KEY, 'true');
    this.unscheduleAll();
    this.game = guideGame();
    this.snapshots = [];
    this.label_target.text = '0';
    this.view.clear();
    this.nextControl(0);
  }

  // ---- steps

  private get step() {
    return STEPS[this._nowStep]!;
  }

  /** Shows a step and remembers the game as it is now. */
  private nextControl(step: number): void {
    this._nowStep = step;
    this.snapshots[step] = copyGame(this.game);
    this.isDeclaring = false;
    this.showText();

    const isFirst = step === 0;
    const isLast = step === STEPS.length - 1;
    this.btn_up_step.active = !isFirst && !isLast;

    this.refresh();
    this.showFinger();
  }

  /** Shows the text of the step. Its box grows upwards, away from the cat. */
  private showText(): void {
    this.label_tips.text = wordsOf(this.step);
    const height = TEXT_PADDING + LINE_HEIGHT * this.step.lines.length;
    transformOf(this.bg_tips).height = height;
    this.bg_tips.y = TEXT_BOTTOM + height / 2;
  }

  private stepBack(): void {
    if (this.isDeclaring) return;
    this.game = copyGame(this.snapshots[this._nowStep - 1]!);
    this.nextControl(this._nowStep - 1);
  }

  private refresh(): void {
    const { game, step } = this;
    this.view.showGame(game);
    this.view.tiles.greyOutExcept((step.cells ?? []).map((cell) => tileAt(game, cell)!));
    this.view.hand.showHand(game, isComplete(game) ? huTypesOf(game) : null, (index) => index === step.closes);
  }

  /** Moves the pointing hand repeatedly to show what to do. */
  private showFinger(): void {
    const { finger } = this;
    const targets = this.findTargets();

    this.showArrows(targets);
    stopTweens(finger);
    finger.active = targets.length > 0;

    const [start, ...otherPlaces] = targets.map(({ x, y }) => ({ x: x + FINGERTIP, y: y - FINGERTIP }));
    if (!start) return;

    const animation = tween(finger)
      .set({ ...start, opacity: 255 })
      .delay(0.3);

    // The hand taps a single target. With several, it moves from one to the next.
    const isTap = otherPlaces.length === 0;
    if (isTap) animation.to(0.25, { x: start.x + 10, y: start.y - 10 }).to(0.25, start);
    for (const place of otherPlaces) animation.to(0.4, place, { ease: 'sineInOut' });

    animation.delay(0.4).to(0.2, { opacity: 0 }).forever().start();
  }

  /** Returns the positions that the player has to touch: the tiles of a set in order, or one button. */
  private findTargets(): Vec2[] {
    const { step, view } = this;
    const targets = (step.cells ?? []).map((cell) => this.board.toWorld({ ...view.tiles.placeOf(cell), z: 0 }));
    if (step.declares) targets.push(view.hand.btn_hu.worldPosition);
    else if (step.closes !== undefined) targets.push(view.hand.closeButtonOf(step.closes).worldPosition);
    return targets.map((position) => this.node.toLocal(position));
  }

  /** Shows an arrow between each target and the next one. */
  private showArrows(targets: readonly Vec2[]): void {
    repeat(this.arrows, arrowLayout, targets.slice(1), (node, to, index) => {
      const from = targets[index]!;
      node.setPosition((from.x + to.x) / 2, (from.y + to.y) / 2);
      node.angle = (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;
    });
  }

  // ---- the player's moves

  get mayTouch(): boolean {
    return !!this.step.cells && !this.isDeclaring;
  }

  isSelectable(tile: Tile): boolean {
    return !!this.step.cells?.some((cell) => tileAt(this.game, cell) === tile);
  }

  onTilesSelected(tiles: Tile[]): void {
    if (problemOf(this.game, tiles) !== null) {
      hub.AudioHelper.Self?.playClip(AudioName.btnclose);
      return;
    }

    playSound('peng_pai');
    takeSet(this.game, tiles, NO_PLAN);
    this.nextControl(this._nowStep + 1);
  }

  onClickClose(index: number): void {
    if (index !== this.step.closes) return;
    returnGroup(this.game, index);
    this.nextControl(this._nowStep + 1);
  }

  onClickHu(): void {
    if (this.step.declares && !this.isDeclaring) void this.declare();
  }

  private async declare(): Promise<void> {
    this.isDeclaring = true;
    this.btn_up_step.active = this.finger.active = false;

    playSound('hu');
    this.view.animateDeclaredHand(this.game.hand.flat(), huTypesOf(this.game));
    declareHand(this.game);
    this.refresh();

    // When the cups have arrived, the score counts up.
    flyCups(this.cup_icon, this.view.hand.groupPositions);
    await this.wait(1);
    jumpNumberAction(0.1, 0, EXAMPLE_SCORE, (value) => {
      if (this.isValid) this.label_target.text = `${Math.ceil(value)}`;
    });
    await this.wait(0.3);

    this.nextControl(this._nowStep + 1);
  }
}
