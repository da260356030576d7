import { AppConfig } from '../../core/config/AppConfig.ts';
import { isUnsafeKey } from '../../core/tools/remoteJson.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';

declare module '../../hub.ts' {
  interface Hub {
    GControl: ControlData;
  }
}

/** Settings written by the operators, not validated yet. */
export type ControlRecord = Record<string, unknown>;

/**
 * Returns the address of a control file: JSON in which the operators publish settings and update notes for this app
 * package.
 */
export const controlFile = (name: string): string => `${AppConfig.CDN_CONTROL}/apk_${AppConfig.ApkID}/${name}`;

/**
 * The operators' settings for this app package, for example about maintenance and updates. The client doesn't read the
 * fields without a comment.
 */
export class ControlData {
  [field: string]: unknown;
  /** Minimum version code. App packages with a lower one must be replaced. */
  update: unknown = 0;
  banhao: unknown = 0;
  wfilter: unknown = 0;
  onoff: unknown = 0;
  /** If above 0, the servers are under maintenance, and the number selects the page that announces it. */
  h5_ser_err: unknown = 0;
  h5_ver: unknown = 0;
  user_agreement: unknown = 0;
  private_agreement: unknown = 0;
  cs: unknown = 0;
  minigame_share: unknown = 0;
  wx_mini_shenhe_ver: unknown = 0;
  shenhe_onoff: unknown = 0;
  /** Version of the hall to which installed app packages update themselves. */
  hall: unknown = 0;
  /**
   * Whether the native shell redirects requests to other server addresses: 0 turns this off, 1 and 2 select one of the
   * shell's two modes.
   */
  greatwall: unknown = 0;

  /**
   * Loads the control file, unless its contents are passed as `preset`. Returns false if that fails; the previous
   * settings are kept.
   */
  async init(preset?: ControlRecord | null): Promise<boolean> {
    // The minute in the address keeps caches from returning an older file.
    const minute = Math.floor(clock.now() / 60_000);
    const record = preset ?? (await fetchRecord(controlFile(`config.json?t=${minute}`)));
    if (!record) return false;

    for (const [name, value] of Object.entries(record)) {
      // The file contains only data and must not replace this object's methods.
      const isData = !isUnsafeKey(name) && typeof value !== 'function' && name !== 'init';
      if (isData) this[name] = value;
    }

    return true;
  }
}

/** Fetches a JSON object from the project's server; returns null if all attempts fail. */
export const fetchRecord = (url: string): Promise<ControlRecord | null> => retryUntilReply(() => fetchOnce(url));

async function fetchOnce(url: string): Promise<ControlRecord | null> {
  const response = await hub.httpHelper.getJsonFile(url, 5);
  const isRecord = typeof response === 'object' && response && !Array.isArray(response);
  return isRecord ? (response as ControlRecord) : null;
}
