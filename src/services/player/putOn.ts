import { covered } from '../../core/tools/covered.ts';
import { INSISTING, insist } from '../../core/tools/insist.ts';
import { heard } from '../shared/replies.ts';

/** Sends a request to equip something. It is retried if the response is lost, since repeating it does no harm. */
export const putOn = <Reply>(ask: () => Promise<Reply | null>): Promise<Reply | null> =>
  heard(covered(insist(ask), INSISTING));
