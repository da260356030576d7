import { FastEnterHelper } from './FastEnterHelper.ts';
import { stateRoomManger } from './stateRoomManger.ts';
import { stateRoomService } from './stateRoomService.ts';

/** Creates the single instances for friend rooms, in the order in which those with listeners must be started. */
export const createFriendsServices = () => ({
  stateRoomService,
  stateRoomManger,
  fastEnterHelper: new FastEnterHelper(),
});
