import type { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { format } from '../../../../core/tools/numbers.ts';
import { isToday } from '../../../../core/tools/today.ts';
import { watchAd } from '../../../../core/tools/watchAd.ts';
import type { Component } from '../../../../engine/Component.ts';
import { hub } from '../../../../hub.ts';
import { highlightGoods } from '../../../../services/shop/purchaseWords.ts';
import type { Element } from '../../../../ui/kit/layout.ts';
import { MiniGame } from '../frame/MiniGame.ts';

/** An amount of coins (`currency` 0) or crystals (1). */
interface Sum {
  amount: number;
  currency: number;
}

export const amountText = ({ amount, currency }: Sum): string => (currency ? format(amount, 2, 2) : format(amount));
export const currencyIcon = ({ currency }: Sum): string => `art://item-${currency ? 'crystal' : 'coin'}`;

interface CollectOptions extends Sum {
  /** The price for collecting the amount; 0 if it is free or costs only an advertisement. */
  diamonds: number;
  /** A value of `AdSceneType`; 0 for none. */
  advert: number;
  /** The scene whose buttons are updated afterwards; by default that of the hall. */
  scene?: SCENE_TYPE;
}

/** Extra turns that players have earned with an advertisement, and when they earned them. */
const extraTurns = new Map<string, { after: number; at: number }>();

/** The base of games in which the player wins an amount and then collects it. */
class SumGame extends MiniGame {
  /** The message for players who don't watch an advertisement to its end. */
  protected readonly skippedMessage: string | undefined = undefined;

  /**
   * The number of turns after which the player earned an extra one today; -1 if there is none. Kept when the window
   * closes, because the server is notified only when that turn is taken.
   */
  protected get extraTurnAfter(): number {
    const { after, at } = extraTurns.get(this.extraTurnKey) ?? { after: -1, at: 0 };
    return isToday(at) ? after : -1;
  }

  protected set extraTurnAfter(after: number) {
    extraTurns.set(this.extraTurnKey, { after, at: globalData.getServerTime() });
  }

  private get extraTurnKey(): string {
    return `${globalData.myUid} ${this.parms.act_id}`;
  }

  /**
   * Calls `onWatched` once the player has watched an advertisement. Players who are streaming live don't have to watch
   * it.
   */
  protected watchAdvert(scene: number, onWatched: () => void, onMissed?: () => void): void {
    if (this.isBusy) return;
    if (hub.liveHelper.isLiveing) {
      hub.UiToast.showToast('直播期间已为您跳过广告');
      onWatched();
    } else watchAd(scene, onWatched, { owner: this, skipped: this.skippedMessage, onMissed });
  }

  /**
   * Lets the player pay the price, gives them the amount and closes the window. If the game is a page of another
   * window, it stays open and shows what comes next.
   */
  protected collect({ diamonds, advert, scene, ...sum }: CollectOptions): void {
    const receiveAmount = () => void this.receiveAmount(scene);
    const purchaseText = `购买${highlightGoods(`${amountText(sum)}${sum.currency ? '穗贝' : '金币'}`)}`;
    if (diamonds) this.pay({ diamonds, purpose: purchaseText, follows: '充值成功后将自动兑换活动奖励' }, receiveAmount);
    else if (advert) this.watchAdvert(advert, receiveAmount);
    else receiveAmount();
  }

  private async receiveAmount(scene?: SCENE_TYPE): Promise<void> {
    const isCurrent = this.trackOpening();
    let isGiven = false;
    const onWon = () => {
      isGiven = true;
      void hub.activityManager.checkStaticActive(scene);
    };
    await this.play({ ask: () => this.take(), won: onWon });
    if (isGiven && isCurrent() && !this.isHosted) this.leave();
  }
}

/** Returns `SumGame` as the base class of a game whose page has this layout. */
export function sumGameOf<Binds>(_page: Element<any, Binds>): new () => SumGame & Omit<Binds, keyof Component> {
  return SumGame as never;
}
