import { E_MATCH_TYPE } from '../../src/core/wire/matchTypes.ts';
import type { Tournament } from '../tables/tournaments.ts';

/** Whether the tournament starts at set times. */
export const isTimed = ({ entry }: Tournament): boolean => entry.match_type === E_MATCH_TYPE.TIMED;

/** The schedule in the format that the functions shared with the client expect. */
export const scheduleOf = ({ template }: Tournament) => ({ match_template_conf: { template } });
