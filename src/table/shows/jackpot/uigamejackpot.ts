import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import { randomInt } from '../../../core/tools/random.ts';
import type { Jackpot } from '../../../core/wire/hall/activities.ts';
import { app } from '../../../engine/app.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { LAYER, window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { showFlatTile } from '../../screens/flatTiles.ts';
import { isOnPhone } from '../../screens/SeatPlace.ts';
import { playSound } from '../sounds.ts';
import { JackpotTile } from './JackpotTile.ts';
import { JACKPOTS, jackpotLayout } from './layout.ts';
import { getMjValueByType } from './sequence.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigamejackpot: uigamejackpot;
  }
}

/** The icons for how full the jackpot is. Each is used below its percentage. */
const HEAP_ICONS = [
  { below: 10, icon: '', size: 0.7 },
  { below: 30, icon: '', size: 0.85 },
  { below: 50, icon: '-some', size: 0.85 },
  { below: 70, icon: '-some', size: 1 },
  { below: 90, icon: '-pile', size: 0.9 },
  { below: 100, icon: '-pile', size: 1 },
  { below: Number.POSITIVE_INFINITY, icon: '-pile', size: 1.15 },
];
const MARK_COUNT = 3;
/**
 * Vertical position and scale of the jackpot below the player on the left. On phones, that player's panel and badges
 * are larger; on other screens there is less room.
 */
const ICON_PLACES = { phone: { y: -68, scale: 1 }, other: { y: -37, scale: 0.85 } };

/**
 * Shows how full the coin room's jackpot is, and the tiles that a winner turns over to find out which jackpot it is.
 */
@window('ui_game_base://uigamejackpot', jackpotLayout)
export class uigamejackpot extends formOf(jackpotLayout) {
  private won: Jackpot | null = null;
  /** A jackpot that was won during a hand and is shown after the settlement has opened. */
  private pendingJackpot: Jackpot | null = null;
  private left: number[] = [];
  private tiles: JackpotTile[] = [];
  /** How many of the three tiles have been turned up, by jackpot. */
  private lit: number[] = [];
  isTouchMj = false;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.heap.node).Click(() => this.openRules());
    UIEventListener.Get(this.rewardDark).Click(() => this.hide());
    for (const [index, place] of this.list.children.entries()) {
      UIEventListener.Get(place.child('tile')!, false).Click(() => this.touch(index));
    }
    this.place();
    this.stopOnDestroy(app.resized.on(() => this.place()));
  }

  private place(): void {
    const { y, scale } = isOnPhone() ? ICON_PLACES.phone : ICON_PLACES.other;
    this.iconRoot.setScale(scale).y = y;
  }

  /** Ends the game and shows only the icon. */
  initLayer(): void {
    const { won } = this;
    // Players who haven't turned over their tiles in time still get the coins.
    if (won && this.seletRoot.active) {
      hub.UiToast.showToast(`${dovTools.getBigRewardText(won.reward_type)} +${this.amount(won.prop_num)}`);
    }
    this.endGame();
    this.iconRoot.active = false;
    void this.updateprogress();
  }

  // ---- fill level

  async updateprogress(shouldAnimate = false): Promise<void> {
    const room = globalData.entergame?.room_id;
    if (!room) return;
    const isCurrent = this.trackOpening('jackpot');
    if (shouldAnimate) {
      this.setOnTop(true);
      if (this.pendingJackpot) this.play(this.pendingJackpot);
    }
    const pools = await hub.deskManager.checkBlessingBigReward(SCENE_TYPE.TYPE_7, [room]);
    if (!isCurrent()) return;
    const pool = pools?.room_list?.[0];
    this.iconRoot.active = !!pool;
    if (pool) this.fill(pool.need_gold > 0 ? pool.complete_gold / pool.need_gold : 0, shouldAnimate);
  }

  private fill(ratio: number, shouldAnimate: boolean): void {
    const { bar } = this;
    stopTweens(bar);
    if (bar.progress >= 1) bar.progress = 0;
    const showLevel = () => {
      bar.progress = Math.min(ratio, 1);
      const percent = Math.floor(100 * ratio);
      this.lb_percent.text = `${percent}%`;
      const { icon, size } = HEAP_ICONS.find(({ below }) => percent < below)!;
      this.heap.picture = this.currency(icon);
      this.heap.node.setScale(size);
      this.fullLight.active = ratio >= 1;
    };
    if (shouldAnimate)
      tween(bar)
        .to(0.5, { progress: Math.min(ratio, 1) })
        .call(showLevel)
        .start();
    else showLevel();
  }

  private openRules(): void {
    hub.uiManager.getUiFrm('uijackpotrule', (form) => form.show());
  }

  // ---- the game

  setData(jackpot: Jackpot): void {
    // A player who has changed desks may win the jackpot at the old one. The game would cover their current hand, so it
    // has to wait.
    const isBusy = globalData.deskStateType === DeskState.waiting || globalData.deskStateType === DeskState.playing;
    // When several hands are played in a row, the desk counts as busy even between them.
    if (isBusy && !hub.uiManager.getUIVisible('uiGamediss')) this.pendingJackpot = jackpot;
    else this.play(jackpot);
  }

  private play(jackpot: Jackpot): void {
    this.pendingJackpot = null;
    this.endGame();
    this.won = jackpot;
    this.left = getMjValueByType(jackpot);
    this.setOnTop(true);
    this.iconRoot.active = this.board.active = false;
    this.seletRoot.active = this.chest.node.active = true;
    this.chest.picture = pictureAt('art://item-box-closed');
    const chest = this.chest.node.setScale(0);
    tween(chest)
      .to(0.5, { scale: 1 }, { ease: 'backOut' })
      .call(() => {
        playSound('box');
        this.chest.picture = pictureAt('art://item-box-open');
      })
      .delay(1)
      .call(() => this.showTiles(jackpot))
      .start();
  }

  private showTiles({ reward_pool_gold: pools }: Jackpot): void {
    this.chest.node.active = false;
    this.board.active = true;
    for (const [index, row] of this.jackpotRoot.children.entries()) {
      row.child('money')!.component(Label)!.text = this.amount(pools[index] ?? 0);
      row.child('icon')!.component(Sprite)!.picture = this.currency();
    }
    this.showMarks();
    this.tiles = this.list.children.map((place, index) => new JackpotTile(place, index));
    this.scheduleOnce(() => this.showFinger(), 1.5);
  }

  private showFinger(): void {
    const { node } = this.tiles[randomInt(0, this.tiles.length)]!;
    const finger = this.fingerRoot;
    finger.active = this.isTouchMj = true;
    finger.setPosition(this.list.x + node.x + 44, this.list.y + node.y - 48);
    tween(finger).by(0.3, { x: 8, y: -8 }).by(0.3, { x: -8, y: 8 }).forever().start();
  }

  touch(index: number): void {
    const tile = this.tiles[index];
    this.fingerRoot.active = false;
    if (!tile || tile.value !== null || !this.isTouchMj || !this.left.length) return;
    this.isTouchMj = false;
    playSound('flip');
    const value = this.left.shift()!;
    tile.turn(value, () => {
      // The next hand may have started meanwhile.
      if (!this.tiles.includes(tile)) return;
      if (JACKPOTS[value - 1]) this.showover(value);
      this.isTouchMj = this.left.length > 0;
      if (!this.left.length) this.mjSelectOver();
    });
  }

  /** Marks another tile of a jackpot as turned up. */
  showover(row: number): void {
    this.lit[row - 1] = Math.min((this.lit[row - 1] ?? 0) + 1, MARK_COUNT);
    this.showMarks();
  }

  private showMarks(): void {
    for (const [row, pool] of this.jackpotRoot.children.entries()) {
      for (const [index, mark] of pool.child('marks')!.children.entries()) {
        const isLit = index < (this.lit[row] ?? 0);
        showFlatTile(mark, JACKPOTS[row]!.tile);
        stopTweens(mark);
        mark.setScale(1);
        mark.opacity = isLit ? 255 : 90;
        // Restarts all animations, so that the tiles blink together.
        if (isLit) tween(mark).to(0.4, { scale: 1.15 }).to(0.4, { scale: 1 }).forever().start();
      }
    }
  }

  private mjSelectOver(): void {
    for (const tile of this.tiles) if (tile.value === this.won!.reward_type) tile.flash();
    this.scheduleOnce(() => this.showReward(this.won!), 1.5);
  }

  private showReward({ reward_type: row, prop_num }: Jackpot): void {
    this.seletRoot.active = false;
    this.rewardRoot.active = true;
    this.hykRoot.active = row > 2;
    this.lb_title.text = dovTools.getBigRewardText(row);
    this.lb_money.text = `+${this.amount(prop_num)}`;
    this.rewardIcon.picture = this.currency('-pile');
    playSound('firework');
    stopTweens(this.rays);
    tween(this.rays).by(30, { angle: -360 }).forever().start();
    stopTweens(this.rewardBg.setScale(0));
    tween(this.rewardBg).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
  }

  private endGame(): void {
    this.unscheduleAll();
    for (const moved of [this.chest.node, this.fingerRoot]) stopTweens(moved);
    Object.assign(this, { won: null, left: [], tiles: [], lit: [], isTouchMj: false });
    this.seletRoot.active = this.rewardRoot.active = this.fingerRoot.active = false;
    this.setOnTop(false);
  }

  // ---- display

  /**
   * Puts the window above the settlement while there is something to see, otherwise below everything that opens at the
   * table.
   */
  private setOnTop(on: boolean): void {
    hub.uiManager.resetUiLayer(this.node, on ? LAYER.window + 1 : LAYER.table);
  }

  private amount(value: number): string {
    return dovTools.format_new(value, 0, globalData.isSuibeiRule() ? 2 : 1);
  }

  private currency(heap = '') {
    return pictureAt(`art://item-${globalData.isSuibeiRule() ? 'crystal' : 'coin'}${heap}`);
  }
}
