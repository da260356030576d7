/*
 * Gathers the interface's services into one table and mounts the node that plays sound. Some
 * entries are passed on exactly as imported, while the rest are constructed during the call, so a
 * second call would yield separate caches and red dot systems next to the same shared imports. The
 * import of the common sounds binds no name and is there only for its side effects.
 */
import { app } from '../engine/app.ts';
import { Node } from '../engine/Node.ts';
import { AssetHelper } from './assets/AssetHelper.ts';
import './assets/commonSounds.ts';
import { DovImageCache } from './assets/DovImageCache.ts';
import { RemoteAssetsHelper } from './assets/RemoteAssetsHelper.ts';
import { AudioHelper } from './audio/AudioHelper.ts';
import { UiToast } from './common/UiToast.ts';
import { UiWaiting } from './common/UiWaiting.ts';
import { restBelow } from './forms/restBelow.ts';
import { screens } from './forms/screens.ts';
import { UiManager } from './forms/UiManager.ts';
import { windowKeys } from './forms/windowKeys.ts';
import { RedPointHelper } from './redDots/RedPointHelper.ts';
import { RedSystem } from './redDots/RedSystem.ts';
import { Util_UI } from './util/Util_UI.ts';

/** The single instances of the interface's parts. Those that listen to events are woken in this order. */
export const createUiServices = () => ({
  AudioHelper,
  UiToast,
  UiWaiting,
  dovImageCache: new DovImageCache(),
  assetHelper: new AssetHelper(),
  remoteAssetsHelper: new RemoteAssetsHelper(),
  uiManager: new UiManager(),
  windowKeys,
  screens,
  restBelow,
  GRedSystem: new RedSystem(),
  redPointHelper: new RedPointHelper(),
  util_ui: new Util_UI(),
});

/** Adds the node that plays all sounds. It outlives the scenes. */
export function addAudio(): void {
  const node = app.persistent.add(new Node('audio'));
  // The children are attached before the component, so they already exist when `AudioHelper` is
  // added.
  for (const name of ['music', 'effects', 'assistant']) node.add(new Node(name));
  node.addComponent(AudioHelper);
}
