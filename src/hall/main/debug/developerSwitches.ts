import { AppConfig } from '../../../core/config/AppConfig.ts';
import { GClipboard, kPassphrase } from '../../../core/config/GClipboard.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { showFrameStats } from './FrameStats.ts';

const isOn = (key: string) => GClipboard.passphrase(key) !== undefined;

/** Turns on what the clipboard's switches ask for. Browsers have a console of their own. */
export function applyDeveloperSwitches(): void {
  if (env.testBuild && (isOn(kPassphrase.Log) || isOn(kPassphrase.Fps))) showFrameStats();
  if (!isOn(kPassphrase.Log)) return;
  AppConfig.DEBUG = true;
  if (!env.browser && env.os !== 'windows') hub.vConsole.show(true);
}
