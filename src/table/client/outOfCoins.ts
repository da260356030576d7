import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { COIN_NOTE } from '../screens/coinNote.ts';
import type { mjClientBase } from './mjClientBase.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    GOLD_FLY: [room: [level: number | undefined, minimumCoins: number | undefined]];
    gold_defeat: [site: Seat];
  }
}

/** Offers coins to the player. If there is nothing to offer, reports that the player remains without coins. */
export async function offerCoins(): Promise<void> {
  const isOffered = await hub.activityManager.checkGameFlyActList();
  if (!isOffered) reportOutOfCoins();

  const { roomlve, mincoins } = roomRow(globalData.goldSiteID) ?? {};
  eventMananger.sendEvent(EventName.GOLD_FLY, [roomlve, mincoins]);
}

/** Reports that the player has run out of coins and won't buy new ones for this hand. There is no response. */
export function reportOutOfCoins(): void {
  hub.msgHelper.sendMsg(globalData.deskID, 0, createRequest(Hall.admitDefeat));
}

/** Handles `playerOutOfCoins`: a player has run out of coins, hasn't bought new ones, and is out of the hand. */
export function handlePlayerOut({ data }: mjClientBase, { op_user_id: uid }: { op_user_id: number }): void {
  const site = mjTools.getUidToSiteInGame(uid);
  const isOwnSeat = uid === globalData.myUid;

  data.sitesOut.push(site);
  data.is_GoldFlyArr = data.is_GoldFlyArr.filter((other) => other !== uid);
  if (isOwnSeat) data.is_GoldFly = true;

  if (isOwnSeat) showOwnDefeat();
  eventMananger.sendEvent(EventName.gold_defeat, site);
  hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => {
    form.hide_tips(site);
    form.show(site, COIN_NOTE.givenUp);
  });
}

/** Closes what the player no longer needs after dropping out of the hand, and offers to leave the table. */
function showOwnDefeat(): void {
  // It is too late to buy coins for this hand.
  hub.activityManager.hideAllActUi();
  hub.uiManager.get_loaded_ui('UiGameMain')?.close_tuoguan();

  const isHandRunning = globalData.deskStateType === DeskState.playing;
  if (isHandRunning) hub.uiManager.getUiFrm('uigameHitFly', (form) => form.show());
}
