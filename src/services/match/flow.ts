import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { E_MATCH_STATE_TYPE, E_MATCH_USER_STATE, type RunningMatch } from '../../core/wire/matchTypes.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { successOrNull } from '../shared/replies.ts';
import { getExampleMathcInfo, getMyUserInfo } from './instance.ts';
import { letGo } from './leaving.ts';
import { matchLog } from './matchLog.ts';
import { matchService } from './matchService.ts';
import { currentMatch, invitations } from './matchState.ts';
import { getMatchTempID } from './records.ts';
import { endMatch, type Standing, showResult } from './result.ts';
import { startMatch } from './tableScene.ts';
import { hide, show } from './windows.ts';

/** The `action_type` of a player who waits for the next round. */
const PROMOTED = 3;
const VICTORY_SHOWN = 2000;
const SCORES_SHOWN = 3000;
/**
 * Push messages after which an earlier table's result no longer matters: a round starts or ends, the tournament ends,
 * or the next table is ready.
 */
const LATER = [48203, 48204, 48205, 48207, 48212];

interface TurnPush {
  match_id: number;
  cur_turn: number;
}

const raise = (event: string, ...args: unknown[]) => eventMananger.sendEvent(event, ...args);

const isPlayed = (matchId: number) => globalData.matchID === matchId;

/** Counts the push messages that make earlier ones outdated. */
let news = 0;

/**
 * Returns a function that tells whether the current push message still counts. On a slow connection, the player may
 * already be at the next table by then.
 */
function newsOfNow(): () => boolean {
  const { matchID, deskID } = globalData;
  const now = news;
  return () => now === news && isPlayed(matchID) && [0, deskID].includes(globalData.deskID);
}

// ---- rounds

async function startTurn({ match_id, cur_turn }: TurnPush): Promise<void> {
  const still = newsOfNow();
  globalData.cur_lunci = cur_turn;
  const instance = await getExampleMathcInfo(match_id);
  if (!instance) return matchLog('没有比赛实例, 比赛id : ', match_id);
  if (!still()) return;
  if (cur_turn > 1) {
    raise(EventName.MATCH_SHOWVICTORY, [true]);
    await sleep(VICTORY_SHOWN);
    if (!still()) return;
  }
  follow(instance.match);
  // The state may have been fetched just before the round began, so the dialog that waits for the round may be open.
  hide('MatchGameWaitingDialog');
  raise(EventName.gold_re_start_match);
  raise(EventName.MATCH_CLEARDATA);
  raise(EventName.MATCH_LUNCI_START);
  awaitDesk();
}

/** Shows that the player is waiting for a table, unless they already have one. */
export function awaitDesk(): void {
  if (globalData.deskID) return;
  // Hide the players of the previous table, because different ones will sit at the next table.
  hide('UiGameUser');
  show('MatchGameRoundInfoDialog', { type: 5 });
}

async function endTurn({ match_id, cur_turn }: TurnPush): Promise<void> {
  const still = newsOfNow();
  hide('MatchInfoDialog');
  globalData.cur_lunci = cur_turn;
  const instance = await getExampleMathcInfo(match_id);
  if (instance && still()) follow(instance.match);
}

/** Called when the player's table has its result. Others may still be playing. */
async function settleDesk({ match_id, app_user_list }: Standing): Promise<void> {
  const still = newsOfNow();
  const match = (await getExampleMathcInfo(match_id))?.match;
  if (!match || !still()) return;
  const own = getMyUserInfo(app_user_list);
  if (own) {
    const playerNum = match.app_user_list.length;
    // The push message may leave out the score.
    const myscore = own.score ?? getMyUserInfo(match.app_user_list)?.score ?? 0;
    raise(EventName.MATCH_SIMPLERANKINFO, [{ matchId: match_id, myRank: own.rank, playerNum, match, myscore }]);
    // Let the player read the table's result before the dialog that waits for the others covers it.
    if (!isLast(match)) await sleep(SCORES_SHOWN);
  }
  if (still()) follow(match);
}

/** Updates the screen for the player's current state in the tournament. */
function follow(match: RunningMatch): void {
  // Between two rounds no player has a table.
  if (match.type === E_MATCH_STATE_TYPE.MATCH_STATE_WAIT_NEXT_TURN) globalData.deskID = 0;
  const own = getMyUserInfo(match.app_user_list);
  if (own) userStates[own.state]?.(match);
}

const isLast = ({ cur_turn, TurnConf }: RunningMatch) => cur_turn >= TurnConf.length;

const awaitTurn = (matchInfo: RunningMatch) => raise(EventName.MATCH_WAIT_SHOW, { action_type: PROMOTED, matchInfo });

const userStates: Record<number, ((match: RunningMatch) => void) | undefined> = {
  [E_MATCH_USER_STATE.USER_STATE_WAIT_NEXT_TURN]: (match) => {
    hide('MatchInfoDialog');
    if (isLast(match)) raise(EventName.MATCH_LAST_ROUND);
    else awaitTurn(match);
  },
  [E_MATCH_USER_STATE.USER_STATE_WAIT_COMBINE]: () => {
    globalData.deskID = 0;
    raise(EventName.MATCH_AGAIN_JU_START);
    raise(EventName.MATCH_JU_START);
  },
  [E_MATCH_USER_STATE.USER_STATE_KICK_OUT]: () => hide('MatchInfoDialog'),
  [E_MATCH_USER_STATE.USER_STATE_PROMOTED]: (match) => {
    if (!isLast(match)) awaitTurn(match);
  },
};

// ---- the end

/** Called when a tournament is cancelled, and also when one with a set start time has started without the player. */
function cancelMatch({ template_id: template }: { template_id?: number }): void {
  invitations.queue = invitations.queue.filter((invited) => invited !== template);
  if (invitations.open === template) invitations.open = 0;
  const { record } = currentMatch;
  const isOwn = globalData.matchID > 0 && (!template || !record || getMatchTempID(record) === template);
  // A player at another table still has a hand to finish, so don't take them away from it.
  if (!isOwn && !hub.scenceManager.isInHall()) {
    hub.UiToast.showToast('您报名的定时赛未能参加，报名费已退还');
    return;
  }
  letGo();
  showQuestion({ message: '定时赛玩家不够开赛,比赛无法开始，请返回！', ok: '我已知晓' }, () => {
    hide('MatchRewardAndDetailWindow');
    raise(EventName.MATCH_TO_MATCHMAIN);
    raise(EventName.MATCH_REFRESH_MATCHMAIN);
  });
}

// ---- push messages

const pushes: Record<number, ((push: any) => unknown) | undefined> = {
  48201: (push) => raise(EventName.MATCH_UPDATE_JOINUSERS, [push]),
  48202: startMatch,
  48208: cancelMatch,
  48209: ({ template_id }) => invitations.queue.push(template_id),
  48212: ({ desk_id }) => {
    globalData.deskID = desk_id;
    raise(EventName.MATCH_MATE_SUSS);
    hide('MatchRewardAndDetailWindow', 'MatchGameRoundInfoDialog');
  },
  48213: () => raise(EventName.MATCH_TO_MATCHMAIN),
  48214: (msg) => show('MatchGameRoundInfoDialog', { type: 6, msg }),
};

/** Push messages that only count if they are about the tournament that the player is in. */
const ownPushes: Record<number, ((push: any) => unknown) | undefined> = {
  48203: endMatch,
  48204: startTurn,
  48205: endTurn,
  48206: settleDesk,
  48207: showResult,
  48211: () => show('MatchGameRoundInfoDialog', { type: 2, delay: 3 }),
};

export function hear(id: number, push: any): void {
  if (LATER.includes(id) && isPlayed(push.match_id ?? globalData.matchID)) news++;
  pushes[id]?.(push);
  if (ownPushes[id] && isPlayed(push.match_id)) ownPushes[id](push);
}

/**
 * Once the player is in the hall, shows the first tournament that they may enter now. The other invitations have waited
 * too long and are dropped.
 */
export async function openInvitation(): Promise<void> {
  if (!invitations.queue.length || !hub.scenceManager.isInHall()) return;
  const { matchID } = globalData;
  const [template] = invitations.queue.splice(0);
  const templateinfo = successOrNull(
    await retryUntilReply(() => matchService.getMatchInfoByMatchID_new(null, template)),
  );
  if (!templateinfo || !isPlayed(matchID) || !hub.scenceManager.isInHall()) return;
  invitations.open = template;
  show('MatchRewardAndDetailWindow', { templateinfo });
}
