import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { isUnsafeKey, parseRemoteJson } from '../tools/remoteJson.ts';
import { AppConfig } from './AppConfig.ts';
import { GClipboard, kPassphrase } from './GClipboard.ts';

/** The native shell's names for information about itself, and the settings that contain it. */
const SHELL_FIELDS: Record<string, keyof typeof AppConfig> = {
  apk_id: 'channelId',
  qdname: 'channelName',
  uuid: 'deviceId',
  machine: 'deviceName',
  version: 'versionName',
  versionCode: 'versionCode',
  env: 'ENV',
  sdkAppid: 'channelAppId',
};

/** Converts a numeric text to a number. Numbers are returned unchanged; anything else gives undefined. */
export function parseNumber(value: unknown): number | undefined {
  const isText = typeof value === 'string';
  // `Number` would convert an empty text to 0.
  if (isText && !value.trim()) return undefined;

  const number = isText ? Number(value) : value;
  return Number.isFinite(number) ? (number as number) : undefined;
}

/** Sets a field if the value can be converted to the field's type. Values from outside are often text or missing. */
function setField(field: keyof typeof AppConfig, value: unknown): void {
  const isNumeric = typeof AppConfig[field] === 'number';
  const converted = isNumeric ? parseNumber(value) : toText(value);
  if (converted !== undefined) Object.assign(AppConfig, { [field]: converted });
}

/** Converts a number to text. Text is returned unchanged; an empty one, and anything else, gives undefined. */
export function toText(value: unknown): string | undefined {
  if (typeof value === 'number') return String(value);
  return typeof value === 'string' && value !== '' ? value : undefined;
}

/** Applies what the native shell reports about itself. `info` is null if there is no shell. */
export function applyStartInfo(info: Record<string, unknown> | null): void {
  const hasSucceeded = info?.code === '0';
  if (!hasSucceeded) return;

  for (const [name, field] of Object.entries(SHELL_FIELDS)) setField(field, info[name]);

  const versions = storage.get('MODULE_VERSION');
  if (versions) AppConfig.VERSION = String(parseHotVersion(versions));
}

/**
 * Returns the version to which this part of the client was updated, from the stored versions of all parts. It is 1 if
 * there is none, or if the text is unreadable.
 */
function parseHotVersion(versions: string): number {
  try {
    const versionsByModule = parseRemoteJson(versions);
    return parseNumber(versionsByModule?.[AppConfig.module]) || 1;
  } catch (error) {
    log.warn('MODULE_VERSION', error);
    return 1;
  }
}

/** Applies the record with which a mini-game build was launched. */
export function applyLaunchRecord(record: { env?: unknown; conf_ver?: unknown }): void {
  setField('ENV', record.env);
  setField('VERSION', record.conf_ver);
}

/** Applies the page's URL parameters, and the developer switches from the clipboard, which take precedence. */
export function applyOverrides(query: { env: string; apkid: string }): void {
  setField('ENV', GClipboard.passphrase(kPassphrase.Env) ?? query.env);
  setField('channelId', query.apkid);
  setField('default_apkid', query.apkid);
  if (GClipboard.passphrase(kPassphrase.Log) !== undefined) AppConfig.DEBUG = true;
}

/**
 * Applies the environment file, which can set existing fields and add new ones. Computed fields that have no setter
 * stay as they are.
 */
export function applyEnvironmentFile(fields: object): void {
  for (const [name, value] of Object.entries(fields)) {
    if (!isUnsafeKey(name)) Reflect.set(AppConfig, name, value);
  }
}

/**
 * Applies the server's version file. It contains the version that is being tested (`beta`), the newest one (`ver`), and
 * the version of the configuration tables for each environment (`cfg_0` and so on).
 */
export function applyVersionFile(file: Record<string, unknown> | null): void {
  const ownVersion = Number(AppConfig.VERSION);

  // This has to come first, because the version of the tables depends on the environment.
  const isBeta = parseNumber(file?.beta) === ownVersion;
  if (isBeta) AppConfig.ENV = 1;

  const newestVersion = parseNumber(file?.ver) ?? 0;
  if (newestVersion > ownVersion && AppConfig.DEBUG_ERROR) log.error('found new version ', file);

  AppConfig.CONFIGVER = toText(file?.[`cfg_${AppConfig.ENV}`]) ?? '';
}

/**
 * Applies the result of the check for updates: the version now in use, and the mode in which the native shell
 * translates server addresses. A developer switch can override this mode.
 */
export function applyUpdate(greatwall: number, version?: string | number): void {
  const switchValue = GClipboard.passphrase(kPassphrase.GreatWall);
  // A switch with an empty value turns the translation off.
  const switchedMode = switchValue === '' ? 0 : parseNumber(switchValue);
  AppConfig.USE_GREATWALL = switchedMode ?? greatwall;

  if (parseNumber(version)) AppConfig.VERSION = String(version);
}
