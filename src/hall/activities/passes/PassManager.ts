import { ManagerHelper } from '../../../core/cache/ManagerHelper.ts';
import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Stop } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import type { Sale } from '../../../services/shop/shopTypes.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';
import type { Level } from './track/levels.ts';

/**
 * The base of the season pass and the bounty pass. A pass gives rewards for each level that the player reaches during a
 * season. Some of them have to be unlocked by a purchase.
 */
export abstract class PassManager extends ManagerHelper {
  private readonly claims = new OneAtATime();

  /** When the season ends, in seconds; 0 while that isn't known. */
  protected abstract get endTime(): number;
  /** The goods that unlock the paid rewards. */
  abstract get currGoodsInfo(): GoodsRow | undefined;
  /** Called when the paid rewards have been unlocked. */
  abstract setBuyState(): void;
  abstract get levels(): Level[];

  override wake(): Stop {
    return combineStops(super.wake(), eventMananger.AddListener(EventName.on_bought, this.on_bought, this));
  }

  /**
   * Returns whether the season has ended; also true while its end isn't known. With `withMessage`, the player is then
   * told that it has ended.
   */
  checkOver(withMessage = false): boolean {
    const isOver = serverTime.now() / 1000 > this.endTime;
    if (isOver && withMessage) hub.UiToast.showToast('本期活动已结束');
    return isOver;
  }

  /** Sends a request, unless another one is still waiting for its response or the season has ended. */
  protected async sendDuringSeason<Reply>(send: () => Promise<Reply | null>): Promise<Reply | null> {
    return this.claims.run(async () => (this.checkOver(true) ? null : send()));
  }

  /**
   * Sends a claim under the same conditions as `sendDuringSeason`, and shows a waiting message if the response takes
   * long.
   */
  protected claim<Reply>(send: () => Promise<Reply | null>): Promise<Reply | null> {
    return this.sendDuringSeason(() => withWaitingOverlay(send()));
  }

  on_bought({ goods }: Sale): void {
    if (goods.includes(this.currGoodsInfo?.goods_id ?? 0)) this.setBuyState();
  }
}
