import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { hub } from '../../hub.ts';
import { type BestHand, decodePaiData } from './bestHand.ts';

/** A player's record under one of the game's rule sets. */
interface PlayerRecord {
  hands: number;
  /** As text, with a percent sign. */
  winRate: string;
  /** The highest multiplier; null if it is unknown. */
  most: number | null;
  best: BestHand | null;
}

const formatPercent = (hundredths = 0) => `${dovTools.toDecimal(hundredths / 100)}%`;

export const rulesOfGame = () => rowsOf(D.gameRule).filter(({ gameid }) => gameid === globalData.gameID);

/** Returns the record under `rule`, or else the first one that the server sends. Returns null if none is available. */
export async function loadPlayerRecord(uid: number, rule: number): Promise<PlayerRecord | null> {
  if (globalData.getIsAIByUid(uid)) return botRecord(uid, rule);
  const otherRules = rulesOfGame().map(({ ruleid }) => ruleid);
  const rules = [rule, ...otherRules.filter((other) => other !== rule)];
  const records = successOrNull(await hub.userService.getGameHistorical(uid, rules))?.data;
  const ruleRecord = records?.find(({ rule_id }) => rule_id === rule) ?? records?.[0];
  if (!ruleRecord) return null;
  const { total_count: hands, win_rate, max_multiple: most = 0, pai_data } = ruleRecord;
  return { hands, winRate: formatPercent(win_rate), most, best: decodePaiData(pai_data) };
}

async function botRecord(uid: number, rule: number): Promise<PlayerRecord | null> {
  const reply = await hub.userService.getAiRandomInfo(uid);
  const ruleRecord = reply?.rule_data.find(({ rule_id }) => rule_id === globalData.gameID || rule_id === rule);
  return ruleRecord
    ? { hands: ruleRecord.total_count, winRate: formatPercent(ruleRecord.win_rate_2), most: null, best: null }
    : null;
}
