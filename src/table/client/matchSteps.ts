import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { hub } from '../../hub.ts';
import { isLastTurn } from '../../services/match/instance.ts';
import { MatchNotice } from '../../services/match/MatchNotice.ts';
import { getGameID } from '../../services/match/records.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import { ReadyState } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import { defineHandlers, type MessageOf } from '../protocol/TableMessages.ts';
import { handleThrow } from '../throwing/handleThrow.ts';
import { loadScores, PAYMENT_SECONDS, showHandResult, showPayment, showPoints } from './matchScores.ts';
import type { ArrivalHandlers, mjClientBase } from './mjClientBase.ts';
import { defineSteps, extendStep, type Steps } from './steps.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    MATCH_DESK_START: [];
    on_match_game_start: [hand: { curJuShu: number }];
  }
}

/** How long the end of a hand stays on the screen, in seconds. */
const RESULT_SECONDS = 1.5;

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
  showAndSetUp(
    'MatchGameInfoDialog',
    (form) => {
      form.showJuShu(currJu, maxJu);
      if (thinkTime > 0) form.setThinkTime(thinkTime);
    },
    record ? getGameID(record) : globalData.gameID,
  );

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
  showForm('MatchGameRoundInfoDialog', { type, delay: 3 });
}

/** Handlers for the hall's push messages at a tournament's table. */
export const matchArrivalHandlers: ArrivalHandlers = defineHandlers(common, {
  itemThrownInTournament: handleThrow,
  tournamentDeskSettled: showHandResult,
});
