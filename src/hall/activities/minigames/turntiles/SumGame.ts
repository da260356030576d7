import type { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { format } from '../../../../core/tools/numbers.ts';
import { isToday } from '../../../../core/tools/today.ts';
import { watchAd } from '../../../../core/tools/watchAd.ts';
import type { Component } from '../../../../engine/Component.ts';
import { hub } from '../../../../hub.ts';
import { boughtText } from '../../../../services/shop/purchaseWords.ts';
import type { Element } from '../../../../ui/kit/layout.ts';
import { MiniGame } from '../frame/MiniGame.ts';

/** An amount of coins (0) or of crystals (1). */
export interface Sum {
  amount: number;
  currency: number;
}

export const sumText = ({ amount, currency }: Sum): string => (currency ? format(amount, 2, 2) : format(amount));
export const sumIcon = ({ currency }: Sum): string => `art://item-${currency ? 'crystal' : 'coin'}`;

interface Collecting extends Sum {
  /** What it costs; 0 for nothing but an advertisement. */
  diamonds: number;
  /** Of `AdSceneType`; 0 for none. */
  advert: number;
  /** Whose buttons change with it; those of the hall unless given. */
  scene?: SCENE_TYPE;
}

/** Turns that players have earned with an advertisement, and when. */
const earned = new Map<string, { after: number; at: number }>();

/** The base of a game in which a sum is won and then collected. */
export class SumGame extends MiniGame {
  /** What he is told who doesn't watch an advertisement to its end. */
  protected readonly skipped: string | undefined = undefined;

  /**
   * After how many turns one more was earned today; -1 for none. It outlives the window, as the server hears of it only
   * with that turn.
   */
  protected get earnedAfter(): number {
    const { after, at } = earned.get(this.ownKey) ?? { after: -1, at: 0 };
    return isToday(at) ? after : -1;
  }

  protected set earnedAfter(after: number) {
    earned.set(this.ownKey, { after, at: globalData.getServerTime() });
  }

  private get ownKey(): string {
    return `${globalData.myUid} ${this.parms.act_id}`;
  }

  /** Runs when the player has watched an advertisement; who streams live is spared it. */
  protected watch(scene: number, then: () => void, onMissed?: () => void): void {
    if (this.isBusy) return;
    if (hub.liveHelper.isLiveing) {
      hub.UiToast.showToast('直播期间已为您跳过广告');
      then();
    } else watchAd(scene, then, { owner: this, skipped: this.skipped, onMissed });
  }

  /** Lets the player pay in the way that is asked for, gives him the sum and closes; a page shows what comes next. */
  protected collect({ diamonds, advert, scene, ...sum }: Collecting): void {
    const receive = () => void this.receive(scene);
    const words = `购买${boughtText(`${sumText(sum)}${sum.currency ? '穗贝' : '金币'}`)}`;
    if (diamonds) this.pay({ diamonds, purpose: words, follows: '充值成功后将自动兑换活动奖励' }, receive);
    else if (advert) this.watch(advert, receive);
    else receive();
  }

  private async receive(scene?: SCENE_TYPE): Promise<void> {
    const still = this.opening();
    let isGiven = false;
    const won = () => {
      isGiven = true;
      void hub.activityManager.checkStaticActive(scene);
    };
    await this.play({ ask: () => this.take(), won });
    if (isGiven && still() && !this.isHosted) this.leave();
  }
}

/** The base of such a game whose page has this layout. */
export function sumGameOf<Binds>(_page: Element<any, Binds>): new () => SumGame & Omit<Binds, keyof Component> {
  return SumGame as never;
}
