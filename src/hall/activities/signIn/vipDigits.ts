/** The digits of an amount from the units up, as many as there are. */
export function digitsOf(amount: number): number[] {
  return [...String(Math.abs(Math.round(amount)))].reverse().map(Number);
}

/** As the server names a day: 20260131. */
export function dayNumber(ms: number): number {
  const date = new Date(ms);
  return date.getFullYear() * 10000 + (date.getMonth() + 1) * 100 + date.getDate();
}
