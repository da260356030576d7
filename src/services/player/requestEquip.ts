import { MAX_COVER_SECONDS, retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { replyOrToast } from '../shared/replies.ts';

/** Sends a request to equip something. It is retried if the response is lost, since repeating it does no harm. */
export const requestEquip = <Reply>(send: () => Promise<Reply | null>): Promise<Reply | null> =>
  replyOrToast(withWaitingOverlay(retryUntilReply(send), MAX_COVER_SECONDS));
