import type { RecordReply } from '../../../core/wire/hall/users.ts';
/** Newest first; each row begins with its time in seconds. */
export interface RecordSet {
  keys: string[];
  values: [time: number, ...fields: unknown[]][];
}

export const emptySet = (): RecordSet => ({ keys: [], values: [] });

const rowsOf = ({ values }: RecordReply): RecordSet['values'] => (Array.isArray(values) ? values : []);

/** Takes in the newest rows. Those of the last second known are sent again and replace the stored ones. */
export function addNewest(set: RecordSet, reply: RecordReply): void {
  if (Array.isArray(reply.keys)) set.keys = reply.keys;
  if (!Array.isArray(reply.values)) return;
  const newest = set.values[0]?.[0];
  const older = set.values.findIndex(([time]) => time !== newest);
  set.values = [...rowsOf(reply), ...(older < 0 ? [] : set.values.slice(older))];
}

/** Takes in older rows; how many came. */
export function addOlder(set: RecordSet, reply: RecordReply): number {
  const rows = rowsOf(reply);
  set.values.push(...rows);
  return rows.length;
}
