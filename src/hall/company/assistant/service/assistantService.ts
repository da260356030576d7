import { globalData } from '../../../../core/state/GlobalData.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../../../core/tools/replies.ts';
import { retryUntilReply } from '../../../../core/tools/retryUntilReply.ts';
import type { HallRequests } from '../../../../core/wire/hallMessages.ts';
import { Signal } from '../../../../engine/Signal.ts';
import { request } from '../../../../net/request.ts';

/** Emitted after each request that may have changed the player's assistants, even if no response arrived. */
export const assistantsChanged = new Signal();

type AssistantRef = HallRequests[141002];
type Pending<Reply> = Promise<Reply | null>;

/** Options for requests that take or give something. */
const SPENDS = { spends: true };

/** For requests with `SPENDS`. */
async function spend<Reply extends object>(response: Pending<Reply>): Pending<Reply> {
  const reply = await response;
  assistantsChanged.emit();
  return successOrShowRefusal(reply);
}

async function change<Reply extends object>(response: Pending<Reply>): Pending<Reply> {
  const reply = await response;
  assistantsChanged.emit();
  return successOrShowFailure(reply);
}

const watchFields = (room_id: number) => ({ user_id: globalData.myUid, room_id });

/**
 * Requests about assistants. Those that only read data return null if they fail. For all others except
 * `liveWatchAssistant`, the player sees an error.
 */
export const assistantService = {
  getAssistantInfo: async (p: HallRequests[141001]) => successOrNull(await retryUntilReply(() => request(141001, p))),
  getBattleReport: async (p: AssistantRef) => successOrNull(await request(141008, p)),
  getBattleRecord: async (p: AssistantRef) => successOrNull(await request(141009, p)),

  activeAssistent: (p: AssistantRef) => change(request(141005, p)),
  /** `key` is the assistant's `a_id`. */
  watchAssistant: (key: number, room: number) => change(request(113015, watchFields(room), { key })),
  liveWatchAssistant: (room: number) => request(113016, watchFields(room)),

  starUp: (p: AssistantRef) => spend(request(141002, p, SPENDS)),
  donation: (p: AssistantRef) => spend(request(141003, p, SPENDS)),
  useProp: (p: HallRequests[141004]) => spend(request(141004, p, SPENDS)),
  setBattleStart: (p: HallRequests[141006]) => spend(request(141006, p, SPENDS)),
  setBattleStop: (p: AssistantRef) => spend(request(141007, p, SPENDS)),
  openGift: (p: HallRequests[141010]) => spend(request(141010, p, SPENDS)),
  freeAD: (p: HallRequests[141012]) => spend(request(141012, p, SPENDS)),
  setGuideReward: (p: HallRequests[141013]) => spend(request(141013, p, SPENDS)),
};
