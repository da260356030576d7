/*
 * Stages the tournament windows for pictures, one entry of `shots` for each. Every entry first
 * runs `enterMatch`, which enters the hall, puts a made-up tournament into the shared state and
 * shows an example board. The entry then opens its window, in some cases with a notice or a result
 * as its argument. Some entries also call a method of the opened window to bring it into a later
 * state.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import type { RunningMatch } from '../../core/wire/matchTypes.ts';
import { enterHall } from '../../demo/enterHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { MatchNotice } from '../../services/match/MatchNotice.ts';
import { currentMatch } from '../../services/match/matchState.ts';
import { createExampleBoard, leaveHall, showBoard } from '../exampleTable.ts';

/**
 * Waits on the engine's clock. `clock.after` is given milliseconds, so 0.2 seconds become 200.
 */
const delayFor = (seconds: number) => new Promise<void>((done) => clock.after(1000 * seconds, done));

/** Enters a tournament in the second of its four rounds, with the player ranked seventh of forty. */
async function enterMatch(): Promise<RunningMatch> {
  await enterHall();

  const record = (await hub.matchService.getMatchInfoByMatchID_new(9))!;
  const turn = { type: 3, target1: 1, promote_num: 8, desk_promote_num: 1, desk_wait_num: 2, out_line: 1000 };
  // The list is ordered by rank. The player at index 6 has rank 7 and 1400 − 13 × 6 = 1322 points.
  // From index 31 on, the scores are below the `out_line` of 1000, starting with 1400 − 13 × 31 =
  // 997.
  const match: RunningMatch = {
    type: 3,
    cur_turn: 2,
    TurnConf: [turn, turn, turn, turn],
    promotion_arr: [32, 16, 8, 4],
    playing_desk_num: 3,
    app_user_list: Array.from({ length: 40 }, (_, at) => ({
      app_user_id: at === 6 ? globalData.myUid : 100_000 + at,
      state: 2,
      rank: at + 1,
      score: 1400 - 13 * at,
      win_count: 1,
      lose_count: 1,
    })),
  };

  // Requests for the running tournament now return this same `match` object, whichever id is asked
  // for, so they agree with the state that is set below.
  hub.matchService.getMatchExampleInfoByMatchID = async () => ({ ret: 1, match }) as never;
  Object.assign(currentMatch, { record, instance: { ret: 1, match }, instanceId: 7 });
  setSession({ matchID: 7, cur_lunci: 2, gameID: 4041, CurMatchConfig: record });
  await leaveHall();
  await showBoard(createExampleBoard());

  return match;
}

const showRoundInfo = (type: number, msg?: { turn_table_reward_id: number; reward_id: number }) => async () => {
  await enterMatch();
  await openForm('MatchGameRoundInfoDialog', { type, delay: 60, msg });
};

const showResult = (rank: number, reward_id: number) => async () => {
  const match = await enterMatch();
  // The result window takes the rank from the player's own entry, so only that one changes. For
  // rank 2, the entry at index 1 keeps its rank 2 as well.
  match.app_user_list[6]!.rank = rank;
  const form = rank < 4 ? 'MatchMyRewardWindow_new' : 'MatchMyRewardWindow';
  await openForm(form, { match_id: 7, reward_id, app_user_list: match.app_user_list });
};

export const shots = {
  MatchGameInfoDialog: async () => {
    await enterMatch();
    const bar = await openForm('MatchGameInfoDialog', 4041);
    (bar as any).showJuShu(1, 1);
  },
  matchStart: showRoundInfo(MatchNotice.START),
  matchRule: showRoundInfo(MatchNotice.ROUND),
  matchFinal: showRoundInfo(MatchNotice.FINAL),
  matchNext: showRoundInfo(MatchNotice.WAITING),
  matchWheel: showRoundInfo(MatchNotice.WHEEL, { turn_table_reward_id: 620, reward_id: 623 }),
  MatchGameWaitingDialog: async () => {
    await openForm('MatchGameWaitingDialog', { matchInfo: await enterMatch(), action_type: 3 });
  },
  matchPromoted: async () => {
    const form = await openForm('MatchGameWaitingDialog', { matchInfo: await enterMatch() });
    await delayFor(0.2);
    (form as any).onVictory([true]);
  },
  MatchInfoDialog: async () => {
    await enterMatch();
    const form = await openForm('MatchInfoDialog');
    (form as any).updateJuShu(1, 1);
  },
  MatchStartAndEndDialog: async () => {
    await enterMatch();
    await openForm('MatchStartAndEndDialog');
  },
  champion: showResult(1, 611),
  runnerUp: showResult(2, 612),
  matchReward: showResult(7, 604),
  matchLost: showResult(20, 0),
};
