import { seconds } from './Players.ts';

/** In seconds, as all times here. */
export const DAY = 24 * 3600;

/** The number of the day, which begins at midnight UTC. */
export const dayOf = (time: number): number => Math.floor(time / DAY);
export const today = (): number => dayOf(seconds());
