import { NoticeKind } from '../../src/hall/town/rules/kinds.ts';
import { seconds } from '../Players.ts';
import type { Foe, Town } from './Town.ts';
import { recordDeed } from './townChanges.ts';

/** Visits by bots that are recorded in a new player's town, the latest first. */
const GUESTS: readonly { op_uid: number; op_type: number; deed: Partial<Foe> }[] = [
  { op_uid: 120_148, op_type: NoticeKind.VISITED, deed: {} },
  { op_uid: 120_559, op_type: NoticeKind.RAIDED, deed: { raids: 1, hammers: 6 } },
  { op_uid: 120_970, op_type: NoticeKind.DEFENDED, deed: { attacks: 1 } },
  { op_uid: 121_381, op_type: NoticeKind.ATTACKED, deed: { attacks: 1 } },
];
/** The time between two visits in `GUESTS`, in seconds. */
const VISIT_INTERVAL = 5400;

/**
 * If a town has had no visitors yet, records one visit of each kind, so that a new player has somebody to strike back
 * at.
 */
export function addFirstVisits(town: Town): void {
  if (town.notices.length) return;
  for (const [index, { op_uid, op_type, deed }] of GUESTS.entries()) {
    const op_time = seconds() - VISIT_INTERVAL * (index + 1);
    town.notices.push({ op_uid, op_type, op_time, p_int1: deed.hammers ?? 0, p_int2: 0 });
    recordDeed(town, op_uid, deed);
  }
}
