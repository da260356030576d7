import { globalData } from './core/state/GlobalData.ts';
import { timeTick } from './core/timers/TimeTick.ts';
import { app } from './engine/app.ts';
import { Node } from './engine/Node.ts';
import { hub } from './hub.ts';
import { AssetHelper } from './ui/assets/AssetHelper.ts';
import { AudioHelper } from './ui/audio/AudioHelper.ts';
import './ui/assets/commonSounds.ts';
import { DovImageCache } from './ui/assets/DovImageCache.ts';
import { RemoteAssetsHelper } from './ui/assets/RemoteAssetsHelper.ts';
import './ui/common/forms.ts';
import { UiToast } from './ui/common/UiToast.ts';
import { UiWaiting } from './ui/common/UiWaiting.ts';
import { UiManager } from './ui/forms/UiManager.ts';
import { RedPointHelper } from './ui/redDots/RedPointHelper.ts';
import { RedSystem } from './ui/redDots/RedSystem.ts';

/** Neighbours that are not built yet, each under the name of its instance. */
const standIns = import.meta.glob<Record<string, object>>('./standins/*.ts', { eager: true });

/** Creates every single instance in a fixed order, then wakes those that listen or tick in the same order. */
export function boot(): void {
  Object.assign(hub, ...Object.values(standIns));
  Object.assign(hub, {
    AudioHelper,
    UiToast,
    UiWaiting,
    dovImageCache: new DovImageCache(),
    assetHelper: new AssetHelper(),
    remoteAssetsHelper: new RemoteAssetsHelper(),
    uiManager: new UiManager(),
    GRedSystem: new RedSystem(),
    redPointHelper: new RedPointHelper(),
  });
  timeTick.wake();
  globalData.wake();
  for (const instance of Object.values(hub) as { wake?(): void }[]) instance.wake?.();
  hub.GRedSystem.init();
  addAudio();
}

function addAudio(): void {
  const node = app.persistent.add(new Node('audio'));
  for (const name of ['music', 'effects', 'assistant']) node.add(new Node(name));
  node.addComponent(AudioHelper);
}
