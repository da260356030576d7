import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { MakeTenPlayer } from '../../../core/wire/hall/coinRooms.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { defineHandlers, type MessageOf } from '../../../table/protocol/TableMessages.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { newCombo } from '../board/c10ttlGameData.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { levelOf, propEffects } from '../levels.ts';
import type { Game } from '../rules/Game.ts';
import { isPair } from '../rules/tiles.ts';
import { gameFromMessage } from './boards.ts';
import type { c10ttlClient } from './c10ttlClient.ts';
import { MatchPlayer } from './MatchPlayer.ts';
import { BOARD_STATE, END_REASON, messages, requests, SKILL } from './messages.ts';
import { leaveForDesk } from './search.ts';
import { WatchedBoard } from './WatchedBoard.ts';

/** Delay before the start is acknowledged, in milliseconds. Meanwhile, the windows that announce the game can load. */
const START_DELAY = 500;
/** Windows that announce the start of a game and its price. */
const START_NOTES = ['uigameStartAction', 'uigameConsumeTip'] as const;
/** How long the board may take to arrive after the players' seats, in milliseconds. */
const BOARD_TIMEOUT = 1500;
/** Delay before the result covers the board, in milliseconds. */
const RESULT_DELAY = 1500;
const POINTS_MODE = 2;
const WATCHING_TEXT = '观战中';

const showTip = (text: string, isShort = false) => showForm('c10ttlTips', text, { isShort });

/** Message that is shown while the player looks at their own finished board. */
const showWaitTip = () => showTip('游戏结束，请等待对手完成游戏');

/** Message that is shown below the opponent's board while the player watches it. `notice` is shown first. */
const showWatchTip = (notice = WATCHING_TEXT) =>
  showForm('c10ttlTips', notice, {
    isBelow: true,
    done: () => hub.uiManager.get_loaded_ui('c10ttlTips')?.set_tips_desc(WATCHING_TEXT),
  });

const showPanels = ({ players, requestBoard }: c10ttlClient) => showForm('c10ttlUser', players, requestBoard);

function startGame(client: c10ttlClient): void {
  globalData.beginHand();
  // Close whatever the player had open during the search for an opponent.
  hub.uiManager.hideAllUiFrm();

  client.desk.init();
  // The board has created a new record of the player's chain of pairs.
  if (client.ownPlayer) client.ownPlayer.combo = client.desk.game_Data.combo;
  client.isResultPending = true;

  hub.activityManager.hideAllActUi();
  showPanels(client);
  if (globalData.isForCoins()) announceStart(client);
  else client.acknowledge(messages.OPT_INIT);

  eventMananger.sendEvent(EventName.on_game_desk_init);
}

/** Acknowledges the start after a delay, and then shows the windows that have loaded by that time. */
function announceStart(client: c10ttlClient): void {
  for (const note of START_NOTES) void hub.uiManager.getUiFrmPromise(note);
  client.afterDelay(START_DELAY, () => {
    client.acknowledge(messages.OPT_INIT);
    // Skip windows that haven't loaded by now, because they would cover the game.
    for (const note of START_NOTES) hub.uiManager.get_loaded_ui(note)?.show();
  });
}

function takeSeats(client: c10ttlClient, { deskId, playerArr }: MessageOf<typeof messages.OPT_REFLASH_SITE>): void {
  const players = playerArr.map(({ uid, site }) => ({ uid, site, score: 0 }));
  globalData.seatForHand(deskId, players);

  const { game_Data } = client.desk;
  game_Data.init();
  client.players = playerArr.map(({ uid, site }) => {
    const isOwn = uid === globalData.myUid;
    return new MatchPlayer(uid, site, isOwn ? game_Data.combo : newCombo());
  });
  showPanels(client);

  // If the connection has dropped just as an opponent was found, the server still waits until this player is ready.
  client.afterDelay(BOARD_TIMEOUT, () => {
    if (!client.desk.game) client.sendReady();
  });
}

/** Starts a new game, or restores the player's own board, for example after a reconnect. */
function handleDeal(client: c10ttlClient, message: MessageOf<typeof messages.OPT_FA_PAI>): void {
  const { desk } = client;
  client.endWatching();
  hideSearchPages();

  const isContinued = message.is_con === 1;
  const game = isContinued ? restoredGame(client, message) : newGame(client, message);
  const deskState = matchStateOf(message.state);
  globalData.storeDeskState(deskState);
  // Reset here as well, because the message about the beginning of the game may have been lost with the connection.
  client.isResultPending = true;
  // Set the observer before the game starts or resumes, because the board may make a move at once.
  desk.observer = client.reporter;

  if (isContinued) {
    continueOwnBoard(desk, game, deskState);
    // Players who have finished can watch the opponent's board at once, even if no scores follow this message.
    if (client.ownPlayer) client.ownPlayer.state = message.state;
    updateWaiting(client);
    return;
  }

  client.acknowledge(messages.OPT_FA_PAI);
  desk.beginGame(game);
  // Only in the endless game do players choose the row to begin with.
  if (!game.endless) void desk.oping_fanpai(0);
}

/** Shows the player's own board in its current state, in which it may have ended already. */
function continueOwnBoard(desk: c10ttlGameDesk, game: Game, deskState: DeskState): void {
  desk.topLayer.init();
  if (deskState === DeskState.playing) desk.resumeGame(game);
  else desk.showGame(game, 'over');
  if (deskState === DeskState.waiting) showWaitTip();
}

/** Closes the pages on which players wait for their opponent. */
function hideSearchPages(): void {
  for (const page of ['c10ttlMatching', 'c10ttlEndlessMatching', 'c10ttlBfReadyView'] as const)
    if (hub.uiManager.getUIVisible(page)) hub.uiManager.HideFrm(page);
}

function newGame({ desk }: c10ttlClient, message: MessageOf<typeof messages.OPT_FA_PAI>): Game {
  const { isEndless, fight_mode } = desk.game_Data;
  return gameFromMessage(isEndless, { ...message, plan: levelOf(fight_mode), isNew: true });
}

function restoredGame({ desk }: c10ttlClient, message: MessageOf<typeof messages.OPT_FA_PAI>): Game {
  const { isEndless, fight_mode } = desk.game_Data;
  return gameFromMessage(isEndless, { ...message, ...supplyIn(message, isEndless), plan: levelOf(fight_mode) });
}

/**
 * Returns the supply tile (the extra tile next to a board) if the message contains one. If it was the first tile of the
 * reserve, also returns the rest of the reserve.
 */
function supplyIn(
  { state, b_Val: separateSupply, leftpai_Arr: reserve }: MessageOf<typeof messages.OPT_FA_PAI>,
  isEndless: boolean,
) {
  const hasNoSupply = state === BOARD_STATE.playing;
  if (hasNoSupply) return {};

  const isSentSeparately = isEndless || state !== BOARD_STATE.supply;
  if (isSentSeparately) return { supply: separateSupply };

  const [firstValue, ...remainingReserve] = reserve;
  return { supply: firstValue, leftpai_Arr: remainingReserve };
}

/**
 * Returns the state of the match for the state of the player's own board. A player whose board has ended waits for the
 * opponent. A state above `cleared` means that the match is over.
 */
function matchStateOf(boardState: number): DeskState {
  if (boardState < BOARD_STATE.dead) return DeskState.playing;
  return boardState <= BOARD_STATE.cleared ? DeskState.waiting : DeskState.over;
}

/**
 * Updates the players' scores. The lists of the message have an entry for each player, in the same order. `cSite` is the
 * seat whose score or board has changed.
 */
function handleScores(client: c10ttlClient, message: MessageOf<typeof messages.OPT_SCORE>): void {
  const { score_arr: scores, dan_score_arr: gains, max_score_arr: targets, cSite: changedSeat } = message;
  const { isEndless } = client.desk.game_Data;
  for (const [index, { pSite, score, hit: chainIndex, state }] of scores.entries()) {
    const player = client.players.find(({ seat }) => seat === pSite);
    if (!player) continue;

    player.state = state;
    // Only the endless game ends at a target score.
    player.target = isEndless ? (targets[index]?.max_score ?? 0) : 0;

    if (player.isOwn) {
      // The player's own score never goes down here, because the server may not have received the latest points yet.
      client.setOwnScore(score);
      continue;
    }

    player.score = score;
    player.gain = gains[index]?.dan_score ?? 0;
    // Scores are also sent when no pair was removed, for example when a board has ended.
    const hasRemovedPair = changedSeat === pSite && score > 0 && !player.isDone;
    if (hasRemovedPair) player.combo.addPairAt(chainIndex);
  }

  updateWaiting(client);
}

/** A player who has finished first can watch the opponent, and sees a message that the game goes on. */
function updateWaiting(client: c10ttlClient): void {
  const { ownPlayer, opponent, watched } = client;
  const isOwnBoardDone = !!ownPlayer?.isDone;
  // A player whose board has ended can still win by having more points than the opponent, so giving up is no longer
  // offered.
  if (isOwnBoardDone) client.desk.setGiveUpVisible(false);
  // The server can end a board on which the player could still make moves.
  if (isOwnBoardDone && client.desk.isPlaying) client.desk.stopGame();

  const isOpponentDone = !!opponent?.isDone;
  const isMatchOver = globalData.deskStateType === DeskState.over;
  const isWaiting = isOwnBoardDone && !isOpponentDone && !isMatchOver;
  if (opponent) opponent.canBeWatched = isWaiting && !watched;
  if (!isWaiting) return;

  // Another message may have replaced this one and then closed, so show it whenever there is none.
  const isMessageVisible = hub.uiManager.getUIVisible('c10ttlTips');
  if (isMessageVisible) return;

  globalData.awaitHand();
  if (watched) showWatchTip();
  else showWaitTip();
}

/** Shows an action of the opponent, such as an exchange of tiles or the effect of a prop tile. */
function handleSkill(client: c10ttlClient, message: MessageOf<typeof messages.OPT_WATCH_PROP>): void {
  const { pSite, type: skill } = message;
  const player = client.players.find(({ seat }) => seat === pSite);
  if (!player || player.isOwn) return;

  if (client.watched) {
    client.watched.applyReport(requests.SKILL, message);
    if (skill === SKILL.exchange) showWatchTip('对手使用交换道具');
  }

  if (skill === SKILL.double) player.combo.addDouble();
  else if (skill === SKILL.delay) player.combo.addDelay();
}

/** Shows tiles that have left the opponent's board: on that board if the player watches it, otherwise next to it. */
function handleRemoval(client: c10ttlClient, message: MessageOf<typeof messages.OPT_WATCH_REMOVE>): void {
  const isOwnMove = message.pSite === globalData.mySite;
  if (isOwnMove) return;

  if (client.watched) {
    client.watched.applyReport(requests.TILES_REMOVED, message);
    return;
  }

  // Tiles that fell after a bomb are reported in the same way, but only pairs are shown.
  const [firstValue, secondValue] = message.pai_arr.map(({ paival }) => paival);
  const isRemovedPair = firstValue && secondValue && isPair(firstValue, secondValue);
  // While the page is hidden, the animations would pile up, and all of them would be played when the player returns.
  if (isRemovedPair && !globalData.isInBackground) showForm('c10ttlGoldRemoveAni', [firstValue, secondValue]);
}

function watch(client: c10ttlClient, message: MessageOf<typeof messages.OPT_WATCH>): void {
  const wasWatching = !!client.watched;
  client.watched = new WatchedBoard(client.desk, message);
  if (client.opponent) client.opponent.canBeWatched = false;
  client.desk.topLayer.show_back_desc(true);
  if (!wasWatching) showWatchTip();
}

function handleGivingUp(
  { desk }: c10ttlClient,
  { pSite: seatThatGaveUp, time }: MessageOf<typeof messages.OPT_GIVEUP>,
): void {
  desk.setGiveUpVisible(false);

  const hasOpponentGivenUp = seatThatGaveUp !== globalData.mySite;
  if (hasOpponentGivenUp) {
    showTip(`对手已认输，对局将在${time}秒之后结束`, true);
    return;
  }

  globalData.awaitHand();
  desk.stopGame();
  showTip(`已认输，对局将在${time}秒之后结束`);
}

/** Restores each player's chain of pairs and the effects of their prop tiles after a reconnect. */
function restoreEffects(
  { players }: c10ttlClient,
  { player_Arr: effectsBySeat, times: chainsBySeat }: MessageOf<typeof messages.OPT_DOU_DE_TIME>,
): void {
  // The server sends the delays (extra time from prop tiles) of a chain as seconds.
  const { delaySeconds } = propEffects();

  for (const { seat, combo } of players) {
    const effects = effectsBySeat[seat];
    const chain = chainsBySeat[seat];
    if (!effects || !chain) continue;

    combo.restore({
      index: chain.hit,
      pairTimeLeft: chain.time,
      delayTimeLeft: effects.delay_time,
      delays: chain.active_num / delaySeconds,
      spareDelays: chain.delay_num,
      doubleTimeLeft: effects.dou_time,
    });
  }
}

/** Stops the player's board when the server ends the game, and tells the player why. */
function handleEnd(
  client: c10ttlClient,
  { site: seatAtTarget, over_state: endReason }: MessageOf<typeof messages.OPT_GAMEOVER_TIPS>,
): void {
  if (endReason === END_REASON.time) hub.UiToast.showToast('时间到，游戏结束');

  if (endReason === END_REASON.target) {
    const hasPlayerReachedIt = seatAtTarget === globalData.mySite;
    hub.UiToast.showToast(hasPlayerReachedIt ? '已达到目标分数，游戏结束' : '对家已达到目标分数，游戏结束');
  }

  client.sendRequest(requests.BOARD_END, { site: globalData.mySite });
  client.desk.setGiveUpVisible(false);
  client.desk.stopGame();
  globalData.awaitHand();
}

/**
 * Shows the result in a friend room. The hall sends the results of other rooms, so this one is brought into the form of
 * the hall's message.
 */
function showFriendResult(
  client: c10ttlClient,
  { scoreArr: scores, scoreArr1: outcomes }: MessageOf<typeof messages.OPT_RESULT>,
): void {
  // The room ends with its only game. Without this, a player who reconnects would be taken away from the result.
  globalData.endFriendRoom();

  const players = client.players.map(({ uid, seat }) => {
    const { biger: isWinner = 0, state: boardState = 0 } = outcomes[seat] ?? {};
    const points = scores[seat]?.change ?? 0;
    return { user_id: uid, dianpao_num: isWinner, zimo_num: boardState, real_score: points };
  });
  showResult(client, players);
}

/** Ends the game and shows its result, unless that has already been done. */
export function showResult(client: c10ttlClient, players: readonly MakeTenPlayer[]): void {
  if (!client.isResultPending) return;

  client.isResultPending = false;
  globalData.endHand();
  hub.GC10ttlService.refreshStrength();

  client.endWatching();
  client.desk.stopGame();
  client.desk.setGiveUpVisible(false);
  hub.uiManager.get_loaded_ui('c10ttlUser')?.set_GameTime(0);

  client.afterDelay(RESULT_DELAY, () => {
    const hasLeft = !client.desk.game_Data.isAgainstOthers;
    if (hasLeft) return;

    hub.uiManager.HideFrm('c10ttlTips');
    showForm('c10ttlGoldDiss', { players });
    // The window of a jackpot that the player has won during the game waits for the result.
    void hub.uiManager.get_loaded_ui('uigamejackpot')?.updateprogress(true);
  });
}

/** How the client handles each message of the table. */
export const messageHandlers: { readonly [id: number]: ((client: c10ttlClient, message: any) => void) | undefined } =
  defineHandlers(messages, {
    room_99: leaveForDesk,
    OPT_INIT: startGame,
    OPT_REFLASH_SITE: takeSeats,
    OPT_FA_PAI: handleDeal,
    OPT_SCORE: handleScores,
    OPT_WATCH_BPAI: (client, { pSite, satate, b_paival: paival }) => {
      if (pSite !== globalData.mySite) client.watched?.applyReport(requests.SUPPLY_TILE, { satate, paival });
    },
    OPT_WATCH_PROP: handleSkill,
    OPT_WANFA: ({ desk }, { wanfa_arr }) => {
      desk.game_Data.game_mode = wanfa_arr[0] === POINTS_MODE ? C10TTL_MODE.RANK_SCORE : C10TTL_MODE.RANK_TIME;
    },
    OPT_WATCH: watch,
    OPT_LEFTTIME: (_client, { time }) => hub.uiManager.getUiFrm('c10ttlUser', (form) => form.set_GameTime(time)),
    OPT_BTNGIVEUP: ({ desk, ownPlayer }) => desk.setGiveUpVisible(!ownPlayer?.isDone),
    OPT_GIVEUP: handleGivingUp,
    OPT_LEFTNUM: ({ desk, watched }, { leftnum }) => {
      if (watched) desk.topLayer.set_LeftPaiNum(leftnum);
    },
    OPT_LEFTPAI: ({ desk }, { leftpai_Arr }) => {
      if (desk.game) desk.game.reserve = leftpai_Arr;
    },
    OPT_DOU_DE_TIME: restoreEffects,
    OPT_GAMEOVER_TIPS: handleEnd,
    OPT_WATCH_REMOVE: handleRemoval,
    OPT_WATCH_ADD: (client, message) => {
      if (message.pSite !== globalData.mySite) client.watched?.applyReport(requests.TILES_PLACED, message);
    },
    OPT_RESULT: showFriendResult,
  });
