import { successOrNull } from '../../../../core/tools/replies.ts';
import { Hall, type RequestFields } from '../../../../core/wire/hallMessages.ts';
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
  getTaskStates: async (p: RequestFields<'getTasks'>) => successOrNull(await request(Hall.getTasks, p)),
  getRewardStates: async () => successOrNull(await request(Hall.getBountyRewards)),
  getCommonStates: async () => successOrNull(await request(Hall.getBountyPass)),
  getSeasonReward: (p: RequestFields<'claimBountyRewards'>) => request(Hall.claimBountyRewards, p),
  getTaskReward: (p: RequestFields<'claimBountyTasks'>) => request(Hall.claimBountyTasks, p),
};
