import { AppConfig } from '../../core/config/AppConfig.ts';
import { insist } from '../../core/tools/insist.ts';
import { isUnsafeKey } from '../../core/tools/remoteJson.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';

declare module '../../hub.ts' {
  interface Hub {
    GControl: ControlData;
  }
}

/** What operators write, which nobody has checked yet. */
export type ControlRecord = Record<string, unknown>;

/** Files of this package on the project's own server. */
export const controlFile = (name: string): string => `${AppConfig.CDN_CONTROL}/apk_${AppConfig.ApkID}/${name}`;

/** What the operators want this package to do: maintenance, updates, address translation. */
export class ControlData {
  [field: string]: unknown;
  /** A package with a lower version code must be replaced. */
  update: unknown = 0;
  banhao: unknown = 0;
  wfilter: unknown = 0;
  onoff: unknown = 0;
  /** Above 0 the servers are under maintenance; the number names the page that says so. */
  h5_ser_err: unknown = 0;
  h5_ver: unknown = 0;
  user_agreement: unknown = 0;
  private_agreement: unknown = 0;
  cs: unknown = 0;
  minigame_share: unknown = 0;
  wx_mini_shenhe_ver: unknown = 0;
  shenhe_onoff: unknown = 0;
  /** Hot version of the hall. */
  hall: unknown = 0;
  greatwall: unknown = 0;

  /** Reads the master-control file, unless its record is given. False when there is none; what was held stays. */
  async init(preset?: ControlRecord | null): Promise<boolean> {
    const minute = Math.floor(clock.now() / 60_000);
    const record = preset ?? (await fetchRecord(controlFile(`config.json?t=${minute}`)));
    if (!record) return false;
    for (const [name, value] of Object.entries(record)) {
      // The file holds data: it must not replace what this object does.
      if (!isUnsafeKey(name) && typeof value !== 'function' && name !== 'init') this[name] = value;
    }
    return true;
  }
}

/** A JSON object of the project's server, null when it can't be had. */
export const fetchRecord = (url: string): Promise<ControlRecord | null> => insist(() => askFor(url));

async function askFor(url: string): Promise<ControlRecord | null> {
  const reply = await hub.httpHelper.getHttpJson(url, null, 5);
  // The mini-game platform tells of a failure in a record of its own.
  const isRecord = typeof reply === 'object' && reply && !Array.isArray(reply) && !('errMsg' in reply);
  return isRecord ? reply : null;
}
