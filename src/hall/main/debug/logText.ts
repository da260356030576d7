/** Level (0 info, 1 log, 2 warning, 3 error), when it was written, and what. */
export type LogEntry = [level: number, time: number, first: unknown, more: unknown[]];

const LONGEST = 5000;

/** A line as the console lists it. */
export function logText([, , first, more]: LogEntry): string {
  let text: string;
  try {
    text = textOf(first) + more.map((part) => `${textOf(part)}, `).join('');
  } catch (error) {
    text = `${error}`;
  }
  return text.length > LONGEST ? `formatLog err :${text.slice(0, LONGEST)}` : text;
}

/** An error has nothing that JSON would show. */
function textOf(part: unknown): string {
  return typeof part === 'object' && !(part instanceof Error) ? JSON.stringify(part) : `${part as string}`;
}
