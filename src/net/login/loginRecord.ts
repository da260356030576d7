import { AppConfig } from '../../core/config/AppConfig.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import type { LoginRecord } from '../../core/wire/httpCalls.ts';
import { log } from '../../engine/log.ts';
import { protectedStore } from '../../engine/protectedStore.ts';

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

/** Makes the stored record belong to this page. Otherwise, another tab that signs out could delete it. */
export function claimLoginRecord(): void {
  protectedStore.claim(loginRecordKey());
}

export function removeLoginRecord(): void {
  protectedStore.remove(loginRecordKey());
}
