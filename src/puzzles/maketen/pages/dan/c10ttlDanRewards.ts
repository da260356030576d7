/*
 * Gives the shared rewards window the make-ten titles, one for each kind of settled ranking, and
 * its table of rewards.
 */
import { D, rowsOf } from '../../../../core/config/D.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { SettledRanking } from '../../../shared/dans.ts';
import { RankRewards, rewardsLayout } from '../../../shared/RankRewards.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlDanRewards: c10ttlDanRewards;
  }
}

@window('ui_c10pages://c10ttlDanRewards', rewardsLayout)
export class c10ttlDanRewards extends RankRewards {
  protected readonly titles = {
    [SettledRanking.season]: '赛季奖励',
    [SettledRanking.score]: '积分榜奖励',
    [SettledRanking.time]: '竞速榜奖励',
  };

  /**
   * As a getter, this reads the table on each access instead of when the window is created.
   */
  protected get allRewards() {
    return rowsOf(D.RankrewardConfig);
  }
}
