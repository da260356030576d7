import { D } from '../../../core/config/D.ts';
import { formatTime, formatTime_obj } from '../../../core/tools/times.ts';
import { skillOf } from '../rules/tables.ts';

/** Experience needed to complete a level; 0 for the highest one. */
export const experienceNeeded = (level: number): number => D.petList[level]?.exp ?? 0;

/** The pet's bonus at a level, in percent; null beyond the last level. */
export function skillAt(pet: number, level: number): number | null {
  const row = D.petList[level];
  return row ? skillOf(row, pet) : null;
}

/** Formats a time as hours, minutes and seconds. Days are converted to hours. */
export function petTime(seconds: number): string {
  const { d, h, mm, ss } = formatTime_obj(Math.max(0, seconds));
  return `${formatTime(24 * d + h)}:${mm}:${ss}`;
}
