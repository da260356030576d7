/*
 * Connects the tournament services to the app's events and offers them as one object. Nothing
 * reacts until `wake` is called, which adds the listeners and starts the reminders. The first
 * login then starts the repeated tasks. Server messages go to `handleMatchPush`, and tournament
 * events come back to the listeners here, which open and close the windows.
 */
import { AppConfig } from '../../core/config/AppConfig.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import type { ShowArgs } from '../../ui/forms/Forms.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { forceAutoPlay } from './autoPlay.ts';
import { listenForKeys } from './developerKeys.ts';
import * as enrolment from './enrolment.ts';
import { handleMatchPush, openInvitation, showDeskWait, showStartWait } from './flow.ts';
import { onDeskStart, onHandStart } from './infoBar.ts';
import * as instance from './instance.ts';
import { onCloseRoom, onReward, returnToHall } from './leaving.ts';
import { matchLog } from './matchLog.ts';
import { forgetMatches, matchState } from './matchState.ts';
import * as records from './records.ts';
import { scheduleReminder, startReminders } from './reminder.ts';
import { catchUpOnEnd } from './result.ts';
import * as schedule from './schedule.ts';
import { showMatchWindow } from './showMatchWindow.ts';
import { matchReConnected } from './tableScene.ts';

/**
 * Only tells the type checker that `hub` has this property. The object itself has to be assigned
 * elsewhere.
 */
declare module '../../hub.ts' {
  interface Hub {
    matchManager: typeof matchManager;
  }
}

/** How often to check whether an invitation can be opened, in milliseconds. */
const INVITATION_INTERVAL = 300;

/** Functions that stop the tasks which run from the first login on. */
const taskStops: Stop[] = [];

function onLogin(): void {
  // The reminder depends on the enrolments, so it is scheduled once the list has been requested.
  void enrolment.updateEnrollMatchList().then(scheduleReminder);

  // A login can happen repeatedly. Without this check each one would add another interval.
  const areTasksRunning = taskStops.length > 0;
  if (areTasksRunning) return;
  taskStops.push(clock.every(INVITATION_INTERVAL, () => void openInvitation()));
  if (AppConfig.DEBUG) taskStops.push(listenForKeys());
}

/**
 * Returns a single function that removes all these listeners.
 */
const listen = (): Stop =>
  combineStops(
    eventMananger.AddListener(EventName.on_deal_hallmsg, handleMatchPush),
    eventMananger.AddListener(EventName.on_sys_login, onLogin),
    eventMananger.AddListener(EventName.on_account_change, forgetMatches),
    eventMananger.AddListener(EventName.MATCH_DESK_START, onDeskStart),
    eventMananger.AddListener(EventName.on_match_game_start, onHandStart),
    eventMananger.AddListener(EventName.MATCH_GAME_START, showStartWait),
    eventMananger.AddListener(EventName.MATCH_JU_START, showDeskWait),
    eventMananger.AddListener(EventName.MATCH_WAIT_SHOW, onWait),
    eventMananger.AddListener(EventName.MATCH_SHOWVICTORY, () => hideWindows('MatchStartAndEndDialog')),
    eventMananger.AddListener(EventName.MATCH_SHOW_REWARD, onReward),
    eventMananger.AddListener(EventName.MATCH_TO_MATCHMAIN, returnToHall),
    eventMananger.AddListener(EventName.on_gamebf__closeroom, onCloseRoom),
    eventMananger.AddListener(EventName.FORCE_TUOGUAN, forceAutoPlay),
  );

/**
 * The other two dialogs are closed first, so that the waiting dialog replaces them.
 */
function onWait(view: ShowArgs<'MatchGameWaitingDialog'>[0]): void {
  hideWindows('MatchGameRoundInfoDialog', 'MatchStartAndEndDialog');
  showMatchWindow('MatchGameWaitingDialog', view);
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
    // The tasks are added to `taskStops` later, so the list is read when the returned function
    // runs. `splice(0)` also empties it, which lets the next login start the tasks again.
    const stops = [listen(), startReminders()];
    return () => combineStops(...stops, ...taskStops.splice(0))();
  },
});
