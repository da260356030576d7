import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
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
    const modes = [
      [this.btn_play_time, this.btn_rank_time, mjxxl_model.TIME, RankType.time],
      [this.btn_play_score, this.btn_rank_score, mjxxl_model.SCORE, RankType.score],
    ] as const;
    for (const [card, rank, mode, type] of modes) {
      UIEventListener.Get(card).Click(() => mjxxlStrengthManager.enter(mode, this));
      UIEventListener.Get(rank).Click(() => hub.uiManager.getUiFrm('mjxxlRank', (form) => form.show(type)));
    }
  }

  override reload(): void {
    showPrice(this.btn_play_time, getLevelConfig(mjxxl_model.TIME, 0)?.costNum ?? 0);
    showPrice(this.btn_play_score, getLevelConfig(mjxxl_model.SCORE, 0)?.costNum ?? 0);
  }
}
