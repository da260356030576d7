import { successOrNull } from '../../../../core/tools/replies.ts';
import type { HallRequests } from '../../../../core/wire/hallMessages.ts';
import { request } from '../../../../net/request.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    bountyService: typeof bountyService;
  }
}

/**
 * The requests of the bounty pass. Requests for a state return null if they fail; claims return the server's response,
 * even if it is a refusal.
 */
export const bountyService = {
  getTaskStates: async (p: HallRequests[107001]) => successOrNull(await request(107001, p)),
  getRewardStates: async () => successOrNull(await request(107018)),
  getCommonStates: async () => successOrNull(await request(107019)),
  getSeasonReward: (p: HallRequests[107020]) => request(107020, p),
  getTaskReward: (p: HallRequests[107022]) => request(107022, p),
};
