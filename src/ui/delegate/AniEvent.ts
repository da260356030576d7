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
    for (const name of Object.keys(handlers))
      this.stops.push(animation.onEvent(name, () => this.onTriggerAniEvent(name)));
  }

  onTriggerAniEvent(name: string): void {
    this.triggerEvent(name);
  }

  triggerEvent(name: string): void {
    if (AppConfig.DEBUG) log.warn(`[trigger event]->${name}`);
    if (Object.hasOwn(this.events, name)) this.events[name]!();
    else if (AppConfig.DEBUG) log.warn('[trigger event]not bind function !', name);
  }

  override onDestroy(): void {
    this.stop();
  }

  private stop(): void {
    for (const stop of this.stops.splice(0)) stop();
  }
}
