import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';

/** By position on the screen, starting with the player. */
const WORDS = ['本家', '下家', '对家', '上家'];

/** Returns where somebody sits, as seen from the player. */
export const seatPositionText = (seat: Seat): string => WORDS[mjTools.site_2_index(seat)] ?? '';
