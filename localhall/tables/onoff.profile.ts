import type { OnOffKey } from '../../src/core/config/OnOffType.ts';
import type { TableRows } from '../resources.ts';

const ON: OnOffKey[] = ['hall_userinfo', 'hall_name', 'hall_package', 'hall_achieve'];

/** Switches for the player's profile, changing the name, the bag and the achievements. */
export const onoff: TableRows<'onoff'>['rows'] = ON.map((key, at) => ({ id: 161 + at, key, ids: 0 }));
