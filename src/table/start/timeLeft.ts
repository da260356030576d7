const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];

/** Formats the remaining time as text: in days and hours, or only in its largest unit if it is less than a day. */
export function formatTimeLeft(seconds: number): string {
  if (seconds >= DAY) return `${Math.floor(seconds / DAY)}天${Math.floor((seconds % DAY) / HOUR)}小时`;
  if (seconds >= HOUR) return `${Math.floor(seconds / HOUR)}小时`;
  if (seconds >= MINUTE) return `${Math.floor(seconds / MINUTE)}分钟`;
  return `${Math.floor(seconds)}秒`;
}
