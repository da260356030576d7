/*
 * Brings a tournament to its end for the player. `showResult` picks a window by the player's rank,
 * and then has `endMatch` close the info dialog and announce the end. `catchUpOnEnd` builds the
 * same result from fetched data and takes the same path, or announces a return to the tournament
 * list if it can't.
 */
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { MatchResult } from '../../core/wire/hall/tournaments.ts';
import { hub } from '../../hub.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { getExampleMathcInfo, getMyUserInfo } from './instance.ts';
import { currentMatch } from './matchState.ts';
import { getRewardIdByRank } from './records.ts';
import { showMatchWindow } from './showMatchWindow.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    MATCH_OVER: [];
    MATCH_SHOW_REWARD: [];
    MATCH_TO_MATCHMAIN: [onArrived?: () => void];
  }
}

const PODIUM_PLACES = 3;
const [RESULT_WINDOW, PODIUM_WINDOW] = ['MatchMyRewardWindow', 'MatchMyRewardWindow_new'] as const;

export function endMatch(): void {
  hideWindows('MatchInfoDialog');
  eventMananger.sendEvent(EventName.MATCH_OVER);
}

export function showResult(result: MatchResult): void {
  eventMananger.sendEvent(EventName.MATCH_SHOW_REWARD);

  const ownEntry = getMyUserInfo(result.app_user_list);
  // Ranks up to 3 get the podium window. Rank 4, or a list without the player, gets the ordinary
  // one.
  const isOnPodium = ownEntry && ownEntry.rank <= PODIUM_PLACES;
  showMatchWindow(isOnPodium ? PODIUM_WINDOW : RESULT_WINDOW, result);

  endMatch();
}

/**
 * Shows the result of a tournament to a player who was disconnected when it ended. They have missed the push message
 * about it, and would otherwise wait for ever.
 */
export async function catchUpOnEnd(): Promise<void> {
  const { matchID: match_id } = globalData;
  if (!match_id) return;

  // Which window showed the result depends on the rank, so both are checked to avoid showing it
  // twice.
  const isResultShown = [RESULT_WINDOW, PODIUM_WINDOW].some((window) => hub.uiManager.getUIVisible(window));
  if (isResultShown) return;

  const instance = await retryUntilReply(() => getExampleMathcInfo(match_id));
  // If the connection has dropped meanwhile, the next login shows the result.
  if (globalData.matchID !== match_id || !globalData.netState) return;

  const app_user_list = instance?.match.app_user_list;
  const ownEntry = getMyUserInfo(app_user_list);
  // The reward comes from the bands in the stored record: with bands 1–1 and 2–3, rank 3 gets the
  // second band's reward, and rank 4 gets 0.
  if (ownEntry && currentMatch.record) {
    const reward_id = getRewardIdByRank(ownEntry.rank, currentMatch.record);
    showResult({ match_id, reward_id, app_user_list });
  } else {
    hub.UiToast.showToast('比赛已结束');
    eventMananger.sendEvent(EventName.MATCH_TO_MATCHMAIN);
  }
}
