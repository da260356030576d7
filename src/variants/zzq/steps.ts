import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { CoinState, type HandResult, type HandScores } from '../../core/wire/hall/coinRooms.ts';
import { Hall, type HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { openSettlement } from '../../table/client/end.ts';
import { offerCoins } from '../../table/client/outOfCoins.ts';
import { restoreSeats } from '../../table/client/restore.ts';
import { seatAndLoadPlayers, seatMissingPlayers } from '../../table/client/seating.ts';
import { restoreSharedStates, showSeatStates } from '../../table/client/seatStates.ts';
import { closeOldWindows } from '../../table/client/start.ts';
import { defineSteps, type Steps } from '../../table/client/steps.ts';
import { mjTools } from '../../table/mjTools.ts';
import { ReadyState } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { MOVE_CODE } from './Market.ts';
import { changes, isBroke } from './MarketBoard.ts';
import { messages } from './messages.ts';
import { zzqToast } from './windows/zzqToast.ts';
import type { zzqClient } from './zzqClient.ts';

/** How long the result of a round is shown, in seconds. The second value applies if a player has run out of coins. */
const [RESULT_SECONDS, RESULT_SECONDS_IF_BROKE] = [5.5, 8];
/**
 * A player who has lost their last coins is offered new ones. This is the delay after the result has appeared, in
 * seconds.
 */
const OFFER_DELAY = 2.5;

/** Shows a text in the middle of the screen. The promise resolves when the text has disappeared. */
const announce = (words: string) =>
  new Promise<void>((onEnd) => {
    showForm('uigameStartAction_zzq', words, onEnd);
  });

/** Clears everything for a new game, or before the whole table is restored. */
function clearGame(client: zzqClient): void {
  client.data.init();
  client.market.on_init();
  client.restore();
}

function startGame(client: zzqClient): Promise<void> {
  clearGame(client);
  closeOldWindows();
  globalData.beginHand();
  client.align();
  void markDoubled();
  return announce('对战开始');
}

/**
 * Marks the players whose winnings are doubled. This isn't announced as at other tables, because the signs would cover
 * the shop.
 */
async function markDoubled(): Promise<void> {
  showSeatStates(await request(Hall.getDeskState, {}, { key: globalData.deskID }));
}

/**
 * Handles `getDeskState` after a reconnect: stores which players have run out of coins, and offers coins to the user if
 * they still have to decide whether to buy some.
 */
async function handleStates(client: zzqClient, reply: HallReply<'getDeskState'>): Promise<void> {
  if (reply.ret !== 1) return;

  const areStillHere = await seatMissingPlayers(reply);
  if (!areStillHere) return;

  restoreSharedStates(reply);
  // The players' balances only change once the game has ended, so the current scores are used instead.
  for (const player of globalData.deskPlayers) player.score = reply.cur_score_list?.[player.site] ?? player.score;
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();

  for (const { user_id, state } of reply.players) {
    const isOwn = user_id === globalData.myUid;
    if (isOwn && state === CoinState.DECIDING) void offerCoins();
    if (state === CoinState.OUT) markOut(client, user_id);
  }
}

function markOut(client: zzqClient, uid: number): void {
  client.board.out[mjTools.getUidToSiteInGame(uid)] = true;
  if (uid === globalData.myUid) client.data.is_GoldFly = true;
  client.align();
}

/** Handles `deskBalancesChanged`: the current coins of all players. */
function setCoins(client: zzqClient, { players }: { players: { user_id: number; gold: number }[] }): void {
  for (const { user_id, gold: coins } of players) {
    const player = globalData.deskPlayers.find(({ uid }) => uid === user_id);
    if (player) player.score = coins;

    if (coins <= 0) continue;

    // Players who have run out of coins take part again once they have bought new ones.
    client.board.out[mjTools.getUidToSiteInGame(user_id)] = false;
    if (user_id === globalData.myUid) client.data.is_GoldFly = false;
  }

  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
  client.align();
}

function startRound(_client: zzqClient, { round }: MessageOf<typeof messages.ROUND_START>): void {
  hub.uiManager.HideFrm('zzqGameResult');
  if (round > 1) void announce(`第${round}轮`);
}

async function handleResponse(client: zzqClient, response: MessageOf<typeof messages.MOVE_REPLY>): Promise<void> {
  client.receiveResponse(response);
  if (response.act === MOVE_CODE.merge && response.ret === 0) await client.market.showMerge();
}

function restore(client: zzqClient, message: MessageOf<typeof messages.OPT_RECONECT>): void {
  const isSameRound = message.now_round === client.board.round;
  clearGame(client);
  changes[messages.OPT_RECONECT]!(client.board, message);
  // The result of a round stays open until the next round begins.
  if (!isSameRound) hub.uiManager.HideFrm('zzqGameResult');
  restoreSeats(client, DeskState.playing);

  // Before the first round, the server may still be waiting until this player is ready.
  const hasBegun = message.now_round > 0;
  if (!hasBegun) client.cmd_100(globalData.mySite, ReadyState.ready);
}

/**
 * The players' hands and the coins that they win arrive in separate messages, in either order. Waits up to a second for
 * the hands. Returns false if the player has left the table by then.
 */
async function awaitHands({ board, market }: zzqClient): Promise<boolean> {
  for (let tries = 0; tries < 10 && !board.result; tries++) await sleep(100);
  return market.isValid;
}

/**
 * Handles `coinsPaid`: shows the hands of all players at the end of a round, long enough to read them. Uses `sleep`,
 * because `market.wait` doesn't end while the page is hidden, and the other players would have to wait.
 */
async function showRound(client: zzqClient, scores: HandScores): Promise<void> {
  // After the last round, the settlement is shown instead.
  if (scores.is_over) return;

  // If the table was restored meanwhile, the server has sent the result again, and the next round is about to begin.
  const result = JSON.stringify([client.board.round, scores]);
  if (result === client.shownResult) return;
  client.shownResult = result;

  if (!(await awaitHands(client))) return;
  client.data.currSuanfen13009 = scores;
  client.market.drop();
  client.align();
  hub.uiManager.HideFrm('uigameStartAction_zzq');
  showForm('zzqGameResult', scores);

  const { players } = scores;
  const isSomebodyBroke = players.some((player) => isBroke(client.board, player));
  const totalSeconds = isSomebodyBroke ? RESULT_SECONDS_IF_BROKE : RESULT_SECONDS;
  await sleep(1000 * OFFER_DELAY);

  // `is_kick` is set for players who have no coins left. They can buy new ones to take part again.
  const ownResult = players.find(({ user_id }) => user_id === globalData.myUid);
  if (ownResult?.is_kick && client.market.isValid) await offerCoins();
  await sleep(1000 * (totalSeconds - OFFER_DELAY));
}

async function endGame(client: zzqClient, result: HandResult): Promise<void> {
  if (!(await awaitHands(client))) return;
  client.market.drop();
  client.align();
  hub.uiManager.HideFrm('zzqGameResult');
  void openSettlement(client, result);
}

/** How the market handles each message. */
export const marketSteps: Steps<zzqClient> = defineSteps(messages, {
  OPT_INIT: { play: startGame, holdSeconds: 2, ackId: messages.OPT_INIT },
  OPT_REFLASH_SITE: {
    play: (_client, { deskId, playerArr }) => seatAndLoadPlayers(deskId, playerArr),
    holdSeconds: 4,
  },
  ROUND_START: { change: changes[messages.ROUND_START], play: startRound, holdSeconds: 0 },
  MOVE_REPLY: {
    play: handleResponse,
    holdSeconds: ({ act, ret }) => (act === MOVE_CODE.merge && ret === 0 ? 1.2 : 0),
  },
  ROUND_RESULT: { change: changes[messages.ROUND_RESULT] },
  LAST_HAND: { play: (client: zzqClient, last) => client.market.showLastHand(last), holdSeconds: 0 },
  RECOMMENDED_HANDS: { change: changes[messages.RECOMMENDED_HANDS] },
  SHOP: { change: changes[messages.SHOP] },
  BAG: { change: changes[messages.BAG] },
  CRYSTALS: { change: changes[messages.CRYSTALS] },
  HAND_STATE: { change: changes[messages.HAND_STATE] },
  READY_STATE: { change: changes[messages.READY_STATE] },
  ERROR_TEXT: { play: (_client, { errinfo }) => zzqToast.showToast(errinfo), holdSeconds: 0 },
  GRANTED_TILES: {
    change: changes[messages.GRANTED_TILES],
    play: (client: zzqClient) => client.market.showGrant(),
    holdSeconds: 2,
  },
  MERGED_TILE: {
    change: changes[messages.MERGED_TILE],
    play: (client: zzqClient) => client.market.showGift(),
    holdSeconds: 1.5,
  },
  OPT_RECONECT: { play: restore, holdSeconds: 0 },
  coinsPaid: {
    play: showRound,
    holdSeconds: 9,
    ackId: ({ is_over }: HandScores) => (is_over ? undefined : messages.ROUND_RESULT),
  },
  coinHandSettled: { play: endGame, holdSeconds: 0 },
  getDeskState: { play: handleStates, holdSeconds: 0 },
  deskBalancesChanged: { play: setCoins, holdSeconds: 0 },
  playerOutOfCoins: {
    play: (client: zzqClient, { op_user_id }: { op_user_id: number }) => markOut(client, op_user_id),
    holdSeconds: 0,
  },
});
