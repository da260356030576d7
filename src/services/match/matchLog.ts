import { AppConfig } from '../../core/config/AppConfig.ts';
import { log } from '../../engine/log.ts';

/** For developers only; a `level` other than 0 is an error. */
export function matchLog(text: string, value?: unknown, level = 0): void {
  if (level === 0) log.debug(text, value);
  else if (AppConfig.DEBUG) log.error(text, value);
}
