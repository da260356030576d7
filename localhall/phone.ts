import { randomInt } from 'node:crypto';
import { log } from '../src/engine/log.ts';
import type { HallServer } from './HallServer.ts';

/** "Sends" a code to a phone number by writing it to the server's console. Returns false if the number is invalid. */
export function sendCode(hall: HallServer, tel: unknown): boolean {
  if (!/^1\d{10}$/.test(String(tel))) return false;
  const code = String(randomInt(100000, 1000000));
  hall.smsCodes.set(String(tel), code);
  log.info(`SMS to ${tel}: ${code}`);
  return true;
}

/** Returns whether the code is correct. Each code can only be used once. */
export function redeemCode(hall: HallServer, tel: unknown, code: unknown): boolean {
  return hall.smsCodes.get(String(tel)) === String(code) && hall.smsCodes.delete(String(tel));
}

/** The account id for a phone number whose code was correct. */
export const accountOf = (tel: string): string => `phone-${tel}`;

/** Answers the account service's requests: forms that get a JSON reply, in which `code` 0 means success. */
export function answerAccount(hall: HallServer, path: string, form: URLSearchParams): object | undefined {
  const tel = form.get('tel');
  if (path === 'get_sms') return { code: sendCode(hall, tel) ? 0 : 1 };
  if (path !== 'app/tel_login') return undefined;
  return redeemCode(hall, tel, form.get('telCode')) ? { code: 0, data: { unionId: accountOf(`${tel}`) } } : { code: 1 };
}
