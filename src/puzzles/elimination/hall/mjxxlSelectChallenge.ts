import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { RankType } from '../../maketen/hall/c10ttlRank.ts';
import { COLORS, modeCard, showPrice } from '../../maketen/hall/modeCard.ts';
import { getLevelConfig, mjxxl_model } from '../levels.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlSelectChallenge: mjxxlSelectChallenge;
  }
}

const rankBtn = (name: string, x: number) => btn(name, { size: [150, 56], fontSize: 24, color: 'jade', at: [x, -206] });

const layout = dialog(
  { size: [640, 560], title: '挑战模式' },
  {
    'btn_play_time@': modeCard(
      { name: '竞速', words: '最快达到目标分', icon: 'art://glyph-clock', colors: COLORS.blue },
      { at: [-140, 32] },
    ),
    'btn_play_score@': modeCard(
      { name: '积分', words: '限时内多多得分', icon: 'art://item-exp-star', colors: COLORS.gold },
      { at: [140, 32] },
    ),
    'btn_rank_time@': rankBtn('竞速榜', -140),
    'btn_rank_score@': rankBtn('积分榜', 140),
    'btn_close@': closeBtn(),
  },
);

/** The two ways to play for a ranking. */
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
