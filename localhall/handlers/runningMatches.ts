/*
 * Answers the client's questions about running tournaments and about the player's past results.
 * The handlers read the state kept by `../match/runningMatches.ts` and put it into the form of the
 * client's messages; they don't advance a match themselves. The one change made here is to clear a
 * player's place when their tournament is no longer found.
 */
import { type Handlers, refuse } from '../handler.ts';
import {
  countPlayingTables,
  currentTournament,
  findContestant,
  matchesOf,
  resultsOf,
  standingsIn,
} from '../match/runningMatches.ts';
import { MatchError } from '../tables/matchErrors.ts';

export const handlers: Handlers = {
  getRunningTournament: ({ hall, fields }) => {
    // Match ids start at 1 and list positions at 0, so id 1 is the first match. Id 0 leads to
    // index -1, which finds nothing and is refused.
    const match = matchesOf(hall)[fields.match_id - 1];
    if (!match) return refuse(MatchError.NO_SUCH_MATCH);

    const { stage: type, turn: cur_turn, tournament } = match;
    return {
      match: {
        type,
        cur_turn,
        TurnConf: tournament.turns,
        playing_desk_num: countPlayingTables(match),
        promotion_arr: tournament.players,
        app_user_list: standingsIn(hall, match),
      },
    };
  },

  getCurrentTournament: ({ hall, player }) => {
    const contestant = findContestant(hall, player);
    if (!contestant) {
      // The player's tournament may have ended in the meantime. Without this, every login would still lead there.
      if (player.place.match_entry_id) hall.setPlace(player.user_id, {});
      // Zeros stand for a player who is in no tournament.
      return { match_id: 0, desk_id: 0, game_id: 0 };
    }

    const { match, user } = contestant;
    return { match_id: match.id, desk_id: user.desk_id, game_id: match.tournament.entry.game_id };
  },

  // 2 means that the player can still return to their tournament.
  canReturnToTournament: ({ hall, player }) => ({ can_conn: currentTournament(hall, player) ? 2 : 1 }),

  getTournamentResults: ({ player }) => ({ record: resultsOf(player) }),
  // Only first places count as wins: ranks 1, 3 and 1 give 2.
  getTournamentWins: ({ player }) => ({ data: { num: resultsOf(player).filter(({ rank }) => rank === 1).length } }),

  getTournamentRound: ({ hall, head }) => {
    // This request carries the match id in the message's head, not in its fields.
    const match = matchesOf(hall)[head.Key - 1];
    if (!match) return refuse(MatchError.NO_SUCH_MATCH);
    return { match_info_dynamic_detail: { turn: match.turn, turn_start: match.turnStart } };
  },

  // Players who already have their result don't get another table.
  requestTournamentDesk: () => refuse(MatchError.NO_TABLE),
  getTournamentGamesLeft: () => ({ num: 0 }),
};
