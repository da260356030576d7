import { Base64Util } from '../../core/text/Base64Util.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { SUCCESS } from '../shell/ShellCalls.ts';

declare module '../../hub.ts' {
  interface Hub {
    clipData: typeof clipData;
  }
}

type Parameters = Record<string, unknown>;

/** Beginning of the text that invitation pages copy to the clipboard. */
export const INVITATION_PREFIX = '(复制此消息打开app)|';

/** Reads the parameters that a link leaves in the clipboard before the app is opened. */
export const clipData = {
  /**
   * Reads the parameters of an invitation from the clipboard. `callback` gets an empty object if the text can't be
   * read, and isn't called if there is no text.
   */
  async getClipData(callback: (parameters: Parameters) => void): Promise<void> {
    const { code, clipStr } = await hub.GSdkHelper.getClipStr();
    const hasText = code === SUCCESS && !!clipStr;
    if (hasText) callback(tryDecode(clipStr));
  },

  /** Returns the parameters that the text of an invitation contains. Throws if a part of the text can't be read. */
  decodeClipStr(text: string): Parameters {
    const prefixIndex = text.indexOf(INVITATION_PREFIX);
    const isInvitation = prefixIndex >= 0;
    const pairs = isInvitation ? parsePairs(text.slice(prefixIndex + INVITATION_PREFIX.length), '&') : {};

    // The parameter `extra` contains further parameters.
    const extraParameters = pairs.extra ? parseExtra(pairs.extra) : {};
    const parameters = { ...pairs, ...extraParameters };
    log.debug('clipData', parameters);
    return parameters;
  },
};

/** Returns the parameters of an invitation, or an empty object if the text can't be read. */
function tryDecode(text: string): Parameters {
  try {
    return clipData.decodeClipStr(text);
  } catch (error) {
    log.info('clipData', error);
    return {};
  }
}

/** Reads `key=value` pairs and skips those with an empty key or value. */
function parsePairs(text: string, separator: string): Record<string, string> {
  const pairs: Record<string, string> = {};
  for (const piece of text.split(separator)) {
    const [, key, value] = /^([^=]+)=(.+)$/s.exec(piece) ?? [];
    if (key && value) pairs[key] = value;
  }
  return pairs;
}

/**
 * Reads the parameter `extra` of an invitation. Old invitation pages write pairs between quotes, new ones JSON in
 * Base64.
 */
function parseExtra(extra: string): object {
  const quotedPairs = /"(.*?)"/s.exec(extra)?.[1];
  if (quotedPairs !== undefined) return parsePairs(quotedPairs, ',');
  return parseRemoteJson(Base64Util.base64_decode(extra) || '{}');
}
