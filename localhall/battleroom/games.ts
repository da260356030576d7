/*
 * Maps the key 4148 to a factory that builds a new `RoomDesk` per call, with `wallFor` called for
 * that desk.
 */
import { messages } from '../../src/table/flow/messages.ts';
import type { Games } from '../Desk.ts';
import { BattleHand } from './BattleHand.ts';
import { RoomDesk } from './RoomDesk.ts';
import { RULES } from './rules.ts';
import { wallFor } from './wall.ts';

export const games: Games = {
  4148: (desk) =>
    new RoomDesk(desk, { rules: RULES, messages, handClass: BattleHand, passesKongs: true }, wallFor(desk)),
};
