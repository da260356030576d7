import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { bloodSteps, restoreExchange, restoreWinners, winAndLeave } from '../../table/blood/bloodSteps.ts';
import { restorePayments } from '../../table/blood/payments.ts';
import { storeResultTexts } from '../../table/client/end.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { withoutWinners } from '../../table/client/seatStates.ts';
import { defineSteps, type Steps } from '../../table/client/steps.ts';
import { selfDrawnSign } from '../../table/client/turns.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';

/** Handles `Reconect_SELF`: restores who has already won, and the exchange of tiles. */
function restore(client: mjClientBase, message: MessageOf<typeof messages.Reconect_SELF>): void {
  // `hushunxu` is the order in which the players have won.
  const players = message.playerData.map(({ isHu, hushunxu }, site) => ({ site, isHu, order: hushunxu }));
  const winners = players.filter(({ isHu }) => isHu).sort((a, b) => a.order - b.order);
  restoreWinners(
    client,
    winners.map(({ site }) => site),
  );
  restoreExchange(client, message);
}

/**
 * Handles a win. In coin rooms, the payment that follows says whether the winner has drawn the tile themselves.
 * Elsewhere, and in replays, the win itself is announced as self-drawn.
 */
function announceWin(client: mjClientBase, message: MessageOf<typeof messages.OPT_HU>): Promise<void> {
  const namesPayments = globalData.isForCoins() && !globalData.IsReplaying;
  return winAndLeave(client, message, namesPayments ? undefined : selfDrawnSign(message));
}

/** How long the client waits before it confirms, if the server asks for a delay, in milliseconds. */
const CONFIRM_DELAY_MS = 2000;

/**
 * Confirms that the player has seen everything so far, after a delay if the server asks for one. Meanwhile, the table
 * handles other messages.
 */
const confirmStep = (id: number) => ({
  play: (_client: mjClientBase, { delay: isDelayed }: MessageOf<typeof messages.SEEN_REQUEST>) =>
    isDelayed === 1 ? sleep(CONFIRM_DELAY_MS) : undefined,
  holdSeconds: 0,
  ackId: id,
});

export const steps: Steps<mjClientBase> = defineSteps(messages, {
  ...bloodSteps,
  OPT_HU: { ...mahjongSteps[messages.OPT_HU], play: announceWin },
  Reconect_SELF: { play: restore, holdSeconds: 0 },
  SEEN_REQUEST: confirmStep(messages.SEEN_REQUEST),
  SHOWN_REQUEST: confirmStep(messages.SHOWN_REQUEST),
  HAND_NAMES: {
    play: ({ data }: mjClientBase, { playArr }) => {
      // Only `turn` shows who has won, because `huName` can also contain text for a player who has only paid.
      const winners = playArr.filter(({ turn }) => turn > 0).sort((a, b) => a.turn - b.turn);
      if (winners.length) data.huSites = winners.map(({ site }) => site);

      const texts = playArr.map(({ site, huName }) => ({ pSite: site, strContent: huName }));
      storeResultTexts(data, texts);
    },
    holdSeconds: 0,
  },
  getDeskState: {
    play: (client: mjClientBase, reply: HallReply<'getDeskState'>) =>
      restorePayments(client, withoutWinners(client, reply)),
    holdSeconds: 0,
  },
});
