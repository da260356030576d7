import { AppConfig } from '../../core/config/AppConfig.ts';
import { Animated } from '../../engine/animation/Animated.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { registerClass } from '../../engine/registry.ts';

declare module '../kit/layout.ts' {
  interface Kinds {
    AniEvent: AniEvent;
  }
}

/**
 * Forwards the named events of its node's animation to the code that started the animation. Call `registerAniEvent({
 * onStart: () => ... })` just before the animation plays.
 */
@registerClass('AniEvent')
export class AniEvent extends Component {
  events: Readonly<Record<string, () => unknown>> = {};
  private stops: Stop[] = [];

  /** Registers handlers for the events of an animation. They replace all handlers registered before. */
  registerAniEvent(handlers: Record<string, () => unknown>): void {
    this.stop();
    this.events = handlers;

    const animation = this.node.component(Animated);
    if (!animation) return;

    for (const name of Object.keys(handlers)) {
      const stop = animation.onEvent(name, () => this.onTriggerAniEvent(name));
      this.stops.push(stop);
    }
  }

  onTriggerAniEvent(name: string): void {
    this.triggerEvent(name);
  }

  /** Calls the handler that is registered for an event. Does nothing if there is none. */
  triggerEvent(name: string): void {
    if (AppConfig.DEBUG) log.warn(`[trigger event]->${name}`);

    const hasHandler = Object.hasOwn(this.events, name);
    if (hasHandler) this.events[name]!();
    else if (AppConfig.DEBUG) log.warn('[trigger event]not bind function !', name);
  }

  override onDestroy(): void {
    this.stop();
  }

  private stop(): void {
    for (const stop of this.stops.splice(0)) stop();
  }
}
