import { D } from '../../core/config/D.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { successOrNull, successOrShowFailure } from '../../core/tools/replies.ts';
import { Hall, type HallReply } from '../../core/wire/hallMessages.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { mergeProps, toProps } from './items.ts';
import { me } from './me.ts';
import { canOpenPopup, HALL_IS_FREE, type Popup, popup } from './PopupQueue.ts';

declare module '../../hub.ts' {
  interface Hub {
    accountManager: AccountManager;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_get_can_charge_done: [];
  }
}

/** How to point out the rewards for account levels that can be claimed. */
export const RewardHint = { BIG: 1, SMALL: 2, NONE: 3 } as const;

/**
 * Rewards of account levels whose `tips_type` is missing or at most this value are pointed out with `RewardHint.BIG`.
 */
const BIG_TIPS = 1;

/**
 * Row of `Client_Config` with the cities where top-ups are forbidden on iOS, and row of `onoff` that switches the
 * exchange of prizes.
 */
const CLOSED_CITIES_ROW = 8;
const EXCHANGE_SWITCH = 16;

interface Availability {
  ret: number;
  /** Any value except 0 means that the feature is available to the account. */
  is_open: number;
}

/** Manages the rewards of the account levels, and whether the account may top up and use the exchange. */
export class AccountManager {
  /** The account level whose rewards are shown in the level window. */
  currentLv = 0;
  /** Account levels whose free reward can be claimed. */
  readonly canRecvObj = new Set<number>();
  /** Whether the player may top up: -1 means not known yet, 0 forbidden, and 1 allowed. */
  canCharge = -1;
  /** Any value except 0 means that the player may exchange prizes. */
  canDuihuan = 0;
  /** The account level before the player rose, until they have seen the message about it; otherwise 0. */
  private previousLevel = 0;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.currentLv = 0;
    this.canRecvObj.clear();
    this.canCharge = -1;
    this.canDuihuan = 0;
    this.previousLevel = 0;
  }

  // ---- announcing a new level

  /**
   * Called when the account has reached a new level. If the player rises several times before the message is shown,
   * keeps the first of the previous levels.
   */
  setLevelUp(previousLevel: number): void {
    this.previousLevel ||= previousLevel;
    this.announceLevelUp();
  }

  /** Announces a new account level, once the player is in the hall and all other popups have closed. */
  @listen_method(HALL_IS_FREE)
  announceLevelUp(): void {
    if (this.previousLevel && canOpenPopup()) hub.userManager.queuePopups(() => this.createLevelPopup());
  }

  /** Creates the message about the new account level. Returns null if there is nothing to announce any more. */
  private createLevelPopup(): Popup | null {
    if (!this.previousLevel) return null;

    // Popups that are still waiting may be canceled, so the level only counts as announced once this one is shown.
    const markAnnounced = () => {
      this.previousLevel = 0;
    };

    const levelPopup = popup('uiaccountlevelup', (form) => {
      form.show();
      form.setData({ old_level: this.previousLevel, new_level: me().account_level });
      markAnnounced();
    });
    return { ...levelPopup, failed: markAnnounced };
  }

  // ---- rewards for account levels

  /**
   * Fetches the account levels whose free reward can be claimed. Returns null if the request failed, as does
   * `getFreeReward`.
   */
  async getFreeCanGet(): Promise<HallReply<'getClaimableLevels'> | null> {
    const response = successOrNull(await request(Hall.getClaimableLevels));
    if (!response) return null;

    this.canRecvObj.clear();
    for (const level of response.can_recv_lv) this.canRecvObj.add(level);
    return response;
  }

  /**
   * Claims the free rewards of account levels and shows them. If that fails, shows an error and fetches again which ones
   * can be claimed.
   */
  async getFreeReward(levels: number[]): Promise<{ reward: Prop[] } | null> {
    const response = successOrShowFailure(await request(Hall.claimLevelRewards, { levels }));
    if (!response) {
      await this.getFreeCanGet();
      return null;
    }

    for (const level of levels) this.canRecvObj.delete(level);
    hub.UiPropRewards.showProp({ props: mergeProps(response.reward) });

    return response;
  }

  /** Returns how to point out the rewards that can be claimed, as a `RewardHint`. */
  canGetFreeRward(): (typeof RewardHint)[keyof typeof RewardHint] {
    const rows = [...this.canRecvObj].flatMap((level) => D.accountLevel[level] ?? []);
    if (!rows.length) return RewardHint.NONE;

    const needsBigHint = rows.some(({ tips_type }) => (tips_type ?? 0) <= BIG_TIPS);
    return needsBigHint ? RewardHint.BIG : RewardHint.SMALL;
  }

  // ---- top-ups and exchange

  /**
   * Updates `canCharge`, which says whether the player may top up. It is always 1 except in the iOS versions of the app
   * and of the mini-game.
   */
  async getCanCharge(): Promise<void> {
    const isRestricted = env.os === 'ios' && (env.native || env.miniGame);
    if (!isRestricted) {
      this.canCharge = 1;
    } else if (isInClosedCity()) {
      this.canCharge = 0;
    } else {
      const response = successOrNull(await request(Hall.isTopUpOpen));
      this.canCharge = response?.is_open ?? this.canCharge;
    }

    eventMananger.sendEvent(EventName.on_get_can_charge_done);
  }

  /**
   * Updates `canDuihuan`, which says whether the player may exchange prizes. Returns null if the exchange is switched
   * off for everybody or the request failed.
   */
  async getCanDuihuan(): Promise<Availability | null> {
    const isSwitchedOn = D.onoff[EXCHANGE_SWITCH]?.ids === 0;
    if (!isSwitchedOn) return null;

    const response = successOrNull(await request(Hall.isPrizeExchangeOpen));
    if (response) this.canDuihuan = response.is_open;
    return response;
  }
}

/** Returns the free rewards of an account level. */
export function freeReward(level: number): Prop[] {
  const { items, num } = D.accountLevel[level] ?? {};
  return toProps(items, num);
}

function isInClosedCity(): boolean {
  const cities = D.Client_Config[CLOSED_CITIES_ROW]?.globalString?.split(',') ?? [];
  const city = hub.httpHelper.ipData?.city;
  return !!city && cities.includes(city);
}
