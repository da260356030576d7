import { covered } from '../../core/tools/covered.ts';
import { INSISTING, insist } from '../../core/tools/insist.ts';
import { heard } from '../shared/replies.ts';

/** For what the player wears: asked twice it is the same, so a lost answer costs him nothing. */
export const putOn = <Reply>(ask: () => Promise<Reply | null>): Promise<Reply | null> =>
  heard(covered(insist(ask), INSISTING));
