/*
 * Connects the buttons for the time and score modes to the manager and to the ranking window. The
 * play buttons go through mjxxlStrengthManager.enter, which charges the price, starts the game and
 * then hides this window; if the game doesn't start, the window stays open. The ranking buttons
 * pass on a RankType, which is a different number from the mode.
 */
import type { Node } from '../../../engine/Node.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { showPrice } from '../../shared/modeCard.ts';
import { RankType } from '../../shared/RankForm.ts';
import { rankedModes } from '../../shared/rankedModes.ts';
import { getLevelConfig, mjxxl_model } from '../levels.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlSelectChallenge: mjxxlSelectChallenge;
  }
}

const layout = rankedModes('挑战模式', '最快达到目标分', '限时内多多得分');

/** Lets the player choose between the two ranked modes. */
@window('ui_mjxxl://mjxxlSelectChallenge', layout)
export class mjxxlSelectChallenge extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    const showRank = (type: number) => showForm('mjxxlRank', type);
    UIEventListener.Get(this.btn_play_time).Click(() => mjxxlStrengthManager.enter(mjxxl_model.TIME, this));
    UIEventListener.Get(this.btn_play_score).Click(() => mjxxlStrengthManager.enter(mjxxl_model.SCORE, this));
    UIEventListener.Get(this.btn_rank_time).Click(() => showRank(RankType.time));
    UIEventListener.Get(this.btn_rank_score).Click(() => showRank(RankType.score));
  }

  override reload(): void {
    // Floor 0 is a mere placeholder, since getLevelConfig looks at the floor only in the tower
    // mode. Without a row for the mode, the price shown is 0.
    showPrice(this.btn_play_time, getLevelConfig(mjxxl_model.TIME, 0)?.costNum ?? 0);
    showPrice(this.btn_play_score, getLevelConfig(mjxxl_model.SCORE, 0)?.costNum ?? 0);
  }
}
