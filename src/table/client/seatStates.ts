import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { CoinState, Connection } from '../../core/wire/hall/coinRooms.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { mjTools } from '../mjTools.ts';
import { COIN_NOTE } from '../screens/coinNote.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { handlePlayerOut, offerCoins } from './outOfCoins.ts';
import { handleRevivals } from './playerBadges.ts';
import { seatMissingPlayers } from './seating.ts';

/**
 * What the hall knows about the players at a desk: who has doubled the hand, who is away, and who has run out of coins.
 * The client fetches this at the start of a hand and after a reconnect.
 */
type SeatStates = HallReply<'getDeskState'>;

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
      // Servers can leave the state out for players who are connected.
      const isOnline = !is_online || is_online === Connection.ONLINE;
      seats.updateGoldGameOffline(user_id, isOnline);
    }
  });

  return doubled.includes(true);
}

/** Stores how many revive coins the players have. */
export function storeRevivals(client: mjClientBase, reply: SeatStates | null): void {
  const players = reply?.players ?? [];
  handleRevivals(client, { players: players.map(({ user_id, revive_coin_num: num }) => ({ user_id, num })) });
}

// ---- after a reconnect

/**
 * Called when `getDeskState` arrives. The players are seated at once, because `restoreSeatStates` may have to wait until
 * the player has answered a question.
 */
export function seatPlayersOnArrival(_client: mjClientBase, reply: SeatStates): void {
  if (successOrNull(reply)) void seatMissingPlayers(reply);
}

/** Handles `getDeskState` at mahjong tables, where players can run out of coins in the middle of a hand. */
export async function restoreSeatStates(client: mjClientBase, reply: SeatStates): Promise<void> {
  if (!successOrNull(reply)) return;

  const areStillHere = await seatMissingPlayers(reply);
  if (!areStillHere) return;

  await restorePlayersWithoutCoins(client, reply);
  restoreSharedStates(reply);
  storeRevivals(client, reply);
}

async function restorePlayersWithoutCoins(client: mjClientBase, { players }: SeatStates): Promise<void> {
  for (const { user_id, state } of players) {
    const isDeciding = state === CoinState.DECIDING;
    const isOut = state === CoinState.OUT;
    if (!isDeciding && !isOut) continue;

    // The restored table has removed the mark that the player got with their last payment.
    const site = mjTools.getUidToSiteInGame(user_id);
    hub.uiManager.getUiFrm('UiGameUser', (seats) => seats.showBroke(site, true, false));

    if (isOut) handlePlayerOut(client, { op_user_id: user_id });
    else await waitForCoins(client, user_id);
  }
}

/**
 * Called for each player who is out of coins but may still buy some. The player on this device is offered coins again;
 * for other players, the table shows that the hand waits for them.
 */
async function waitForCoins({ data }: mjClientBase, uid: number): Promise<void> {
  if (!data.is_GoldFlyArr.includes(uid)) data.is_GoldFlyArr.push(uid);
  if (uid === globalData.myUid) return offerCoins();
  showForm('uiGamegoldflytip', mjTools.getUidToSiteInGame(uid), COIN_NOTE.countdown);
}

/** Restores what all kinds of tables show: the chosen room, doubled hands, players who are away, and a streamer's code. */
export function restoreSharedStates(reply: SeatStates): void {
  // The player may have chosen another room than the one that the desk belongs to.
  const { show_room_id: chosenRoom } = reply;
  if (chosenRoom) {
    globalData.enterCoinRoom(globalData.goldSiteID, chosenRoom);
    eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo, [chosenRoom]);
  }

  showSeatStates(reply);

  // After a reload on a slow connection, the streamer's code only arrives when the table is already open.
  const isCodeMissing = globalData.hasExchangeCode && !hub.uiManager.getUIVisible('uihalllive');
  if (isCodeMissing) showForm('uihalllive');
}

/** Clears the state of players who have won. The server reports them as out, too, but they haven't run out of coins. */
export function withoutWinners({ data }: mjClientBase, reply: SeatStates): SeatStates {
  const hasWon = (uid: number) => data.huSites.includes(mjTools.getUidToSiteInGame(uid));
  const players = reply.players?.map((player) => (hasWon(player.user_id) ? { ...player, state: 0 } : player));
  return { ...reply, players };
}
