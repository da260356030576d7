import { globalData } from '../../../../core/state/GlobalData.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../../../core/tools/replies.ts';
import { retryUntilReply } from '../../../../core/tools/retryUntilReply.ts';
import { Hall, type RequestFields } from '../../../../core/wire/hallMessages.ts';
import { Signal } from '../../../../engine/Signal.ts';
import { request } from '../../../../net/request.ts';

/** Emitted after each request that may have changed the player's assistants, even if no response arrived. */
export const assistantsChanged = new Signal();

type AssistantRef = RequestFields<'addAssistantStar'>;
type Pending<Reply> = Promise<Reply | null>;

/**
 * Option for requests that cost the player something or give a reward. If no response arrives, the player is told that
 * the outcome is unknown.
 */
const SPENDS = { spends: true };

/**
 * Waits for the response to a request that was sent with `SPENDS`. Returns null if there was none, or if the server
 * refused the request and the player has seen why.
 */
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
 * Requests about assistants. Except for `liveWatchAssistant`, all return null if they fail. Those that do more than
 * read data also show the player an error.
 */
export const assistantService = {
  getAssistantInfo: async (p: RequestFields<'getAssistants'>) =>
    successOrNull(await retryUntilReply(() => request(Hall.getAssistants, p))),
  getBattleReport: async (p: AssistantRef) => successOrNull(await request(Hall.getAssistantReport, p)),
  getBattleRecord: async (p: AssistantRef) => successOrNull(await request(Hall.getAssistantHands, p)),

  activeAssistent: (p: AssistantRef) => change(request(Hall.makeAssistantFollow, p)),
  /** `key` is the assistant's `a_id`. */
  watchAssistant: (key: number, room: number) => change(request(Hall.watchAssistant, watchFields(room), { key })),
  liveWatchAssistant: (room: number) => request(Hall.stopWatchingAssistant, watchFields(room)),

  starUp: (p: AssistantRef) => spend(request(Hall.addAssistantStar, p, SPENDS)),
  donation: (p: AssistantRef) => spend(request(Hall.giveCoinsToAssistant, p, SPENDS)),
  useProp: (p: RequestFields<'useItemOnAssistant'>) => spend(request(Hall.useItemOnAssistant, p, SPENDS)),
  setBattleStart: (p: RequestFields<'sendAssistantToPlay'>) => spend(request(Hall.sendAssistantToPlay, p, SPENDS)),
  setBattleStop: (p: AssistantRef) => spend(request(Hall.callAssistantBack, p, SPENDS)),
  openGift: (p: RequestFields<'collectAssistantGains'>) => spend(request(Hall.collectAssistantGains, p, SPENDS)),
  freeAD: (p: RequestFields<'reportAssistantAdvert'>) => spend(request(Hall.reportAssistantAdvert, p, SPENDS)),
  setGuideReward: (p: RequestFields<'reportDispatchTutorial'>) =>
    spend(request(Hall.reportDispatchTutorial, p, SPENDS)),
};
