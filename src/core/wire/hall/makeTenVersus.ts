import { defineMessages, push, request } from '../defineMessages.ts';

export const makeTenVersusMessages = defineMessages({
  /** Challenges the winner of a make-ten game to another game. */
  requestRevenge: request(113024, { target_user_id: 'int', room_id: 'int' }),
  /** Answers a challenge to another make-ten game: `opt` 1 accepts it, 2 refuses it, 3 takes it back. */
  answerRevenge: request(113025, { source_user_id: 'int', target_user_id: 'int', room_id: 'int', opt: 'int' }),
  /** Fetches the current season of the make-ten game. */
  getMakeTenSeason: request(117097).returns<{ season_id: number; season_end_time: number }>(),

  revengeChanged: push<Challenge>(113026, { opt: 0 }),
});

/** A player challenges the winner to another game. */
export interface Challenge {
  source_user_id: number;
  target_user_id: number;
  /** The mode of the make-ten game, as in `C10TTL_MODE`. */
  room_id: number;
  /** The state of the challenge, as a value of `ChallengeStatus`. */
  opt: number;
}
