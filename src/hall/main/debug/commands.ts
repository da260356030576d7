import { AppConfig } from '../../../core/config/AppConfig.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { app } from '../../../engine/app.ts';
import { missingAssets } from '../../../engine/assets/missingAssets.ts';
import { hub } from '../../../hub.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

/** All commands of the debug console by name. Each one receives the word that follows its name. */
const commands: Record<string, (argument: string) => unknown> = {
  help: () => Object.keys(commands).join(' '),
  version: () => `${AppConfig.VERSION} env ${AppConfig.ENV} apk ${AppConfig.ApkID}`,
  state: () => {
    const { myUid, gameID, goldSiteID, bfID, matchID, deskID } = globalData;
    return { scene: app.scene.name, myUid, gameID, goldSiteID, bfID, matchID, deskID };
  },
  forms: () => [...hub.uiManager.getLoadedUi().keys()].filter((name) => hub.uiManager.getUIVisible(name)),
  open: (name) => {
    showForm(windowNamed(name));
    return name;
  },
  hide: (name) => {
    hub.uiManager.HideFrm(windowNamed(name));
    return name;
  },
  missing: () => [...missingAssets],
};

function windowNamed(name: string): WindowName {
  if (!hub.uiManager.isWindowName(name)) throw new Error(`没有界面 ${name}`);
  return name;
}

/** Runs a command, such as "open UiHallTask", and returns its result as text. Throws if there is no such command. */
export function runCommand(line: string): string {
  const [name = '', argument = ''] = line.split(/\s+/);
  if (!Object.hasOwn(commands, name)) throw new Error(`没有命令 ${name}，可用：${Object.keys(commands).join(' ')}`);
  const result = commands[name]!(argument);
  return typeof result === 'string' ? result : JSON.stringify(result);
}
