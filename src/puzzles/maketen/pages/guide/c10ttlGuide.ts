import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Vec3 } from '../../../../engine/math.ts';
import type { Node } from '../../../../engine/Node.ts';
import { storage } from '../../../../engine/storage.ts';
import { listenTouch } from '../../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../../engine/touch/Touch.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { BlockInput } from '../../../../engine/widgets/BlockInput.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { C10TTL_MODE } from '../../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showAndSetUp, showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { group, image, rich, screen, text } from '../../../../ui/kit/elements/basic.ts';
import { backBtn } from '../../../../ui/kit/elements/buttons.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { fieldPicture } from '../../../../ui/kit/skins/field.ts';
import { backPicture, clothPicture } from '../../../shared/pictures.ts';
import { Grid } from '../../board/Grid.ts';
import { SupplySlot } from '../../board/SupplySlot.ts';
import { TileView } from '../../board/TileView.ts';
import { c10ttlDressConfig } from '../../c10ttlDressConfig.ts';
import { type Game, openTopOf, type Tile } from '../../rules/Game.ts';
import { drawSupply, dropSupply, openFirstRow, removePair } from '../../rules/moves.ts';
import { playSound } from '../../sounds.ts';
import { LESSON, lessonGame, PRAISE_TEXT, type Step } from './lesson.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlGuide: c10ttlGuide;
  }
}

const EASY_GAME_KEY = 'c10_simpleness_new';
const BOARD_SCALE = 1.6;
/** Height of each line of the instructions, and of the space above and below all lines together. */
const [LINE_HEIGHT, TEXT_PADDING] = [33, 46];

const layout = screen({
  'cloth@Sprite': image(null, { size: [2800, 1600] }),
  board: group(
    { at: [-90, -66], scale: BOARD_SCALE },
    {
      'field@Sprite': image(null, { size: [209, 272], kind: 'nine' }),
      'numbers@': group({ hidden: true }, {}),
      'cells@': group({}, {}),
    },
  ),
  'slot@': darkPanel(
    { at: [260, -66], size: [150, 196], radius: 18 },
    { 'supply@': group({ scale: BOARD_SCALE * 1.1 }, {}) },
  ),
  'left_num@Label': text('', { at: [260, -186], font: 'text', fontSize: 24, weight: 700, color: INK.cream }),
  'words@': darkPanel(
    { at: [0, 256], size: [620, 172] },
    {
      'tips@RichText': rich('', {
        size: [580, 156],
        fontSize: 27,
        lineHeight: 1.2,
        align: 'center',
        color: '#E9FFEC',
      }),
    },
  ),
  'way@': group({}, {}),
  'hand@Sprite': image('art://hand-pointing', { size: [96, 96], anchor: [0.17, 0.83] }),
  'btn_back@': backBtn({ edge: { left: 18, top: 14 } }),
});

/** A tutorial game in which every move is shown. */
@window('ui_c10pages://c10ttlGuide', layout)
export class c10ttlGuide extends formOf(layout) {
  private grid!: Grid;
  private supplySlot!: SupplySlot;
  /**
   * A copy of the supply tile (the extra tile next to the grid) that moves with the pointing hand, to show where the
   * tile goes.
   */
  private demoTile!: TileView;
  private game: Game | null = null;
  private stepIndex = 0;
  private chosen: Tile | null = null;
  private isMoving = false;

  override init(node: Node): void {
    super.init(node);
    // Blocks taps from reaching the board below. Its buttons are covered, but would still react.
    this.cloth.node.addComponent(BlockInput);
    this.grid = new Grid(this.field.node, this.cells, this.numbers);
    this.supplySlot = this.createSupplySlot();
    this.demoTile = new TileView(this.way);

    listenTouch(this.slot, {
      start: () => this.onSupplyTouched(),
      end: () => this.onSupplyReleased(),
      cancel: () => this.showDropAgain(),
    });
    listenTouch(this.field.node, { start: (touch) => this.onFieldTouched(touch) });
    UIEventListener.withSharedCooldown(this.btn_back).Click(() => this.leave());
  }

  /** Hides the pointing hand while the player drags the supply tile, the extra tile next to the grid. */
  private onSupplyTouched(): void {
    if (this.step?.act === 'drop') this.hideHand();
  }

  private onSupplyReleased(): void {
    if (this.step?.act === 'draw') this.tap('draw');
    else this.showDropAgain();
  }

  private createSupplySlot(): SupplySlot {
    const form = this;
    return new SupplySlot(this.slot, this.supply, this.grid, {
      get game() {
        return form.game;
      },
      get mayTouch() {
        return !form.isMoving;
      },
      get isAtRest() {
        return !form.isMoving && form.step?.act === 'drop';
      },
      // The tutorial asks the player to drag the supply tile into a column, so tapping it does nothing.
      onTileTapped: () => playSound('blocked'),
      dropSupplyOn: (column) => this.tap('drop', column),
    });
  }

  /** Shows again where to drop the supply tile, after the player has released it elsewhere. */
  private showDropAgain(): void {
    if (this.step?.act === 'drop' && !this.isMoving) this.showStep();
  }

  private onFieldTouched(touch: Touch): void {
    const cell = this.grid.cellAt(touch.in(this.cells));
    const act = this.step?.act;
    const isGridStep = act === 'open' || act === 'choose' || act === 'pair';
    if (cell && isGridStep) this.tap(act, cell.column);
  }

  private get step(): Step | undefined {
    return LESSON[this.stepIndex];
  }

  override reload(): void {
    const { cloth, back } = c10ttlDressConfig.own();
    this.cloth.picture = clothPicture(cloth);
    this.field.picture = fieldPicture(cloth);
    this.grid.backPicture = backPicture(back);
    this.game = lessonGame();
    this.stepIndex = 0;
    this.chosen = null;
    this.isMoving = false;
    this.grid.showGame(this.game);
    this.showStep();
  }

  /** Shows what to do next, and points to it. */
  private showStep(): void {
    const { step, chosen } = this;
    const game = this.game!;

    this.tips.text = step?.says ?? PRAISE_TEXT;
    const lineCount = this.tips.text.split('\n').length;
    transformOf(this.words).height = TEXT_PADDING + LINE_HEIGHT * lineCount;

    this.left_num.text = `剩余 ${game.reserve.length}`;
    this.supplySlot.showSupplyOf(game);
    this.supplySlot.setHighlighted(!!game.supply);
    this.grid.highlightTiles(chosen ? [chosen] : []);

    this.hideHand();
    this.grid.showLandings(null);
    if (step) this.pointTo(step);
  }

  /** Points to the supply tile (the extra tile next to the grid) or to the column that the player has to tap. */
  private pointTo({ act, column }: Step): void {
    const hand = this.hand.node;
    const isSupplyStep = act === 'draw' || act === 'drop';
    // The step that opens the first row names no column, because the player can tap any.
    const target = isSupplyStep ? this.positionOf() : this.positionOf(column ?? 1);

    hand.active = true;
    hand.setPosition(target.x, target.y);
    if (act === 'drop') this.showDrag(target);
    else tween(hand).by(0.4, { x: 12, y: -14 }).by(0.4, { x: -12, y: 14 }).forever().start();
  }

  private hideHand(): void {
    stopTweens(this.hand.node);
    this.hand.node.active = false;
    this.demoTile.hide();
  }

  /** Moves the pointing hand and a copy of the supply tile to the first column, again and again. */
  private showDrag(from: { x: number; y: number }): void {
    const topTile = this.positionOf(0);
    const landingPlace = { x: topTile.x, y: topTile.y + 80 * BOARD_SCALE };
    const supply = this.game!.supply!;

    this.grid.showLandings(supply, 0);
    this.demoTile.showTile(supply, this.grid.backPicture);
    this.demoTile.node.setScale(BOARD_SCALE).setPosition(from.x, from.y);

    for (const node of [this.demoTile.node, this.hand.node])
      tween(node)
        .delay(0.3)
        .to(1, landingPlace, { ease: 'sineInOut' })
        .delay(0.4)
        .set({ x: from.x, y: from.y })
        .forever()
        .start();
  }

  /** Returns the position of the top tile in a column; without a column, that of the supply tile. */
  worldOf(column?: number): Vec3 {
    const tile = column === undefined ? null : this.game!.columns[column]!.find((entry) => entry);
    return (tile ? this.grid.viewOf(tile)!.node : this.supply).worldPosition;
  }

  private positionOf(column?: number): Vec3 {
    return this.hand.node.parent!.toLocal(this.worldOf(column));
  }

  /**
   * Performs the current step of the tutorial if the player has tapped the right column. To open the first row, they
   * can tap any column.
   */
  private tap(act: Step['act'], column?: number): void {
    const { step } = this;
    if (this.isMoving || !step) return;
    const isRightColumn = act === 'open' || column === step.column;
    if (isRightColumn) void this.performStep(step);
    else playSound('blocked');
  }

  private async performStep(step: Step): Promise<void> {
    const isCurrent = this.trackOpening();
    this.isMoving = true;
    this.hideHand();
    this.grid.showLandings(null);
    playSound(step.act === 'pair' ? 'peng_pai' : 'select');

    // Each move is a method with the name of the step's `act`.
    await this[step.act](this.game!, step.column ?? 0);
    if (!isCurrent()) return;

    this.isMoving = false;
    this.stepIndex++;
    this.showStep();

    const hasNextStep = !!this.step;
    if (hasNextStep) return;

    await this.wait(1.5);
    if (isCurrent()) this.praise();
  }

  // ---- moves; each method has the name of a step's `act`

  protected async open(game: Game): Promise<void> {
    openFirstRow(game);
    await this.grid.openRow(0);
  }

  protected async choose(game: Game, column: number): Promise<void> {
    this.chosen = openTopOf(game.columns[column]!);
  }

  protected async draw(game: Game): Promise<void> {
    this.chosen = drawSupply(game);
    await this.supplySlot.turnOver(this.chosen);
  }

  /** Drops the supply tile (the extra tile next to the grid) into a column, and draws the next one. */
  protected async drop(game: Game, column: number): Promise<void> {
    const tile = game.supply!;
    const row = dropSupply(game, column);
    this.supplySlot.showSupplyOf(game);
    await this.grid.dropTile(tile, { column, row }, 0.3);
    await this.draw(game);
  }

  protected async pair(game: Game, column: number): Promise<void> {
    const pair = [this.chosen!, openTopOf(game.columns[column]!)!];
    this.chosen = null;

    const { removedTiles, turnedUpTiles, newTiles } = removePair(game, pair);
    for (const { tile } of removedTiles) this.grid.removeTile(tile);
    this.grid.highlightTiles([]);
    this.supplySlot.showSupplyOf(game);

    const bottomRow = game.columns[0]!.length - 1;
    const dropAnimations = newTiles.map(({ tile, column }) =>
      this.grid.dropTile(tile, { column, row: bottomRow }, 0.4),
    );
    await Promise.all([this.grid.turnTiles(turnedUpTiles.map(({ tile }) => tile)), ...dropAnimations]);
  }

  // ---- after the tutorial

  private praise(): void {
    showAndSetUp('c10ttlHallTip', (tip) => {
      tip.setTitle('恭喜');
      tip.setMessage('所有牌张都被翻开就算胜利，你的实力很强啊！\n你已经可以正式开始游戏了！');
      tip.setBtnText('开始游戏', '再学一次');

      const closeThen = (action: () => void) => () => {
        tip.hide();
        action();
      };

      tip.setOkClickListener(closeThen(() => this.play()));
      tip.setCancelClickListener(closeThen(() => this.reload()));
      tip.setCloseBtnFunc(closeThen(() => this.leave()));
    });
  }

  /** Starts a simple level. The first one after the tutorial is made easy. */
  private play(): void {
    void hub.GC10ttlService.checkEnter(C10TTL_MODE.SIMPLENESS, () => {
      const board = globalData.c10_GameDesk;
      board.init();
      board.game_Data.have_new_protect = !storage.get(EASY_GAME_KEY);
      storage.set(EASY_GAME_KEY, 'true');
      board.game_Data.game_mode = C10TTL_MODE.SIMPLENESS;
      board.game_start();
      this.hide();
    });
  }

  private leave(): void {
    this.hide();
    showForm('c10ttlStart');
  }

  override onPlayHideEnd(): void {
    this.hideHand();
    this.grid.clear();
  }
}
