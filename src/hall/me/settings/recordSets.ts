import type { RecordReply } from '../../../core/wire/hall/users.ts';
/** Rows with the newest first. Each one begins with its time in seconds. */
export interface RecordSet {
  keys: string[];
  values: [time: number, ...fields: unknown[]][];
}

export const emptySet = (): RecordSet => ({ keys: [], values: [] });

const rowsOf = ({ values }: RecordReply): RecordSet['values'] => (Array.isArray(values) ? values : []);

/**
 * Adds the newest rows. The server sends the rows of the last known second again, and these replace the stored ones.
 */
export function addNewest(set: RecordSet, reply: RecordReply): void {
  if (Array.isArray(reply.keys)) set.keys = reply.keys;
  if (!Array.isArray(reply.values)) return;
  const newestTime = set.values[0]?.[0];
  const olderIndex = set.values.findIndex(([time]) => time !== newestTime);
  set.values = [...rowsOf(reply), ...(olderIndex < 0 ? [] : set.values.slice(olderIndex))];
}

/** Adds older rows, and returns how many there were. */
export function addOlder(set: RecordSet, reply: RecordReply): number {
  const rows = rowsOf(reply);
  set.values.push(...rows);
  return rows.length;
}
