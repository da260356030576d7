import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { sleep } from '../../../../core/timers/sleep.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import { log } from '../../../../engine/log.ts';
import { hub } from '../../../../hub.ts';
import { isWithinLimit } from '../../../../services/shop/goodsTexts.ts';
import { isOwned } from '../../../../services/shop/offers.ts';
import type { GradedTask } from '../../taskPages/gradedTasks.ts';
import type { Level } from '../track/levels.ts';
import type { QslManager } from './QslManager.ts';

declare module '../../../../core/wire/hall/shop.ts' {
  interface ShopEntry {
    real_price?: number;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_qsl_redpointchange: [];
  }
}

const countClaimable = (tasks: readonly GradedTask[]) =>
  tasks.filter(({ status }) => status.includes(ClaimState.CLAIMABLE)).length;

/** How long to wait before the rewards are counted, in milliseconds. */
const COUNT_DELAY = 100;

function countOpenRewards(levels: readonly Level[]): number {
  let count = 0;
  for (const { free, paid } of levels) {
    if (free.state === ClaimState.CLAIMABLE) count += free.props.length;
    if (paid.state === ClaimState.CLAIMABLE) count += paid.props.length;
  }
  return count;
}

/** Counts the rewards that are waiting on the pages of the season pass, for their red dots and that of its button. */
export class SeasonDots {
  private isCounting = false;
  /** The id of the activity whose rewards are counted next; 0 for none. */
  private nextActivity = 0;

  constructor(private readonly pass: QslManager) {}

  /** Counts the rewards that can be claimed now. Calls during a count trigger just one more count afterwards. */
  async count(actId: number): Promise<void> {
    this.nextActivity = actId;
    if (this.isCounting) return;

    this.isCounting = true;
    while (this.nextActivity) {
      // Waits first, because several calls follow each other quickly after a login.
      await sleep(COUNT_DELAY);
      const currentActivity = this.nextActivity;
      // Another call during this count sets the activity again, so that the loop continues.
      this.nextActivity = 0;
      await this.updateCounts(currentActivity).catch((error) => log.error('season pass: counting', error));
    }

    this.isCounting = false;
  }

  /**
   * Loads the levels, the tasks and the shop of the season pass one after the other, and counts what can be claimed or
   * bought there. If one of them can't be loaded, the red dots aren't updated.
   */
  private async updateCounts(actId: number): Promise<void> {
    const { pass } = this;
    pass.switchActivity(actId);

    const isConfigOutdated = !pass.currConfig || pass.checkOver();
    if (isConfigOutdated) {
      const config = await pass.getConfig();
      if (!config) return;
    }

    const user = await pass.getUserStates();
    if (!user) return;
    pass.levelredpoint = countOpenRewards(pass.levels);

    const tasks = await pass.getTaskStates();
    if (!tasks) return;
    pass.taskredpoint_1 = countClaimable(pass.currTaskList_1);
    pass.taskredpoint_2 = countClaimable(pass.currTaskList_2);

    const shop = await hub.shopService.getShopList({ shop_id: ShopType.QSLItem });
    if (!shop || !pass.isActivity(actId)) return;
    pass.shopredpoint = shop.goods_list.filter((entry) => this.canBuy(entry)).length;

    eventMananger.sendEvent(EventName.on_qsl_redpointchange);
    const totalCount = pass.levelredpoint + pass.taskredpoint_1 + pass.taskredpoint_2 + pass.shopredpoint;
    hub.redPointHelper.setActCount(actId, totalCount);
  }

  private canBuy(entry: ShopEntry): boolean {
    const { cond_value = 0, real_price = 0 } = entry;
    const coins = hub.userBagManager.getValidItemCountById(globalData.QSLItemID);
    const isLevelReached = cond_value <= this.pass.user.user_lv;
    const isAffordable = real_price <= coins;
    return isLevelReached && isAffordable && isWithinLimit(entry) && !isOwned(entry);
  }
}
