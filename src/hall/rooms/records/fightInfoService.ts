import { request } from '../../../net/request.ts';
import { done } from '../../../services/shared/replies.ts';

declare module '../../../hub.ts' {
  interface Hub {
    fightInfoService: typeof fightInfoService;
  }
}

export const fightInfoService = {
  /** The player's friends rooms that are over, the newest first; null when they can't be had. */
  getStateRoomFightInfo: async () => done(await request(116060, {})),
};
