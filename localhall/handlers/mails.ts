import type { MailBody } from '../../src/core/wire/hall/mails.ts';
import { DAY } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { pushDots } from '../redDots.ts';
import { mergeProps } from '../rewards.ts';
import { letters } from '../tables/letters.ts';
import { MailError } from '../tables/mailErrors.ts';
import { addAndShowItems } from './bagItems.ts';

interface Mail extends MailBody {
  user_mail_id: number;
  send_time: number;
}

const CLAIMED_STATE = 2;

/** The number of letters that a new player finds, and the time between the following ones, in seconds. */
const FIRST_LETTERS = 2;
const LETTER_INTERVAL = 2 * DAY;
const deliveryTime = (player: Player, letterIndex: number) =>
  player.register_time + Math.max(0, letterIndex + 1 - FIRST_LETTERS) * LETTER_INTERVAL;

/** The player's letters, the newest first, without expired ones. */
function mailsOf(player: Player): Mail[] {
  const mails = playerData<Mail[]>(player, 'mails', () => []);
  const delivered = playerData(player, 'letters', () => ({ count: mails.length }));
  for (; delivered.count < letters.length && deliveryTime(player, delivered.count) <= seconds(); delivered.count++) {
    addMail(mails, letters[delivered.count]!, deliveryTime(player, delivered.count));
  }
  mails.splice(0, mails.length, ...mails.filter(({ valid_time }) => valid_time > seconds()));
  return mails;
}

function addMail(mails: Mail[], letter: Omit<MailBody, 'state' | 'valid_time'>, send_time: number): void {
  const user_mail_id = Math.max(1000, ...mails.map((mail) => mail.user_mail_id)) + 1;
  mails.unshift({ ...letter, send_time, valid_time: send_time + 30 * DAY, user_mail_id, state: 0 });
}

/** Puts a letter on top of the player's list. The client adds the pushed count to its red dot. */
export function sendMail(
  hall: HallServer,
  player: Player,
  letter: Pick<MailBody, 'title' | 'info' | 'prop_info'>,
): void {
  addMail(mailsOf(player), { ...letter, sender: '游戏大厅' }, seconds());
  pushDots(hall, player.user_id, 1, { mail: 1 });
}

const isClaimable = (mail: Mail) => mail.prop_info.length > 0 && mail.state !== CLAIMED_STATE;

/** How many letters are unread or have items to claim. */
export const waitingMails = (player: Player): number =>
  mailsOf(player).filter((mail) => !mail.state || isClaimable(mail)).length;

const listEntryOf = ({ user_mail_id, title, title_replace, send_time, state, ...mail }: Mail) => ({
  user_mail_id,
  title,
  title_replace,
  send_time,
  state,
  prop_state: isClaimable({ ...mail, state } as Mail) ? 1 : 0,
});

export const handlers: Handlers = {
  claimMailItems: ({ player, hall, fields: { user_mail_id: ids } }) => {
    const claimed = mailsOf(player).filter(
      (mail) => isClaimable(mail) && (!ids.length || ids.includes(mail.user_mail_id)),
    );
    if (!claimed.length) return refuse(MailError.NOTHING_TO_CLAIM);
    for (const mail of claimed) mail.state = CLAIMED_STATE;
    addAndShowItems(hall, player, mergeProps(claimed.flatMap((mail) => mail.prop_info)));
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
    // Items in a letter can only be claimed with `claimMailItems`.
    for (const mail of mailsOf(player)) if (ids.includes(mail.user_mail_id)) mail.state = isClaimable(mail) ? 1 : state;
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
