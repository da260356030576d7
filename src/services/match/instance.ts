import { globalData } from '../../core/state/GlobalData.ts';
import { type Competitor, E_MATCH_TURN_TYPE, type MatchInstance, type Turn } from '../../core/wire/matchTypes.ts';
import { matchService } from './matchService.ts';
import { currentMatch } from './matchState.ts';

/**
 * Fetches the current state of the tournament. Returns null if that fails. Most functions below use the last successful
 * response.
 */
export async function getExampleMathcInfo(matchId: number, maxAgeSeconds = 0): Promise<MatchInstance | null> {
  const instance = await matchService.getMatchExampleInfoByMatchID(matchId, maxAgeSeconds);
  if (instance || currentMatch.instanceId !== matchId) Object.assign(currentMatch, { instance, instanceId: matchId });
  return instance;
}

const getAllTurnInfo = (): Turn[] | undefined => currentMatch.instance?.match.TurnConf;

/** Returns the current round of the tournament. */
export function getTurnInfo(): Turn | undefined {
  const match = currentMatch.instance?.match;
  return match?.TurnConf[match.cur_turn - 1];
}

export const isLastTurn = (): boolean => getAllTurnInfo()?.length === globalData.cur_lunci;

export const isDJTurnType = (type: number): boolean => type === E_MATCH_TURN_TYPE.TURN_TYPE_DJ;

/** Returns the name of the tournament that the player is in. */
export const getMyMatchName = (): string => currentMatch.record?.match_entry_conf.match_name ?? '';

/** Returns the player's own entry in a list of players. */
export function getMyUserInfo<User extends Pick<Competitor, 'app_user_id'>>(users: User[] = []): User | null {
  return users.find(({ app_user_id }) => app_user_id === globalData.myUid) ?? null;
}

/** Returns a player's score in a tournament, or 0 if the tournament doesn't list them. */
export const scoreOf = ({ match }: MatchInstance, uid: number): number =>
  match.app_user_list.find(({ app_user_id }) => app_user_id === uid)?.score ?? 0;

/** Fetches a player's score in the tournament. Returns 0 if that fails. */
export async function getMatchUserFen(matchId: number, uid: number): Promise<number> {
  // This is called for all seats at once, so let these calls share a response.
  const instance = await getExampleMathcInfo(matchId, 1);
  return instance ? scoreOf(instance, uid) : 0;
}
