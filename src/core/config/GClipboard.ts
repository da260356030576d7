import { env, type OperatingSystem } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';

/**
 * Keys of the developer switches. A module's name in capitals is also a key, and its value is the version to which that
 * module is updated.
 */
export const kPassphrase = {
  Log: 'SHOWLOG',
  Update: 'UPDATE',
  Hall: 'HALL',
  HallUrl: 'HALLURL',
  Cdn: 'CDN',
  Fps: 'FPS',
  GreatWall: 'GREATWALL',
  Env: 'ENV',
  StaticVer: 'STATICVER',
} as const;

/**
 * How text in the clipboard has to begin to be read as developer switches, by operating system. Any other copied text
 * is ignored.
 */
export const clipboardMarkers: Record<OperatingSystem, string> = {
  ios: '#hall-ios#',
  android: '#hall-android#',
  windows: '#hall-windows#',
  mac: '#hall-other#',
  other: '#hall-other#',
};

/**
 * Developer switches from the clipboard. The text is a marker followed by `KEY|value` pairs, which are joined by "&".
 */
export class Clipboard {
  readonly _table: Record<string, string | undefined> = Object.create(null);

  /**
   * Reads the developer switches in a text such as "#hall-ios#ENV|1&FPS|1", and adds them to those of earlier calls. An
   * empty text changes nothing and returns an empty record.
   */
  parse(text?: string | null): object | undefined {
    if (!text) return {};

    const marker = clipboardMarkers[env.os];
    if (text.startsWith(marker)) {
      const pairs = text.slice(marker.length).split('&');
      for (const pair of pairs) {
        const [key, value] = pair.split('|');
        if (key) this._table[key] = value;
      }
    }

    log.info('[Clipboard] table:', JSON.stringify(this._table));
  }

  /** Returns the value of a switch, which may be empty. Returns undefined if the switch is absent or not allowed. */
  passphrase(key: string): string | undefined {
    // Except in test builds, text in the clipboard must not decide where updates are downloaded from.
    if (key.endsWith('URL') && !env.testBuild) return undefined;
    return this._table[key];
  }
}

export const GClipboard = new Clipboard();
