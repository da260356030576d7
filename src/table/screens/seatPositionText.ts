import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';

/** Names of the positions on the screen: the player's own, to the right, opposite, to the left. */
const POSITIONS = ['本家', '下家', '对家', '上家'];

/** Describes where a seat is, as seen from the player. */
export const seatPositionText = (seat: Seat): string => POSITIONS[mjTools.site_2_index(seat)] ?? '';
