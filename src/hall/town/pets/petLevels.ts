import { D } from '../../../core/config/D.ts';
import { formatTime, formatTime_obj } from '../../../core/tools/times.ts';

const SKILLS = ['pet_skill1', 'pet_skill2', 'pet_skill3'] as const;

/** Experience that fills a level; 0 for the highest. */
export const neededAt = (level: number): number => D.petList[level]?.exp ?? 0;

/** What the pet adds at a level, in percent; null beyond the last one. */
export const skillAt = (pet: number, level: number): number | null => D.petList[level]?.[SKILLS[pet - 1]!] ?? null;

/** Days are told in hours. */
export function petTime(seconds: number): string {
  const { d, h, mm, ss } = formatTime_obj(Math.max(0, seconds));
  return `${formatTime(24 * d + h)}:${mm}:${ss}`;
}
