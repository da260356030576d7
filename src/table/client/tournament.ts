import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { PlainEvent } from '../../core/events/Events.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { E_MATCH_USER_STATE, type RunningMatch } from '../../core/wire/matchTypes.ts';
import { hub } from '../../hub.ts';
import { isOnline } from '../../services/rooms/deskService.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { showForm } from '../../ui/forms/showForm.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    MATCH_GAME_START: [];
  }
}

const { MATCH_GAME_START, MATCH_LUNCI_START, MATCH_WAIT_SHOW, MATCH_AGAIN_JU_START, MATCH_JU_START } = EventName;

interface WaitingState {
  events: PlainEvent[];
  /** If set, the waiting window opens. The value is its `action_type`. */
  waitingReason?: number;
  /** Shown in debug builds. */
  debugText?: string;
}

/** Reasons for which the waiting window opens: the player has been promoted, or has reconnected. */
const [PROMOTED, RECONNECTED] = [3, 4];

/** What a player who reconnects without a desk sees, by their state in the tournament. */
const WAITING_STATES: Record<number, WaitingState | undefined> = {
  [E_MATCH_USER_STATE.USER_STATE_WAIT_START]: { events: [MATCH_GAME_START], debugText: '等待开始' },
  [E_MATCH_USER_STATE.USER_STATE_WAIT_NEXT_TURN]: {
    events: [MATCH_LUNCI_START],
    waitingReason: RECONNECTED,
    debugText: '等待一轮开始',
  },
  [E_MATCH_USER_STATE.USER_STATE_WAIT_COMBINE]: {
    events: [MATCH_AGAIN_JU_START, MATCH_JU_START],
    debugText: '等待匹配',
  },
  [E_MATCH_USER_STATE.USER_STATE_PLAYING]: { events: [], debugText: '游戏中' },
  [E_MATCH_USER_STATE.USER_STATE_WAIT_END]: {
    events: [],
    waitingReason: RECONNECTED,
    debugText: '等待比赛结束',
  },
  [E_MATCH_USER_STATE.USER_STATE_KICK_OUT]: { events: [], debugText: '被淘汰' },
  [E_MATCH_USER_STATE.USER_STATE_PROMOTED]: { events: [], waitingReason: PROMOTED },
};

/** Takes a player back to their tournament table, or to where they wait for the next one. */
export async function restoreMatch({ game_id }: RoomToEnter): Promise<void> {
  const client = globalData.gameClient!;
  // The running hand continues while its desk is being requested. Its messages are skipped until the table's full state
  // arrives.
  client.isBehind = true;
  showForm('MatchGameInfoDialog', game_id);
  hideWindows('MatchStartAndEndDialog', 'MatchGameWaitingDialog');

  // If the connection has dropped again, the next login calls this function again. Between two rounds, the player may
  // also have left the table.
  const isCurrent = () => isOnline() && globalData.gameClient === client;

  const currentDesk = await hub.matchService.reconnectGetMatchState();
  if (!isCurrent()) return;

  const isPlaying = !!currentDesk?.desk_id;
  if (isPlaying) {
    // It may still say that the player is waiting for this desk.
    hideWindows('MatchGameRoundInfoDialog');
    globalData.sitDown(currentDesk.desk_id);
    // The ids of the messages to the desk contain its game.
    globalData.init_game(currentDesk.game_id);
    eventMananger.sendEvent(EventName.MATCH_MATE_SUSS);
    return client.requestFullTable();
  }

  // The player has no desk, so no state arrives for which the table would have to wait.
  client.isBehind = false;
  eventMananger.sendEvent(EventName.MATCH_MATE_SUSS);

  const instance = await retryUntilReply(() => hub.matchService.getMatchExampleInfoByMatchID(globalData.matchID, 0));
  if (!isCurrent()) return;

  // If the tournament's data can't be loaded, the player returns to the list of tournaments.
  if (!instance) {
    hub.UiWaiting.hideWaiting();
    globalData.leaveEvent();
    eventMananger.sendEvent(EventName.MATCH_TO_MATCHMAIN);
    return;
  }

  showWaitingState(instance.match);
}

function showWaitingState(match: RunningMatch): void {
  const ownEntry = match.app_user_list.find(({ app_user_id }) => app_user_id === globalData.myUid);
  const waitingState = WAITING_STATES[ownEntry?.state ?? 0];
  if (!waitingState) return;

  // If the tournament has ended for the player while the table was loading, they have missed the result.
  const hasFinished = ownEntry?.state === E_MATCH_USER_STATE.USER_STATE_KICK_OUT;
  if (hasFinished) void hub.matchManager.catchUpOnEnd();

  const { events, waitingReason, debugText } = waitingState;
  for (const name of events) eventMananger.sendEvent(name);
  if (waitingReason) eventMananger.sendEvent(MATCH_WAIT_SHOW, { matchInfo: match, action_type: waitingReason });
  if (debugText && AppConfig.DEBUG) hub.UiToast.showToast(debugText);
}
