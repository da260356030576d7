const TIME_UNITS = [
  [3600, '小时'],
  [60, '分钟'],
  [1, '秒'],
] as const;

/** Returns days and hours if a day or more is left, otherwise only the largest unit. */
export function formatTimeLeft(seconds: number): string {
  const days = Math.floor(seconds / 86400);
  if (days > 0) return `${days}天${Math.floor((seconds % 86400) / 3600)}小时`;
  const [length, unit] = TIME_UNITS.find(([size]) => seconds >= size) ?? [1, '秒'];
  return `${Math.floor(seconds / length)}${unit}`;
}
