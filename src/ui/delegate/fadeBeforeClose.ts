import type { Component } from '../../engine/Component.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { ViewDelegate } from './ViewDelegate.ts';

/**
 * Registers a fade-out under the name `beforeClose`. Unused so far; for code that closes the window. To be called in
 * the window's `onEnable`.
 */
export function fadeBeforeClose(window: Component): void {
  const { node } = window;
  // The window may still be transparent from the last time it was closed.
  stopTweens(node);
  node.opacity = 255;
  ViewDelegate.get(window).setDelegate('beforeClose', () => tween(node).to(0.3, { opacity: 0 }).ended());
}
