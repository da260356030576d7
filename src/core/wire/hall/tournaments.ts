import { defineMessages, push, request } from '../defineMessages.ts';
import type { Competitor, EnrolList, MatchInstance, MatchRecord } from '../matchTypes.ts';
import type { ThrownItem } from './coinRooms.ts';

export const tournamentMessages = defineMessages({
  /**
   * Fetches the tournament and the table where the player is currently playing. The fields are 0 if they aren't
   * playing.
   */
  getCurrentTournament: request(102048, {}).returns<{ match_id: number; desk_id: number; game_id: number }>(),
  getTournamentWins: request(117051, { temp_id: 'int' }).returns<{ data: { num: number } }>({ data: { num: 0 } }),
  /**
   * Fetches the tournaments that are offered, by tag. The lists may be missing if there are no tournaments, or none
   * with this tag.
   */
  getTournaments: request(148101, { apk_id: 'int', anchor_code: 'int' }).returns<{
    match_tag_list?: { tag_id: number; match_entry_list?: number[] }[];
  }>(),
  getTournamentTag: request(148102, { tag_id: 'int' }).returns<{ tag: Tag }>(),
  getTournament: request(148103, { entry_id: 'int?', template_id: 'int?' }).returns<
    Omit<MatchRecord, 'ret' | 'err_id'>
  >(),
  /**
   * Enrols the player in a tournament. A streamer's tournament is identified by the streamer's code, with entry id 0.
   */
  enrolInTournament: request(148104, { entry_id: 'int', anchor_code: 'int?' }).returns<{ entry_id?: number }>(),
  enterTournament: request(148105, { entry_id: 'int' }),
  leaveTournament: request(148106, { entry_id: 'int' }),
  getOwnEnrolments: request(148107, {}).returns<EnrolList>({ signed_template_list: [] }),
  getRunningTournament: request(148108, { match_id: 'int' }).returns<Omit<MatchInstance, 'ret'>>({
    match: { cur_turn: 0, app_user_list: [{ state: 0, score: 0 }] },
  }),
  getTournamentResults: request(148109).returns<{
    record: { match_name: string; create_time: number; rank: number }[];
  }>(),
  getStreamerTournament: request(148122, { anchor_code: 'int' }).returns<Omit<MatchRecord, 'ret' | 'err_id'>>(),
  /** Asks whether the player may return to a tournament. `can_conn` is 2 if so. */
  canReturnToTournament: request(148123, { match_entry_id: 'int' }).returns<{ can_conn: number }>(),
  /** The protocol defines this request, but the client doesn't send it. */
  createTournament: request(148124, {
    match_name: 'text(100)?',
    match_type: 'int?',
    self_build_id: 'int?',
    password: 'text(100)?',
    is_open: 'int?',
    c_time: 'int?',
    e_time: 'int?',
    game_id: 'int?',
    rule: 'any?',
    player_max: 'int?',
    think_time: 'int?',
    game_inning: 'int?',
    match_game_rule: 'any?',
    match_entry_id: 'int?',
  }),
  /**
   * Fetches the current round, and when it started, in seconds. This request and the next two contain no tournament id;
   * the server reads it from the field `Key` of the message header.
   */
  getTournamentRound: request(27038).returns<{ match_info_dynamic_detail: { turn: number; turn_start: number } }>(),
  requestTournamentDesk: request(27044),
  getTournamentGamesLeft: request(27045).returns<{ num: number }>({ num: 0 }),

  /** The scores at a tournament's table after a payment, in hundredths. */
  tournamentPointsChanged: push<{ players: { user_id: number; score_now: number; score_change: number }[] }>(27030, {
    players: [{ score_now: 0, score_change: 0 }],
  }),
  tournamentEnrolmentsChanged: push<{ template_id: number; app_user_list: { app_user_id: number }[] }>(48201, {
    app_user_list: [],
  }),
  /** The tournaments with this tag have changed. */
  tournamentListChanged: push<{ tag_id: number }>(27053),
  /** The connection of a player at a tournament's table has changed. `flag` is 1 if the player is connected. */
  tournamentPlayerConnectionChanged: push<{ uid: number; flag: number }>(27102),
  itemThrownInTournament: push<ThrownItem>(27135),
  tournamentStarted: push<{ template_id: number; match_id: number }>(48202),
  tournamentEnded: push<{ match_id: number }>(48203),
  tournamentRoundStarted: push<TurnPush>(48204),
  tournamentRoundEnded: push<TurnPush>(48205),
  /** The player's table in a tournament has its result. Others may still be playing. */
  tournamentDeskSettled: push<MatchStandings>(48206),
  /** The player's final place in a tournament, and the reward. */
  tournamentResultReceived: push<MatchResult>(48207),
  /** The tournament was canceled, or has started without the player. */
  tournamentCancelled: push<{ template_id?: number }>(48208),
  /** A tournament with a set start time can be entered now. */
  tournamentEntryOpened: push<{ template_id: number }>(48209),
  /** A payment has changed the scores at the player's table in a tournament. */
  tournamentScoresChanged: push<{ app_user_list: ScoreChange[] }>(48210),
  /** The player's table in the last round of a tournament has ended. */
  tournamentFinalDeskEnded: push<{ match_id: number }>(48211),
  tournamentDeskFound: push<{ desk_id: number }>(48212),
  /** The player has to leave the tournament. */
  sentBackToTournaments: push<object>(48213),
  /** The player has won this prize on the wheel of a tournament. */
  tournamentWheelSpun: push<{ turn_table_reward_id: number; reward_id: number }>(48214),
});

interface Tag {
  tag_id: number;
  tag_name: string;
  bn_url: string;
}

export interface ScoreChange {
  app_user_id: number;
  change_score: number;
  cur_score: number;
}

export interface MatchStandings {
  match_id: number;
  app_user_list?: Competitor[];
}

export interface MatchResult extends MatchStandings {
  template_id?: number;
  /** The reward for the player's place, as a row of `rewardConfig`; 0 if there is none. */
  reward_id: number;
}

export interface TurnPush {
  match_id: number;
  cur_turn: number;
}
