import { successOrShowFailure } from '../../core/tools/replies.ts';
import { MAX_COVER_SECONDS, retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';

/** Sends a request to equip something. It is retried if the response is lost, since repeating it does no harm. */
export const requestEquip = async <Reply extends object>(send: () => Promise<Reply | null>): Promise<Reply | null> =>
  successOrShowFailure(await withWaitingOverlay(retryUntilReply(send), MAX_COVER_SECONDS));
