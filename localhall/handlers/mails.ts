import type { MailBody } from '../../src/core/wire/hall/mails.ts';
import { ChangeReason } from '../changeReasons.ts';
import { DAY, dayOf, today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { addToDots } from '../redDots.ts';
import { mergeProps } from '../rewards.ts';
import { letters } from '../tables/letters.ts';
import { MailError } from '../tables/mailErrors.ts';
import { HALL_MODULE } from '../tables/redPoint.ts';
import { addAndShowItems } from './bagItems.ts';

interface Mail extends MailBody {
  user_mail_id: number;
  send_time: number;
}

/** States of a letter. The last one is for letters whose items the player has taken. */
const [UNREAD, READ, ITEMS_CLAIMED] = [0, 1, 2];
/** How long a letter is kept, in seconds. */
const VALID_TIME = 30 * DAY;
/** The id of the first letter that each player gets. */
const FIRST_ID = 1001;

/** The number of letters that a new player finds, and the time between the following ones, in seconds. */
const FIRST_LETTERS = 2;
const LETTER_INTERVAL = 2 * DAY;
const deliveryTime = (player: Player, letterIndex: number) =>
  player.register_time + Math.max(0, letterIndex + 1 - FIRST_LETTERS) * LETTER_INTERVAL;

/** The letters in the player's mailbox. Expired ones are only removed by `mailsOf`. */
const storedMails = (player: Player) => playerData<Mail[]>(player, 'mails', () => []);

/**
 * Delivers the letters that are due, and returns how many there were. Letters become due at the beginning of a day,
 * because that is when players who are already connected are notified.
 */
function deliverLetters(player: Player): number {
  const mails = storedMails(player);
  const delivered = playerData(player, 'letters', () => ({ count: mails.length }));
  const previousCount = delivered.count;

  for (const letter of letters.slice(previousCount)) {
    const time = deliveryTime(player, delivered.count);
    const isDue = dayOf(time) <= today();
    if (!isDue) break;
    addMail(mails, letter, Math.min(time, seconds()));
    delivered.count++;
  }

  return delivered.count - previousCount;
}

/** Called when a new day begins. Adds the letters that are due to the number on the client's red dot for letters. */
export function announceLetters(hall: HallServer, player: Player): void {
  const count = deliverLetters(player);
  if (count) addToDots(hall, player, HALL_MODULE, { mail: count });
}

/** Returns the player's letters, the newest first. Delivers those that are due, and removes expired ones. */
function mailsOf(player: Player): Mail[] {
  deliverLetters(player);
  const mails = storedMails(player);
  const validMails = mails.filter(({ valid_time }) => valid_time > seconds());
  mails.splice(0, mails.length, ...validMails);
  return mails;
}

/** Puts a letter on top of the list. */
function addMail(mails: Mail[], letter: Omit<MailBody, 'state' | 'valid_time'>, send_time: number): void {
  const user_mail_id = Math.max(FIRST_ID, ...mails.map((mail) => mail.user_mail_id + 1));
  mails.unshift({ ...letter, send_time, valid_time: send_time + VALID_TIME, user_mail_id, state: UNREAD });
}

/** Puts a letter on top of the player's list, and adds 1 to the number on the client's red dot for letters. */
export function sendMail(
  hall: HallServer,
  player: Player,
  letter: Pick<MailBody, 'title' | 'info' | 'prop_info'>,
): void {
  addMail(mailsOf(player), { ...letter, sender: '游戏大厅' }, seconds());
  addToDots(hall, player, HALL_MODULE, { mail: 1 });
}

const isClaimable = ({ prop_info, state }: Pick<Mail, 'prop_info' | 'state'>) =>
  prop_info.length > 0 && state !== ITEMS_CLAIMED;

/** How many letters are unread or have items to claim. */
export const waitingMails = (player: Player): number =>
  mailsOf(player).filter((mail) => mail.state === UNREAD || isClaimable(mail)).length;

const listEntryOf = ({ user_mail_id, title, title_replace, send_time, state, prop_info }: Mail) => ({
  user_mail_id,
  title,
  title_replace,
  send_time,
  state,
  prop_state: isClaimable({ prop_info, state }) ? 1 : 0,
});

export const handlers: Handlers = {
  claimMailItems: ({ player, hall, fields: { user_mail_id: ids } }) => {
    const claimed = mailsOf(player).filter(
      (mail) => isClaimable(mail) && (!ids.length || ids.includes(mail.user_mail_id)),
    );
    if (!claimed.length) return refuse(MailError.NOTHING_TO_CLAIM);

    for (const mail of claimed) mail.state = ITEMS_CLAIMED;
    const items = mergeProps(claimed.flatMap((mail) => mail.prop_info));
    addAndShowItems(hall, player, items);
    hall.emitPlayerEvent('received', player, ChangeReason.MAIL, items);

    return { data: { reward_count: claimed.length, del_mail_ids: [] } };
  },

  getMails: ({ player, fields: { page_info } }) => {
    const older = mailsOf(player).filter((mail) => !page_info.id || mail.user_mail_id < page_info.id);
    return { data: older.slice(0, page_info.limit).map(listEntryOf) };
  },

  getMailDetail: ({ player, fields: { user_mail_id } }) => {
    const mail = mailsOf(player).find((each) => each.user_mail_id === user_mail_id);
    return mail ? { data: mail } : refuse(MailError.NO_SUCH_MAIL);
  },

  changeMailState: ({ player, fields: { user_mail_id: ids, state } }) => {
    for (const mail of mailsOf(player)) {
      // A letter that is marked as read while its items are being claimed must not offer them again.
      if (!ids.includes(mail.user_mail_id) || mail.state === ITEMS_CLAIMED) continue;
      // Only `claimMailItems` can mark the items of a letter as claimed.
      mail.state = isClaimable(mail) ? READ : state;
    }
    return {};
  },

  deleteMails: ({ player, fields: { user_mail_id: ids } }) => {
    const mails = mailsOf(player);
    const remaining = mails.filter((mail) => !ids.includes(mail.user_mail_id));
    if (remaining.length === mails.length) return refuse(MailError.NO_SUCH_MAIL);
    mails.splice(0, mails.length, ...remaining);
    return {};
  },
};
