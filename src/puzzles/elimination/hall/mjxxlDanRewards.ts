/*
 * Fills the shared reward window with this game's rows of xxlRank and a title for each settled
 * ranking. The rows come from a getter, so each access reads the table D afresh.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { SettledRanking } from '../../shared/dans.ts';
import { RankRewards, rewardsLayout } from '../../shared/RankRewards.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlDanRewards: mjxxlDanRewards;
  }
}

@window('ui_mjxxl://mjxxlDanRewards', rewardsLayout)
export class mjxxlDanRewards extends RankRewards {
  protected readonly titles = {
    [SettledRanking.season]: '榜单奖励',
    [SettledRanking.score]: '积分榜奖励',
    [SettledRanking.time]: '竞速榜奖励',
  };

  protected get allRewards() {
    return rowsOf(D.xxlRank);
  }
}
