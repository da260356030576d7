/*
 * Shows how a time or score game went and offers another game or the way back to the start screen.
 * For each result, reload reads the finished game from currentDesk(), fills in the texts, holds
 * the buttons back and branches by mode into showTime or showPoints. A score result, or a won time
 * result, then goes to submit, whose late reply can only reveal the record badge. Mode, points and
 * seconds are not kept here, so the desk must still hold the finished game while this window is
 * open.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import { timeDuration } from '../../../core/tools/times.ts';
import type { Node } from '../../../engine/Node.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { headFrame } from '../../../ui/kit/elements/headFrame.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { gameBtn, setGameBtn } from '../../shared/gameBtn.ts';
import { outcomeBanner, outcomeInk, showOutcome } from '../../shared/outcome.ts';
import { NEW_RECORD, RankType } from '../../shared/RankForm.ts';
import { currentDesk } from '../board/gameDesk_mjxxl.ts';
import { mjxxl_model } from '../levels.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlGoldDiss: mjxxlGoldDiss;
  }
}

const layout = dialog(
  { size: [680, 440], staysOpen: true },
  {
    outcome: outcomeBanner(172),
    'reason@Label': text('', { at: [0, 46], fontSize: 24, weight: 700, color: INK.second }),
    user: card(
      { at: [0, -34], size: [480, 104] },
      {
        'imghead@Sprite': image('art://face-01', { at: [-184, 0], size: [60, 60] }),
        'frame@Skeleton': headFrame({ at: [-184, 0], size: [60, 60] }),
        'user_name@Label': nick(265, { at: [-134, 22], anchor: [0, 0.5], fontSize: 22 }),
        'score@Label': text('', { at: [-134, -16], anchor: [0, 0.5], fontSize: 34, weight: 900 }),
        'new_win@': badge('新纪录', 'red', { at: [180, 0], hidden: true }),
      },
    ),
    'buttons@': autoLayout(
      { at: [0, -148], layout: { spacingX: 28 } },
      {
        'btn_hall@': btn('返回', { size: [190, 72], color: 'jade' }),
        'btn_goon@': gameBtn({ size: [240, 72] }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** Result window of a ranked game. Submits the result to the ranking, except in time mode if the player has lost. */
@window('ui_mjxxl://mjxxlGoldDiss', layout)
export class mjxxlGoldDiss extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    // The mode is read on the click, because this one handler serves results of both modes. The
    // window hides only once the price has been paid and the new game starts.
    UIEventListener.Get(this.btn_goon).Click(() => mjxxlStrengthManager.enter(currentDesk().data!.game_mode, this));
    // Both buttons leave the same way: back_game_hall resets the desk and opens the start screen.
    for (const button of [this.btn_hall, this.btnClose])
      UIEventListener.withSharedCooldown(button).Click(() => mjxxlStrengthManager.back_game_hall());
  }

  override reload(isWin: boolean): void {
    const { game_mode, rules } = currentDesk().data!;
    const isTimed = game_mode === mjxxl_model.TIME;

    showOutcome(this, isWin);
    // Running out of time is a win in score mode, where the player only has to last until the
    // limit. Running out of matching tiles is the reason shown for a loss in both modes.
    const winReason = isTimed ? '达到目标分！' : '时间到！';
    this.reason.text = isWin ? winReason : '没有可以消除的牌了';
    this.user_name.color = this.score.color = outcomeInk(isWin);
    void showPlayer(globalData.myUid, { head: this.imghead, frame: this.frame, name: this.user_name });

    // Time may run out while the player is still tapping tiles. The buttons appear a second later, so that no such tap
    // pays for another game.
    this.setButtonsVisible(false);
    this.scheduleOnce(() => this.setButtonsVisible(true), 1);
    setGameBtn(this.btn_goon, '再来一局', rules.costNum);

    // Clears the badge of an earlier result. It has to happen before submit, which shows the badge
    // again if the reply reports a record.
    this.new_win.active = false;
    if (isTimed) this.showTime(isWin);
    else this.showPoints(isWin);
  }

  /**
   * A lost score game is submitted as well, unlike a lost time game. Its points go out with isWin
   * false, which req_setRank sends as settle type 2.
   */
  private showPoints(isWin: boolean): void {
    const { all_score: points } = currentDesk().data!;
    this.score.text = `${points}分`;
    void this.submit(RankType.score, points, isWin);
  }

  /** Shows how long the game took. The time only counts if the player has won. */
  private showTime(isWin: boolean): void {
    if (!isWin) {
      this.score.text = '未通过';
      return;
    }

    const { cur_use_time: seconds } = currentDesk().data!;
    // Falls back to zero seconds if timeDuration returns an empty text, so that the label isn't
    // left blank.
    this.score.text = timeDuration(seconds) || '0秒';
    void this.submit(RankType.time, seconds, isWin);
  }

  /**
   * The close button lies outside the row of buttons, so both have to be switched; hiding the row
   * alone would leave a way to tap the window away.
   */
  private setButtonsVisible(isVisible: boolean): void {
    this.buttons.active = this.btnClose.active = isVisible;
  }

  /** Submits points or seconds, and marks the result of a won game if it is the player's best. */
  private async submit(rankType: number, result: number, isWin: boolean): Promise<void> {
    // Must be taken before the await. By the time the reply arrives, the window may have closed,
    // and the badge would then no longer belong to what it shows.
    const isCurrent = this.trackOpening();
    const response = await mjxxlStrengthManager.req_setRank(rankType, result, isWin);
    // A failed request gives null, which leaves the badge hidden.
    if (isCurrent()) this.new_win.active = isWin && response?.is_new === NEW_RECORD;
  }
}
