import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import type { MatchRecord } from '../../core/wire/matchTypes.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { fetchTournamentOf } from './matchService.ts';
import { matchState } from './matchState.ts';
import { isMatchRegularTime } from './records.ts';
import { getNextStartTime } from './schedule.ts';
import { showMatchWindow } from './showMatchWindow.ts';

/**
 * How long before the start of a tournament the player is reminded, in milliseconds. It is a second less than five
 * minutes, because the notice rounds up and the server's time may have shifted by then.
 */
const FIRST_REMINDER = 299_000;
/**
 * How long before the start of a tournament a player outside the hall is reminded a second time, in milliseconds. In
 * the hall, the server's invitation to enter the tournament appears instead.
 */
const SECOND_REMINDER = 59_000;
/**
 * The maximum duration of a reminder's timer, in milliseconds, because browser timers can't wait longer than a few
 * weeks. If the reminder is due later, the timer starts again when it ends.
 */
const MAX_WAIT = 86_400_000;

/** A reminder of the start of a tournament. Times are timestamps in milliseconds. */
interface Reminder {
  /** The name of the tournament. */
  name: string;
  start: number;
  /** When to remind the player, and how long before the start that is. */
  time: number;
  timeBefore: number;
}

let stopWaiting: Stop = () => {};
/** When the last reminder was due. The server's time may be set back a little, which must not make it due again. */
let lastReminderTime = 0;

/** Schedules the next reminder of a tournament in which the player is enrolled. */
export async function scheduleReminder(): Promise<void> {
  if (!matchState.enrollMatchlist) return;

  const isCurrent = trackLatest(scheduleReminder);
  const templates = matchState.enrollMatchlist.signed_template_list ?? [];
  const records = await Promise.all(templates.map((templateId) => fetchTournamentOf(templateId)));
  if (!isCurrent()) return;

  const nextReminder = findNextReminder(records.filter((record) => record !== null));
  stopWaiting();
  if (!nextReminder) return;

  // If the reminder is too far away for a timer, the timer only runs this function again.
  const delay = nextReminder.time - serverTime.now();
  const isWithinReach = delay <= MAX_WAIT;
  const remind = () => {
    stopWaiting();
    if (isWithinReach) {
      lastReminderTime = nextReminder.time;
      showReminder(nextReminder);
    }
    void scheduleReminder();
  };

  stopWaiting = clock.after(isWithinReach ? delay : MAX_WAIT, () => {
    // In the background, the notice would stand still, and announce an outdated time when the player returns.
    if (globalData.isInBackground) stopWaiting = app.shown.on(remind);
    else remind();
  });
}

/** Returns the earliest reminder that is still in the future. */
function findNextReminder(records: MatchRecord[]): Reminder | undefined {
  const reminders: Reminder[] = [];
  for (const record of records.filter(isMatchRegularTime)) {
    const start = getNextStartTime(record);
    for (const timeBefore of [FIRST_REMINDER, SECOND_REMINDER]) {
      reminders.push({ name: record.match_entry_conf.match_name, start, timeBefore, time: start - timeBefore });
    }
  }

  const now = Math.max(serverTime.now(), lastReminderTime);
  const futureReminders = reminders.filter(({ time }) => time > now);
  return futureReminders.sort((a, b) => a.time - b.time)[0];
}

/**
 * Shows the reminder unless the player is in a tournament or looking at one. Other tables don't prevent it, because a
 * player who isn't back in the hall by the start misses the tournament.
 */
function showReminder({ name, start, timeBefore }: Reminder): void {
  // The player may have returned from the background too late.
  const hasStarted = start <= serverTime.now();
  const isInMatch = !!globalData.matchID;
  const isWindowOpen = hub.uiManager.getUIVisible('MatchRewardAndDetailWindow');
  // In the hall, the server's invitation replaces the second reminder.
  const isReplaced = timeBefore === SECOND_REMINDER && hub.scenceManager.isInHall();
  if (hasStarted || isInMatch || isWindowOpen || isReplaced) return;

  showMatchWindow('MatchNoticeWindow', { name, start_time: start / 1000 });
}

function cancelReminder(): void {
  trackLatest(scheduleReminder);
  stopWaiting();
}

/** Reminds the player of tournaments that start at a set time and in which they are enrolled. */
export function startReminders(): Stop {
  return combineStops(
    eventMananger.AddListener(EventName.MATCH_ENROLL_TYPE, () => void scheduleReminder()),
    eventMananger.AddListener(EventName.on_account_change, cancelReminder),
    cancelReminder,
  );
}
