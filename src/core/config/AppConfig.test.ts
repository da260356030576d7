/*
 * Checks how the shared `AppConfig` object gets its values: its getters compute theirs from the
 * platform, `ENV` and the log level, while the functions of configLayers.ts write the others. The
 * tests share this object, `env`, `GClipboard` and the log, so `beforeEach` puts them back first.
 * A test then changes the platform or copies switches, applies one or more layers, and reads the
 * resulting settings.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { MemoryStore, setStorage, storage } from '../../engine/storage.ts';
import { AppConfig } from './AppConfig.ts';
import {
  applyEnvironmentFile,
  applyLaunchRecord,
  applyOverrides,
  applyStartInfo,
  applyUpdate,
  applyVersionFile,
} from './configLayers.ts';
import { Clipboard, clipboardMarkers, GClipboard } from './GClipboard.ts';

const originalEnv = { ...env };
/**
 * Reads property descriptors, so that no getter runs and only plain values are kept. Assigning to
 * a property without a setter, such as `ApkID`, would throw in `beforeEach`. The copy is shallow:
 * a test must replace `Server_Ip`, not change its contents.
 */
const defaults = Object.fromEntries(
  Object.entries(Object.getOwnPropertyDescriptors(AppConfig))
    .filter(([, field]) => 'value' in field)
    .map(([name, field]) => [name, field.value]),
);
const copySwitches = (text: string) => GClipboard.parse(clipboardMarkers[env.os] + text);

beforeEach(() => {
  Object.assign(env, originalEnv);
  Object.assign(AppConfig, defaults);
  setStorage(new MemoryStore());
  // `parse` adds to the switches of earlier calls, so those of the previous test have to be
  // deleted.
  for (const key of Object.keys(GClipboard._table)) delete GClipboard._table[key];
  log.write = () => {};
  // `DEBUG` has accessors and is therefore missing in `defaults`; the log level resets it.
  log.level = 'warn';
});

describe('settings derived from the environment', () => {
  // The two ids from the file differ, so that the result shows which one was chosen: 305 is the
  // channel's, 7 the default. The fifth row shows that `native` is checked before `browser`.
  it.each([
    [{ miniGame: true, os: 'ios' }, 401],
    [{ miniGame: true, os: 'android', browser: true }, 7],
    [{ browser: true, framed: true }, 500],
    [{ browser: true, framed: false }, 7],
    [{ native: true, os: 'android', browser: true }, 305],
    [{ native: true, os: 'windows' }, 7],
  ] as const)('the package id on %o is %i', (platform, id) => {
    Object.assign(env, platform);
    applyEnvironmentFile({ channelId: 305, default_apkid: 7 });
    expect(AppConfig.ApkID).toBe(id);
  });

  it('test and production load the control files for updates from different folders, and reading `mchId` or `appId` in an unknown environment throws', () => {
    AppConfig.CDN_PROJ = 'http://cdn';

    const controls = [0, 1, 2].map((id) => {
      AppConfig.ENV = id;
      return [AppConfig.CDN_CONTROL, AppConfig.mchId > 0, AppConfig.appId > 0];
    });

    expect(controls).toEqual([
      ['http://cdn/test', true, true],
      ['http://cdn/test', true, true],
      ['http://cdn/online', true, true],
    ]);

    AppConfig.ENV = 3;
    expect(() => AppConfig.mchId).toThrow('mchId error  env:3');
    expect(() => AppConfig.appId).toThrow('appId error  env:3');
  });
});

describe('configuration layers', () => {
  it('ignores missing and invalid start information from the native shell', () => {
    storage.set('MODULE_VERSION', '{"hall": 31}');
    applyStartInfo({ code: '0', apk_id: '305', qdname: 'vivo', env: 'x', versionCode: '', machine: undefined });
    expect(AppConfig).toMatchObject({
      channelId: 305,
      channelName: 'vivo',
      ENV: 0,
      versionCode: 1,
      deviceName: 'red mi',
      VERSION: '31',
    });
  });

  // With code '1', `channelId` stays 201 despite the `apk_id`. With code '0', missing storage
  // keeps '28', but stored text that is broken or lacks `hall` gives '1'.
  it.each([
    [null, '{"hall": 31}', '28'],
    [{ code: '1', apk_id: '305' }, '{"hall": 31}', '28'],
    [{ code: '0' }, null, '28'],
    [{ code: '0' }, '{}', '1'],
    [{ code: '0' }, '{"ha', '1'],
  ])(
    'with start information %o from the native shell and stored module versions %s, the client’s version is %s',
    (info, versions, version) => {
      if (versions) storage.set('MODULE_VERSION', versions);
      applyStartInfo(info);
      expect([AppConfig.VERSION, AppConfig.channelId]).toEqual([version, 201]);
    },
  );

  // The launch record sets 2, the URL's '1' replaces it, and 'ENV|0' replaces both. The empty
  // value in 'ENV|' still hides the URL's '1' but selects nothing, so 2 remains. 'ENV' without a
  // bar has no value, so the URL counts.
  it.each([
    ['', '', 2],
    ['1', '', 1],
    ['abc', '', 2],
    ['1', 'ENV|0', 0],
    ['1', 'ENV|', 2],
    ['1', 'ENV', 1],
  ])(
    'the URL parameter %j and the developer switches %j from the clipboard select environment %i',
    (query, switches, environment) => {
      applyLaunchRecord({ env: 2 });
      copySwitches(switches);
      applyOverrides({ env: query, apkid: '' });
      expect([AppConfig.ENV, AppConfig.channelId]).toEqual([environment, 201]);
    },
  );

  it('the package id in the URL replaces both the channel’s id and the default id', () => {
    applyOverrides({ env: '', apkid: '305' });
    expect([AppConfig.channelId, AppConfig.default_apkid]).toEqual([305, 305]);
  });

  it('takes existing and new fields from the environment file, but never changes the prototype of the settings', () => {
    // `JSON.parse` creates an own property named `__proto__`, whereas an object literal would set
    // the prototype and leave nothing to test.
    applyEnvironmentFile(JSON.parse('{"HTTPKEY":"k","ApkID":9,"__proto__":{"toString":1},"shopUrl":"http://shop"}'));
    expect(AppConfig).toMatchObject({ HTTPKEY: 'k', ApkID: 201, shopUrl: 'http://shop', VERSION: '28' });
    expect(Object.getPrototypeOf(AppConfig)).toBe(Object.prototype);
  });

  // The client's version is '28'. In the second row it equals `beta`, so the environment becomes 1
  // and the tables' version comes from `cfg_1`, as text.
  it.each([
    [{ ver: '28', beta: '', cfg_0: '5' }, 0, '5', 0],
    [{ ver: '100', beta: '28', cfg_0: '5', cfg_1: 6 }, 1, '6', 1],
    [{ ver: 9 }, 0, '', 0],
    [null, 0, '', 0],
  ])(
    'takes the environment and the version of the configuration tables from the version file %o',
    (file, environment, tables, errors) => {
      const lines: unknown[] = [];
      log.write = (_level, parts) => lines.push(parts[0]);
      applyVersionFile(file);
      expect([AppConfig.ENV, AppConfig.CONFIGVER, lines.length]).toEqual([environment, tables, errors]);
    },
  );

  // The empty value in 'GREATWALL|' counts as 0 and overrides the server's 1, while 'on' isn't a
  // number and falls back to it.
  it.each([
    ['', 1, undefined, 1, '28'],
    ['GREATWALL|2', 1, 30, 2, '30'],
    ['GREATWALL|', 1, '', 0, '28'],
    ['GREATWALL|on', 1, 0, 1, '28'],
  ])(
    'after an update, the developer switches %j or else the server’s value %i set the mode of address translation, and the client stores the version %j if it is valid',
    (switches, greatwall, reached, mode, version) => {
      copySwitches(switches);
      applyUpdate(greatwall, reached);
      expect([AppConfig.USE_GREATWALL, AppConfig.VERSION]).toEqual([mode, version]);
    },
  );
});

describe('developer switches from the clipboard', () => {
  it('ignores switches that are meant for another operating system', () => {
    env.os = 'android';

    const clipboard = new Clipboard();
    expect(clipboard.parse('')).toEqual({});
    clipboard.parse(`${clipboardMarkers.ios}ENV|1`);
    expect(clipboard.passphrase('ENV')).toBeUndefined();
    // The later `HALL` wins, and the part after its second bar is dropped, which leaves '0'.
    clipboard.parse(`${clipboardMarkers.android}ENV|1&SHOWLOG|&FPS&HALL|3&HALL|0|9`);
    expect(['ENV', 'SHOWLOG', 'FPS', 'HALL'].map((key) => clipboard.passphrase(key))).toEqual([
      '1',
      '',
      undefined,
      '0',
    ]);
  });

  it('the switch SHOWLOG in the clipboard turns logging on', () => {
    copySwitches('SHOWLOG|1');
    applyOverrides({ env: '', apkid: '' });
    expect([AppConfig.DEBUG, log.level]).toEqual([true, 'debug']);
  });

  it('text in the clipboard can’t change where updates are downloaded from, except in test builds', () => {
    copySwitches('HALLURL|http://elsewhere');
    expect(GClipboard.passphrase('HALLURL')).toBe('http://elsewhere');
    // The check runs when a switch is read, so even an address that is already in the table
    // becomes unreadable.
    env.testBuild = false;
    expect(GClipboard.passphrase('HALLURL')).toBeUndefined();
  });
});
