import { FastEnterHelper } from './FastEnterHelper.ts';
import { stateRoomManger } from './stateRoomManger.ts';
import { stateRoomService } from './stateRoomService.ts';

/** Creates the services for friend rooms, in the order in which they must be started. */
export const createFriendsServices = () => ({
  stateRoomService,
  stateRoomManger,
  fastEnterHelper: new FastEnterHelper(),
});
