import { AppConfig } from '../../core/config/AppConfig.ts';
import { log } from '../../engine/log.ts';

/**
 * Logs a message about tournaments for developers. A `level` other than 0 marks an error, which is only logged in debug
 * mode.
 */
export function matchLog(text: string, value?: unknown, level = 0): void {
  if (level === 0) log.debug(text, value);
  else if (AppConfig.DEBUG) log.error(text, value);
}
