import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { TestGroup } from '../../core/wire/hall/login.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import type { PlayerPlace } from './restoreScene.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    /**
     * Applies the A/B test groups that the player belongs to. Without arguments, the groups received last are applied
     * again.
     */
    on_dealabtable: [char_id?: number, group_list?: TestGroup[]];
    on_useronce_shushu: [properties: object];
  }
}

/** The server's response to the first step of the websocket login. */
export interface Entry extends PlayerPlace {
  ret: number;
  err_id?: number;
  server_time: number;
  client_id: number;
  is_real: number;
  /** The player's identity card number, and the name on the card. */
  id?: string;
  name?: string;
  register_time: number;
}

/** The server's response to the second step of the websocket login. */
export interface Welcome {
  ret: number;
  err_id?: number;
  char_id: number;
  group_list: TestGroup[];
  is_first_login: number;
}

/** Stores the player's data from both login responses in the session. */
export function openHall(entry: Entry, welcome: Welcome): void {
  const isFirst = welcome.is_first_login === 1;
  eventMananger.sendEvent(EventName.on_dealabtable, welcome.char_id, welcome.group_list);
  globalData.store({
    loginState: true,
    isFirstLogin: isFirst,
    // A reconnect doesn't end the guide for new players.
    isFirstGuide: globalData.isFirstGuide || isFirst,
    register_time: entry.register_time,
    card_RealName: entry.is_real,
    card_ID: entry.id || '',
    card_Name: entry.name || '',
  });
  reportLogin(isFirst);
}

/** Reports the login. On the mini-game platform, also reports where the player came from. */
function reportLogin(isFirst: boolean): void {
  hub.thinkingHelper.login();
  if (!env.miniGame) return;

  const { query } = hub.miniGame.getLaunchOptionsSync();
  if (isFirst) {
    for (const name of ['channel', 'inviteUid', 'invitePosition']) {
      // "0" means the same as a missing value.
      const value = String(query[name] ?? '0');
      if (value !== '0') eventMananger.sendEvent(EventName.on_useronce_shushu, { [name]: value });
    }
  }

  if (query.scanchannel) report('scanlaunch', query);
}
