import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { isUnsafeKey, parseRemoteJson } from '../tools/remoteJson.ts';
import { AppConfig } from './AppConfig.ts';
import { GClipboard, kPassphrase } from './GClipboard.ts';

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
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return Number.isFinite(number) ? (number as number) : undefined;
}

/** Sets a field if the value can be converted to the field's type. Values from outside are often text or missing. */
function setField(field: keyof typeof AppConfig, value: unknown): void {
  const converted = typeof AppConfig[field] === 'number' ? parseNumber(value) : toText(value);
  if (converted !== undefined) Object.assign(AppConfig, { [field]: converted });
}

function toText(value: unknown): string | undefined {
  return (typeof value === 'string' && value) || typeof value === 'number' ? String(value) : undefined;
}

/** Applies what the native shell reports about itself. `info` is null if there is no shell. */
export function applyStartInfo(info: Record<string, unknown> | null): void {
  if (info?.code !== '0') return;
  for (const [name, field] of Object.entries(SHELL_FIELDS)) setField(field, info[name]);
  const versions = storage.get('MODULE_VERSION');
  if (versions) AppConfig.VERSION = String(parseHotVersion(versions));
}

function parseHotVersion(versions: string): number {
  try {
    return parseNumber(parseRemoteJson(versions)?.[AppConfig.module]) || 1;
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

export function applyVersionFile(file: Record<string, unknown> | null): void {
  const version = Number(AppConfig.VERSION);
  if (parseNumber(file?.beta) === version) AppConfig.ENV = 1;
  if ((parseNumber(file?.ver) ?? 0) > version && AppConfig.DEBUG_ERROR) log.error('found new version ', file);
  AppConfig.CONFIGVER = toText(file?.[`cfg_${AppConfig.ENV}`]) ?? '';
}

/**
 * Applies the result of the check for updates: the version now in use, and the mode in which the native shell
 * translates server addresses. A developer switch can override this mode.
 */
export function applyUpdate(greatwall: number, version?: string | number): void {
  const switchValue = GClipboard.passphrase(kPassphrase.GreatWall);
  AppConfig.USE_GREATWALL = parseNumber(switchValue === '' ? 0 : switchValue) ?? greatwall;
  if (parseNumber(version)) AppConfig.VERSION = String(version);
}
