import { D } from '../../../core/config/D.ts';
import { userHelper } from '../../../core/records/UserHelper.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { isToday } from '../../../core/tools/today.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { reportSubscription } from '../../../services/activity/newgiftMgr.ts';

/** By the row of `subscribe` with the message, which is its kind for the server: where the player's yes is noted. */
const REMINDERS = { 3: 'lasttime_subscribe_bounty', 7: 'last_sevensignin_time' } as const;

/** Asks the mini-game platform whether it may remind the player every day; true when he has just agreed. */
export async function askForReminder(kind: keyof typeof REMINDERS = 7): Promise<boolean> {
  if (isToday(userHelper[REMINDERS[kind]]) || !(await askForMessages(kind, { data: '' }))) return false;
  userHelper[REMINDERS[kind]] = serverTime.now();
  return true;
}

/** The same for any kind of message, a row of `subscribe`. Elsewhere there is nothing to agree to. */
export function askForMessages(kind: number, more: object = {}): Promise<boolean> {
  const template = D.subscribe[kind]?.templateID;
  if (!env.miniGame || !template) return Promise.resolve(false);
  return new Promise((done) => {
    hub.miniGame.requestSubscribeMessage({ tmplIds: [template] }, (answer) => {
      const isAccepted = answer?.[template] === 'accept';
      if (isAccepted) void reportSubscription(`${kind}`, more);
      done(isAccepted);
    });
  });
}
