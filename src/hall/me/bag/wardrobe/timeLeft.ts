import { serverTime } from '../../../../core/tools/serverTime.ts';

const [MINUTES_A_DAY, DAYS_A_YEAR] = [1440, 365];

/** Describes the time left until `end`, which is in seconds of server time; 0 means permanent. */
export function timeLeftText(end: number): string {
  if (!end) return '永久';

  const seconds = Math.trunc(end - serverTime.now() / 1000);
  if (seconds <= 0) return '过期';

  const minutes = Math.trunc(seconds / 60);
  const days = Math.trunc(minutes / MINUTES_A_DAY);
  if (days >= DAYS_A_YEAR) return `剩余${Math.trunc(days / DAYS_A_YEAR)}年`;
  if (days > 0) return `剩余${days}天`;

  const hours = Math.trunc(minutes / 60);

  return hours > 0 ? `剩余${hours}小时` : '不足1小时';
}
