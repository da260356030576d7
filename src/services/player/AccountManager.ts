import { D } from '../../core/config/D.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { doneWithoutError } from '../shared/replies.ts';
import { counted, merged } from './items.ts';
import { me } from './me.ts';
import { HALL_IS_FREE, isHallFree, type Popup, popup } from './PopupQueue.ts';

declare module '../../hub.ts' {
  interface Hub {
    accountManager: AccountManager;
  }
}

/** Rows that are read by number. */
const CLOSED_CITIES = 8;
const EXCHANGE = 16;

interface Open {
  ret: number;
  /** Not 0: it is open to this account. */
  is_open: number;
}

/** Rewards of the account levels, and what the account may do. */
export class AccountManager {
  /** Whose rewards the level window shows. */
  currentLv = 0;
  /** Levels whose free reward can be claimed. */
  readonly canRecvObj = new Set<number>();
  /** Top-ups on iOS: -1 not known yet, 0 forbidden, 1 allowed. */
  canCharge = -1;
  /** Not 0: the exchange shows. */
  canDuihuan = 0;
  /** From which level the account has risen, as long as nobody told the player. */
  private risenFrom = 0;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.currentLv = 0;
    this.canRecvObj.clear();
    this.canCharge = -1;
    this.canDuihuan = 0;
    this.risenFrom = 0;
  }

  setLevelUp(from: number): void {
    this.risenFrom ||= from;
    this.tellLevelUp();
  }

  /** At a table it waits for the hall, among other popups for their end. */
  @listen_method(HALL_IS_FREE)
  tellLevelUp(): void {
    if (!this.risenFrom || !isHallFree()) return;
    hub.userManager.queuePopups(() => (this.risenFrom ? this.levelUp() : null));
  }

  /** Told only once it is seen: the popups may be called off before. */
  private levelUp(): Popup {
    const told = () => {
      this.risenFrom = 0;
    };
    const announcement = popup('uiaccountlevelup', (form) => {
      form.show();
      form.setData({ old_level: this.risenFrom, new_level: me().account_level });
      told();
    });
    return { ...announcement, failed: told };
  }

  /** Null when it can't be had, as in the requests below. */
  async getFreeCanGet(): Promise<HallReply<117054> | null> {
    const reply = doneWithoutError(await request(117054));
    if (!reply) return null;
    this.canRecvObj.clear();
    for (const level of reply.can_recv_lv) this.canRecvObj.add(level);
    return reply;
  }

  /** Claims the free rewards of levels and shows them. Without them it is asked anew what can be claimed. */
  async getFreeReward(levels: number[]): Promise<{ reward: Prop[] } | null> {
    const reply = doneWithoutError(await request(117055, { levels }));
    if (!reply) {
      await this.getFreeCanGet();
      return null;
    }
    for (const level of levels) this.canRecvObj.delete(level);
    hub.UiPropRewards.showProp({ props: merged(reply.reward) });
    return reply;
  }

  /** How to hint at unclaimed rewards: 1 big, 2 small, 3 not at all. */
  canGetFreeRward(): 1 | 2 | 3 {
    const rows = [...this.canRecvObj].flatMap((level) => D.accountLevel[level] ?? []);
    if (rows.some(({ tips_type }) => (tips_type ?? 0) <= 1)) return 1;
    return rows.length ? 2 : 3;
  }

  async getCanCharge(): Promise<void> {
    if (env.os !== 'ios' || !(env.native || env.miniGame)) {
      this.canCharge = 1;
    } else if (isInClosedCity()) {
      this.canCharge = 0;
    } else {
      this.canCharge = doneWithoutError(await request(117057))?.is_open ?? this.canCharge;
    }
    eventMananger.sendEvent(EventName.on_get_can_charge_done);
  }

  async getCanDuihuan(): Promise<Open | null> {
    const reply = D.onoff[EXCHANGE]?.ids === 0 ? doneWithoutError(await request(117065)) : null;
    if (reply) this.canDuihuan = reply.is_open;
    return reply;
  }
}

/** What an account level gives for free. */
export function freeReward(level: number): Prop[] {
  const { items, num } = D.accountLevel[level] ?? {};
  return counted(items, num);
}

function isInClosedCity(): boolean {
  const cities = D.Client_Config[CLOSED_CITIES]?.globalString;
  return !!cities && cities.split(',').includes(hub.httpHelper.ipData?.city ?? '');
}
