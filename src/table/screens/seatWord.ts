import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';

/** By place on the screen. */
const WORDS = ['本家', '下家', '对家', '上家'];

/** Where somebody sits, seen from the player. */
export const seatWord = (seat: Seat): string => WORDS[mjTools.site_2_index(seat)] ?? '';
