import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { hub } from '../../hub.ts';
import { getTurnInfo, isDJTurnType, isLastTurn } from '../../services/match/instance.ts';
import { getGameID } from '../../services/match/records.ts';
import { mjTools } from '../mjTools.ts';
import { hearThrow } from '../throwing/hearThrow.ts';
import type { Arrivals, mjClientBase } from './mjClientBase.ts';
import { type Steps, withMore } from './steps.ts';

interface Score {
  uid: number;
  fen: number;
  /** What the hand, or a payment in it, has brought. */
  change: number;
}

/** Of message 100: the table wants to know whether the player is ready for a further hand. */
const ASKED = 10;
/** What the dialog of the turns says. */
const [RULE, FINAL] = [3, 4];
/** Seconds for which it stands there what has changed. */
const SEEN = 3;
/** Seconds for which a hand that has ended is looked at. */
const LOOK = 1.5;
/** Sums that travel in hundredths. */
const PARTS = 100;

/** The steps of a table at which a tournament is played: the same, with its bar, its waiting window and its scores. */
export function matchSteps(steps: Steps<mjClientBase>): Steps<mjClientBase> {
  return {
    ...steps,
    100: {
      ...steps[100],
      play: async (client, message) => {
        if (message.ready === ASKED) await clearForNext(client, message.juShu);
        return steps[100]?.play?.(client, message);
      },
      hold: LOOK + 0.5,
    },
    101: withMore(steps[101], (_client, { currJu, maxJu }) => {
      hub.uiManager.HideFrm('MatchGameWaitingDialog');
      eventMananger.sendEvent(EventName.MATCH_DESK_START);
      hub.uiManager.getUiFrm('MatchGameInfoDialog', (form) => form.showJuShu(currJu, maxJu));
      if (currJu === 1) announceTurn();
      void learnScores();
    }),
    104: withMore(steps[104], () => {
      for (const name of ['MatchGameWaitingDialog', 'uigamescore']) hub.uiManager.HideFrm(name);
      eventMananger.sendEvent(EventName.MATCH_CLEARDATA);
    }),
    503: withMore(steps[503], (_client, { currJu, maxJu, sumwait }) => {
      const record = globalData.CurMatchConfig;
      hub.uiManager.getUiFrm('MatchGameInfoDialog', (form) => {
        form.show(record ? getGameID(record) : globalData.gameID);
        form.showJuShu(currJu, maxJu);
        if (sumwait > 0) form.setThinkTime(sumwait);
      });
      void learnScores();
    }),
    // In their turn: a win, and what is drawn after it, are seen before the points.
    27030: { play: hearPoints, hold: 0 },
    48210: { play: (_client, push) => hearScores(push, 'change_score'), hold: 0 },
  };
}

/** The hands that lie open, and what they have brought, are seen before the table is cleared. */
async function clearForNext({ data, board }: mjClientBase, curJuShu: number): Promise<void> {
  if (data.areHandsOpen) await sleep(1000 * LOOK);
  // After a lost line the whole table may have come meanwhile.
  if (data.board !== board) return;
  eventMananger.sendEvent(EventName.gold_re_start_match);
  eventMananger.sendEvent(EventName.on_match_game_start, { curJuShu });
}

/** Says how players get on from here, or that this is the final. */
function announceTurn(): void {
  const type = isLastTurn() ? FINAL : RULE;
  hub.uiManager.getUiFrm('MatchGameRoundInfoDialog', (form) => form.show({ type, delay: 3 }));
}

/** Who can't be found out counts with nothing. */
export async function learnScores(): Promise<void> {
  const { deskPlayers, matchID } = globalData;
  const scoreOf = (uid: number) => hub.matchManager.getMatchUserFen(matchID, uid).catch(() => 0);
  const scores = await Promise.all(deskPlayers.map(async ({ uid }) => ({ uid, fen: await scoreOf(uid), change: 0 })));
  // Others may sit here by now.
  if (deskPlayers === globalData.deskPlayers) showMatchScores(scores);
}

/** The sums at the players' places, and, where the best go on, how they stand. */
function showMatchScores(scores: Score[]): void {
  const turn = getTurnInfo();
  const isEven = scores.every(({ fen }) => fen === scores[0]!.fen);
  const ranks = !isEven && turn && isDJTurnType(turn.type) ? ranksOf(scores) : [];
  hub.uiManager.getUiFrm('UiGameUser', (seats) => {
    for (const { uid, fen } of scores) {
      const site = mjTools.getUidToSiteInGame(uid);
      seats.set_matchfenArr(fen, site);
      seats.set_matchrankArr(ranks.indexOf(uid) + 1, site);
    }
  });
}

/** Beside that, what has changed for a player stands before him for a moment. Other tables may be told of as well. */
function tellMatchScores(all: Score[]): void {
  const scores = all.filter(({ uid }) => mjTools.getUidToSiteInGame(uid) >= 0);
  if (!scores.length) return;
  showMatchScores(scores);
  const changed = scores.filter(({ change }) => change);
  const lines = changed.map(({ uid, change }) => ({ pSite: mjTools.getUidToSiteInGame(uid), change, txt: '' }));
  hub.uiManager.getUiFrm('uigamescore', (form) => form.setpiaofen(lines, SEEN));
}

/** From the first to the last but one: the last has no mark. Of equals the later wind comes first. */
export function ranksOf(scores: readonly Score[]): number[] {
  const windOf = ({ uid }: Score) => mjTools.site_2_fengIdx(mjTools.getUidToSiteInGame(uid));
  return [...scores]
    .sort((a, b) => b.fen - a.fen || windOf(b) - windOf(a))
    .slice(0, -1)
    .map(({ uid }) => uid);
}

/** What of the hall's pushes counts at a tournament's table. */
export const matchArrivals: Arrivals = {
  13009: ({ data }, scores) => {
    data.currSuanfen13009 = scores;
    return true;
  },
  27135: hearThrow,
  48206: (_client, push) => hearScores(push, 'cur_score'),
};

type Points = { players: { user_id: number; score_now: number; score_change: number }[] };

const hearPoints = (_client: mjClientBase, { players }: Points): void =>
  tellMatchScores(
    players.map(({ user_id: uid, score_now, score_change }) => ({
      uid,
      fen: score_now / PARTS,
      change: score_change / PARTS,
    })),
  );

/** Without a list it says what went wrong. */
function hearScores(
  { app_user_list: users, err_id }: { app_user_list?: Record<string, number>[]; err_id?: number },
  change: string,
): void {
  if (!users) return void showErrorCode(err_id);
  tellMatchScores(
    users.map((user) => ({
      uid: user.app_user_id!,
      // The sum of the tournament, where it is told.
      fen: user.score ?? user.cur_score ?? 0,
      change: user[change] ?? 0,
    })),
  );
}
