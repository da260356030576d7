/*
 * Defines the states of the start screens that can be shown on their own. Each entry is a function
 * that sets up the environment, opens a form in the hall scene and, where needed, calls the form's
 * methods to bring it into a certain state. Settings that a form reads while opening have to be
 * made before that.
 */
import { AppConfig } from '../../core/config/AppConfig.ts';
import { configHelper } from '../../core/config/ConfigHelper.ts';
import { GClipboard, kPassphrase } from '../../core/config/GClipboard.ts';
import { openForm } from '../../demo/shots.ts';
import { app } from '../../engine/app.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { ChannelType } from '../../net/login/channels.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import type { UiUpdater } from './UiUpdater.ts';

/**
 * Returns a function, so nothing is opened until the shot is run. The scene has to be there before
 * the form.
 */
const openInHall = (name: WindowName) => async () => {
  await app.showScene('hall');
  return openForm(name);
};

/** Opens the login screen as it looks in the native shell, where the ways to sign in depend on the channel. */
const openInShell = (channel: string) => () => {
  // Set before opening, because the login screen chooses its buttons from `env.native` and the
  // channel when it loads.
  Object.assign(env, { native: true, os: 'android' });
  AppConfig.channelName = channel;
  return openInHall('uiLoginMain')();
};

/** Opens the update screen while its check is waiting for a response that never arrives. */
const openUpdater = (act: (screen: UiUpdater) => void) => async () => {
  hub.GControl.init = () => new Promise(() => {});
  // `act` runs once the form is open and drives it by hand, in place of the check that never ends.
  act((await openInHall('UiUpdater')()) as UiUpdater);
};

const NOTES = { title: '新版本 1.2', des: ['1. 新增好友房', '2. 修复已知问题，登录更快', '3. 优化大厅画面'] };
const MEGABYTE = 1024 * 1024;

export const shots = {
  start: () => hub.myApp.start(),
  uiLoginMain: openInHall('uiLoginMain'),
  loginWithStore: openInShell(ChannelType.YYB),
  loginWithVivo: openInShell(ChannelType.VIVO),
  uiPhoneLogin: openInHall('uiPhoneLogin'),
  codeOnItsWay: async () => ((await openInHall('uiPhoneLogin')()) as any).phone.startCutTime(60),
  UiPreload: () => {
    // Replaces the loading of the tables with a single progress report, so that the bar shows a
    // fixed, partial state.
    configHelper.load_bundle_config = async (_apkId, progress) => {
      progress(41, 93);
      return true;
    };
    return openInHall('UiPreload')();
  },
  UiUpdater: openUpdater((screen) => {
    // The notes come first, then one progress report whose values agree: 42 of 100 megabytes and
    // 42 of 100 files are 0.42.
    screen.onStartUpdate(NOTES);
    screen.updateProgress({
      percent: 0.42,
      downloadedBytes: 42 * MEGABYTE,
      totalBytes: 100 * MEGABYTE,
      downloadedFiles: 42,
      totalFiles: 100,
    });
  }),
  updateForced: openUpdater((screen) => {
    // The system is changed after the screen has opened, but before the call that shows the forced
    // update.
    env.os = 'ios';
    screen.onForceUpdate(NOTES);
  }),
  updateSamples: () => {
    // The entry is written before the screen opens, and only when this shot is run.
    GClipboard._table[kPassphrase.Log] = '1';
    return openUpdater((screen) => screen.onServerMaintain('/unregister'))();
  },
};
