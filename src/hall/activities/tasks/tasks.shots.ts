/*
 * Defines the shot of the task window over the hall.
 */
import { overHall } from '../../../demo/enterHall.ts';

export const shots = { UiHallTask: overHall('UiHallTask') };
