import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { registerClass } from '../../engine/registry.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    TouchRelayComp: TouchRelayComp;
  }
}

/**
 * Makes all touch listeners of its node also receive the touches that child nodes handle. Unused so far; for scroll
 * views around other scroll views.
 */
@registerClass('TouchRelayComp')
export class TouchRelayComp extends Component {
  private stopListening: Stop = () => {};

  override onEnable(): void {
    this.stopListening = listenTouch(this.node, { watch: true });
  }

  override onDisable(): void {
    this.stopListening();
  }
}
