import { AppConfig } from '../../../core/config/AppConfig.ts';
import { GClipboard, kPassphrase } from '../../../core/config/GClipboard.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import { env, isPlainBrowser } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';

/**
 * Developer switches are set through the clipboard in the native shell or, in test builds, in the address of the page:
 * "?log=1", "?fps=1".
 */
function isOn(clipboardKey: string, queryName: string): boolean {
  const isSetInClipboard = GClipboard.passphrase(clipboardKey) !== undefined;
  const isSetInAddress = env.testBuild && dovTools.getQuery(queryName) !== '';
  return isSetInClipboard || isSetInAddress;
}

/**
 * Applies the developer's switches. The log panel is not used on Windows or in browsers, which have their own console.
 */
export function applyDeveloperSwitches(): void {
  // The comparisons with `MODE` stay in the conditions, so that release builds don't contain the code behind them.
  const showsLog = isOn(kPassphrase.Log, 'log');
  if (import.meta.env?.MODE !== 'production' && (showsLog || isOn(kPassphrase.Fps, 'fps'))) {
    void import('./FrameStats.ts').then(({ showFrameStats }) => showFrameStats());
  }

  if (!showsLog) return;

  AppConfig.DEBUG = true;
  const hasOwnConsole = isPlainBrowser() || env.os === 'windows';
  if (import.meta.env?.MODE !== 'production' && !hasOwnConsole) hub.vConsole.show(true);
}
