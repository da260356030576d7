import { AppConfig } from '../../../core/config/AppConfig.ts';
import { GClipboard, kPassphrase } from '../../../core/config/GClipboard.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { showFrameStats } from './FrameStats.ts';

/** In the shell the clipboard has the switches, in a browser the address: "?log=1", "?fps=1". */
const isOn = (key: string, name: string) =>
  GClipboard.passphrase(key) !== undefined || (env.testBuild && dovTools.getQuery(name) !== '');

/** Turns on what the developer's switches ask for. Browsers have a console of their own. */
export function applyDeveloperSwitches(): void {
  if (env.testBuild && (isOn(kPassphrase.Log, 'log') || isOn(kPassphrase.Fps, 'fps'))) showFrameStats();
  if (!isOn(kPassphrase.Log, 'log')) return;
  AppConfig.DEBUG = true;
  if (!env.browser && env.os !== 'windows') hub.vConsole.show(true);
}
