import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { hub } from '../../hub.ts';
import { stamina } from './stamina.ts';
import { isAlreadyPaid, type PropCost } from './useUp.ts';

interface EntryOptions {
  /** The row of the level, or null if the table has none. */
  level: { costId: number; costNum?: number } | null | undefined;
  propUse(use: PropCost): Promise<boolean>;
  /** Called if the player has too little stamina. */
  offerMore(): void;
  start(): void;
}

const payments = new OneAtATime();

/** Charges the price of a game, then starts it. Repeated taps only pay once. */
export async function payEntry({ level, propUse, offerMore, start }: EntryOptions): Promise<void> {
  if (!level) {
    hub.UiToast.showToast('关卡配置表异常');
    return;
  }
  if (payments.isBusy) return;

  const { costId, costNum = 0 } = level;
  const price = { prop_id: costId, prop_num: costNum };
  // An earlier attempt may have been paid for although its response was lost. Then the player needs no more stamina.
  const canPay = isAlreadyPaid(price) || hub.deskManager.canEnter_c10ttl(costNum, true);
  if (!canPay) {
    offerMore();
    return;
  }

  const isFree = costNum === 0;
  const isPaid = isFree || (await payments.run(() => propUse(price)));
  if (isPaid) start();
  else stamina.refresh();
}
