import { globalData } from '../../core/state/GlobalData.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { bloodSteps, endTrusteeship, restoreExchange } from '../blood/bloodSteps.ts';
import { paymentHoldSeconds } from '../blood/payments.ts';
import type { Board } from '../board/Board.ts';
import { handleHandEnd, storeWinnerTexts } from '../client/end.ts';
import { mahjongSteps, queuedScoreHandlers } from '../client/mahjongSteps.ts';
import type { ArrivalHandlers, mjClientBase } from '../client/mjClientBase.ts';
import { defineSteps, type Step, type Steps } from '../client/steps.ts';
import { handleWin, selfDrawnSign, showWin } from '../client/turns.ts';
import { showTip } from '../overlays/showTip.ts';
import type { common } from '../protocol/common.ts';
import { requests } from '../protocol/requests.ts';
import { defineHandlers, type MessageOf } from '../protocol/TableMessages.ts';
import type { flowData } from './flowData.ts';
import { messages } from './messages.ts';
import { coverHand, wonTileChanges } from './wonTiles.ts';

/** The players are notified when this many tiles are left in the wall. */
const LAST_ROUND_TILES = 4;
/**
 * Delay before the client acknowledges the payment for a kong, in seconds. Other payments are acknowledged when they
 * have been shown.
 */
const KONG_ACKNOWLEDGE_SECONDS = 0.3;

const dataOf = ({ data }: mjClientBase) => data as flowData;

/** Turns the hands of players who have won face down, except for the player's own hand. */
export function coverWinners(board: Board): void {
  for (const [site, seat] of board.seats.entries()) {
    if (site !== globalData.mySite) coverHand(seat);
  }
}

async function winAndPlayOn(client: mjClientBase, message: MessageOf<typeof common.OPT_HU>): Promise<void> {
  // Keeps the board of this hand, because the next hand may begin before the win has been shown.
  const { board } = client;
  const isOwn = message.pSite === globalData.mySite;

  // There are many wins in a hand, so the device vibrates only for the player's own.
  const show = isOwn ? handleWin : showWin;
  // `WIN_EFFECTS`, which announces in which way the player has won, isn't part of recordings.
  const sign = globalData.IsReplaying ? selfDrawnSign(message) : undefined;
  await show(client, message, sign, () => coverWinners(board));

  // Auto-play is only needed as long as the player still has choices to make.
  if (isOwn && !dataOf(client).asksWinners) endTrusteeship();
}

/**
 * Shows the effects of a win and then tells the server to continue. If the win has no effects, the server doesn't wait
 * for the client.
 */
async function showEffects(
  client: mjClientBase,
  message: MessageOf<typeof messages.WIN_EFFECTS>,
  isCurrent = () => true,
): Promise<void> {
  // The server only names a discarder if several players have won on the same discard.
  const { site: discarderNumber, texiao: effectsBySeat } = message;
  const haveSeveralWonOnDiscard = !!discarderNumber;
  const hasEffects = haveSeveralWonOnDiscard || effectsBySeat.some(({ idxArr }) => idxArr.length > 0);
  if (!hasEffects) return;

  const form = await hub.uiManager.getUiFrmPromise('uigamehzxlHuType');
  if (isCurrent()) {
    form?.show();
    await form?.showEffects(message);
  }

  const { data_318: winNumber } = dataOf(client);
  client.sendRequest(requests.WIN_EFFECTS_INDEX, { idx: winNumber });
}

/** Restores who has won, and the exchange of tiles at the start of the hand, after a reconnect. */
function restoreWinners(client: mjClientBase, message: MessageOf<typeof messages.Reconect_SELF>): void {
  const { playerData } = message;
  client.data.huSites = [...playerData.keys()].filter((site) => playerData[site]!.huNum);
  coverWinners(client.board);
  restoreExchange(client, message);
}

/** Stores what each player has won with, for the settlement. */
function storeWinningHands(client: mjClientBase, message: MessageOf<typeof messages.WINNING_HANDS>): void {
  const texts = message.player_n.map(({ txt: strContent }, pSite) => ({ pSite, strContent }));
  storeWinnerTexts(client.data, texts);
  storeWinningTiles(client, message);
}

export function storeWinningTiles(client: mjClientBase, { player_n }: MessageOf<typeof messages.WINNING_HANDS>): void {
  dataOf(client).wonWith = player_n.map(({ lpaiVal1_add: value, lpaiflg1_add: flag }) => ({ value, flag }));
}

/**
 * Handles `Opt_END`. Only tournaments announce that nobody has won. Elsewhere, the settlement says so.
 */
function announceDrawInTournament(client: mjClientBase, message: MessageOf<typeof common.Opt_END>): void {
  const isTournament = globalData.matchID > 0;
  const hasWinner = client.data.huSites.length > 0;
  if (isTournament && !hasWinner) handleHandEnd(client, message);
}

/** Returns the step for a kong. Afterwards, the server waits for an acknowledgement with the id `WIN_EFFECTS_INDEX`. */
const kongStep = (id: number): Step<mjClientBase> => ({ ...bloodSteps[id], ackId: messages.WIN_EFFECTS_INDEX });

/** Handlers that run when a message arrives, before it is queued. */
export const flowArrivalHandlers: ArrivalHandlers = defineHandlers(messages, {
  ...queuedScoreHandlers,
  // The server sends this number so that the client can confirm the win with it. It may arrive while the effects of the
  // win are already being shown.
  WIN_EFFECTS_INDEX: (client, { idx }) => {
    dataOf(client).data_318 = idx;
  },
});

/** Steps of a blood battle in which winners play on until the last tile. */
export const flowSteps: Steps<mjClientBase> = defineSteps(messages, {
  ...bloodSteps,
  OPT_SHOW_LEFT: {
    ...mahjongSteps[messages.OPT_SHOW_LEFT],
    play: (_client, { pai_leavenum }) => {
      if (pai_leavenum === LAST_ROUND_TILES) showTip('最后四手牌');
    },
  },
  OPT_MGANG: kongStep(messages.OPT_MGANG),
  OPT_AGANG: kongStep(messages.OPT_AGANG),
  OPT_BGANG: kongStep(messages.OPT_BGANG),
  OPT_HU: { change: wonTileChanges[messages.OPT_HU], play: winAndPlayOn, holdSeconds: 3 },
  Reconect_SELF: { change: wonTileChanges[messages.Reconect_SELF], play: restoreWinners, holdSeconds: 0 },
  WIN_EFFECTS: { play: showEffects, holdSeconds: 6 },
  SECOND_ECHO_REQUEST: { ackId: messages.SECOND_ECHO_REQUEST },
  ECHO_REQUEST: { ackId: messages.ECHO_REQUEST },
  SHOWN_REQUEST: {},
  WINNING_HANDS: { play: storeWinningHands, holdSeconds: 0 },
  Opt_END: { play: announceDrawInTournament, holdSeconds: 0 },
  coinsPaid: {
    ...bloodSteps[Hall.coinsPaid.id],
    ackId: messages.SHOWN_REQUEST,
    ackAfter: (scores: HandScores) => (paymentHoldSeconds(scores) ? undefined : KONG_ACKNOWLEDGE_SECONDS),
  },
});
