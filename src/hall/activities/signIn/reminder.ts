import { D } from '../../../core/config/D.ts';
import { userHelper } from '../../../core/records/UserHelper.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { isToday } from '../../../core/tools/today.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { reportSubscription } from '../../../services/activity/newgiftMgr.ts';

/** The id of the row in `subscribe` for the daily reminder to sign in. */
const SIGN_IN_REMINDER = 7;
/**
 * For each kind of reminder, the field that stores when the player agreed to it. The kind is the id of the message's
 * row in `subscribe`, and is also sent to the server.
 */
const REMINDERS = { 3: 'lasttime_subscribe_bounty', [SIGN_IN_REMINDER]: 'last_sevensignin_time' } as const;

/** Asks on the mini-game platform whether the player wants a daily reminder. Returns true if they have just agreed. */
export async function askForReminder(kind: keyof typeof REMINDERS = SIGN_IN_REMINDER): Promise<boolean> {
  const agreedAtField = REMINDERS[kind];
  if (isToday(userHelper[agreedAtField])) return false;
  const hasAgreed = await requestMessages(kind, { data: '' });
  if (hasAgreed) userHelper[agreedAtField] = serverTime.now();
  return hasAgreed;
}

/**
 * Asks the player to allow one kind of message, given by the id of its row in `subscribe`. Returns false outside the
 * mini-game platform, where there is nothing to agree to.
 */
export function requestMessages(kind: number, extraFields: object = {}): Promise<boolean> {
  const template = D.subscribe[kind]?.templateID;
  if (!env.miniGame || !template) return Promise.resolve(false);

  return new Promise((done) => {
    hub.miniGame.requestSubscribeMessage({ tmplIds: [template] }, (response) => {
      const isAccepted = response?.[template] === 'accept';
      if (isAccepted) void reportSubscription(`${kind}`, extraFields);
      done(isAccepted);
    });
  });
}
