import { globalData } from '../../core/state/GlobalData.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { Desk } from '../desk/Desk.ts';

/** A friends room waits for its players, or plays. */
export async function openFriendsTable(): Promise<void> {
  // A vote that is under way comes as a push.
  void request(116049);
  const { gameData } = globalData;
  const room = await hub.stateRoomService.getStateRoomInfo({ bf_id: globalData.bfID });
  // Meanwhile the player may have left.
  if (!room || globalData.gameData !== gameData) return;
  Object.assign(gameData!, { bfdata: room });
  hub.uiManager.getUiFrm('UiGameMain', (form) => {
    form.show();
    form.on_init();
    form.setBfRuleinfo(room);
  });
  hub.uiManager.getUiFrm('uiGameIndesk', (form) => form.show());
}

/** What is known of the room after a lost line. */
export function takeRoomDetails(): void {
  const room = hub.stateRoomManger.returnBFdata();
  if (room) Object.assign(globalData.gameData!, { bfdata: room });
  else log.debug('进游戏没拉到bfdata');
}

/** The same friends play once more, in a new room. */
export function playFriendsAgain([room, game]: [room: number, game: number]): void {
  Object.assign(globalData, { bfStatus: 1, mySite: -1, bfID: room, deskID: room, gameID: game, deskStateType: -1 });
  const desk = globalData.gameClient?.gameDesk as Desk | undefined;
  desk?.on_init();
  void desk?.setCameraSite(0);
  void openFriendsTable();
}
