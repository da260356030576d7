import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { withTimeout } from '../../engine/withTimeout.ts';
import { hub } from '../../hub.ts';
import { ANY_AGE } from '../../services/player/UserManager.ts';
import { playerTargetType } from '../../services/rooms/matching.ts';
import { usesCoins } from '../../services/rooms/roomRows.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { Seat } from '../protocol/seats.ts';

/**
 * How long to wait for the names and portraits of the other players, in milliseconds. A slow response must not delay
 * the hand.
 */
const PLAYER_INFO_TIMEOUT = 3000;

/**
 * Seats the players of any table, and shows them once their data is known. Also marks the player as playing. Returns
 * false if other players have been seated by then.
 */
export function seatAndLoadPlayers(deskID: number, playerArr: { uid: number; site: number }[]): Promise<boolean> {
  const deskPlayers = createDeskPlayers(playerArr);
  const ownSite = playerArr.find(({ uid }) => uid === globalData.myUid)?.site;
  globalData.seatForHand(deskID, deskPlayers, ownSite);
  return loadAndShowPlayers(deskPlayers);
}

/** The results of `loadAndShowPlayers` for players whom `seatMissingPlayers` has seated. */
const loadedPlayers = new WeakMap<DeskPlayer[], Promise<boolean>>();

/**
 * After a reconnect, seats the players if the server hasn't sent `OPT_REFLASH_SITE`, so that only the player on this
 * device is known. Returns false if other players have been seated in the meantime.
 */
export async function seatMissingPlayers(desk: Pick<HallReply<'getDeskState'>, 'players'>): Promise<boolean> {
  // The list is in the order of the seats.
  const uids = desk.players.map(({ user_id }) => user_id);
  const areMissing = uids.length > globalData.deskPlayers.length;
  if (areMissing) {
    const players = createDeskPlayers(uids.map((uid) => ({ uid })));
    globalData.storeSeats(players, globalData.mySite);
    loadedPlayers.set(players, loadAndShowPlayers(players));
    updateRestoredTable(uids.indexOf(globalData.myUid));
  }

  // An earlier call may still be loading the players.
  return loadedPlayers.get(globalData.deskPlayers) ?? true;
}

/**
 * Requests the table's state again if the client needed the players to show it: offers were ignored if the player's seat
 * was wrong, and the points in friend rooms and tournaments are stored with the players. `ownSite` is -1 for friends who
 * only watch.
 */
function updateRestoredTable(ownSite: Seat): void {
  const isSeatWrong = ownSite >= 0 && ownSite !== globalData.mySite;
  if (isSeatWrong) globalData.takeSeat(ownSite);

  const hasPoints = !globalData.isForCoins();
  const { gameClient } = globalData;
  // After another reconnect, the state may already have been requested, and will be shown when it arrives.
  const isNeeded = (isSeatWrong || hasPoints) && !gameClient?.isTableRequested;
  if (isNeeded) gameClient?.requestFullTable();
}

async function loadAndShowPlayers(deskPlayers: DeskPlayer[]): Promise<boolean> {
  const loading = Promise.all([...deskPlayers.map(loadPlayerInfo), ...deskPlayers.map(loadPoints)]);
  // If a player's data can't be loaded in time, the players are shown without it.
  await withTimeout(loading, PLAYER_INFO_TIMEOUT).catch(() => {});

  const areStillHere = globalData.deskPlayers === deskPlayers;
  if (!areStillHere) return false;

  showForm('UiGameUser');
  void globalData.setAIInfo().then(() => hub.uiManager.get_loaded_ui('UiGameUser')?.showNames());
  return true;
}

/** The players by seat. Those who were here before keep their score. */
export function createDeskPlayers(players: { uid: number }[]): DeskPlayer[] {
  const previous = globalData.deskPlayers;
  return players.map(({ uid }, site) => ({
    uid,
    site,
    score: previous.find((entry) => entry.uid === uid)?.score ?? 0,
  }));
}

/** Loads a player's name and portrait and, in coin rooms, their balance. */
export async function loadPlayerInfo(player: DeskPlayer): Promise<void> {
  // The player's own data is already known, unless they return to a running hand, which may have changed their balance.
  const isKnown = player.uid === globalData.myUid && !!globalData.entergame?.isNormal;
  const maxAge = isKnown ? ANY_AGE : 0;
  const query = { target_user_id: player.uid, target_type: playerTargetType(), index: player.site };
  const record = await hub.userManager.getUserBaseInfo(query, maxAge);
  Object.assign(player, { head: record.head, nick: record.name });

  if (!globalData.isForCoins()) return;
  player.score = usesCoins() ? record.gold_bean : await loadBalance(player);
}

/** Loads how many points a new player at the table has in the tournament. Otherwise, they would appear with 0 points. */
async function loadPoints(player: DeskPlayer): Promise<void> {
  const { matchID } = globalData;
  const isTournament = matchID > 0;
  if (!isTournament || player.score) return;

  const points = await hub.matchManager.getMatchUserFen(matchID, player.uid);
  // If a payment has been shown in the meantime, its result is newer.
  player.score ||= points;
}

/** Returns a player's balance at the desk or, if it can't be loaded, the one that was shown before. */
async function loadBalance(player: DeskPlayer): Promise<number> {
  const reply = await hub.deskService.getGoldDeskFC(globalData.goldSiteID, player.uid);
  return successOrNull(reply)?.number ?? player.score;
}
