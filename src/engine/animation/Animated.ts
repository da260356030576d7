import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import type { Node } from '../Node.ts';
import { Signal } from '../Signal.ts';
import { scheduler } from '../scheduler.ts';
import { applyTrack, type Motion, type MotionName, resetTrack, type Track, tracksOf } from './motions.ts';
import { isPaused } from './pausedNodes.ts';

/** How an animation moves its node and the node's parts, how long it lasts, and which events it sends. */
export interface AnimationRow {
  /** Duration; 1 by default. */
  seconds?: number;
  /** The time of each named event, in seconds. */
  events?: Record<string, number>;
  /** The motion of the node as a whole. */
  motion?: MotionName | Motion;
  /** Motions of single parts, by part name. */
  parts?: Record<string, MotionName | Motion>;
}

interface Play {
  name: string;
  loop: boolean;
  seconds: number;
  events: Record<string, number>;
  tracks: Track[];
  time: number;
  /** Events that were already sent in the current run of the animation. */
  sentEvents: Set<string>;
}

const playingAnimations = new Set<Animated>();

/**
 * Plays named animations. Missing data doesn't block code that waits for an animation: an unknown animation still ends,
 * and events for which an animation has no time are sent at its end. Time advances even while the node is hidden.
 */
export abstract class Animated extends Component {
  /** 1 is the normal speed, 0 stands still. */
  speed = 1;
  paused = false;
  /** Sent each time the animation has played through, also in a loop. */
  readonly completed = new Signal<[name: string]>();

  private readonly eventSignals = new Map<string, Signal>();
  private current: Play | null = null;
  private queue: { name: string; loop: boolean }[] = [];

  protected abstract rowOf(name: string, loop: boolean): AnimationRow;
  /** Returns the node of a part. An empty name means the node as a whole. */
  protected abstract partNode(part: string): Node | null;
  /** Moves all parts to their original places before an animation starts. */
  protected resetPose?(): void;
  /**
   * Moves what the `AnimationRow` doesn't describe, such as the pictures of a particle cloud. `progress` is how much of
   * the animation has passed, from 0 to 1.
   */
  protected draw?(progress: number): void;

  /** Name of the current animation, or empty. Setting it plays that animation in a loop; layouts use this. */
  get animation(): string {
    return this.current?.name ?? '';
  }

  set animation(name: string) {
    if (name) this.play(name, true);
    else this.stop();
  }

  /** Plays at once, replacing the current animation. */
  play(name: string, loop = false): this {
    this.stop();
    this.begin(name, loop);
    return this;
  }

  /** Plays after the current animation has ended, or after its current run if it is a loop. */
  playNext(name: string, loop = false): this {
    if (this.current) this.queue.push({ name, loop });
    else this.begin(name, loop);
    return this;
  }

  /**
   * Plays once, and resolves when this animation or the one that has replaced it ends. Never resolves if the component
   * is destroyed or stopped for good.
   */
  playOnce(name: string): Promise<void> {
    this.play(name);
    return new Promise((done) => {
      const stop = this.completed.on(() => {
        stop();
        done();
      });
    });
  }

  /** Stops the animation and forgets those that wait. What it has moved returns to its original place. */
  stop(): void {
    this.queue = [];
    this.current?.tracks.forEach(resetTrack);
    this.current = null;
    playingAnimations.delete(this);
  }

  /** Listens for a named event of any animation. */
  onEvent(name: string, listener: () => void): Stop {
    const signal = this.eventSignals.get(name) ?? new Signal();
    this.eventSignals.set(name, signal);
    return signal.on(listener);
  }

  /** Advances the time; called once a frame. */
  advance(seconds: number): void {
    const current = this.current;
    if (!current || this.paused) return;

    current.time += seconds * this.speed;
    // Allows for rounding errors: sixty sixtieths of a second are one second.
    const isOver = current.time > current.seconds - 1e-9;

    // Nodes are paused while something else covers them. Their loops aren't drawn, but their time goes on.
    const isPausedLoop = current.loop && isPaused(this.node);
    const mustDraw = this.node.activeInTree && !isPausedLoop;
    if (mustDraw) this.show(current);

    for (const name of this.eventSignals.keys()) {
      // An event for which the animation has no time is sent at its end.
      const eventTime = current.events[name] ?? current.seconds;
      const isDue = isOver || current.time >= eventTime;
      if (isDue) this.sendEvent(current, name);
    }

    // A listener may have started another animation.
    if (isOver && this.current === current) this.finishRun(current);
  }

  /** Restarts the current animation after its parts have changed, but from the point that it had already reached. */
  protected renew(): void {
    const { current } = this;
    if (current) this.begin(current.name, current.loop, current.time, current.sentEvents);
  }

  /** Starts an animation, `time` seconds after its beginning. Events in `sentEvents` aren't sent again. */
  private begin(name: string, loop: boolean, time = 0, sentEvents = new Set<string>()): void {
    if (!this.isValid) return;

    const { seconds = 1, events = {}, motion, parts = {} } = this.rowOf(name, loop);
    this.resetPose?.();

    const tracks: Track[] = [];
    const addTracks = (partName: string, partMotion: MotionName | Motion) => {
      const node = this.partNode(partName);
      if (node) tracks.push(...tracksOf(node, partMotion));
    };
    // An empty name stands for the node as a whole.
    if (motion) addTracks('', motion);
    for (const [partName, partMotion] of Object.entries(parts)) addTracks(partName, partMotion);

    this.current = { name, loop, seconds, events, tracks, time, sentEvents };
    playingAnimations.add(this);
    this.show(this.current);
  }

  /** Moves everything to where it is at the current time of the animation. */
  private show({ tracks, time, seconds }: Play): void {
    const progress = time < seconds ? time / seconds : 1;
    for (const track of tracks) applyTrack(track, progress);
    this.draw?.(progress);
  }

  /** Sends an event of the animation, unless it was already sent or a listener has started another animation. */
  private sendEvent(current: Play, name: string): void {
    if (this.current !== current || current.sentEvents.has(name)) return;

    current.sentEvents.add(name);
    this.eventSignals.get(name)!.emit();
  }

  /** Called when the animation has played through. Continues with the next one, or repeats a loop. */
  private finishRun(current: Play): void {
    this.completed.emit(current.name);
    // A listener may have started another animation.
    if (this.current !== current) return;

    // The frame may have gone beyond the end. What follows begins with the time that is left over.
    const excess = Math.min(Math.max(0, current.time - current.seconds), current.seconds);
    const next = this.queue.shift();
    if (next) {
      this.begin(next.name, next.loop, excess);
    } else if (current.loop) {
      current.time = excess;
      current.sentEvents.clear();
    } else {
      this.current = null;
      playingAnimations.delete(this);
    }
  }
}

scheduler.steps.push((seconds) => {
  for (const animated of [...playingAnimations]) {
    if (animated.isValid) animated.advance(seconds);
    else playingAnimations.delete(animated);
  }
});
