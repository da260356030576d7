import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { hub } from '../../hub.ts';
import { currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { type BestHand, decodePaiData } from './bestHand.ts';

/** A player's results so far under one of the game's rule sets. */
interface PlayerRecord {
  hands: number;
  /** The player's share of won hands as text, with a percent sign. */
  winRate: string;
  /** The highest multiplier that the player has won with. Null if it is unknown. */
  highestMultiplier: number | null;
  /** The best hand that the player has won with. Null if they haven't won yet, or if the game has no best hands. */
  bestHand: BestHand | null;
}

/** How long a bot's results are cached, in seconds. Some servers return different ones for each request. */
const MAX_BOT_AGE = 30;

const formatPercent = (hundredths = 0) => `${dovTools.toDecimal(hundredths / 100)}%`;

/** Returns the rule sets of the current game. */
export const rulesOfGame = () => rowsOf(D.gameRule).filter(({ gameid }) => gameid === globalData.gameID);

/** Returns the id of the rule set that is being played, for which the hands at this table count. */
export function currentRule(): number {
  const rules = rulesOfGame();
  const ruleOfRoom = roomRow(currentRoom())?.playId;
  // Friend rooms and tournaments have no rule set of their own, so their hands count for the first one of the game.
  const rule = rules.find(({ ruleid }) => ruleid === ruleOfRoom) ?? rules[0];
  return rule?.ruleid ?? 0;
}

/**
 * Returns a player's results under a rule set. If there are none, returns their results under another rule set of the
 * game, or null if there are none at all. Returns undefined if the request failed.
 */
export async function loadPlayerRecord(uid: number, ruleId: number): Promise<PlayerRecord | null | undefined> {
  if (globalData.getIsAIByUid(uid)) return loadBotRecord(uid, ruleId);

  const otherRuleIds = rulesOfGame()
    .map(({ ruleid }) => ruleid)
    .filter((otherId) => otherId !== ruleId);

  const reply = successOrNull(await hub.userService.getGameHistorical(uid, [ruleId, ...otherRuleIds]));
  if (!reply) return undefined;

  const record = reply.data.find(({ rule_id }) => rule_id === ruleId) ?? reply.data[0];
  if (!record) return null;

  return {
    hands: record.total_count,
    winRate: formatPercent(record.win_rate),
    highestMultiplier: record.max_multiple ?? 0,
    bestHand: decodePaiData(record.pai_data),
  };
}

async function loadBotRecord(uid: number, ruleId: number): Promise<PlayerRecord | null | undefined> {
  const reply = await hub.userManager.getAiRandomInfo(uid, MAX_BOT_AGE);
  if (!reply) return undefined;

  const record = reply.rule_data.find(({ rule_id }) => rule_id === globalData.gameID || rule_id === ruleId);
  if (!record) return null;

  const { total_count: hands, win_rate_2: winRateInHundredths } = record;

  return {
    hands,
    winRate: formatPercent(winRateInHundredths),
    highestMultiplier: null,
    bestHand: null,
  };
}
