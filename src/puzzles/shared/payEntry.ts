import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { hub } from '../../hub.ts';
import { stamina } from './stamina.ts';
import { isPaidAlready, type Use } from './useUp.ts';

interface EntryOptions {
  /** Missing if the table has no row for the level. */
  level: { costId: number; costNum?: number } | null | undefined;
  propUse(use: Use): Promise<boolean>;
  /** Called if the player has too little stamina. */
  offerMore(): void;
  start(): void;
}

const payments = new OneAtATime();

/** Charges the price of a game, then starts it. Repeated taps only pay once. */
export async function payEntry({ level, propUse, offerMore, start }: EntryOptions): Promise<void> {
  if (!level) return void hub.UiToast.showToast('关卡配置表异常');
  if (payments.isBusy) return;
  const { costId, costNum = 0 } = level;
  const cost = { prop_id: costId, prop_num: costNum };
  if (!isPaidAlready(cost) && !hub.deskManager.canEnter_c10ttl(costNum, true)) return offerMore();
  const isPaid = !costNum || (await payments.run(() => propUse(cost)));
  if (isPaid) start();
  else stamina.refresh();
}
