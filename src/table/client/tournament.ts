import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { PlainEvent } from '../../core/events/Events.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { hub } from '../../hub.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    MATCH_GAME_START: [];
  }
}

const { MATCH_GAME_START, MATCH_LUNCI_START, MATCH_WAIT_SHOW, MATCH_AGAIN_JU_START, MATCH_JU_START } = EventName;

interface WaitingState {
  events: PlainEvent[];
  action?: number;
  /** Shown in debug builds. */
  words?: string;
}

/** What a player who reconnects without a desk sees, by their state in the tournament. */
const WAITING_STATES: Record<number, WaitingState | undefined> = {
  1: { events: [MATCH_GAME_START], words: '等待开始' },
  2: { events: [MATCH_LUNCI_START], action: 4, words: '等待一轮开始' },
  3: { events: [MATCH_AGAIN_JU_START, MATCH_JU_START], words: '等待匹配' },
  4: { events: [], words: '游戏中' },
  5: { events: [], action: 4, words: '等待比赛结束' },
  6: { events: [], words: '被淘汰' },
  7: { events: [], action: 3 },
};

/** Takes a player back to their tournament table, or to where they wait for the next one. */
export async function restoreMatch({ game_id }: RoomToEnter): Promise<void> {
  const client = globalData.gameClient!;
  // The running hand continues while its desk is being requested. Its messages are skipped until the table's full state
  // arrives.
  client.isBehind = true;
  hub.uiManager.getUiFrm('MatchGameInfoDialog', (form) => form.show(game_id));
  hideWindows('MatchStartAndEndDialog', 'MatchGameWaitingDialog', 'MatchGameRoundInfoDialog');
  const currentDesk = await hub.matchService.reconnectGetMatchState();
  if (currentDesk?.desk_id) {
    Object.assign(globalData, { deskID: currentDesk.desk_id, gameID: currentDesk.game_id });
    eventMananger.sendEvent(EventName.MATCH_MATE_SUSS);
    return client.requestFullTable();
  }
  client.isBehind = false;
  eventMananger.sendEvent(EventName.MATCH_MATE_SUSS);
  const instance = await retryUntilReply(() => hub.matchService.getMatchExampleInfoByMatchID(globalData.matchID, 0));
  if (!instance) {
    hub.UiWaiting.hideWaiting();
    globalData.matchID = 0;
    eventMananger.sendEvent(EventName.MATCH_TO_MATCHMAIN);
    return;
  }
  const { match } = instance;
  const ownEntry = match.app_user_list.find(({ app_user_id }) => app_user_id === globalData.myUid);
  const waiting = WAITING_STATES[ownEntry?.state ?? 0];
  if (!waiting) return;
  const { events, action, words } = waiting;
  for (const name of events) eventMananger.sendEvent(name);
  if (action) eventMananger.sendEvent(MATCH_WAIT_SHOW, { matchInfo: match, action_type: action });
  if (words && AppConfig.DEBUG) hub.UiToast.showToast(words);
}
