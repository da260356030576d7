import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall, type HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { COIN_NOTE } from '../screens/coinNote.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { handleRevivals } from './playerBadges.ts';
import { seatMissingPlayers } from './seating.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    GOLD_FLY: [room: [level: number | undefined, minimumCoins: number | undefined]];
    gold_defeat: [site: Seat];
  }
}

type SeatStates = HallReply<'getDeskState'>;

/** Values of `state`. A player who is deciding has no coins left but may still buy some. */
const DECIDING = 2;
const OUT_OF_COINS = 3;
/** Value of `is_online` for a connected player. 0 or a missing value also count as connected. */
const CONNECTED = 1;

/**
 * Shows which players have doubled the hand and which are away. `animate` also animates the doubling. Returns true if a
 * player has doubled.
 */
export function showSeatStates(reply: SeatStates | null, animate = false): boolean {
  if (!reply || !successOrNull(reply)) return false;

  const doubled = reply.players.map(({ is_double }) => is_double > 0);
  hub.uiManager.getUiFrm('UiGameUser', (seats) => {
    seats.updateDoubleState(doubled, animate);
    for (const { user_id, is_online } of reply.players) {
      const isOnline = !is_online || is_online === CONNECTED;
      seats.updateGoldGameOffline(user_id, isOnline);
    }
  });

  return doubled.includes(true);
}

/**
 * Handles `getDeskState` after a reconnect. The player may have chosen another room (`show_room_id`) than the one that
 * the desk belongs to.
 */
export function handleDeskInfo(reply: SeatStates): void {
  if (reply.show_room_id) {
    globalData.goldShowSiteID = reply.show_room_id;
    eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo, [reply.show_room_id]);
  }
  showSeatStates(reply);

  // After a reload on a slow connection, the streamer's code only arrives when the table is already open.
  const isCardMissing = globalData.hasExchangeCode && !hub.uiManager.getUIVisible('uihalllive');
  if (isCardMissing) hub.uiManager.getUiFrm('uihalllive', (form) => form.show());
}

/**
 * Called when `getDeskState` arrives. The players are seated at once, because `restoreSeatStates` may have to wait until
 * the player has answered a question.
 */
export function seatPlayersOnArrival(_client: mjClientBase, reply: SeatStates): void {
  if (successOrNull(reply)) void seatMissingPlayers(reply);
}

/** Like `handleDeskInfo`, but also restores which players are out of coins. */
export async function restoreSeatStates(client: mjClientBase, reply: SeatStates): Promise<void> {
  if (!successOrNull(reply)) return;

  const areStillHere = await seatMissingPlayers(reply);
  if (!areStillHere) return;

  for (const { user_id, state } of reply.players) {
    const isBroke = state === DECIDING || state === OUT_OF_COINS;
    const site = mjTools.getUidToSiteInGame(user_id);
    // The restored table has removed the mark that the player got with their last payment.
    if (isBroke) hub.uiManager.getUiFrm('UiGameUser', (seats) => seats.showBroke(site, true, false));

    if (state === DECIDING) await waitForCoins(client, user_id);
    if (state === OUT_OF_COINS) handlePlayerOut(client, { op_user_id: user_id });
  }

  handleDeskInfo(reply);
  storeRevivals(client, reply);
}

/**
 * Called for each player who is out of coins but may still buy some. The player on this device is offered coins again;
 * for other players, the table shows that the hand waits for them.
 */
async function waitForCoins({ data }: mjClientBase, uid: number): Promise<void> {
  if (!data.is_GoldFlyArr.includes(uid)) data.is_GoldFlyArr.push(uid);
  if (uid === globalData.myUid) return offerCoins();
  hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.show(mjTools.getUidToSiteInGame(uid), COIN_NOTE.countdown));
}

/** Handles `playerOutOfCoins`: a player has run out of coins and hasn't bought new ones. */
export function handlePlayerOut({ data }: mjClientBase, { op_user_id: uid }: { op_user_id: number }): void {
  const site = mjTools.getUidToSiteInGame(uid);
  if (uid === globalData.myUid) endOwnHand(data);
  data.sitesOut.push(site);

  // The player is no longer among those who may still buy coins.
  eventMananger.sendEvent(EventName.gold_defeat, site);
  data.is_GoldFlyArr = data.is_GoldFlyArr.filter((other) => other !== uid);

  hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => {
    form.hide_tips(site);
    form.show(site, COIN_NOTE.givenUp);
  });
}

/** Called when the player on this device takes no part in the rest of the hand, because they have no coins. */
function endOwnHand(data: mjClientBase['data']): void {
  data.is_GoldFly = true;
  // Closes all offers of coins, because it is too late to buy some for this hand.
  hub.activityManager.hideAllActUi();
  // Auto-play is no longer needed.
  hub.uiManager.get_loaded_ui('UiGameMain')?.close_tuoguan();
  if (globalData.deskStateType === DeskState.playing) hub.uiManager.getUiFrm('uigameHitFly', (form) => form.show());
}

/** Clears the state of players who have won. The server reports them as out, too, but they haven't run out of coins. */
export function withoutWinners({ data }: mjClientBase, reply: SeatStates): SeatStates {
  const hasWon = (uid: number) => data.huSites.includes(mjTools.getUidToSiteInGame(uid));
  const players = reply.players?.map((player) => (hasWon(player.user_id) ? { ...player, state: 0 } : player));
  return { ...reply, players };
}

/** Stores how many revive coins the players have. */
export function storeRevivals(client: mjClientBase, reply: SeatStates | null): void {
  const players = reply?.players ?? [];
  handleRevivals(client, { players: players.map(({ user_id, revive_coin_num: num }) => ({ user_id, num })) });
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

/**
 * Tells a player who hunts a streamer whether the streamer sits at this table, and warns a player who is hunted by
 * others.
 */
export function showStreamerNotice(reply: SeatStates | null): void {
  // `target` is the streamer whom a player hunts.
  const players = reply?.players ?? [];
  const huntedUid = players.find(({ user_id }) => user_id === globalData.myUid)?.target ?? 0;

  const isHunting = huntedUid > 0;
  if (isHunting) {
    const isStreamerHere = players.some(({ user_id, is_anchor }) => is_anchor === 1 && user_id === huntedUid);
    hub.UiToast.showToast(isStreamerHere ? '太棒了，您和主播匹配到一起了，快去狙击他吧' : '太遗憾了，匹配主播失败');
    return;
  }

  const isHunted = players.some(({ target }) => target === globalData.myUid);
  if (isHunted) hub.uiManager.getUiFrm('SnipePopDialog', (form) => form.show({ type: 0, uidArr: [] }));
}
