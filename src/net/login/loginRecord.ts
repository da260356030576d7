import { AppConfig } from '../../core/config/AppConfig.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { log } from '../../engine/log.ts';
import { protectedStore } from '../../engine/protectedStore.ts';

/** What the server handed out at the last login; enough to log in again. */
export interface LoginRecord {
  user_id: number;
  /** For the HTTP API. */
  auth_token: string;
  /** For the socket. */
  qe_token: number;
  /** Seconds. */
  out_time: number;
  reg_type: string;
  user_name: string;
  user_pwd: string;
  /** The account comes from another platform. */
  is_dov_data1?: unknown;
}

/** Each environment has players of its own. */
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
