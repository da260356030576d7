import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer, RoomToEnter } from '../../core/state/tableRecords.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { successOrNull, successOrShowFailure } from '../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { FoundDesk } from '../../core/wire/hall/coinRooms.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import type { FormOf } from '../../ui/forms/Forms.ts';
import { rememberLastRoom } from './deskRecord.ts';
import { DeskError, deskService, isOnline } from './deskService.ts';
import { currencyOf, usesCoins } from './roomRows.ts';
import { loadSeatInfo, seatPlayers } from './seats.ts';
import { STORY_TARGET_TYPE } from './storyRoom.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    GOLD_MATE_SUSS: [desks: [Pick<FoundDesk, 'room_id' | 'players'>]];
    gold_match_game: [];
  }
}

/** The `showType` of a search for players that starts at the table. Canceling it leads back to the hall. */
export const SEARCH_AT_TABLE = 3;
const SUCCESS_DISPLAY_MS = 1500;

/** Counts the requests for a desk, so that the response to a canceled one is ignored. */
let requestCount = 0;

/**
 * Requests a desk in a coin room, which then arrives as a push message. If that fails, the player ends up in the hall,
 * or at the desk if the server has found one.
 */
export async function matchGame({ room_id = 0, anchorId }: RoomToEnter): Promise<void> {
  const { entergame } = globalData;
  const requestNumber = ++requestCount;
  const reply = await requestDeskAtTable(room_id, anchorId);

  const isOutdated = requestNumber !== requestCount;
  const hasRoomChanged = entergame !== globalData.entergame;
  if (isOutdated || hasRoomChanged || successOrNull(reply)) return;

  if (reply) returnToHall(reply.err_id, room_id);
  else await handleNoResponse(room_id);
}

/** Shows that the player is waiting for a desk, and requests one. Resolves to the response, or null without one. */
function requestDeskAtTable(room_id: number, streamer: number | undefined): ReturnType<typeof deskService.beginGold> {
  return new Promise((resolve) => {
    const sendRequest = () => {
      eventMananger.sendEvent(EventName.gold_match_game);
      void deskService.beginGold({ room_id, target_anchor: streamer }).then(resolve);
    };
    // This calls `sendRequest` once the window has loaded, right before it opens.
    void showChangeDeskTips(SEARCH_AT_TABLE, sendRequest);
  });
}

/** Takes the player back to the hall and shows why they got no desk. If they still have one, takes them there. */
function returnToHall(errorId: number | undefined, room: number): void {
  if (errorId === DeskError.AT_A_DESK) return void hub.scenceManager.enter_hall(signInAgain);

  // Show the message only after the return to the hall, because messages at the table disappear with it.
  void hub.scenceManager.enter_hall(() => {
    if (errorId === DeskError.NOT_ENOUGH) hub.UiToast.showToast(`${currencyOf(room).name}不足`, 2);
    else showErrorCode(errorId);
  });
}

/**
 * Handles a request for a desk that got no response: the server may still be looking for a desk, or may have found one.
 */
async function handleNoResponse(room: number): Promise<void> {
  // After a dropped connection, the next login takes the player to the right place.
  if (!isOnline()) return;
  const reply = await deskService.exitGold();
  if (!isOnline()) return;

  if (reply?.err_id === DeskError.DESK_FOUND) signInAgain();
  else if (!isAwayFromTable()) returnToHall(undefined, room);
}

/**
 * Shows that the player is waiting for a desk. `requestDesk` runs before the window opens, so that the request has been
 * sent when the player can cancel it.
 */
export async function showChangeDeskTips(showType = 1, requestDesk?: () => void): Promise<void> {
  globalData.startSearch();
  const form = await hub.uiManager.getUiFrmPromise('UiGameMatching');
  requestDesk?.();
  form?.show({ uids: [globalData.myUid], showType });
  form?.setBackFun(() => void withWaitingOverlay(cancelSearch(form, showType)));
}

/** Called when the player no longer wants to wait for a desk. If one was already found, they are told so. */
async function cancelSearch(form: FormOf<'UiGameMatching'>, showType: number): Promise<void> {
  const reply = await deskService.exitGold();
  if (reply?.err_id === DeskError.DESK_FOUND) return hub.UiToast.showToast('匹配已成功，请等待游戏进行');
  if (!successOrShowFailure(reply)) return;

  // Ignore a response to the canceled request.
  requestCount++;
  form.hide();
  if (showType === SEARCH_AT_TABLE) void hub.scenceManager.enter_hall();
}

// ---- a desk was found

/** Called when the server has found a desk. Takes the player there, and starts the hand if the players are known. */
export async function onDeskFound(message: FoundDesk): Promise<void> {
  // Ignore messages without a desk id. Storing it would replace the id of the current desk, and the messages of that
  // desk would then be rejected.
  if (!message.desk_id) return;

  // This message is newer than any pending reply to a request for a desk, so that reply is ignored.
  requestCount++;
  storeDesk(message);
  if (isAwayFromTable()) return signInAgain();

  // The table shows the stake of the chosen room, but the desk may belong to another one.
  eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo, [globalData.goldShowSiteID]);

  const { players = [] } = message;
  if (players.length > 0) await seatPlayersAndStart(message, players);
}

/** Seats the players, shows them for a moment, and then starts the hand. */
async function seatPlayersAndStart(message: FoundDesk, players: number[]): Promise<void> {
  const seats = seatPlayers(players);
  await Promise.all(seats.map(loadPlayer));

  // The player may have left or got another desk while the data was loading.
  const hasMovedOn = () => globalData.deskPlayers !== seats;
  if (hasMovedOn()) return;
  if (isAwayFromTable()) return signInAgain();

  const hasTable = globalData.gameClient?.gameDesk || globalData.c10_GameDesk;
  if (!hasTable && !hub.storyGuideHelper.isGuideIng) return;

  showFoundPlayers(players);
  clock.after(SUCCESS_DISPLAY_MS, () => {
    if (hasMovedOn()) return;
    eventMananger.sendEvent(EventName.GOLD_MATE_SUSS, [message]);
    void globalData.setAIInfo();
  });
}

function storeDesk(message: FoundDesk): void {
  const { desk_id, room_id, show_room_id } = message;
  globalData.sitDown(desk_id);
  globalData.enterCoinRoom(room_id, show_room_id > 0 ? show_room_id : room_id);
  mapMixedPlayers(message);
  rememberLastRoom(globalData.goldShowSiteID);
}

/**
 * Shows in the open waiting window that players have been found. Which of these windows is open depends on the game.
 */
function showFoundPlayers(uids: number[]): void {
  hub.uiManager.get_loaded_ui('UiGameMatching')?.on_match_suss();
  for (const name of ['c10ttlMatching', 'c10ttlEndlessMatching'] as const) {
    hub.uiManager.get_loaded_ui(name)?.on_match_suss({ uids, showType: SEARCH_AT_TABLE });
  }
}

/**
 * True if the player isn't at a table, although the server may have found a desk. Always false in the story for new
 * players, where the desk arrives before its scene is open.
 */
function isAwayFromTable(): boolean {
  return !hub.scenceManager.isInGamesceen() && !hub.storyGuideHelper.isGuideIng;
}

/** If players from different rooms sit together, stores the player behind each of the IDs that the desk uses. */
function mapMixedPlayers({ is_mix, shadow_players = [], players = [] }: FoundDesk): void {
  globalData.clearMixDeskPlayers();
  if (is_mix !== 1) return;

  shadow_players.forEach((shadow, playerIndex) => {
    globalData.mixDeskPlayers[shadow] = players[playerIndex]!;
  });
}

/**
 * Returns the `target_type` for requesting player data. In the story for new players, the other players have different
 * names.
 */
export const playerTargetType = (): number => (hub.storyGuideHelper.isGuideIng ? STORY_TARGET_TYPE : 0);

/** Adds the player's name, portrait and balance to the seat. */
async function loadPlayer(seat: DeskPlayer): Promise<void> {
  // Read these values now, because the player may be at another table when the first request has ended.
  const room = globalData.goldShowSiteID;
  const isForCoins = usesCoins();
  await loadSeatInfo(seat, { target_type: playerTargetType(), index: seat.site });
  if (isForCoins) return;

  const reply = successOrNull(await deskService.getGoldDeskFC(room, seat.uid));
  if (reply) seat.score = reply.number;
}
