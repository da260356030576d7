import { successOrNull } from '../../../core/tools/replies.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { request } from '../../../net/request.ts';

declare module '../../../hub.ts' {
  interface Hub {
    fightInfoService: typeof fightInfoService;
  }
}

export const fightInfoService = {
  /** Returns the player's finished friend rooms, latest first, or null if the request failed. */
  getStateRoomFightInfo: async () => successOrNull(await request(Hall.getFriendRoomRecords, {})),
};
