import { type GoldRecord, HandOutcome } from '../../src/core/wire/hall/coinRooms.ts';
import { pastHandsOf } from '../botHands.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Desk, Win } from '../Desk.ts';
import { dailyPlayerData } from '../days.ts';
import type { Handlers } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { gameRule } from '../tables/gameRule.ts';
import { coinRoomStateOf, currencyOf } from './coinDesks.ts';

interface RuleResults {
  hands: number;
  won: number;
  best?: Win;
  /** The highest multiplier of a win in a card game, which has no winning hands. */
  bestCardMultiplier?: number;
}

interface Results {
  /** The player's results, by rule set. */
  rules: Record<number, RuleResults>;
  /** Hands played in coin rooms today. */
  today: number;
}

const resultsOf = (player: Player): Results => dailyPlayerData(player, 'hands', () => ({ today: 0 }), { rules: {} });

/** The number of hands that the player has ever played. */
export const handsOf = (player: Player): number =>
  Object.values(resultsOf(player).rules).reduce((sum, { hands }) => sum + hands, 0);

export const winsOf = (player: Player): number =>
  Object.values(resultsOf(player).rules).reduce((sum, { won }) => sum + won, 0);

/** The multiplier of the player's best hand. */
export const bestMultiplier = (player: Player): number =>
  Math.max(0, ...Object.values(resultsOf(player).rules).map(({ best }) => best?.times ?? 0));

/** Returns the rule set for which a hand counts. */
function ruleOf({ room, plan: { gameId } }: Desk): number {
  const ruleOfRoom = coinRoomRow(room)?.playId;
  if (ruleOfRoom) return ruleOfRoom;

  // Friend rooms, tournaments and the table of the new players' story have no rule set. Use the first one of the game.
  return gameRule.rows.find(({ gameid }) => gameid === gameId)?.ruleid ?? 0;
}

/** The number of hands that are remembered for each player. */
const MAX_RECORDS = 30;
const recordsOf = (player: Player) => playerData<GoldRecord[]>(player, 'goldRecords', () => []);

function saveRecord(player: Player, { recordId: desk_id, room: room_id }: Desk, score: number): void {
  const records = recordsOf(player);
  let result: number = HandOutcome.DRAWN;
  if (score > 0) result = HandOutcome.WON;
  if (score < 0) result = HandOutcome.LOST;
  records.unshift({ result, room_id, desk_id, end_time: seconds(), score, consume_type: currencyOf(room_id) });
  records.splice(MAX_RECORDS);
}

export const events: PlayerEvents = {
  played: (_, player, desk, score) => {
    const { room } = desk;
    if (room) saveRecord(player, desk, score);

    const results = resultsOf(player);
    const rule = ruleOf(desk);
    results.rules[rule] ??= { hands: 0, won: 0 };

    const ruleResults = results.rules[rule];
    ruleResults.hands++;
    if (score > 0) ruleResults.won++;

    const seat = desk.players.indexOf(player.user_id);
    const win = desk.wins.get(seat);
    if (win && win.times >= (ruleResults.best?.times ?? 0)) ruleResults.best = win;

    const cardMultiplier = desk.cardMultipliers.get(seat) ?? 0;
    if (cardMultiplier > (ruleResults.bestCardMultiplier ?? 0)) ruleResults.bestCardMultiplier = cardMultiplier;

    if (room) results.today++;
    player.user.all_ju = handsOf(player);
  },
};

export const handlers: Handlers = {
  // The head's `Key` is the id of the player whose hands are requested.
  getGameStatistics: ({ hall, player, head, fields }) => {
    const { rules } = resultsOf(hall.players.find(head.Key) ?? player);
    const data = fields.rule_ids.map((rule_id) => {
      const results: RuleResults = rules[rule_id] ?? { hands: 0, won: 0 };
      const { hands: total_count, won, best, bestCardMultiplier = 0 } = results;
      // The share of hands that the player has won, in hundredths of a percent.
      const win_rate = total_count ? Math.round((10_000 * won) / total_count) : 0;
      const max_multiple = best?.times ?? bestCardMultiplier;
      return { rule_id, total_count, win_rate, max_multiple, pai_data: best?.tiles ?? '' };
    });

    return { data };
  },

  getRecentHands: ({ hall, player, fields: { target_user_id: uid } }) => {
    const target = hall.players.find(uid);
    if (target) return { game_record_list: recordsOf(target) };

    // The player has met the bot in the last room, so its hands are from there, too.
    const { lastRoom } = coinRoomStateOf(player);
    return { game_record_list: pastHandsOf(uid, lastRoom) };
  },

  getHandsPlayedToday: ({ player }) => ({ game_num: resultsOf(player).today }),
};
