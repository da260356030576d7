/** A recorded console line: its level (0 info, 1 log, 2 warning, 3 error), its time, and the logged values. */
export type LogEntry = [level: number, time: number, first: unknown, more: unknown[]];

const MAX_LENGTH = 5000;

/** Formats a recorded console line as text. */
export function logText([, , first, rest]: LogEntry): string {
  let text: string;
  try {
    text = valueText(first) + rest.map((value) => `${valueText(value)}, `).join('');
  } catch (error) {
    text = `${error}`;
  }

  return text.length > MAX_LENGTH ? `formatLog err :${text.slice(0, MAX_LENGTH)}` : text;
}

function valueText(value: unknown): string {
  // `JSON.stringify` would turn an error into an empty object.
  const isPlainObject = typeof value === 'object' && !(value instanceof Error);
  return isPlainObject ? JSON.stringify(value) : String(value);
}
