import { randomInt, randomUUID } from 'node:crypto';
import { log } from '../src/engine/log.ts';
import type { HallServer } from './HallServer.ts';
import { perHall } from './perHall.ts';

/** "Sends" a code to a phone number by writing it to the server's console. Returns false if the number is invalid. */
export function sendCode(hall: HallServer, tel: unknown): boolean {
  if (!/^1\d{10}$/.test(String(tel))) return false;
  const code = String(randomInt(100000, 1000000));
  hall.smsCodes.set(String(tel), code);
  log.info(`SMS to ${tel}: ${code}`);
  return true;
}

/** Returns whether the code is correct, and removes it, because each code can only be used once. */
export function redeemCode(hall: HallServer, tel: unknown, code: unknown): boolean {
  const isCorrect = hall.smsCodes.get(String(tel)) === String(code);
  if (isCorrect) hall.smsCodes.delete(String(tel));
  return isCorrect;
}

/**
 * By phone number, the id that the account service has given to the player who entered the correct code. With this id,
 * they prove to the hall that the phone is theirs.
 */
const unionIdsOf = perHall(() => new Map<string, string>());

export const isPhoneOwner = (hall: HallServer, tel: string, unionId: unknown): boolean =>
  !!unionId && unionIdsOf(hall).get(tel) === unionId;

/** Values of `code` in the account service's replies. */
const [SUCCESS, FAILURE] = [0, 1];

/** Answers the account service's requests, which are forms that get a JSON reply. Returns undefined for other paths. */
export function answerAccount(hall: HallServer, path: string, form: URLSearchParams): object | undefined {
  const tel = form.get('tel');
  if (path === 'get_sms') return { code: sendCode(hall, tel) ? SUCCESS : FAILURE };
  if (path !== 'app/tel_login') return undefined;
  if (!redeemCode(hall, tel, form.get('telCode'))) return { code: FAILURE };

  const unionId = randomUUID();
  unionIdsOf(hall).set(String(tel), unionId);
  return { code: SUCCESS, data: { unionId } };
}
