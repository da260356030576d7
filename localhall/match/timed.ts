import { E_MATCH_TYPE } from '../../src/core/wire/matchTypes.ts';
import { isMatchRegularCanEnroll } from '../../src/services/match/schedule.ts';
import type { Tournament } from '../tables/tournaments.ts';

/** Whether the tournament starts at set times. */
export const isTimed = ({ entry }: Tournament): boolean => entry.match_type === E_MATCH_TYPE.TIMED;

/** The schedule in the format that the functions shared with the client expect. */
export const scheduleOf = ({ template }: Tournament) => ({ match_template_conf: { template } });

/** Whether players can enrol now. Tournaments without set times are always open. */
export const isOpen = (tournament: Tournament): boolean =>
  !isTimed(tournament) || isMatchRegularCanEnroll(scheduleOf(tournament));
