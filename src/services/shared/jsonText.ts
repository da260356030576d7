import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { log } from '../../engine/log.ts';

/** Parses the JSON that a message carries in a text field. Returns null if it is missing or unreadable. */
export function readJsonText<T = any>(text: unknown): T | null {
  if (typeof text !== 'string' || !text) return null;

  try {
    return parseRemoteJson(text);
  } catch (error) {
    log.warn('unreadable JSON in a field', error);
    return null;
  }
}
