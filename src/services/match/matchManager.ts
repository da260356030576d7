import { AppConfig } from '../../core/config/AppConfig.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger, type Listener } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { forceAutoPlay } from './autoPlay.ts';
import { listenForKeys } from './developerKeys.ts';
import * as enrolment from './enrolment.ts';
import { handleMatchPush, openInvitation, showDeskWait } from './flow.ts';
import { onDeskStart, onHandStart } from './infoBar.ts';
import * as instance from './instance.ts';
import { onCloseRoom, onReward, returnToHall } from './leaving.ts';
import { matchLog } from './matchLog.ts';
import { forgetMatches, matchState } from './matchState.ts';
import * as records from './records.ts';
import { scheduleReminder, startReminders } from './reminder.ts';
import { catchUpOnEnd } from './result.ts';
import * as schedule from './schedule.ts';
import { matchReConnected } from './tableScene.ts';
import { hide, show } from './windows.ts';

declare module '../../hub.ts' {
  interface Hub {
    matchManager: typeof matchManager;
  }
}

const INVITATION_INTERVAL = 300;

/** Tasks that run from the first login on. */
const taskStops: Stop[] = [];

function onLogin(): void {
  void enrolment.updateEnrollMatchList().then(scheduleReminder);
  if (taskStops.length) return;
  taskStops.push(clock.every(INVITATION_INTERVAL, () => void openInvitation()));
  if (AppConfig.DEBUG) taskStops.push(listenForKeys());
}

const listeners: [event: string, listener: Listener][] = [
  [EventName.on_deal_hallmsg, handleMatchPush],
  [EventName.on_sys_login, onLogin],
  [EventName.on_account_change, forgetMatches],
  [EventName.MATCH_DESK_START, onDeskStart],
  [EventName.on_match_game_start, onHandStart],
  [EventName.MATCH_GAME_START, showDeskWait],
  [EventName.MATCH_JU_START, showDeskWait],
  [EventName.MATCH_WAIT_SHOW, onWait],
  [EventName.MATCH_SHOWVICTORY, () => hide('MatchStartAndEndDialog')],
  [EventName.MATCH_SHOW_REWARD, onReward],
  [EventName.MATCH_TO_MATCHMAIN, returnToHall],
  [EventName.on_gamebf__closeroom, onCloseRoom],
  [EventName.FORCE_TUOGUAN, forceAutoPlay],
];

function onWait(view: object): void {
  hide('MatchGameRoundInfoDialog', 'MatchStartAndEndDialog');
  show('MatchGameWaitingDialog', view);
}

/** Guides the player through a tournament, and provides the data that its windows show beforehand. */
export const matchManager = Object.assign(matchState, {
  ...records,
  ...schedule,
  ...enrolment,
  ...instance,
  matchReConnected,
  catchUpOnEnd,
  matchLog,

  wake(): Stop {
    const stops = listeners.map(([event, listener]) => eventMananger.AddListener(event, listener));
    stops.push(startReminders());
    return () => combineStops(...stops, ...taskStops.splice(0))();
  },
});
