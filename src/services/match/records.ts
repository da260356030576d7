import {
  E_MATCH_TYPE,
  type EntryCost,
  EntryCostType,
  type MatchRecord,
  type PrizeBand,
  type SignUp,
} from '../../core/wire/matchTypes.ts';
import { readJsonText } from '../shared/jsonText.ts';

const TYPE_NAMES: Record<number, string | undefined> = {
  [E_MATCH_TYPE.WHEN_FULL]: '满人赛',
  [E_MATCH_TYPE.TIMED]: '定时赛',
  [E_MATCH_TYPE.ROLLING]: '转轮赛',
};

type Offered = Pick<MatchRecord, 'match_entry_conf'>;

/** Whether the tournament starts at set times. */
export const isMatchRegularTime = (record: MatchRecord) => record.match_entry_conf.match_type === E_MATCH_TYPE.TIMED;
export const getMatchTypeString = (record: MatchRecord) => TYPE_NAMES[record.match_entry_conf.match_type];
/** Whether a streamer runs the tournament. */
export const isMatchAnchor = (record: MatchRecord) => (record.match_entry_conf.anchor_uid ?? 0) > 0;

export const getEntryID = (record: MatchRecord) => record.match_entry_conf.match_entry_id;
export const getMatchTempID = (record: MatchRecord) => record.match_entry_conf.match_temp_id;
export const getGameID = (record: MatchRecord) => record.match_entry_conf.game_id;
export const getDes = (record: MatchRecord) => record.match_entry_conf.des_info;
export const getMinPeople = (record: MatchRecord) => record.match_template_conf.template.min ?? 0;
export const getMaxPeople = (record: MatchRecord) => record.match_template_conf.template.max;

export const geFreeNum = (record: MatchRecord) => record.match_entry_conf.free_num;
export const getJoinDeductInfo = (record: MatchRecord) =>
  readJsonText<EntryCost>(record.match_entry_conf.join_deduct_id);
export const isFree = (record: MatchRecord) => getJoinDeductInfo(record)?.type === EntryCostType.FREE;
/** Returns the conditions for enrolling in the tournament. */
export const getSignUp = (record: MatchRecord) => readJsonText<SignUp>(record.match_entry_conf.sign_up);

/** Returns the rewards of the tournament as JSON. */
const getRewardIDs = (record: Offered) => record.match_entry_conf.reward_id;

/** Returns the rewards of the tournament for ranges of places, starting with the first place. */
export const prizeBands = (record: Offered): PrizeBand[] => readJsonText<PrizeBand[]>(getRewardIDs(record)) ?? [];

/** Returns the reward for a place in the tournament as a row of `rewardConfig`, or 0 for a place without a reward. */
export function getRewardIdByRank(rank: number, record: Offered): number {
  return prizeBands(record).find(({ start, end }) => start <= rank && rank <= end)?.id ?? 0;
}
