import { E_MATCH_TYPE } from '../../src/core/wire/matchTypes.ts';
import type { Tournament } from '../tables/tournaments.ts';

/** It starts at set times. */
export const isTimed = ({ entry }: Tournament): boolean => entry.match_type === E_MATCH_TYPE.TYPE_2;

/** For the rules that the client goes by, too. */
export const scheduleOf = ({ template }: Tournament) => ({ match_template_conf: { template } });
