import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { BfStatus } from '../../../core/state/BfStatus.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { MakeTenPlayer } from '../../../core/wire/hall/coinRooms.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { defineHandlers, type MessageOf } from '../../../table/protocol/TableMessages.ts';
import { newCombo } from '../board/c10ttlGameData.ts';
import { levelOf, propEffects } from '../levels.ts';
import { isPair } from '../rules/tiles.ts';
import { gameFromMessage } from './boards.ts';
import type { c10ttlClient } from './c10ttlClient.ts';
import { MatchPlayer } from './MatchPlayer.ts';
import { BOARD_STATE, END_REASON, messages, requests, SKILL } from './messages.ts';
import { leaveForDesk } from './search.ts';
import { WatchedBoard } from './WatchedBoard.ts';

/** Delay before the start is acknowledged, in milliseconds. Meanwhile the players see each other. */
const START_DELAY = 500;
/** Windows that announce the start of a game and its price. */
const START_NOTES = ['uigameStartAction', 'uigameConsumeTip'] as const;
/** Delay before the result covers the board, in milliseconds. By then the messages about the end have disappeared. */
const RESULT_DELAY = 1500;
const POINTS_MODE = 2;
const WATCHING_TEXT = '观战中';

const showTip = (text: string, isShort = false) =>
  hub.uiManager.getUiFrm('c10ttlTips', (form) => form.show(text, { isShort }));

/** Shown while the player looks at their own finished board. */
const showWaitTip = () => showTip('游戏结束，请等待对手完成游戏');

/** Shown below the opponent's board while it is being watched. `notice` is shown first. */
const showWatchTip = (notice = WATCHING_TEXT) =>
  hub.uiManager.getUiFrm('c10ttlTips', (form) =>
    form.show(notice, { isBelow: true, done: () => form.set_tips_desc(WATCHING_TEXT) }),
  );

const showPanels = ({ rivals, requestBoard }: c10ttlClient) =>
  hub.uiManager.getUiFrm('c10ttlUser', (form) => form.show(rivals, requestBoard));

function startGame(client: c10ttlClient): void {
  globalData.deskStateType = DeskState.playing;
  // Close whatever the player had open during the search for an opponent.
  hub.uiManager.hideAllUiFrm();
  client.desk.init();
  if (client.ownPlayer) client.ownPlayer.combo = client.desk.game_Data.combo;
  client.isResultPending = true;
  hub.activityManager.hideAllActUi();
  showPanels(client);
  if (!globalData.isForCoins()) {
    client.acknowledge(messages.OPT_INIT);
  } else {
    for (const note of START_NOTES) void hub.uiManager.getUiFrmPromise(note);
    client.afterDelay(START_DELAY, () => {
      client.acknowledge(messages.OPT_INIT);
      // Only windows that have loaded by now are shown. Any later, they would cover the game.
      for (const note of START_NOTES) hub.uiManager.get_loaded_ui(note)?.show();
    });
  }
  globalData.bfStatus = BfStatus.playing;
  eventMananger.sendEvent(EventName.on_game_desk_init);
}

function takeSeats(client: c10ttlClient, { deskId, playerArr }: MessageOf<typeof messages.OPT_REFLASH_SITE>): void {
  globalData.deskStateType = DeskState.playing;
  globalData.deskID = deskId;
  globalData.mySite = playerArr.find(({ uid }) => uid === globalData.myUid)?.site ?? -1;
  globalData.deskPlayers = playerArr.map(({ uid }, site) => ({ uid, site, score: 0 }));
  const { game_Data } = client.desk;
  game_Data.init();
  client.rivals = playerArr.map(
    ({ uid, site }) => new MatchPlayer(uid, site, uid === globalData.myUid ? game_Data.combo : newCombo()),
  );
  showPanels(client);
}

/** Returns the supply tile next to a board, and the reserve that is left. */
function supplyIn({ state, b_Val, leftpai_Arr }: MessageOf<typeof messages.BOARD>, isEndless: boolean) {
  if (state === BOARD_STATE.playing) return {};
  if (state !== BOARD_STATE.supply || isEndless) return { supply: b_Val };
  const [supply, ...rest] = leftpai_Arr;
  return { supply, leftpai_Arr: rest };
}

/** Starts a new game, or restores the player's own board after a reconnect or after watching the opponent's. */
function handleDeal(client: c10ttlClient, message: MessageOf<typeof messages.BOARD>): void {
  const { desk } = client;
  const { isEndless, fight_mode } = desk.game_Data;
  const { is_con, state } = message;
  client.endWatching();
  for (const page of ['c10ttlMatching', 'c10ttlEndlessMatching', 'c10ttlBfReadyView'] as const)
    if (hub.uiManager.getUIVisible(page)) hub.uiManager.HideFrm(page);
  const isNew = is_con !== 1;
  const supplyFields = isNew ? {} : supplyIn(message, isEndless);
  const game = gameFromMessage(isEndless, { ...message, ...supplyFields, plan: levelOf(fight_mode), isNew });
  const isOver = state >= BOARD_STATE.dead;
  const endState = state > BOARD_STATE.cleared ? DeskState.over : DeskState.waiting;
  globalData.deskStateType = isOver ? endState : DeskState.playing;
  // Reset here as well, because the message about the beginning of the game may have been lost with the connection.
  client.isResultPending = true;
  // Set the observer before the game starts or resumes, because the board may make a move at once.
  desk.observer = client.reporter;
  if (isNew) {
    client.acknowledge(messages.BOARD);
    desk.beginGame(game);
    if (!isEndless) void desk.oping_fanpai(0);
    return;
  }
  desk.topLayer.init();
  if (isOver) desk.showGame(game, 'over');
  else desk.resumeGame(game);
  if (isOver && endState === DeskState.waiting) showWaitTip();
}

function setScores(client: c10ttlClient, message: MessageOf<typeof messages.SCORES>): void {
  const { score_arr, dan_score_arr, max_score_arr, cSite } = message;
  const { isEndless } = client.desk.game_Data;
  for (const [at, { pSite, score, hit, state }] of score_arr.entries()) {
    const rival = client.rivals.find(({ seat }) => seat === pSite);
    if (!rival) continue;
    rival.state = state;
    rival.target = isEndless ? (max_score_arr[at]?.max_score ?? 0) : 0;
    if (rival.isOwn) {
      // Keeps points that the server hasn't received yet.
      client.setOwnScore(score);
      continue;
    }
    rival.score = score;
    rival.gain = dan_score_arr[at]?.dan_score ?? 0;
    // Before a player's first pair, `cSite` has no meaning.
    if (cSite === pSite && score > 0 && state < BOARD_STATE.dead) rival.combo.addPairAt(hit);
  }
  const { ownPlayer, opponent } = client;
  const isWaiting = !!ownPlayer?.isDone && !opponent?.isDone && globalData.deskStateType !== DeskState.over;
  if (opponent) opponent.canBeWatched = isWaiting && !client.watched;
  // A player whose board has ended may still win, so they can't give up any more.
  if (ownPlayer?.isDone) client.desk.setGiveUpVisible(false);
  // Shows the message again if another one has replaced it and then closed.
  if (!isWaiting || hub.uiManager.getUIVisible('c10ttlTips')) return;
  globalData.deskStateType = DeskState.waiting;
  if (client.watched) showWatchTip();
  else showWaitTip();
}

function handleSkill(client: c10ttlClient, message: MessageOf<typeof messages.SKILL>): void {
  const { pSite, type } = message;
  const rival = client.rivals.find(({ seat }) => seat === pSite);
  if (!rival || rival.isOwn) return;
  client.watched?.applyReport(requests.SKILL, message);
  if (client.watched && type === SKILL.exchange) showWatchTip('对手使用交换道具');
  if (type === SKILL.double) rival.combo.addDouble();
  else if (type === SKILL.delay) rival.combo.addDelay();
}

function handleRemoval(client: c10ttlClient, message: MessageOf<typeof messages.TILES_REMOVED>): void {
  if (message.pSite === globalData.mySite) return;
  if (client.watched) return void client.watched.applyReport(requests.TILES_REMOVED, message);
  const [one, other] = message.pai_arr.map(({ paival }) => paival);
  // Only pairs are shown, because tiles that fell after a bomb are reported in the same way.
  if (one && other && isPair(one, other))
    hub.uiManager.getUiFrm('c10ttlGoldRemoveAni', (form) => form.show([one, other]));
}

const followMove = (id: number) => (client: c10ttlClient, message: MessageOf<typeof messages.TILES_PLACED>) => {
  if (message.pSite !== globalData.mySite) client.watched?.applyReport(id, message);
};

function watch(client: c10ttlClient, message: MessageOf<typeof messages.WATCHED_BOARD>): void {
  const isNew = !client.watched;
  client.watched = new WatchedBoard(client.desk, message);
  if (client.opponent) client.opponent.canBeWatched = false;
  client.desk.topLayer.show_back_desc(true);
  if (isNew) showWatchTip();
}

function handleGivingUp({ desk }: c10ttlClient, { pSite, time }: MessageOf<typeof messages.GIVING_UP>): void {
  desk.setGiveUpVisible(false);
  if (pSite !== globalData.mySite) {
    showTip(`对手已认输，对局将在${time}秒之后结束`, true);
    return;
  }
  globalData.deskStateType = DeskState.waiting;
  desk.stopGame();
  showTip(`已认输，对局将在${time}秒之后结束`);
}

function restoreEffects(
  { rivals }: c10ttlClient,
  { player_Arr, times }: MessageOf<typeof messages.PROP_EFFECTS>,
): void {
  for (const { seat, combo } of rivals) {
    const [effects, chain] = [player_Arr[seat], times[seat]];
    if (!effects || !chain) continue;
    const { hit: index, time: left, active_num, delay_num: spare } = chain;
    // The server sends the delays as seconds.
    const delays = active_num / propEffects().delaySeconds;
    combo.restore({
      index,
      pairTimeLeft: left,
      delayTimeLeft: effects.delay_time,
      delays,
      spareDelays: spare,
      doubleTimeLeft: effects.dou_time,
    });
  }
}

function handleEnd(client: c10ttlClient, { site, over_state }: MessageOf<typeof messages.BOARD_END>): void {
  const toast = (text: string) => hub.UiToast.showToast(text);
  if (over_state === END_REASON.time) toast('时间到，游戏结束');
  else if (over_state === END_REASON.target)
    toast(site === globalData.mySite ? '已达到目标分数，游戏结束' : '对家已达到目标分数，游戏结束');
  client.sendRequest(requests.GIVE_UP, { site: globalData.mySite });
  client.desk.setGiveUpVisible(false);
  client.desk.stopGame();
  globalData.deskStateType = DeskState.waiting;
}

/** Shows the result in a friend room. Other results are sent by the hall. */
function showFriendResult(client: c10ttlClient, { scoreArr, scoreArr1 }: MessageOf<typeof messages.OPT_RESULT>): void {
  const players = client.rivals.map(({ uid: user_id, seat }) => ({
    user_id,
    dianpao_num: scoreArr1[seat]?.biger ?? 0,
    zimo_num: scoreArr1[seat]?.state ?? 0,
    real_score: scoreArr[seat]?.change ?? 0,
  }));
  showResult(client, players);
}

export function showResult(client: c10ttlClient, players: readonly MakeTenPlayer[]): void {
  if (!client.isResultPending) return;
  client.isResultPending = false;
  globalData.deskStateType = DeskState.over;
  hub.GC10ttlService.refreshStrength();
  client.endWatching();
  client.desk.stopGame();
  client.desk.setGiveUpVisible(false);
  hub.uiManager.get_loaded_ui('c10ttlUser')?.set_GameTime(0);
  client.afterDelay(RESULT_DELAY, () => {
    // The player may have left already.
    if (!client.desk.game_Data.isAgainstOthers) return;
    hub.uiManager.HideFrm('c10ttlTips');
    hub.uiManager.getUiFrm('c10ttlGoldDiss', (form) => form.show({ players }));
  });
}

/** How the client handles each message of the table. */
export const messageHandlers: { readonly [id: number]: ((client: c10ttlClient, message: any) => void) | undefined } =
  defineHandlers(messages, {
    room_99: leaveForDesk,
    OPT_INIT: startGame,
    OPT_REFLASH_SITE: takeSeats,
    BOARD: handleDeal,
    SCORES: setScores,
    SUPPLY_TILE: (client, { pSite, satate, b_paival: paival }: MessageOf<typeof messages.SUPPLY_TILE>) => {
      if (pSite !== globalData.mySite) client.watched?.applyReport(requests.SUPPLY_TILE, { satate, paival });
    },
    SKILL: handleSkill,
    GAME_MODE: ({ desk }, { wanfa_arr }: MessageOf<typeof messages.GAME_MODE>) => {
      desk.game_Data.game_mode = wanfa_arr[0] === POINTS_MODE ? C10TTL_MODE.RANK_SCORE : C10TTL_MODE.RANK_TIME;
    },
    WATCHED_BOARD: watch,
    TIME_LEFT: (_client, { time }: MessageOf<typeof messages.TIME_LEFT>) =>
      hub.uiManager.getUiFrm('c10ttlUser', (form) => form.set_GameTime(time)),
    GIVE_UP_ALLOWED: ({ desk, ownPlayer }) => desk.setGiveUpVisible(!ownPlayer?.isDone),
    GIVING_UP: handleGivingUp,
    TILES_LEFT: ({ desk, watched }, { leftnum }: MessageOf<typeof messages.TILES_LEFT>) => {
      if (watched) desk.topLayer.set_LeftPaiNum(leftnum);
    },
    SUPPLY_TILES_LEFT: ({ desk }, { leftpai_Arr }: MessageOf<typeof messages.SUPPLY_TILES_LEFT>) => {
      if (desk.game) desk.game.reserve = leftpai_Arr;
    },
    PROP_EFFECTS: restoreEffects,
    BOARD_END: handleEnd,
    TILES_REMOVED: handleRemoval,
    TILES_PLACED: followMove(messages.TILES_PLACED),
    OPT_RESULT: showFriendResult,
  });
