import type { Component } from '../../engine/Component.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { ViewDelegate } from './ViewDelegate.ts';

/** Publishes a fade for whoever closes the window with `call('beforeClose')`; for its `onEnable`. */
export function fadeBeforeClose(window: Component): void {
  const { node } = window;
  // It may have been faded out the time before.
  stopTweens(node);
  node.opacity = 255;
  ViewDelegate.get(window).setDelegate('beforeClose', () => tween(node).to(0.3, { opacity: 0 }).ended());
}
