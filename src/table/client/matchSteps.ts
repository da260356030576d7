import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { getExampleMathcInfo, getTurnInfo, isDJTurnType, isLastTurn, scoreOf } from '../../services/match/instance.ts';
import { MatchNotice } from '../../services/match/MatchNotice.ts';
import { getGameID } from '../../services/match/records.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { mjTools } from '../mjTools.ts';
import { ReadyState } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import { defineHandlers, type MessageOf } from '../protocol/TableMessages.ts';
import { handleThrow } from '../throwing/handleThrow.ts';
import type { ArrivalHandlers, mjClientBase } from './mjClientBase.ts';
import { defineSteps, extendStep, type Steps } from './steps.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    MATCH_DESK_START: [];
    on_match_game_start: [hand: { curJuShu: number }];
  }
}

/** How many points a player has in the tournament. */
interface Standing {
  uid: number;
  points: number;
}

/** What a player has just won or lost, in the hand or in a single payment during it. `points` includes it. */
interface PointsChange extends Standing {
  change: number;
}

/** How long the changed scores are shown, in seconds. */
const CHANGES_SECONDS = 3;
/** How long a payment stays visible at least before the next one replaces it, in seconds. */
const PAYMENT_SECONDS = 1.5;
/** How long the end of a hand stays on the screen, in seconds. */
const RESULT_SECONDS = 1.5;
/** `tournamentPointsChanged` contains hundredths of a point. */
const POINT_SCALE = 100;

/**
 * Adapts the steps of a table for tournaments: adds the tournament's bar, its waiting window and its scores. Additions
 * to an existing step run before what the table usually shows.
 */
export function matchSteps(steps: Steps<mjClientBase>): Steps<mjClientBase> {
  const usualReadyStep = steps[common.OPT_READY];
  const usualSeatingStep = steps[common.OPT_REFLASH_SITE];
  const usualDealStep = steps[common.OPT_FA_PAI];

  return defineSteps(common, {
    ...steps,
    OPT_READY: {
      ...usualReadyStep,
      play: async (client, message) => {
        const isNextHandDue = message.ready === ReadyState.asked;
        if (isNextHandDue) await clearForNextHand(client, message.juShu);
        return usualReadyStep?.play?.(client, message);
      },
      holdSeconds: RESULT_SECONDS + 0.5,
    },
    OPT_INIT: extendStep(steps[common.OPT_INIT], beginTournamentHand),
    OPT_FA_PAI: {
      ...usualDealStep,
      play: async (client, message, isCurrent) => {
        await usualDealStep?.play?.(client, message, isCurrent);
        // The round's notice would cover what players are asked after the deal, such as which tiles they exchange.
        hub.uiManager.HideFrm('MatchGameRoundInfoDialog');
      },
    },
    OPT_REFLASH_SITE: {
      ...usualSeatingStep,
      play: (client, message, isCurrent) => {
        clearForNewPlayers();
        const seating = usualSeatingStep?.play?.(client, message, isCurrent);
        // Some servers send the players only after the hand has started. Their scores are unknown until then.
        void loadScores(seating);
        return seating;
      },
    },
    OPT_RECONECT: extendStep(steps[common.OPT_RECONECT], restoreTournamentBar),
    // Handled in order, so that a win and the tiles drawn after it are shown before the points.
    tournamentPointsChanged: { play: showPoints, holdSeconds: 0 },
    tournamentScoresChanged: { play: showPayment, holdSeconds: PAYMENT_SECONDS + 0.5 },
  });
}

/** Closes the waiting window and the last scores when the players have been seated. */
function clearForNewPlayers(): void {
  hideWindows('MatchGameWaitingDialog', 'uigamescore');
  eventMananger.sendEvent(EventName.MATCH_CLEARDATA);
}

/** Closes the waiting window, and shows which hand of the round begins. */
function beginTournamentHand(_client: mjClientBase, { currJu, maxJu }: MessageOf<typeof common.OPT_INIT>): void {
  hub.uiManager.HideFrm('MatchGameWaitingDialog');
  eventMananger.sendEvent(EventName.MATCH_DESK_START);

  hub.uiManager.getUiFrm('MatchGameInfoDialog', (form) => form.showJuShu(currJu, maxJu));
  const isFirstHand = currJu === 1;
  if (isFirstHand) announceRound();
  void loadScores();
}

/** Shows the bar with the tournament's state again, for a player who reconnects. */
function restoreTournamentBar(
  _client: mjClientBase,
  { currJu, maxJu, sumwait: thinkTime }: MessageOf<typeof common.OPT_RECONECT>,
): void {
  const record = globalData.CurMatchConfig;
  hub.uiManager.getUiFrm('MatchGameInfoDialog', (form) => {
    form.show(record ? getGameID(record) : globalData.gameID);
    form.showJuShu(currJu, maxJu);
    if (thinkTime > 0) form.setThinkTime(thinkTime);
  });

  void loadScores();
}

/** Clears the table once the open hands and their result have been visible for a while. */
async function clearForNextHand({ data, board }: mjClientBase, curJuShu: number): Promise<void> {
  if (data.areHandsOpen) await sleep(1000 * RESULT_SECONDS);
  // After a reconnect, the table's full state may have arrived meanwhile.
  if (data.board !== board) return;
  eventMananger.sendEvent(EventName.gold_re_start_match);
  eventMananger.sendEvent(EventName.on_match_game_start, { curJuShu });
}

/** Shows how players advance from this round, or that it is the final. */
export function announceRound(): void {
  const type = isLastTurn() ? MatchNotice.FINAL : MatchNotice.ROUND;
  hub.uiManager.getUiFrm('MatchGameRoundInfoDialog', (form) => form.show({ type, delay: 3 }));
}

/**
 * Fetches the players' scores. If that fails, the scores that are already shown stay. If the players are still taking
 * their seats, pass that as `seating`, because their panels show no ranks when they appear.
 */
export async function loadScores(seating?: unknown): Promise<void> {
  const { deskPlayers, matchID } = globalData;
  const instance = await retryUntilReply(() => getExampleMathcInfo(matchID));
  await seating;
  // Other players may be sitting here by the time the scores arrive.
  if (!instance || deskPlayers !== globalData.deskPlayers) return;

  showStandings(deskPlayers.map(({ uid }) => ({ uid, points: scoreOf(instance, uid) })));
}

/**
 * Shows the points at the players' seats. In rounds from which only the best players advance, also shows their ranks,
 * unless all have the same points.
 */
function showStandings(standings: readonly Standing[]): void {
  const turn = getTurnInfo();
  const doBestAdvance = !!turn && isDJTurnType(turn.type);
  const isTied = standings.every(({ points }) => points === standings[0]!.points);
  const rankedUids = doBestAdvance && !isTied ? rankPlayers(standings) : [];

  hub.uiManager.getUiFrm('UiGameUser', (seats) => {
    for (const { uid, points } of standings) {
      const site = mjTools.getUidToSiteInGame(uid);
      seats.set_matchfenArr(points, site);

      // Players who aren't in the list get the rank 0, which isn't shown.
      const rank = rankedUids.indexOf(uid) + 1;
      seats.set_matchrankArr(rank, site);
    }
  });
}

/**
 * Returns the player ids, most points first. The last player is left out, because they get no mark for their rank.
 * Among players with the same points, the one with the later wind comes first.
 */
function rankPlayers(standings: readonly Standing[]): number[] {
  const windOf = ({ uid }: Standing) => mjTools.site_2_fengIdx(mjTools.getUidToSiteInGame(uid));
  return [...standings]
    .sort((a, b) => b.points - a.points || windOf(b) - windOf(a))
    .slice(0, -1)
    .map(({ uid }) => uid);
}

// ---- messages about points

/** Handlers for the hall's push messages at a tournament's table. */
export const matchArrivalHandlers: ArrivalHandlers = defineHandlers(common, {
  itemThrownInTournament: handleThrow,
  tournamentDeskSettled: showHandResult,
});

/** Handles `tournamentDeskSettled`, where `cur_score` is what a player has won or lost in the hand. */
function showHandResult(_client: mjClientBase, push: HallContent<'tournamentDeskSettled'>): void {
  const changes = playersIn(push).map(({ app_user_id: uid, score: total, cur_score: change = 0 }) => {
    // Some servers don't send the total.
    return { uid, points: total ?? change, change };
  });
  showChanges(changes);
}

/** Handles `tournamentPointsChanged`. */
function showPoints(_client: mjClientBase, { players }: HallContent<'tournamentPointsChanged'>): void {
  const changes = players.map(({ user_id: uid, score_now, score_change }) => ({
    uid,
    points: score_now / POINT_SCALE,
    change: score_change / POINT_SCALE,
  }));
  showChanges(changes);
}

/** When each table has last shown a payment, as a timestamp. */
const paymentTimes = new WeakMap<mjClientBase, number>();

/** Handles `tournamentScoresChanged`, a payment during the hand, where `cur_score` is a player's total. */
async function showPayment(client: mjClientBase, push: HallContent<'tournamentScoresChanged'>): Promise<void> {
  // Several payments can follow each other at once, for example when the wall is empty. Players first have to see the
  // previous one.
  const previousTime = paymentTimes.get(client) ?? 0;
  const secondsLeft = PAYMENT_SECONDS - (clock.now() - previousTime) / 1000;
  if (secondsLeft > 0) {
    // The last move is over, so nobody's time is running.
    client.gameDesk.deskLeftNum.stopTimer();
    await client.gameDesk.wait(secondsLeft);
  }

  paymentTimes.set(client, clock.now());
  const changes = playersIn(push).map(({ app_user_id: uid, cur_score: points = 0, change_score: change = 0 }) => {
    return { uid, points, change };
  });
  showChanges(changes);
}

/** Returns the players in a message. If the server has sent an error instead, shows that and returns an empty list. */
function playersIn<Player>({ app_user_list, err_id }: { app_user_list?: Player[]; err_id?: number }): Player[] {
  if (!app_user_list && err_id) showErrorCode(err_id);
  return app_user_list ?? [];
}

/** Shows for a moment what each player has won or lost, and updates the points at the seats. */
function showChanges(allChanges: readonly PointsChange[]): void {
  // The server may list the players of all tables.
  const changes = allChanges.filter(({ uid }) => mjTools.getUidToSiteInGame(uid) >= 0);
  if (!changes.length) return;

  showStandings(changes);

  const scores = changes
    .filter(({ change }) => change)
    .map(({ uid, change }) => ({ pSite: mjTools.getUidToSiteInGame(uid), change, txt: '' }));
  hub.uiManager.getUiFrm('uigamescore', (form) => form.setpiaofen(scores, CHANGES_SECONDS));
}
