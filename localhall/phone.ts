import { randomInt } from 'node:crypto';
import { log } from '../src/engine/log.ts';
import type { HallServer } from './HallServer.ts';

/** "Sends" a code to the number: it stands in the server's console. False for what is no number. */
export function sendCode(hall: HallServer, tel: unknown): boolean {
  if (!/^1\d{10}$/.test(String(tel))) return false;
  const code = String(randomInt(100000, 1000000));
  hall.smsCodes.set(String(tel), code);
  log.info(`SMS to ${tel}: ${code}`);
  return true;
}

/** A code is good for one use. */
export function takeCode(hall: HallServer, tel: unknown, code: unknown): boolean {
  return hall.smsCodes.get(String(tel)) === String(code) && hall.smsCodes.delete(String(tel));
}

/** What the account service calls a number whose code was right. */
export const accountOf = (tel: string): string => `phone-${tel}`;

/** The account service: plain forms and plain JSON, `code` 0 for success. */
export function answerAccount(hall: HallServer, path: string, form: URLSearchParams): object | undefined {
  const tel = form.get('tel');
  if (path === 'get_sms') return { code: sendCode(hall, tel) ? 0 : 1 };
  if (path !== 'app/tel_login') return undefined;
  return takeCode(hall, tel, form.get('telCode')) ? { code: 0, data: { unionId: accountOf(`${tel}`) } } : { code: 1 };
}
