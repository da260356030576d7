import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { RoomState } from '../../core/wire/hall/friendsRooms.ts';
import { claim } from '../../engine/claim.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { Desk } from '../desk/Desk.ts';
import { showPositions } from '../friends/showPositions.ts';
import { clearTable } from './clearTable.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { hideBeside } from './start.ts';

const GONE = 1160250;
/** Milliseconds until an unanswered question is asked again. */
const AGAIN = 1000;

/** A friends room waits for its players, or plays. */
export async function openFriendsTable(): Promise<void> {
  // A vote that is under way comes as a push.
  void request(116049);
  const { gameData } = globalData;
  const newest = claim(gameData!);
  // Meanwhile the player may have left.
  const still = () => newest() && globalData.gameData === gameData;
  const room = await hub.stateRoomService.getStateRoomInfo({ bf_id: globalData.bfID });
  if (!still()) return;
  if (!room) {
    // Without it nobody would ever sit at this table.
    await sleep(AGAIN);
    if (still()) await openFriendsTable();
    return;
  }
  if (room.err_id === GONE) {
    eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.UiToast.showToast('包房已解散'));
    return;
  }
  hub.stateRoomManger.initOpendata();
  turnTable(globalData.ownerSite);
  Object.assign(gameData!, { bfdata: room });
  hub.uiManager.getUiFrm('UiGameMain', (form) => {
    form.show();
    form.on_init();
    form.setBfRuleinfo(room);
  });
  const isWaiting = room.state !== RoomState.PLAYING;
  hub.uiManager.getUiFrm('uibfRoomInfo', (form) => {
    form.show();
    form.setBfRuleinfo(room);
    if (!isWaiting) return;
    form.clear();
    // Over a lost line he keeps his seat.
    form.setgpsActive(room.flg_gps === 1 && globalData.mySite >= 0);
  });
  if (!isWaiting) return;
  hub.uiManager.HideFrm('UiGameUser');
  hideBeside();
  hub.uiManager.getUiFrm('uiGameIndesk', (form) => form.show());
}

/** The table turns to the player's seat, and what the room offers appears. */
export const followFriends = (): Stop =>
  stopAll(
    eventMananger.AddListener(EventName.on_gamebf_siteon, (site: number) => {
      turnTable(site);
      offerPositions(hub.stateRoomManger.returnBFdata()?.flg_gps === 1);
    }),
    eventMananger.AddListener(EventName.on_gamebf_siteoff, () => offerPositions(false)),
    eventMananger.AddListener(GmeventName.g_show_gps, () => void showPositions()),
  );

const turnTable = (site: number) => void (globalData.gameClient?.gameDesk as Desk | undefined)?.setCameraSite(site);
const offerPositions = (on: boolean) => hub.uiManager.getUiFrm('uibfRoomInfo', (bar) => bar.setgpsActive(on));

/** What is known of the room after a lost line. */
export function takeRoomDetails(): void {
  const room = hub.stateRoomManger.returnBFdata();
  // A hand may have ended meanwhile: what all have brought is asked for anew.
  if (room) Object.assign(globalData.gameData!, { bfdata: room, recordData: undefined });
  else log.debug('进游戏没拉到bfdata');
}

/** The same friends play once more, in a new room. */
export function playFriendsAgain([room, game]: [room: number, game: number]): void {
  Object.assign(globalData, {
    bfStatus: BfStatus.waiting,
    mySite: -1,
    bfID: room,
    deskID: room,
    gameID: game,
    deskStateType: DeskState.none,
  });
  const client = globalData.gameClient as mjClientBase | undefined;
  // The last room may have ended amid a hand, and in a question.
  eventMananger.sendEvent(EventName.gold_re_start_match);
  hub.uiManager.HideFrm('uigamescore');
  if (client) clearTable(client);
  void client?.gameDesk.setCameraSite(0);
  void openFriendsTable();
}
