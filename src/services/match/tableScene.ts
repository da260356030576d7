import { GameScence } from '../../core/constants/GameScence.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { MatchEntry, MatchRecord } from '../../core/wire/matchTypes.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { isTableShown } from '../rooms/entry.ts';
import { getExampleMathcInfo } from './instance.ts';
import { MatchNotice } from './MatchNotice.ts';
import { matchLog } from './matchLog.ts';
import { fetchTournamentOf, matchService } from './matchService.ts';
import { currentMatch, invitations } from './matchState.ts';
import { getGameID } from './records.ts';
import { catchUpOnEnd } from './result.ts';
import { showMatchWindow } from './showMatchWindow.ts';

declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    matchID?: number;
  }
}

/** Value of `can_conn` for a tournament that the player may return to. */
const CAN_RETURN = 2;
const MUSIC_VOLUME = 0.3;
/** How long a table that is still open waits after a reconnect before it fetches its state, in milliseconds. */
const RECONNECT_DELAY = 500;
/** How long the start of the tournament is announced, in seconds. */
const START_SECONDS = 7;
/** How long the loading overlay stays if the player's table doesn't open after a reconnect, in seconds. */
const RETURN_SECONDS = 15;

/** Called when a tournament starts. Takes the player to their first table. */
export async function startMatch(push: { template_id: number; match_id: number }): Promise<void> {
  const { template_id, match_id } = push;
  const record = await fetchTournamentOf(template_id);
  if (!record) return matchLog('没有比赛模板, 模板id : ', template_id);

  setMatch(record, match_id);
  invitations.queue = [];
  match_preloadScene(record.match_entry_conf, match_id, async () => {
    if (globalData.matchID !== match_id) return;

    const isOpen = await showTable(record);
    if (isOpen) showMatchWindow('MatchGameRoundInfoDialog', { type: MatchNotice.START, delay: START_SECONDS });
  });
}

/** Stores the tournament as the one that the player is in. */
function setMatch(record: MatchRecord, matchId: number): void {
  currentMatch.id = matchId;
  currentMatch.record = record;
  globalData.enterTournament(matchId, record);
}

/** Prepares the data of the tournament's table and loads its scene, which `onReady` then shows. */
function match_preloadScene({ game_id, player_max, rule }: MatchEntry, matchID: number, onReady: () => void): void {
  globalData.chooseRoom({
    isNormal: false,
    bfID: 0,
    game_id,
    user_num: player_max,
    matchID,
    rule: rule ? rule.split(',').map(Number) : [],
  });

  globalData.chooseGame(game_id, player_max);

  if (isTableShown(game_id)) onReady();
  else void hub.scenceManager.enter_game(game_id, onReady);
}

async function showTable(record: MatchRecord): Promise<boolean> {
  const isLoaded = await app.showScene(GameScence[getGameID(record)]!);
  if (!isLoaded) return false;

  hub.AudioHelper.Self?.playBGM('bg_match');
  hub.AudioHelper.Self?.setBGMVolume(MUSIC_VOLUME);
  return true;
}

/**
 * Takes the player back to their tournament table after a login. If they aren't playing but may still return to the
 * tournament, opens its window instead. Otherwise, shows the result if they have missed it.
 */
export async function matchReConnected({ match_entry_id }: { match_entry_id: number }): Promise<void> {
  const record = successOrNull(await retryUntilReply(() => matchService.getMatchInfoByMatchID_new(match_entry_id)));
  if (!record) return;

  const currentPlace = await matchService.reconnectGetMatchState();
  if (!currentPlace) return;

  const isPlaying = currentPlace.match_id > 0;
  if (isPlaying) {
    returnToTable(record, currentPlace.match_id);
    return;
  }

  const state = await matchService.reconnectionGetMatchState(match_entry_id);
  const canReturn = state?.can_conn === CAN_RETURN;
  if (canReturn) showMatchWindow('MatchRewardAndDetailWindow', { templateinfo: record });
  else await catchUpOnEnd();
}

/** Loads the scene of the player's table, and then takes them back to it. */
function returnToTable(record: MatchRecord, matchId: number): void {
  match_preloadScene(record.match_entry_conf, matchId, () => {
    hub.uiManager.HideFrm('UiHallLoading');
    const hideWaiting = hub.UiWaiting.showWaiting('等待进入比赛', RETURN_SECONDS);
    void backMatch(record, matchId).finally(hideWaiting);
  });
}

/** Shows the player's table, which fetches the state of the tournament itself. */
async function backMatch(record: MatchRecord, matchId: number): Promise<void> {
  setMatch(record, matchId);
  const instance = await getExampleMathcInfo(matchId);
  // The player may have left the table while the client was waiting.
  if (globalData.matchID !== matchId) return;
  if (instance) globalData.store({ cur_lunci: instance.match.cur_turn });

  if (isTableShown(getGameID(record))) {
    await sleep(RECONNECT_DELAY);
    if (globalData.matchID === matchId) eventMananger.sendEvent(EventName.on_game_re_coonected);
  } else {
    await showTable(record);
  }
}
