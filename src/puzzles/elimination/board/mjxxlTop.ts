/*
 * Draws the bar above the tiles from the data of the current desk: clock, score with its target,
 * and the required hand types. `reload` draws everything for a game, and `showTime`,
 * `showAllScore` and `refreshHuTypes` then update one part each, reading the data afresh. The
 * score that was last shown is kept between calls, so that an animated update knows where to start
 * counting. Touching a hand type opens a panel with example tiles, which closes on a touch, when
 * the hand types are refreshed, or when the back button is pressed.
 */
import { D } from '../../../core/config/D.ts';
import { jumpNumberAction } from '../../../core/tools/moves.ts';
import { fortmatSecond } from '../../../core/tools/times.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { showQuestion } from '../../../net/questions.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { backBtn } from '../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { flatTile, showTileFace } from '../../../ui/kit/elements/tiles.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { mjxxl_model } from '../levels.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';
import { flyCups } from './flyCups.ts';
import { currentDesk } from './gameDesk_mjxxl.ts';
import type { mjxxlData } from './mjxxlData.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlTop: mjxxlTop;
  }
}

/**
 * At or below this many seconds, the time left is drawn in the urgent color.
 */
const URGENT_SECONDS = 30;
const COLORS = { time: INK.sum, urgent: '#FF6B5E', open: '#C9CFEA', done: '#FFE98A' } as const;
const numberStyle = { font: 'text', fontSize: 26, weight: 900, color: INK.sum } as const;

/**
 * Used both to build the entries of the list and to look up their named parts, so a renamed part
 * must also change in `refreshHuTypes`.
 */
const huTypeLayout = darkPanel(
  { size: [124, 44], radius: 22 },
  {
    'name@Label': text('', { at: [10, 0], size: [92, 30], fit: 'shrink', fontSize: 20, weight: 700 }),
    'tick@Sprite': image('art://glyph-check', { at: [-44, 0], size: [22, 22], color: COLORS.done }),
  },
);

const layout = screen({
  'btn_back@': backBtn({ edge: { left: 18, top: 14 } }),
  bar: autoLayout(
    { size: [1000, 60], edge: { top: 14 }, layout: { spacingX: 14, fit: false, align: 'middle' } },
    {
      'label_level@Label': text('', { ...numberStyle, fontSize: 28 }),
      'clock@': darkPanel(
        { size: [150, 50], radius: 25 },
        {
          icon: image('art://glyph-clock', { at: [-50, 0], size: [28, 28], color: INK.cream }),
          'label_time@Label': text('', { ...numberStyle, at: [14, 0] }),
          'warning@': badge('!', 'red', { at: [70, 16], size: [30, 30], round: true, hidden: true }),
        },
      ),
      'score@': darkPanel(
        { size: [250, 50], radius: 25 },
        {
          'progress@ProgressBar': progress({ at: [22, 0], size: [184, 34] }),
          'cup_icon@': group({ at: [-98, 0] }, { cup: image('art://game-trophy', { size: [56, 48] }) }),
          'label_target@Label': text('', { ...numberStyle, at: [22, 0], outline: '#3A1408', outlineWidth: 4 }),
        },
      ),
      'hutypes@': autoLayout({ size: [0, 44], layout: { spacingX: 8 } }, {}),
    },
  ),
  'typeGuide@': darkPanel(
    { size: [640, 150], at: [0, 196], hidden: true },
    {
      'pais@': autoLayout({ at: [0, 20], layout: { spacingX: 1 } }, {}),
      'typeName@Label': text('', { at: [0, -46], size: [600, 30], fit: 'shrink', fontSize: 22, color: INK.cream }),
    },
  ),
});

/** The bar above the tiles, with the clock, the score and the goals of a tower floor. */
@window('ui_mjxxl://mjxxlTop', layout)
export class mjxxlTop extends formOf(layout) {
  /** Closes the question whether to leave the game. Called when the game ends. */
  closeQuestion: Stop = () => {};
  /**
   * The score that the last call of `showAllScore` led to, where the next animated count starts.
   */
  private _cur_show_score = 0;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.withSharedCooldown(this.btn_back).Click(() => this.onClickBack());
    UIEventListener.Get(this.typeGuide).Click(() => this.hideTypeGuide());
  }

  private get data(): mjxxlData {
    // There must be a game on the desk: the methods that read this have no check of their own for
    // missing data.
    return currentDesk().data!;
  }

  override reload(): void {
    const { game_mode, curr_climbing_level, target } = this.data;
    const isTower = game_mode === mjxxl_model.CLIMB;

    this.label_level.node.active = isTower;
    this.label_level.text = `第${curr_climbing_level}关`;
    // A tower floor without a target score hides the whole score panel. Other modes keep the
    // panel, but lose the progress bar below if there is no target.
    this.score.active = !isTower || target > 0;
    this.progress.node.active = target > 0;
    this._cur_show_score = 0;
    this.showAllScore();
    this.showTime();
    this.refreshHuTypes();
  }

  /** Shows the time left, or the time used in time mode; "∞" if neither applies. */
  showTime(): void {
    const { timeLeft, game_mode } = this.data;
    // With 30 seconds left this is true, with 31 or 0 it is false. A game without a time limit has
    // null here and is never urgent.
    const isUrgent = timeLeft !== null && timeLeft > 0 && timeLeft <= URGENT_SECONDS;
    this.label_time.text = this.timeText();
    this.label_time.color = isUrgent ? COLORS.urgent : COLORS.time;
    // The red color appears in any mode with a time limit, but the pulsing badge only on tower
    // floors.
    this.showWarning(isUrgent && game_mode === mjxxl_model.CLIMB);
  }

  private timeText(): string {
    const { timeLeft, cur_use_time, game_mode } = this.data;
    // A time limit takes precedence over the mode, so the time used appears only if `timeLeft` is
    // null. Zero is not null and is still shown as a time.
    if (timeLeft !== null) return fortmatSecond(timeLeft);
    return game_mode === mjxxl_model.TIME ? fortmatSecond(cur_use_time) : '∞';
  }

  /** Shows or hides the warning that the time for a tower floor is running out. */
  private showWarning(isVisible: boolean): void {
    // Without this check, each call while the badge is already visible would restart its pulse
    // from the beginning.
    if (isVisible === this.warning.active) return;
    this.warning.active = isVisible;
    // Stopping the pulse can leave the badge at any scale between 1 and 1.25, so the scale is
    // reset afterwards.
    stopTweens(this.warning);
    this.warning.setScale(1);
    if (isVisible) tween(this.warning).to(0.4, { scale: 1.25 }).to(0.4, { scale: 1 }).forever().start();
  }

  /** Shows the score. With `isAnimated` it counts up from the one that was shown before. */
  showAllScore(isAnimated = false): void {
    const { all_score, target } = this.data;
    const showScore = (value: number) => {
      // An animated count goes on after `showAllScore` has returned, and the form may be gone by
      // then.
      if (!this.isValid) return;
      // Values during a count can be fractions and are rounded up, so 12.3 is shown as 13.
      const points = Math.ceil(value);
      this.label_target.text = target ? `${points}/${target}` : `${points}`;
      // The bar stops at full when the score passes the target: 1340 of 1000 gives 1, not 1.34. A
      // target of 0 would cause a division by zero, so the bar is set to 0 instead.
      this.progress.progress = target ? Math.min(1, value / target) : 0;
    };

    if (isAnimated) jumpNumberAction(0.1, this._cur_show_score, all_score, showScore);
    else showScore(all_score);
    // Set at once, not when the count ends. If the score goes from 100 to 300 and then to 450
    // while still counting, the second count starts at 300.
    this._cur_show_score = all_score;
  }

  /** Animates trophy cups that fly from the groups of a declared hand to the score. */
  showFlyCupAni(groups: readonly Vec3[]): void {
    // Without a visible score panel the cups would have nowhere to fly to.
    if (this.score.active) flyCups(this.cup_icon, groups);
  }

  /** Lists the hand types that the floor requires, and ticks off the declared ones. */
  refreshHuTypes(): void {
    // An open example may belong to a type that is no longer in the list.
    this.hideTypeGuide();

    const { requiredTypes } = this.data;
    this.hutypes.active = requiredTypes.length > 0;
    repeat(this.hutypes, huTypeLayout, requiredTypes, (node, { type, isDone }) => {
      const { name, tick } = fieldsOf(node, huTypeLayout);
      // A type without a row in the table gets an empty name instead of failing.
      name.assign({ text: D.xxlType[type]?.name ?? '', color: isDone ? COLORS.done : COLORS.open });
      tick.picture = pictureAt(isDone ? 'art://glyph-check' : 'art://glyph-help');
      UIEventListener.Get(node).Click(() => this.onClickHuTip(type));
    });
  }

  /** Shows example tiles for a hand type; 0 hides the example. */
  onClickHuTip(type: number): void {
    const row = D.xxlType[type];
    this.typeGuide.active = !!row;
    if (!row) return;

    // The name stands in only if the row has no `wordTips`. Likewise, a row without `modelTips`
    // shows the text with no tiles.
    this.typeName.text = row.wordTips ?? row.name;
    repeat(this.pais, flatTile(40), row.modelTips ?? [], showTileFace);
  }

  hideTypeGuide(): void {
    this.onClickHuTip(0);
  }

  private onClickBack(): void {
    this.hideTypeGuide();
    const question = { message: '是否退出房间？', ok: '确定', cancel: '取消' };
    // The game is left only through the callback of the question. The returned function is kept
    // because the game can end while the question is still open.
    this.closeQuestion = showQuestion(question, () => mjxxlStrengthManager.back_game_hall());
  }
}
