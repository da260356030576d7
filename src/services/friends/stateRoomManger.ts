/*
 * Gathers the functions of the neighbouring modules in one object for the hub and keeps no state
 * itself, as the room data is in `globalData`. After `wake`, room data that `stateRoomService`
 * fetches also reaches `onRoomInfo`.
 */
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { getbfData, onRoomInfo } from './currentRoom.ts';
import { getshareConfig, initOpendata, shareStateRoom } from './invitations.ts';
import { joinRoom, stateReConnected } from './joining.ts';
import * as replays from './replays.ts';
import { getRuleTxt } from './ruleTexts.ts';

declare module '../../hub.ts' {
  interface Hub {
    stateRoomManger: typeof stateRoomManger;
  }
}

/** Manages the friend room that the player is in: joining it, inviting other players and replaying its hands. */
export const stateRoomManger = {
  getbfData,
  returnBFdata: () => globalData.bfData,
  clearbfData: globalData.leaveRoom,
  clearData: globalData.leaveEvent,
  getRuleTxt,
  joinRoom,
  stateReConnected,
  shareStateRoom,
  getshareConfig,
  initOpendata,
  ...replays,

  wake(): Stop {
    // The caller must keep the returned function, which ends the listening.
    return eventMananger.AddListener(EventName.on_desk_info_change, onRoomInfo);
  },
};
