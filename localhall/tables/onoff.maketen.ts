import type { OnOffKey } from '../../src/core/config/OnOffType.ts';
import type { TableRows } from '../resources.ts';

const ON: OnOffKey[] = ['endless_open', 'C10friends'];

/** Switches for playing the make-ten game against others. */
export const onoff: TableRows<'onoff'>['rows'] = ON.map((key, at) => ({ id: 181 + at, key, ids: 0 }));
