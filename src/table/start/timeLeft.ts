const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];

/** Returns days and hours if a day or more is left, otherwise only the largest unit. */
export function formatTimeLeft(seconds: number): string {
  if (seconds >= DAY) return `${Math.floor(seconds / DAY)}天${Math.floor((seconds % DAY) / HOUR)}小时`;
  if (seconds >= HOUR) return `${Math.floor(seconds / HOUR)}小时`;
  if (seconds >= MINUTE) return `${Math.floor(seconds / MINUTE)}分钟`;
  return `${Math.floor(seconds)}秒`;
}
