import type { RecordReply } from '../../../core/wire/hall/users.ts';

/** Records about the player, the newest first. Each row begins with its time in seconds. */
export interface RecordSet {
  keys: string[];
  values: [time: number, ...fields: unknown[]][];
}

export const emptyRecordSet = (): RecordSet => ({ keys: [], values: [] });

const rowsOf = ({ values }: RecordReply): RecordSet['values'] => (Array.isArray(values) ? values : []);

/**
 * Adds the newest records. The server also sends the records from the latest second that is already stored, so these
 * are replaced instead of being listed twice.
 */
export function addNewest(recordSet: RecordSet, response: RecordReply): void {
  if (Array.isArray(response.keys)) recordSet.keys = response.keys;
  if (!Array.isArray(response.values)) return;
  const newestTime = recordSet.values[0]?.[0];
  const olderRows = recordSet.values.filter(([time]) => time !== newestTime);
  recordSet.values = [...rowsOf(response), ...olderRows];
}

/** Adds older records, and returns how many there were. */
export function addOlder(recordSet: RecordSet, response: RecordReply): number {
  const rows = rowsOf(response);
  recordSet.values.push(...rows);
  return rows.length;
}
