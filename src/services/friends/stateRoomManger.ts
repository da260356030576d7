import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Stop } from '../../engine/clock.ts';
import { clearbfData, clearData, getbfData, onRoomInfo, returnBFdata } from './currentRoom.ts';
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
  returnBFdata,
  clearbfData,
  clearData,
  getRuleTxt,
  joinRoom,
  stateReConnected,
  shareStateRoom,
  getshareConfig,
  initOpendata,
  ...replays,

  wake(): Stop {
    return combineStops(
      eventMananger.AddListener(EventName.on_desk_info_change, onRoomInfo),
      eventMananger.AddListener(EventName.on_account_change, clearbfData),
    );
  },
};
