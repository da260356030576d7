import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { insist } from '../../core/tools/insist.ts';
import { E_MATCH_STATE_TYPE, E_MATCH_USER_STATE, type RunningMatch } from '../../core/wire/matchTypes.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';
import { done } from '../shared/replies.ts';
import { getExampleMathcInfo, getMyUserInfo } from './instance.ts';
import { letGo } from './leaving.ts';
import { matchLog } from './matchLog.ts';
import { matchService } from './matchService.ts';
import { invitations, played } from './matchState.ts';
import { getMatchTempID } from './records.ts';
import { endMatch, type Standing, showResult } from './result.ts';
import { startMatch } from './tableScene.ts';
import { hide, show } from './windows.ts';

/** Waits for the next turn. */
const PROMOTED = 3;
const VICTORY_SHOWN = 2000;
const SCORES_SHOWN = 3000;
/** Pushes after which a table's result leads nowhere any more: turns, the end, and the next table. */
const LATER = [48203, 48204, 48205, 48207, 48212];

interface TurnPush {
  match_id: number;
  cur_turn: number;
}

const raise = (event: string, ...args: unknown[]) => eventMananger.sendEvent(event, ...args);

const isPlayed = (matchId: number) => globalData.matchID === matchId;

/** Counts the pushes that make an earlier one old. */
let news = 0;

/** Says later whether a push still counts: over a slow line the player may sit at his next table by then. */
function newsOfNow(): () => boolean {
  const { matchID, deskID } = globalData;
  const now = news;
  return () => now === news && isPlayed(matchID) && [0, deskID].includes(globalData.deskID);
}

// ---- turns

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
  // What was asked just before the turn began still says that he waits for it.
  hide('MatchGameWaitingDialog');
  raise(EventName.gold_re_start_match);
  raise(EventName.MATCH_CLEARDATA);
  raise(EventName.MATCH_LUNCI_START);
  awaitDesk();
}

/** Whoever has his table already doesn't wait for it. */
export function awaitDesk(): void {
  if (globalData.deskID) return;
  // Others will sit there.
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

/** The player's table has its result; others may still play. */
async function settleDesk({ match_id, app_user_list }: Standing): Promise<void> {
  const still = newsOfNow();
  const match = (await getExampleMathcInfo(match_id))?.match;
  if (!match || !still()) return;
  const own = getMyUserInfo(app_user_list);
  if (own) {
    const playerNum = match.app_user_list.length;
    // The push may leave the score out.
    const myscore = own.score ?? getMyUserInfo(match.app_user_list)?.score ?? 0;
    raise(EventName.MATCH_SIMPLERANKINFO, [{ matchId: match_id, myRank: own.rank, playerNum, match, myscore }]);
    // What the table has brought is read before the wait for the others covers it.
    if (!isLast(match)) await sleep(SCORES_SHOWN);
  }
  if (still()) follow(match);
}

/** Does what the player's state asks for. */
function follow(match: RunningMatch): void {
  // Between two turns nobody has a table.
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

/** Also a set start that passed without the player. */
function cancelMatch({ template_id: template }: { template_id?: number }): void {
  invitations.queue = invitations.queue.filter((invited) => invited !== template);
  if (invitations.open === template) invitations.open = 0;
  const { record } = played;
  const isOwn = globalData.matchID > 0 && (!template || !record || getMatchTempID(record) === template);
  // Who plays elsewhere meanwhile has a hand to finish.
  if (!isOwn && !hub.scenceManager.isInHall()) {
    hub.UiToast.showToast('您报名的定时赛未能参加，报名费已退还');
    return;
  }
  letGo();
  ask({ message: '定时赛玩家不够开赛,比赛无法开始，请返回！', ok: '我已知晓' }, () => {
    hide('MatchRewardAndDetailWindow');
    raise(EventName.MATCH_TO_MATCHMAIN);
    raise(EventName.MATCH_REFRESH_MATCHMAIN);
  });
}

// ---- pushes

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

/** These count only for the tournament that the player is in. */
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

/** Shows the player a tournament that he may enter now, once he is in the hall; the others have waited too long. */
export async function openInvitation(): Promise<void> {
  if (!invitations.queue.length || !hub.scenceManager.isInHall()) return;
  const { matchID } = globalData;
  const [template] = invitations.queue.splice(0);
  const templateinfo = done(await insist(() => matchService.getMatchInfoByMatchID_new(null, template)));
  if (!templateinfo || !isPlayed(matchID) || !hub.scenceManager.isInHall()) return;
  invitations.open = template;
  show('MatchRewardAndDetailWindow', { templateinfo });
}
