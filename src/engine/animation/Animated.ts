import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { Signal } from '../Signal.ts';
import { scheduler } from '../scheduler.ts';
import { follow, type Motion, type MotionName, putBack, type Track, tracksOf } from './motions.ts';
import { isResting } from './resting.ts';

/** One animation in a table. */
export interface AnimationRow {
  /** 1 when left out. */
  seconds?: number;
  /** The second at which each named event comes. */
  events?: Record<string, number>;
  /** Of the whole. */
  motion?: MotionName | Motion;
  /** Of single parts by name. */
  parts?: Record<string, MotionName | Motion>;
}

interface Play {
  name: string;
  loop: boolean;
  seconds: number;
  events: Record<string, number>;
  tracks: Track[];
  time: number;
  /** Events of this round that have come. */
  told: Set<string>;
}

const playing = new Set<Animated>();

/**
 * Plays named animations in time. Whatever is played ends: a name that no table knows lasts a second, and an event
 * that somebody listens for comes at the end of the round at the latest. Time goes on while the node is hidden.
 */
export abstract class Animated extends Component {
  /** 1 is normal, 0 stands still. */
  speed = 1;
  paused = false;
  /** After each round, also of a loop. */
  readonly completed = new Signal<[name: string]>();

  private readonly heard = new Map<string, Signal>();
  private now: Play | null = null;
  private next: { name: string; loop: boolean }[] = [];

  protected abstract rowOf(name: string, loop: boolean): AnimationRow;
  /** What a part's name means; empty for the whole. */
  protected abstract partNode(part: string): Node | null;
  /** Puts everything where it stands before the animation begins. */
  protected rest?(): void;
  /** Shows what no motion does. */
  protected draw?(part: number): void;

  /** The name of what plays, or empty. Set, it plays in a loop: layouts do that. */
  get animation(): string {
    return this.now?.name ?? '';
  }

  set animation(name: string) {
    if (name) this.play(name, true);
    else this.stop();
  }

  /** Plays at once, in place of what played. */
  play(name: string, loop = false): this {
    this.stop();
    this.begin(name, loop);
    return this;
  }

  /** Plays when what plays now, or its round, has ended. */
  follow(name: string, loop = false): this {
    if (this.now) this.next.push({ name, loop });
    else this.begin(name, loop);
    return this;
  }

  /**
   * Plays once and goes on when it has ended, or the one that took its place. Never, once the component is gone or
   * was stopped for good.
   */
  once(name: string): Promise<void> {
    this.play(name);
    return new Promise((done) => {
      const stop = this.completed.on(() => {
        stop();
        done();
      });
    });
  }

  stop(): void {
    this.next = [];
    this.now?.tracks.forEach(putBack);
    this.now = null;
    playing.delete(this);
  }

  /** Listens for a named event of whatever plays. */
  onEvent(name: string, listener: () => void): Stop {
    const signal = this.heard.get(name) ?? new Signal();
    this.heard.set(name, signal);
    return signal.on(listener);
  }

  /** Moves the time on; called once a frame. */
  advance(seconds: number): void {
    const now = this.now;
    if (!now || this.paused) return;
    now.time += seconds * this.speed;
    // Sixty sixtieths of a second are a second.
    const over = now.time > now.seconds - 1e-9;
    if (this.node.activeInTree && !(now.loop && isResting(this.node))) this.show(now);
    for (const name of this.heard.keys())
      if (over || now.time >= (now.events[name] ?? now.seconds)) this.tell(now, name);
    // A listener may have started another animation.
    if (over && this.now === now) this.endRound(now);
  }

  /** Takes up changed tables or parts without a new start. */
  protected renew(): void {
    const { now } = this;
    if (now) this.begin(now.name, now.loop, now.time, now.told);
  }

  private begin(name: string, loop: boolean, time = 0, told = new Set<string>()): void {
    if (!this.isValid) return;
    const { seconds = 1, events = {}, motion, parts = {} } = this.rowOf(name, loop);
    this.rest?.();
    const tracks = Object.entries({ ...(motion && { '': motion }), ...parts }).flatMap(([part, motion]) => {
      const node = this.partNode(part);
      return node ? tracksOf(node, motion) : [];
    });
    this.now = { name, loop, seconds, events, tracks, time, told };
    playing.add(this);
    this.show(this.now);
  }

  private show({ tracks, time, seconds }: Play): void {
    const part = time < seconds ? time / seconds : 1;
    for (const track of tracks) follow(track, part);
    this.draw?.(part);
  }

  private tell(now: Play, name: string): void {
    if (this.now !== now || now.told.has(name)) return;
    now.told.add(name);
    this.heard.get(name)!.emit();
  }

  private endRound(now: Play): void {
    this.completed.emit(now.name);
    if (this.now !== now) return;
    const left = Math.min(Math.max(0, now.time - now.seconds), now.seconds);
    const next = this.next.shift();
    if (next) this.begin(next.name, next.loop, left);
    else if (now.loop) {
      now.time = left;
      now.told.clear();
    } else {
      this.now = null;
      playing.delete(this);
    }
  }
}

scheduler.steps.push((seconds) => {
  for (const one of [...playing]) {
    if (one.isValid) one.advance(seconds);
    else playing.delete(one);
  }
});
