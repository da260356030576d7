import { AppConfig } from '../../core/config/AppConfig.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { log } from '../../engine/log.ts';
import { protectedStore } from '../../engine/protectedStore.ts';

/** Account data that the server returned at the last login. It is enough to sign in again. */
export interface LoginRecord {
  user_id: number;
  /** Token for the HTTP API. */
  auth_token: string;
  /** Token for the websocket. */
  qe_token: number;
  /** When the record expires, as Unix time in seconds. */
  out_time: number;
  reg_type: string;
  user_name: string;
  user_pwd: string;
  /** Set if two accounts of the player have been merged into this one. */
  is_dov_data1?: unknown;
}

/** Storage key of the login record. Each server environment has its own players, so each has its own record. */
export const loginRecordKey = (): string => `AUTO_LOGIN_${AppConfig.ENV}`;

export function readLoginRecord(): LoginRecord | null {
  const text = protectedStore.get(loginRecordKey());
  try {
    return text ? parseRemoteJson(text) : null;
  } catch {
    log.warn('unreadable login record');
    return null;
  }
}

export function writeLoginRecord(record: LoginRecord): void {
  protectedStore.set(loginRecordKey(), JSON.stringify(record));
}

export function removeLoginRecord(): void {
  protectedStore.remove(loginRecordKey());
}
