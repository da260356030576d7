import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { log } from '../../engine/log.ts';

/** The data that a message carries as JSON inside a text field; null when there is none or it can't be read. */
export function readJsonText<T = any>(text: unknown): T | null {
  if (typeof text !== 'string' || !text) return null;
  try {
    return parseRemoteJson(text);
  } catch (error) {
    log.warn('unreadable JSON in a field', error);
    return null;
  }
}
