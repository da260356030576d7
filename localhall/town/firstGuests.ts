import { NoticeKind } from '../../src/hall/town/rules/kinds.ts';
import { seconds } from '../Players.ts';
import { recordDeed } from './townChanges.ts';
import type { Foe, Town } from './towns.ts';

/** Bots that have visited the town, the latest visitor first. */
const GUESTS: readonly (readonly [uid: number, kind: number, deed: Partial<Foe>])[] = [
  [120_148, NoticeKind.VISITED, {}],
  [120_559, NoticeKind.RAIDED, { raids: 1, hammers: 6 }],
  [120_970, NoticeKind.DEFENDED, { attacks: 1 }],
  [121_381, NoticeKind.ATTACKED, { attacks: 1 }],
];

/**
 * If a town has had no visitors yet, records one visit of each kind, so that a new player has somebody to strike back
 * at.
 */
export function addFirstVisits(town: Town): void {
  if (town.notices.length) return;
  for (const [index, [op_uid, op_type, deed]] of GUESTS.entries()) {
    town.notices.push({
      op_uid,
      op_type,
      op_time: seconds() - 5400 * (index + 1),
      p_int1: deed.hammers ?? 0,
      p_int2: 0,
    });
    recordDeed(town, op_uid, deed);
  }
}
