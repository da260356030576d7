import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import type { Events } from '../../core/events/Events.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClientOrNull } from '../../core/state/openTable.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { type FriendsRoom, RoomState } from '../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import type { Desk } from '../desk/Desk.ts';
import { showPositions } from '../friends/showPositions.ts';
import { clearTable } from './clearTable.ts';
import { mjClientBase } from './mjClientBase.ts';
import { hideSideWindows } from './sideWindows.ts';

const ROOM_GONE_ERROR = 1160250;
/** Delay before a request without a response is sent again, in milliseconds. */
const RETRY_DELAY = 1000;

/** Opens the table of a friend room, which is waiting for its players or already playing. */
export async function openFriendsTable(): Promise<void> {
  // If a vote on closing the room is in progress, the server reports it in a push message.
  void request(Hall.requestClosingVote);

  // While the client waits for the room's data, the player may leave, or this function may be called again.
  const { gameData } = globalData;
  const isLatest = trackLatest(gameData!);
  const isCurrent = () => isLatest() && globalData.gameData === gameData;

  const wasWaiting = globalData.bfStatus === BfStatus.waiting;
  const room = await hub.stateRoomService.getStateRoomInfo({ bf_id: globalData.bfID });
  if (!isCurrent()) return;

  if (!room) {
    // Without the room's data, nobody could ever sit at this table, so request it again.
    await sleep(RETRY_DELAY);
    if (isCurrent()) await openFriendsTable();
    return;
  }

  if (room.err_id === ROOM_GONE_ERROR) {
    // The room has ended while a reloaded page was restoring the table, which now shows its result.
    if (globalData.bfStatus === BfStatus.over) return;
    eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.UiToast.showToast('包房已解散'));
    return;
  }

  hub.stateRoomManger.initOpendata();
  turnTable(globalData.ownerSite);
  showFriendRoom(room);

  // If the game has begun while the scene was still loading, the table has missed its first messages.
  const hasBegun = wasWaiting && room.state === RoomState.PLAYING;
  if (hasBegun && globalData.deskStateType !== DeskState.playing) globalData.gameClient?.requestFullTable();
}

/** Shows the room's settings. If the room is still waiting for players, also shows the seats that they can take. */
function showFriendRoom(room: FriendsRoom): void {
  showAndSetUp('UiGameMain', (form) => {
    form.on_init();
    form.setBfRuleinfo(room);
  });

  const isWaiting = room.state !== RoomState.PLAYING;
  showAndSetUp('uibfRoomInfo', (bar) => {
    bar.setBfRuleinfo(room);
    if (isWaiting) {
      bar.removeHandParts();
      bar.showRulesWhileWaiting();
      // After a reconnect, the player may already have a seat.
      const hasSeat = globalData.mySite >= 0;
      bar.setgpsActive(showsPositions(room) && hasSeat);
    }
  });

  if (!isWaiting) return;
  hub.uiManager.HideFrm('UiGameUser');
  hideSideWindows();
  showForm('uiGameIndesk');
}

/**
 * Turns the table to the seat that the player has taken, and shows the button for the distances between the players if
 * the room has one.
 */
export const listenToFriendRoom = (): Stop =>
  combineStops(
    eventMananger.AddListener(EventName.on_gamebf_siteon, (site) => {
      turnTable(site);
      offerPositions(showsPositions(hub.stateRoomManger.returnBFdata()));
    }),
    eventMananger.AddListener(EventName.on_gamebf_siteoff, () => offerPositions(false)),
    eventMananger.AddListener(GmeventName.g_show_gps, () => void showPositions()),
  );

/** Whether the players of the room can see how far they are from each other. */
const showsPositions = (room: { flg_gps?: number } | null | undefined): boolean => room?.flg_gps === 1;

function turnTable(site: number): void {
  const desk = globalData.gameClient?.gameDesk as Desk | undefined;
  void desk?.setCameraSite(site);
}

const offerPositions = (isVisible: boolean) =>
  hub.uiManager.getUiFrm('uibfRoomInfo', (bar) => bar.setgpsActive(isVisible));

/** Called after a reconnect. A hand may have ended meanwhile, so the results of all players have to be fetched again. */
export function forgetResults(): void {
  if (globalData.bfData) Object.assign(globalData.gameData!, { recordData: undefined });
  else log.debug('进游戏没拉到bfdata');
}

/** Continues with the same friends in a new room. */
export function playFriendsAgain([roomId, gameId]: Events['on_gamebf_againgame'][0]): void {
  globalData.waitForFriends({ ...globalData.entergame, bfID: roomId, game_id: gameId });

  // The previous room may have ended in the middle of a hand, or while the player was asked for a move, so clear the
  // table.
  const mahjongClient = tableClientOrNull(mjClientBase);
  eventMananger.sendEvent(EventName.gold_re_start_match);
  hub.uiManager.HideFrm('uigamescore');
  if (mahjongClient) {
    clearTable(mahjongClient);
    void mahjongClient.gameDesk.setCameraSite(0);
  }

  void openFriendsTable();
}
