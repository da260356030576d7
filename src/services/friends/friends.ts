import { FastEnterHelper } from './FastEnterHelper.ts';
import { stateRoomManger } from './stateRoomManger.ts';
import { stateRoomService } from './stateRoomService.ts';

/** The single instances about friends rooms, in the order in which those that listen are to be woken. */
export const createFriends = () => ({
  stateRoomService,
  stateRoomManger,
  fastEnterHelper: new FastEnterHelper(),
});
