import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { MatchStandings, TurnPush } from '../../core/wire/hall/tournaments.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import {
  type Competitor,
  E_MATCH_STATE_TYPE,
  E_MATCH_USER_STATE,
  type RunningMatch,
} from '../../core/wire/matchTypes.ts';
import { handlePush, type PushHandlers } from '../../core/wire/pushes.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { hasEnteredOther } from './enrolment.ts';
import { getExampleMathcInfo, getMyUserInfo } from './instance.ts';
import { MatchNotice } from './MatchNotice.ts';
import { matchLog } from './matchLog.ts';
import { fetchTournamentOf } from './matchService.ts';
import { currentMatch, invitations } from './matchState.ts';
import { getMatchTempID } from './records.ts';
import { endMatch, showResult } from './result.ts';
import { showMatchWindow } from './showMatchWindow.ts';
import { matchReConnected, startMatch } from './tableScene.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    MATCH_AGAIN_JU_START: [];
    MATCH_CLEARDATA: [];
    MATCH_JU_START: [];
    MATCH_LAST_ROUND: [];
    MATCH_LUNCI_START: [];
    MATCH_MATE_SUSS: [];
    MATCH_SHOWVICTORY: [victory: [hasWon: boolean]];
    MATCH_SIMPLERANKINFO: [notices: [RankNotice]];
    MATCH_UPDATE_JOINUSERS: [pushes: [{ app_user_list: object[]; template_id?: number }]];
    MATCH_WAIT_SHOW: [view: { action_type: number; matchInfo: RunningMatch }];
  }
}

/** The `action_type` of a player who waits for the next round. */
const PROMOTED_ACTION = 3;
/** How long the victory and the scores of a table are shown, in milliseconds. */
const VICTORY_DURATION = 2000;
const SCORES_DURATION = 3000;
/** Push messages after which the result of an earlier table no longer matters. */
const NEWER_PUSHES: number[] = [
  Hall.tournamentEnded,
  Hall.tournamentRoundStarted,
  Hall.tournamentRoundEnded,
  Hall.tournamentResultReceived,
  Hall.tournamentDeskFound,
].map(({ id }) => id);

/** The player's place in the tournament, sent after the result of a table. */
export interface RankNotice {
  matchId: number;
  myRank: number;
  playerNum: number;
  match: RunningMatch;
  myscore: number;
}

const emit: typeof eventMananger.sendEvent = (event, ...args) => eventMananger.sendEvent(event, ...args);

const isOwnMatch = (matchId: number) => globalData.matchID === matchId;

/**
 * Counts the push messages in `NEWER_PUSHES`. When the count goes up, push messages that are still being handled are
 * outdated.
 */
let pushCount = 0;

/**
 * Returns a function that tells whether the push message being handled is still up to date. It is outdated if a newer
 * one has arrived, or if the player has left the tournament or is at another table by now.
 */
function trackLatestPush(): () => boolean {
  const { matchID, deskID } = globalData;
  const countAtStart = pushCount;
  return () => {
    const isAtOtherDesk = globalData.deskID !== 0 && globalData.deskID !== deskID;
    return countAtStart === pushCount && isOwnMatch(matchID) && !isAtOtherDesk;
  };
}

// ---- rounds

/** Called when a round begins. From the second round on, first shows that the player has won the previous one. */
async function startTurn({ match_id, cur_turn }: TurnPush): Promise<void> {
  const isCurrent = trackLatestPush();
  globalData.store({ cur_lunci: cur_turn });

  const instance = await getExampleMathcInfo(match_id);
  if (!instance) return matchLog('没有比赛实例, 比赛id : ', match_id);
  if (!isCurrent()) return;

  if (cur_turn > 1) {
    emit(EventName.MATCH_SHOWVICTORY, [true]);
    await sleep(VICTORY_DURATION);
    if (!isCurrent()) return;
  }

  showState(instance.match);
  // Close the dialog that waits for the round. `showState` may have opened it if the state was fetched just before the
  // round began.
  hideWindows('MatchGameWaitingDialog');
  emit(EventName.gold_re_start_match);
  emit(EventName.MATCH_CLEARDATA);
  emit(EventName.MATCH_LUNCI_START);
  showDeskWait();
}

/** Shows that the player is waiting for a table, unless they already have one. */
export function showDeskWait(): void {
  if (globalData.deskID) return;

  // Hide the players of the previous table, because different ones will sit at the next table. The windows next to the
  // table open again when the next hand begins.
  const sideWindows = globalData.getMjconfig()?.table?.sideWindows ?? [];
  hideWindows('UiGameUser', ...sideWindows);
  showMatchWindow('MatchGameRoundInfoDialog', { type: MatchNotice.WAITING });
}

/** Like `showDeskWait`, but if the start of the tournament is still being announced, that stays visible. */
export function showStartWait(): void {
  hub.uiManager.getUiFrm('MatchGameRoundInfoDialog', ({ node }) => {
    if (!node.active) showDeskWait();
  });
}

async function endTurn({ match_id, cur_turn }: TurnPush): Promise<void> {
  const isCurrent = trackLatestPush();
  hideWindows('MatchInfoDialog');
  globalData.store({ cur_lunci: cur_turn });

  const instance = await getExampleMathcInfo(match_id);
  if (instance && isCurrent()) showState(instance.match);
}

/** Called when the player's table has its result. Others may still be playing. */
async function settleDesk({ match_id, app_user_list }: MatchStandings): Promise<void> {
  const isCurrent = trackLatestPush();
  const instance = await getExampleMathcInfo(match_id);
  const match = instance?.match;
  if (!match || !isCurrent()) return;

  const ownEntry = getMyUserInfo(app_user_list);
  if (ownEntry) {
    showOwnRank(match_id, match, ownEntry);

    // Let the player read the table's result before the dialog that waits for the other players covers it.
    const isLastRound = isLast(match);
    if (!isLastRound) await sleep(SCORES_DURATION);
  }

  if (isCurrent()) showState(match);
}

/** Shows the player's rank and score in the tournament. `ownEntry` is their entry in the push message. */
function showOwnRank(matchId: number, match: RunningMatch, ownEntry: Competitor): void {
  const playerNum = match.app_user_list.length;
  // The push message may leave out the score.
  const myscore = ownEntry.score ?? getMyUserInfo(match.app_user_list)?.score ?? 0;
  emit(EventName.MATCH_SIMPLERANKINFO, [{ matchId, myRank: ownEntry.rank, playerNum, match, myscore }]);
}

/** Updates the screen for the player's current state in the tournament. Between two rounds, also clears the desk. */
function showState(match: RunningMatch): void {
  if (match.type === E_MATCH_STATE_TYPE.MATCH_STATE_WAIT_NEXT_TURN) globalData.leaveDesk();

  const ownEntry = getMyUserInfo(match.app_user_list);
  if (ownEntry) userStateHandlers[ownEntry.state]?.(match);
}

const isLast = ({ cur_turn, TurnConf }: RunningMatch) => cur_turn >= TurnConf.length;

const showTurnWait = (matchInfo: RunningMatch) =>
  emit(EventName.MATCH_WAIT_SHOW, { action_type: PROMOTED_ACTION, matchInfo });

const userStateHandlers: Record<number, ((match: RunningMatch) => void) | undefined> = {
  [E_MATCH_USER_STATE.USER_STATE_WAIT_NEXT_TURN]: (match) => {
    hideWindows('MatchInfoDialog');
    if (isLast(match)) emit(EventName.MATCH_LAST_ROUND);
    else showTurnWait(match);
  },
  [E_MATCH_USER_STATE.USER_STATE_WAIT_COMBINE]: () => {
    globalData.leaveDesk();
    emit(EventName.MATCH_AGAIN_JU_START);
    emit(EventName.MATCH_JU_START);
  },
  [E_MATCH_USER_STATE.USER_STATE_KICK_OUT]: () => hideWindows('MatchInfoDialog'),
  [E_MATCH_USER_STATE.USER_STATE_PROMOTED]: (match) => {
    if (!isLast(match)) showTurnWait(match);
  },
};

// ---- the end

/** Called when a tournament is canceled, and also when one with a set start time has started without the player. */
function cancelMatch({ template_id: templateId }: { template_id?: number }): void {
  invitations.queue = invitations.queue.filter((invited) => invited !== templateId);
  if (invitations.open === templateId) invitations.open = 0;

  // Don't interrupt a player who is at another table or is about to play in another tournament.
  const isBusyElsewhere = !hub.scenceManager.isInHall() || hasEnteredOther(templateId);
  if (isBusyElsewhere && !isPlayingTemplate(templateId)) {
    hub.UiToast.showToast('您报名的定时赛未能参加，报名费已退还');
    return;
  }

  globalData.endHand();
  showQuestion({ message: '定时赛玩家不够开赛,比赛无法开始，请返回！', ok: '我已知晓' }, () => {
    hideWindows('MatchRewardAndDetailWindow');
    emit(EventName.MATCH_TO_MATCHMAIN);
    emit(EventName.MATCH_REFRESH_MATCHMAIN);
  });
}

/**
 * Returns whether the player is in the tournament with this template ID. If `templateId` or the player's current
 * tournament is unknown, assumes so.
 */
function isPlayingTemplate(templateId: number | undefined): boolean {
  if (globalData.matchID <= 0) return false;
  const { record } = currentMatch;
  return !templateId || !record || getMatchTempID(record) === templateId;
}

/**
 * Called when the player's next table is ready. While waiting for it, they may have returned to the hall and opened a
 * puzzle there, but they still take part.
 */
async function returnToTournament(): Promise<void> {
  const { id, record } = currentMatch;
  const hasLeft = !!record && !isOwnMatch(id);
  const canReturn = hub.scenceManager.isInHall() || globalData.isInThirdGame;
  if (!hasLeft || !canReturn) return;

  // The push message doesn't contain the tournament, so it may also be about a new one that is just starting.
  const place = await hub.matchService.reconnectGetMatchState();
  if (place?.match_id === id) await matchReConnected(record.match_entry_conf);
}

// ---- push messages

const pushHandlers: PushHandlers = {
  tournamentEnrolmentsChanged: (push) => emit(EventName.MATCH_UPDATE_JOINUSERS, [push]),
  tournamentStarted: startMatch,
  tournamentCancelled: cancelMatch,
  tournamentEntryOpened: ({ template_id }) => invitations.queue.push(template_id),
  tournamentDeskFound: ({ desk_id }) => {
    globalData.sitDown(desk_id);
    emit(EventName.MATCH_MATE_SUSS);
    hideWindows('MatchRewardAndDetailWindow', 'MatchGameRoundInfoDialog');
    void returnToTournament();
  },
  sentBackToTournaments: () => emit(EventName.MATCH_TO_MATCHMAIN),
  tournamentWheelSpun: (msg) => showMatchWindow('MatchGameRoundInfoDialog', { type: MatchNotice.WHEEL, msg }),
};

/** Handlers of push messages that are ignored if they aren't about the player's current tournament. */
const ownMatchHandlers: PushHandlers = {
  tournamentEnded: endMatch,
  tournamentRoundStarted: startTurn,
  tournamentRoundEnded: endTurn,
  tournamentDeskSettled: settleDesk,
  tournamentResultReceived: showResult,
  tournamentFinalDeskEnded: () => showMatchWindow('MatchGameRoundInfoDialog', { type: MatchNotice.END, delay: 3 }),
};

/** Called for every push message. Handles those about tournaments. */
export function handleMatchPush(id: number, push: any): void {
  if (NEWER_PUSHES.includes(id) && isOwnMatch(push.match_id ?? globalData.matchID)) pushCount++;
  handlePush(pushHandlers, id, push);
  if (isOwnMatch(push?.match_id)) handlePush(ownMatchHandlers, id, push);
}

/** False while a game is loading, because it will replace the hall and everything that has opened there. */
const isStayingInHall = () => hub.scenceManager.isInHall() && !globalData.isLoadGameScence;

/**
 * If the player is in the hall, shows the first tournament that the server has invited them to enter, and drops the
 * other invitations.
 */
export async function openInvitation(): Promise<void> {
  if (!isStayingInHall()) return;

  const [templateId] = invitations.queue;
  invitations.queue = [];
  if (templateId === undefined) return;

  const previousMatch = globalData.matchID;
  const templateinfo = await fetchTournamentOf(templateId);
  const hasMatchChanged = globalData.matchID !== previousMatch;
  if (!templateinfo || hasMatchChanged) return;

  if (!isStayingInHall()) {
    // The player has gone to a table in the meantime, so the invitation waits until they are back.
    invitations.queue.unshift(templateId);
    return;
  }

  invitations.open = templateId;
  showMatchWindow('MatchRewardAndDetailWindow', { templateinfo });
}
