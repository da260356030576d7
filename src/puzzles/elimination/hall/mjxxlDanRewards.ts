import { D, rowsOf } from '../../../core/config/D.ts';
import type { Prop } from '../../../services/player/items.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { c10ttlDanRewards, rewardsLayout } from '../../maketen/pages/dan/c10ttlDanRewards.ts';
import type { RankReward } from '../../shared/dans.ts';
import { rewardsOf } from '../levels.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlDanRewards: mjxxlDanRewards;
  }
}

/** What the places of a ranking are worth. */
@window('ui_mjxxl://mjxxlDanRewards', rewardsLayout)
export class mjxxlDanRewards extends c10ttlDanRewards {
  protected override readonly titles = ['', '榜单奖励', '积分榜奖励', '竞速榜奖励'];

  protected override get bands(): RankReward[] {
    return rowsOf(D.xxlRank);
  }

  protected override propsOf({ itemId, itemCount }: RankReward): Prop[] {
    return rewardsOf(itemId, itemCount);
  }
}
