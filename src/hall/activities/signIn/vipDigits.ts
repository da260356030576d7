/** Returns the digits of an amount, starting with the units. */
export function digitsOf(amount: number): number[] {
  return [...String(Math.abs(Math.round(amount)))].reverse().map(Number);
}

/** Returns a day in the server's format, such as 20260131. */
export function dayNumber(ms: number): number {
  const date = new Date(ms);
  return date.getFullYear() * 10000 + (date.getMonth() + 1) * 100 + date.getDate();
}
