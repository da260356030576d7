import { globalData } from '../../core/state/GlobalData.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { getExampleMathcInfo, getTurnInfo, isDJTurnType, scoreOf } from '../../services/match/instance.ts';
import { mjTools } from '../mjTools.ts';
import type { mjClientBase } from './mjClientBase.ts';

/** How many points a player has in the tournament. */
interface Standing {
  uid: number;
  points: number;
}

/** What a player has just won or lost, in the hand or in a single payment during it. `points` includes it. */
interface PointsChange extends Standing {
  change: number;
  /** The patterns of the hand that the player has won with, such as "清一色 自摸:8倍". */
  patterns?: string;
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

/** How long the changed scores are shown, in seconds. */
const CHANGES_SECONDS = 3;
/** How long a payment stays visible at least before the next one replaces it, in seconds. */
export const PAYMENT_SECONDS = 1.5;
/** `tournamentPointsChanged` contains hundredths of a point. */
const POINT_SCALE = 100;

/**
 * Handles `tournamentDeskSettled`, where `cur_score` is what a player has won or lost in the hand. Tournaments have no
 * settlement, so this also shows what the players have won with.
 */
export function showHandResult({ data }: mjClientBase, push: HallContent<'tournamentDeskSettled'>): void {
  const changes = playersIn(push).map(({ app_user_id: uid, score: total, cur_score: change = 0 }) => {
    // Card games also use this function, but their data has no patterns.
    const patterns = data.scoreOf?.(mjTools.getUidToSiteInGame(uid))?.strContent;
    // Some servers don't send the total.
    return { uid, points: total ?? change, change, patterns };
  });
  showChanges(changes);
}

/** Handles `tournamentPointsChanged`. */
export function showPoints(_client: mjClientBase, { players }: HallContent<'tournamentPointsChanged'>): void {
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
export async function showPayment(client: mjClientBase, push: HallContent<'tournamentScoresChanged'>): Promise<void> {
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
    .map(({ uid, change, patterns = '' }) => ({ pSite: mjTools.getUidToSiteInGame(uid), change, txt: patterns }));
  hub.uiManager.getUiFrm('uigamescore', (form) => form.setpiaofen(scores, CHANGES_SECONDS));
}
