import { D } from '../../core/config/D.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall, type HallReply } from '../../core/wire/hallMessages.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { mergeProps, toProps } from './items.ts';
import { me } from './me.ts';
import { HALL_IS_FREE, isHallFree, type Popup, popup } from './PopupQueue.ts';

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

/** How to point out rewards that can be claimed. */
export const RewardHint = { BIG: 1, SMALL: 2, NONE: 3 } as const;

/** The `tips_type` of levels whose rewards get a big hint. Without a type, they get one, too. */
const BIG_TIPS = 1;

/** Row numbers in `Client_Config` and `onoff`. */
const CLOSED_CITIES_ROW = 8;
const EXCHANGE_SWITCH = 16;

interface Open {
  ret: number;
  /** Any value except 0 means that the feature is available to this account. */
  is_open: number;
}

/** Manages the rewards of the account levels, and whether the account may top up and use the exchange. */
export class AccountManager {
  /** The level whose rewards are shown in the level window. */
  currentLv = 0;
  /** Levels whose free reward can be claimed. */
  readonly canRecvObj = new Set<number>();
  /** Whether top-ups are allowed on iOS: -1 not known yet, 0 forbidden, 1 allowed. */
  canCharge = -1;
  /** Any value except 0 means that the exchange is shown. */
  canDuihuan = 0;
  /** The level before the account rose, until the player has seen the message about it; otherwise 0. */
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

  /** Called when the account has reached a new level. Keeps the first level if the player rises several times. */
  setLevelUp(previousLevel: number): void {
    this.previousLevel ||= previousLevel;
    this.announceLevelUp();
  }

  /** Announces a new account level, once the player is in the hall and all other popups have closed. */
  @listen_method(HALL_IS_FREE)
  announceLevelUp(): void {
    if (!this.previousLevel || !isHallFree()) return;
    hub.userManager.queuePopups(() => (this.previousLevel ? this.levelUp() : null));
  }

  /** The message only counts as shown once it is on the screen, because the popups may be cancelled before. */
  private levelUp(): Popup {
    const markShown = () => {
      this.previousLevel = 0;
    };
    const announcement = popup('uiaccountlevelup', (form) => {
      form.show();
      form.setData({ old_level: this.previousLevel, new_level: me().account_level });
      markShown();
    });
    return { ...announcement, failed: markShown };
  }

  /**
   * Fetches the levels whose free reward can be claimed. Returns null if the request failed, as do the methods below.
   */
  async getFreeCanGet(): Promise<HallReply<'getClaimableLevels'> | null> {
    const response = successOrNull(await request(Hall.getClaimableLevels));
    if (!response) return null;
    this.canRecvObj.clear();
    for (const level of response.can_recv_lv) this.canRecvObj.add(level);
    return response;
  }

  /** Claims the free rewards of levels and shows them. If that fails, fetches again what can be claimed. */
  async getFreeReward(levels: number[]): Promise<{ reward: Prop[] } | null> {
    const response = successOrNull(await request(Hall.claimLevelRewards, { levels }));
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

  /** Updates `canCharge`. Top-ups are only restricted in the iOS versions of the app and of the mini-game. */
  async getCanCharge(): Promise<void> {
    const isRestricted = env.os === 'ios' && (env.native || env.miniGame);
    if (!isRestricted) {
      this.canCharge = 1;
    } else if (isInClosedCity()) {
      this.canCharge = 0;
    } else {
      this.canCharge = successOrNull(await request(Hall.isTopUpOpen))?.is_open ?? this.canCharge;
    }
    eventMananger.sendEvent(EventName.on_get_can_charge_done);
  }

  /** Updates `canDuihuan`. Returns null if the exchange is switched off for all players. */
  async getCanDuihuan(): Promise<Open | null> {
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
  const cities = D.Client_Config[CLOSED_CITIES_ROW]?.globalString;
  return !!cities && cities.split(',').includes(hub.httpHelper.ipData?.city ?? '');
}
