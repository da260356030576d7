import { D } from '../../../core/config/D.ts';
import { userHelper } from '../../../core/records/UserHelper.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { reportSubscription } from '../../../services/account/newgiftMgr.ts';

/** Row of `subscribe` with the daily reminder, and its kind for the server. */
const REMINDER = 7;

/** Asks the mini-game platform whether it may remind the player every day; true when he has just agreed. */
export async function askForReminder(): Promise<boolean> {
  if (userHelper.isSubScribeSevenSignIn() || !(await askForMessages(REMINDER, { data: '' }))) return false;
  userHelper.last_sevensignin_time = serverTime.now();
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
