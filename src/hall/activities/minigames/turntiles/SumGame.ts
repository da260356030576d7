import { CURRENCIES, currencyOfType } from '../../../../core/config/currencies.ts';
import type { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import { isToday } from '../../../../core/tools/today.ts';
import { watchAd } from '../../../../core/tools/watchAd.ts';
import { Particles, registerParticles } from '../../../../engine/animation/Particles.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { highlightGoods } from '../../../../services/shop/purchaseWords.ts';
import { baseWithFields } from '../../../../ui/kit/layout.ts';
import { MiniGame } from '../frame/MiniGame.ts';

interface Sum {
  amount: number;
  /** The `ruletype` of the won currency. */
  currency: number;
}

export const amountText = ({ amount, currency }: Sum): string => formatItemNum(currencyOfType(currency).item, amount);

const burst = { count: 12, size: 40, seconds: 1, reach: 260, fall: 300 };
for (const { icon } of CURRENCIES) registerParticles({ [`turntiles/${icon}`]: { ...burst, picture: icon } });

/** Scatters coins, or pieces of another currency, from a node when the player has won some. */
export function playBurst(node: Node, currency: number): void {
  node.ensureComponent(Particles).play(`turntiles/${currencyOfType(currency).icon}`);
}

interface CollectOptions extends Sum {
  /** The price for collecting the won amount, in diamonds; 0 if it is free or costs only an advertisement. */
  diamonds: number;
  /** The advertisement to watch before collecting the amount, a value of `AdSceneType`; 0 for none. */
  advert: number;
  /** Where activity buttons are updated after the player has collected the amount; by default, in the hall. */
  scene?: SCENE_TYPE;
}

interface ExtraTurn {
  /** The number of turns that the player had taken before earning the extra one. */
  afterTurns: number;
  earnedAt: number;
}

/**
 * Extra turns that players have earned by watching an advertisement, by player and activity. Kept here while the window
 * is closed, because the server doesn't know about an extra turn before the player takes it.
 */
const extraTurns = new Map<string, ExtraTurn>();

/** The base of games in which the player wins an amount of coins or crystals and then collects it. */
abstract class SumGame extends MiniGame {
  /** The message for players who don't watch an advertisement to its end. */
  protected readonly skippedMessage: string | undefined = undefined;

  /** The number of turns that the player has taken in the current game. */
  protected abstract get turnsTaken(): number;

  protected override draw(_data: this['currDetailData']): void {
    // Otherwise, a used extra turn would count again once the player has taken as many turns in the next game.
    if (!this.hasExtraTurn) extraTurns.delete(this.extraTurnKey);
  }

  /** Whether the player has earned an extra turn today and hasn't taken it yet. */
  protected get hasExtraTurn(): boolean {
    const extraTurn = extraTurns.get(this.extraTurnKey);
    return extraTurn?.afterTurns === this.turnsTaken && isToday(extraTurn.earnedAt);
  }

  protected addExtraTurn(): void {
    extraTurns.set(this.extraTurnKey, { afterTurns: this.turnsTaken, earnedAt: globalData.getServerTime() });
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
      return;
    }

    watchAd(scene, onWatched, { owner: this, skipped: this.skippedMessage, onMissed });
  }

  /**
   * Gives the player the won amount after they have paid its price, if there is one. Then closes the window, unless the
   * game is shown as a page of another window.
   */
  protected collect({ amount, currency, diamonds, advert, scene }: CollectOptions): void {
    const receiveAmount = () => void this.receiveAmount(scene);

    if (diamonds) {
      const purpose = `购买${highlightGoods(amountText({ amount, currency }) + currencyOfType(currency).name)}`;
      this.payThen({ diamonds, purpose, topUpNote: '充值成功后将自动兑换活动奖励' }, receiveAmount);
    } else if (advert) {
      this.watchAdvert(advert, receiveAmount);
    } else {
      receiveAmount();
    }
  }

  private async receiveAmount(scene?: SCENE_TYPE): Promise<void> {
    const isCurrent = this.trackOpening();
    // Stays false if the server refuses the request.
    let isReceived = false;

    await this.makeMove({
      send: () => this.requestPrize(),
      showPrize: () => {
        isReceived = true;
        void hub.activityManager.checkStaticActive(scene);
      },
    });
    if (isReceived && isCurrent() && !this.isHosted) this.leave();
  }
}

/** Returns `SumGame` as the base class of a game whose page has this layout. */
export const sumGameOf = baseWithFields(SumGame);
