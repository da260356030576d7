import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';

/** By position on the screen, starting with the player. */
const POSITIONS = ['本家', '下家', '对家', '上家'];

/** Describes where a seat is, as seen from the player. */
export const seatPositionText = (seat: Seat): string => POSITIONS[mjTools.site_2_index(seat)] ?? '';
