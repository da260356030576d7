import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import { clamp, type Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { Signal } from '../Signal.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import type { Touch } from '../touch/Touch.ts';
import { stopTweens, tween } from '../tween.ts';
import { transformOf } from './UITransform.ts';

/** How far a finger has to move before it scrolls instead of pressing, in design units. */
const DRAG_DISTANCE = 8;
/** The part of the speed that is left after gliding for a second. */
const GLIDE_FACTOR = 0.1;
/**
 * Length of a gliding step, in seconds. Long frames are divided into several steps, because a single one would carry
 * the content far beyond its end.
 */
const GLIDE_STEP = 1 / 60;
const MIN_SPEED = 20;
/** In design units per second. A touch on content that glides faster than this only stops it and presses nothing. */
const STOP_ONLY_SPEED = 100;
/** The part of a pull beyond the end that the content follows. */
const OVERSCROLL_FACTOR = 0.4;

const AXES = ['x', 'y'] as const;

/**
 * Scrolls its content with the finger. The offset is how far the content is scrolled from the left and from the top, so
 * 0 0 shows its beginning. The content's parent is the visible area; code that moves the content inside it changes the
 * offset, too.
 */
@registerClass('ScrollView')
export class ScrollView extends Component {
  readonly scrolled = new Signal();
  content: Node | null = null;
  horizontal = false;
  vertical = true;
  inertia = true;
  bounce = true;
  private readonly at: Vec2 = { x: 0, y: 0 };
  /** The offset at which content that needs no scrolling stays. */
  private rest: Vec2 = { x: 0, y: 0 };
  /** The position at which this component last placed the content. */
  private lastPlaced: Vec2 | null = null;
  private readonly speed: Vec2 = { x: 0, y: 0 };
  private state: 'still' | 'dragged' | 'gliding' | 'led' = 'still';
  /** The touch that scrolls; other touches on the same content don't. */
  private finger: Touch | null = null;
  private frameDistance: Vec2 = { x: 0, y: 0 };
  private stopListening: Stop = () => {};

  get offset(): Vec2 {
    this.syncOffset();
    return { ...this.at };
  }

  get maxOffset(): Vec2 {
    return { x: Math.max(0, this.overflow('x')), y: Math.max(0, this.overflow('y')) };
  }

  /** Whether the content is being dragged, gliding or moving to an offset. */
  get isScrolling(): boolean {
    return this.state !== 'still';
  }

  /**
   * Scrolls to an offset, immediately or over some seconds, but not beyond the ends. An axis that is left out stays
   * where it is.
   */
  scrollTo(offset: Partial<Vec2>, seconds = 0): void {
    stopTweens(this.at);
    this.syncOffset();
    const goal = this.inside();
    const end = this.maxOffset;
    for (const axis of AXES) {
      const requested = offset[axis];
      if (requested !== undefined) goal[axis] = clamp(requested, 0, end[axis]);
    }
    if (seconds > 0) this.animateTo(goal, seconds);
    else {
      this.rest = goal;
      this.state = 'still';
      this.place(goal);
    }
  }

  scrollToTop(seconds = 0): void {
    this.scrollTo({ y: 0 }, seconds);
  }

  scrollToBottom(seconds = 0): void {
    this.scrollTo({ y: this.maxOffset.y }, seconds);
  }

  /** Scrolls by a turn of the mouse wheel. Returns false if the content can't move any further that way. */
  turn(distance: Vec2): boolean {
    if (this.state === 'dragged' || !this.isRunning) return false;
    const [end, from] = [this.maxOffset, this.state === 'led' ? this.rest : this.offset];
    // Plain mouse wheels only turn up and down, so that also scrolls views that are only horizontal.
    const across = this.vertical ? distance.x : distance.x || distance.y;
    const goal = {
      x: this.horizontal && end.x ? clamp(from.x + across, 0, end.x) : from.x,
      y: this.vertical && end.y ? clamp(from.y + distance.y, 0, end.y) : from.y,
    };
    if (goal.x === from.x && goal.y === from.y) return false;
    this.scrollTo(goal, 0.12);
    return true;
  }

  override onEnable(): void {
    this.place(this.offset);
    this.stopListening = listenTouch(this.node, {
      watch: true,
      start: (touch) => this.startTouch(touch),
      move: (touch) => this.drag(touch),
      end: (touch) => this.release(touch),
      cancel: (touch) => this.release(touch),
    });
  }

  override onDisable(): void {
    this.stopListening();
    this.finger = null;
    stopTweens(this.at);
    // If a window closes while its list is springing back, the list is in its place when the window opens again.
    if (this.state !== 'still') this.place(this.inside());
    this.state = 'still';
  }

  override lateUpdate(seconds: number): void {
    this.syncOffset();
    if (this.state === 'dragged') {
      // Averages the speed over the last frames, so that content doesn't glide if the finger rested before it was
      // lifted.
      for (const axis of AXES) {
        this.speed[axis] = 0.6 * this.speed[axis] + 0.4 * (this.frameDistance[axis] / Math.max(seconds, 0.001));
        this.frameDistance[axis] = 0;
      }
    } else if (this.state === 'gliding') {
      this.glide(seconds);
    } else if (this.state === 'still') {
      // Content that got shorter moves back into view.
      const end = this.maxOffset;
      this.place({ x: Math.min(this.at.x, end.x), y: Math.min(this.at.y, end.y) });
    }
  }

  private startTouch(touch: Touch): void {
    const isFast = this.state === 'gliding' && this.pace > STOP_ONLY_SPEED;
    if (isFast || this.state === 'dragged') touch.capture(this.node);
    if (this.finger) return;
    this.finger = touch;
    stopTweens(this.at);
    this.state = 'still';
    this.speed.x = this.speed.y = 0;
  }

  private drag(touch: Touch): void {
    if (touch !== this.finger) return;
    if (this.state !== 'dragged') {
      if (!this.isScrollGesture(touch)) return;
      touch.capture(this.node);
      this.state = 'dragged';
    }
    this.syncOffset();
    const next = { ...this.at };
    const distance = { x: this.horizontal ? -touch.delta.x : 0, y: this.vertical ? touch.delta.y : 0 };
    for (const axis of AXES) {
      this.frameDistance[axis] += distance[axis];
      const [low, high] = this.range(axis);
      const isBeyond = next[axis] < low || next[axis] > high;
      next[axis] += distance[axis] * (isBeyond ? OVERSCROLL_FACTOR : 1);
      if (!this.bounce) next[axis] = clamp(next[axis], low, high);
    }
    this.place(next);
  }

  /** Whether a finger has moved far enough, and mainly in a direction in which this view scrolls. */
  private isScrollGesture({ start, point, owner }: Touch): boolean {
    if (owner && owner !== this.node) return false;
    const [x, y] = [Math.abs(point.x - start.x), Math.abs(point.y - start.y)];
    if (this.horizontal && this.vertical) return Math.max(x, y) >= DRAG_DISTANCE;
    return (this.horizontal && x >= DRAG_DISTANCE && x >= y) || (this.vertical && y >= DRAG_DISTANCE && y >= x);
  }

  private release(touch: Touch): void {
    if (touch !== this.finger) return;
    this.finger = null;
    // The touch was a tap whose own action has already started to scroll the content.
    if (this.state === 'led') return;
    const isThrown = this.state === 'dragged' && this.inertia && this.pace > MIN_SPEED;
    this.state = isThrown ? 'gliding' : 'still';
    if (!isThrown) this.springBack();
  }

  private glide(seconds: number): void {
    const next = { ...this.at };
    for (const axis of AXES) {
      const [low, high] = this.range(axis);
      for (let left = seconds; left > 0; left -= GLIDE_STEP) {
        const step = Math.min(left, GLIDE_STEP);
        next[axis] += this.speed[axis] * step;
        const isBeyond = next[axis] < low || next[axis] > high;
        this.speed[axis] *= (isBeyond ? GLIDE_FACTOR ** 12 : GLIDE_FACTOR) ** step;
      }
      if (!this.bounce) next[axis] = clamp(next[axis], low, high);
    }
    this.place(next);
    if (this.pace > MIN_SPEED) return;
    this.state = 'still';
    this.springBack();
  }

  private get pace(): number {
    return Math.hypot(this.speed.x, this.speed.y);
  }

  /** Makes content that was pulled beyond an end spring back. */
  private springBack(): void {
    const goal = this.inside();
    if (goal.x !== this.at.x || goal.y !== this.at.y) this.animateTo(goal, 0.25);
  }

  private animateTo(goal: Vec2, seconds: number): void {
    this.rest = goal;
    this.state = 'led';
    tween(this.at)
      .to(seconds, { ...goal }, { ease: 'cubicOut', step: () => this.place(this.at) })
      .call(() => {
        this.state = 'still';
      })
      .start();
  }

  /** How much longer the content is than the view; negative if it is shorter. */
  private overflow(axis: 'x' | 'y'): number {
    const { content } = this;
    if (!content?.parent) return 0;
    const side = axis === 'x' ? 'width' : 'height';
    return transformOf(content)[side] - transformOf(content.parent)[side];
  }

  /** The lowest and the highest offset at which the content may stay. */
  private range(axis: 'x' | 'y'): [low: number, high: number] {
    const overflow = this.overflow(axis);
    if (overflow > 0) return [0, overflow];
    const rest = clamp(this.rest[axis], overflow, 0);
    return [rest, rest];
  }

  private inside(): Vec2 {
    return { x: clamp(this.at.x, ...this.range('x')), y: clamp(this.at.y, ...this.range('y')) };
  }

  /** The position of the content at offset 0 0. */
  private startPosition(content: Node): Vec2 {
    const view = transformOf(content.parent!).box;
    const { width, height, anchorX, anchorY } = transformOf(content);
    return { x: view.x + width * anchorX, y: view.y + view.height - height * (1 - anchorY) };
  }

  /** Updates the offset if other code has moved the content. */
  private syncOffset(): void {
    const { content, lastPlaced, at } = this;
    if (!content?.parent || !lastPlaced || (content.x === lastPlaced.x && content.y === lastPlaced.y)) return;
    const start = this.startPosition(content);
    at.x = start.x - content.x;
    at.y = content.y - start.y;
    this.rest = { ...at };
    this.lastPlaced = { x: content.x, y: content.y };
  }

  private place({ x, y }: Vec2): void {
    this.at.x = x;
    this.at.y = y;
    const { content } = this;
    if (!content?.parent) return;
    const start = this.startPosition(content);
    const lastPlaced = { x: start.x - x, y: start.y + y };
    if (lastPlaced.x === content.x && lastPlaced.y === content.y && this.lastPlaced) return;
    this.lastPlaced = lastPlaced;
    content.setPosition(lastPlaced.x, lastPlaced.y);
    this.scrolled.emit();
  }
}
