import { globalData } from '../../../../core/state/GlobalData.ts';
import { showErrorCode } from '../../../../core/tools/errorMessages.ts';
import { retryUntilReply } from '../../../../core/tools/retryUntilReply.ts';
import type { HallRequests } from '../../../../core/wire/hallMessages.ts';
import { Signal } from '../../../../engine/Signal.ts';
import { request } from '../../../../net/request.ts';
import { successOrNull, successOrShowError } from '../../../../services/shared/replies.ts';

/** Emitted after each request that may have changed the player's assistants, even if no response arrived. */
export const assistantsChanged = new Signal();

type Whom = HallRequests[141002];
type Asked<Reply> = Promise<Reply | null>;

/** Options for requests that take or give something. */
const SPENDS = { spends: true };
async function spent<Reply extends { ret: number }>(asked: Asked<Reply>): Asked<Reply> {
  const reply = await asked;
  assistantsChanged.emit();
  return successOrShowError(reply);
}

/** Also shows an error if there is no response. Requests with `spends` do that themselves. */
async function told<Reply extends { ret: number }>(asked: Asked<Reply>): Asked<Reply> {
  if (!(await asked)) showErrorCode(null);
  return spent(asked);
}

const watched = (room_id: number) => ({ user_id: globalData.myUid, room_id });

/**
 * Requests about assistants. Those that only read data return null if they fail. For all others, the player sees an
 * error.
 */
export const assistantService = {
  getAssistantInfo: async (p: HallRequests[141001]) => successOrNull(await retryUntilReply(() => request(141001, p))),
  getBattleReport: async (p: Whom) => successOrNull(await request(141008, p)),
  getBattleRecord: async (p: Whom) => successOrNull(await request(141009, p)),

  activeAssistent: (p: Whom) => told(request(141005, p)),
  /** `key` is the assistant's `a_id`. */
  watchAssistant: (key: number, room: number) => told(request(113015, watched(room), { key })),
  liveWatchAssistant: (room: number) => request(113016, watched(room)),

  starUp: (p: Whom) => spent(request(141002, p, SPENDS)),
  donation: (p: Whom) => spent(request(141003, p, SPENDS)),
  useProp: (p: HallRequests[141004]) => spent(request(141004, p, SPENDS)),
  setBattleStart: (p: HallRequests[141006]) => spent(request(141006, p, SPENDS)),
  setBattleStop: (p: Whom) => spent(request(141007, p, SPENDS)),
  openGift: (p: HallRequests[141010]) => spent(request(141010, p, SPENDS)),
  freeAD: (p: HallRequests[141012]) => spent(request(141012, p, SPENDS)),
  setGuideReward: (p: HallRequests[141013]) => spent(request(141013, p, SPENDS)),
};
