/*
 * Slides a panel in from the left or right edge of the screen and back out. `sidePanel` builds a
 * full-screen node with a "ground" that listens for taps and a "panel" that holds the kids, then
 * adds the component that drives both. `open` and `close` go through `slide`, which flips `isOpen`
 * and starts a tween; its steps call `put`, the one place that moves the panel and switches the
 * two children on or off.
 */
import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { named } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import { tween } from '../../../engine/tween.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { sizeOf } from '../../../engine/widgets/UITransform.ts';
import { type Checked, type Element, type Fields, type Kids, make, type Place } from '../layout.ts';
import { element, fullScreen, group } from './basic.ts';
import { night } from './surfaces.ts';

declare module '../layout.ts' {
  interface Kinds {
    SidePanel: SidePanel;
  }
}

const SECONDS = 0.22;

/** A panel that waits beyond an edge of the screen. A tap beside it sends it back. */
@named('SidePanel')
export class SidePanel extends Component {
  side: 'left' | 'right' = 'right';
  isOpen = false;

  open(): void {
    this.slide(true);
  }

  close(): void {
    this.slide(false);
  }

  override onLoad(): void {
    listenTouch(this.ground, { end: () => this.close() });
    this.put(0);
  }

  /** A window that comes back shows itself as it was made. */
  override onDisable(): void {
    // Cleared before `put`, which reads it to decide whether the ground is active.
    this.isOpen = false;
    this.put(0);
  }

  private get ground(): Node {
    return this.node.child('ground')!;
  }

  private get panel(): Node {
    return this.node.child('panel')!;
  }

  private slide(on: boolean): void {
    // A repeated call in the same direction does nothing, so it doesn't start the slide again.
    if (this.isOpen === on) return;
    this.isOpen = on;
    const ease = on ? 'quadOut' : 'quadIn';
    tween(this.panel)
      .count(SECONDS, on ? 0 : 1, on ? 1 : 0, (part) => this.put(part), { ease })
      .start();
  }

  /** 0 is out of sight, 1 quite open. */
  private put(part: number): void {
    const way = this.side === 'left' ? -1 : 1;
    const [screen, { width }] = [sizeOf(this.node), sizeOf(this.panel)];
    // With a screen 1280 wide and a panel 400 wide on the right, x goes from 840, just past the
    // edge, to 440, flush with it.
    this.panel.x = way * (screen.width / 2 + width / 2 - part * width);
    this.panel.active = part > 0;
    this.ground.active = this.isOpen;
  }
}

/** As large as what it lies in; the kids stand on the panel. */
export function sidePanel<K extends Kids>(
  options: Omit<Place, 'size'> & { size: readonly [width: number, height: number]; side?: 'left' | 'right' },
  kids: K & Checked<K>,
): Element<'SidePanel' | 'UITransform', Fields<K>> {
  const { size, side = 'right' } = options;
  return element<'SidePanel', Fields<K>>({ ...options, ...fullScreen }, (node) => {
    make(group({ size: [2600, 1500] }, {}), 'ground', node);
    make(night<K>({ size, radius: 20 }, kids), 'panel', node).addComponent(BlockInput);
    node.addComponent(SidePanel, { side });
  });
}
