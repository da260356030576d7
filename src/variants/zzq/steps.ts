import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HandResult, HandScores } from '../../core/wire/hall/coinRooms.ts';
import { Hall, type HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { openSettlement } from '../../table/client/end.ts';
import { restoreSeats } from '../../table/client/restore.ts';
import { handleDeskInfo, offerCoins } from '../../table/client/seatStates.ts';
import { seatAndLoadPlayers } from '../../table/client/start.ts';
import type { Steps } from '../../table/client/steps.ts';
import { mjTools } from '../../table/mjTools.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { MOVE_CODE } from './Market.ts';
import { changes, isBroke, type Message } from './MarketBoard.ts';
import { zzqToast } from './windows/zzqToast.ts';
import type { zzqClient } from './zzqClient.ts';

/**
 * How long the result of a round is shown, in seconds: usually, and if a player has run out of coins. `told` is the
 * time until that player is offered coins.
 */
const RESULT_SECONDS = { usual: 5.5, out: 8, told: 2.5 };
/** States of players who are being offered coins, and of those who remain without any. */
const [DECIDING_STATE, OUT_STATE] = [2, 3];

const announce = (words: string) =>
  new Promise<void>((end) => hub.uiManager.getUiFrm('uigameStartAction_zzq', (form) => form.show(words, end)));

/** Clears everything for a new game, or before the whole table is restored. */
function clearGame(client: zzqClient): void {
  client.data.init();
  client.market.on_init();
  client.restore();
}

function startGame(client: zzqClient): Promise<void> {
  clearGame(client);
  globalData.deskStateType = DeskState.playing;
  client.align();
  return announce('对战开始');
}

/** Handles `getDeskState` after a reconnect: which players are out, and whether the player still has to decide about buying coins. */
function handleStates(client: zzqClient, reply: HallReply<'getDeskState'>): void {
  if (reply.ret !== 1) return;
  handleDeskInfo(reply);
  // The players' balances only change once the game has ended, so the current scores are used instead.
  for (const player of globalData.deskPlayers) player.score = reply.cur_score_list?.[player.site] ?? player.score;
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
  for (const { user_id, state } of reply.players) {
    if (state === DECIDING_STATE && user_id === globalData.myUid) void offerCoins();
    if (state === OUT_STATE) markOut(client, user_id);
  }
}

function markOut(client: zzqClient, uid: number): void {
  client.board.out[mjTools.getUidToSiteInGame(uid)] = true;
  if (uid === globalData.myUid) client.data.is_GoldFly = true;
  client.align();
}

/** Handles `deskBalancesChanged`: the current coins of all players. */
function setCoins(client: zzqClient, { players }: { players: { user_id: number; gold: number }[] }): void {
  for (const { user_id, gold } of players) {
    const player = globalData.deskPlayers.find(({ uid }) => uid === user_id);
    if (player) player.score = gold;
    // The player has bought coins.
    if (gold > 0) client.board.out[mjTools.getUidToSiteInGame(user_id)] = false;
    if (gold > 0 && user_id === globalData.myUid) client.data.is_GoldFly = false;
  }
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
  client.align();
}

function startRound(_client: zzqClient, { round }: Message<300>): void {
  hub.uiManager.HideFrm('zzqGameResult');
  if (round > 1) void announce(`第${round}轮`);
}

async function handleResponse(client: zzqClient, response: Message<301>): Promise<void> {
  client.receiveResponse(response);
  if (response.act === MOVE_CODE.merge && response.ret === 0) await client.market.showMerge();
}

function restore(client: zzqClient, message: Message<503>): void {
  clearGame(client);
  changes[503](client.board, message);
  hub.uiManager.HideFrm('zzqGameResult');
  restoreSeats(client, DeskState.playing);
}

/**
 * The hands and the sums of a round arrive in separate messages, in either order. Waits up to a second for the hands.
 */
async function awaitHands({ board, market }: zzqClient): Promise<void> {
  for (let tries = 0; tries < 10 && !board.result; tries++) await market.wait(0.1);
}

/** Handles `coinsPaid`: shows the hands of a round long enough for everybody to see them. */
async function showRound(client: zzqClient, scores: HandScores): Promise<void> {
  if (scores.is_over) return;
  await awaitHands(client);
  client.data.currSuanfen13009 = scores;
  client.market.drop();
  hub.uiManager.HideFrm('uigameStartAction_zzq');
  hub.uiManager.getUiFrm('zzqGameResult', (form) => form.show(scores));
  const { players } = scores;
  const shownSeconds = players.some((player) => isBroke(client.board, player))
    ? RESULT_SECONDS.out
    : RESULT_SECONDS.usual;
  await client.market.wait(RESULT_SECONDS.told);
  if (players.some(({ user_id, is_kick }) => is_kick && user_id === globalData.myUid)) await offerCoins();
  await client.market.wait(shownSeconds - RESULT_SECONDS.told);
}

async function endGame(client: zzqClient, result: HandResult): Promise<void> {
  await awaitHands(client);
  client.market.drop();
  client.align();
  hub.uiManager.HideFrm('zzqGameResult');
  void openSettlement(client, result);
}

/** How the market handles each message. */
export const marketSteps: Steps<zzqClient> = {
  101: { play: startGame, holdSeconds: 2, ackId: 101 },
  104: {
    play: (_client, { deskId, playerArr }: Message<104>) => seatAndLoadPlayers(deskId, playerArr),
    holdSeconds: 4,
  },
  300: { change: changes[300], play: startRound, holdSeconds: 0 },
  301: {
    play: handleResponse,
    holdSeconds: ({ act, ret }: Message<301>) => (act === MOVE_CODE.merge && ret === 0 ? 1.2 : 0),
  },
  302: { change: changes[302] },
  303: { play: (client, last: Message<303>) => client.market.showLastHand(last), holdSeconds: 0 },
  304: { change: changes[304] },
  312: { change: changes[312] },
  313: { change: changes[313] },
  314: { change: changes[314] },
  315: { change: changes[315] },
  316: { change: changes[316] },
  317: { play: (_client, { errinfo }: Message<317>) => zzqToast.showToast(errinfo), holdSeconds: 0 },
  318: { change: changes[318], play: (client) => client.market.showGrant(), holdSeconds: 2 },
  319: { change: changes[319], play: (client) => client.market.showGift(), holdSeconds: 1.5 },
  503: { play: restore, holdSeconds: 0 },
  [Opt_Enum_MJ.Gold_Score]: {
    play: showRound,
    holdSeconds: 9,
    ackId: ({ is_over }: HandScores) => (is_over ? undefined : 302),
  },
  [Opt_Enum_MJ.Gold_Result]: { play: endGame, holdSeconds: 0 },
  [Opt_Enum_MJ.Reconnect_DeskInfo]: { play: handleStates, holdSeconds: 0 },
  [Hall.deskBalancesChanged.id]: { play: setCoins, holdSeconds: 0 },
  [Hall.playerOutOfCoins.id]: {
    play: (client, { op_user_id }: { op_user_id: number }) => markOut(client, op_user_id),
    holdSeconds: 0,
  },
};
