import { app } from '../app.ts';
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

/**
 * How far a finger has to move before it scrolls instead of pressing, in screen pixels. A finger that taps always slips
 * a little, and just as far on a small screen.
 */
const DRAG_DISTANCE = 8;
/** Fraction of its speed that gliding content still has after one second. */
const GLIDE_FACTOR = 0.1;
/**
 * The same fraction for content that glides beyond its end. It is much smaller, so that the content soon stops there.
 */
const OVERSCROLL_GLIDE_FACTOR = GLIDE_FACTOR ** 12;
/** Maximum length of a gliding step, in seconds. */
const GLIDE_STEP = 1 / 60;
const MIN_SPEED = 20;
/** Time over which the finger's speed is measured when it is lifted, in milliseconds. */
const MEASURED_TIME = 50;
/** In design units per second. A touch on content that glides faster than this only stops it and presses nothing. */
const STOP_ONLY_SPEED = 100;
const WHEEL_SCROLL_SECONDS = 0.12;
/** Fraction of the finger's movement that the content follows when it is pulled beyond its end. */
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
  private readonly currentOffset: Vec2 = { x: 0, y: 0 };
  /**
   * The offset that the content was last told to move to. Dragging and gliding don't change it. If the content is
   * shorter than the view, it springs back to this offset.
   */
  private restingOffset: Vec2 = { x: 0, y: 0 };
  /**
   * The content's position when the offset was last updated. If it differs from the current one, other code has moved
   * the content.
   */
  private lastPlaced: Vec2 | null = null;
  private readonly speed: Vec2 = { x: 0, y: 0 };
  /** 'animated': moving to an offset, either requested by code or to spring back. */
  private state: 'still' | 'dragged' | 'gliding' | 'animated' = 'still';
  /** The touch that scrolls or, before that, the latest one. While it scrolls, other touches don't. */
  private finger: Touch | null = null;
  /** Where the finger was, and when. Only the first entry can be older than `MEASURED_TIME`. */
  private trail: { time: number; point: Vec2 }[] = [];
  private stopListening: Stop = () => {};

  get offset(): Vec2 {
    this.syncOffset();
    return { ...this.currentOffset };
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
    stopTweens(this.currentOffset);
    this.syncOffset();

    const goal = this.offsetInRange();
    const end = this.maxOffset;
    for (const axis of AXES) {
      const requested = offset[axis];
      if (requested !== undefined) goal[axis] = clamp(requested, 0, end[axis]);
    }

    if (seconds > 0) {
      this.animateTo(goal, seconds);
      return;
    }

    this.restingOffset = goal;
    this.state = 'still';
    this.placeContent(goal);
  }

  scrollToTop(seconds = 0): void {
    this.scrollTo({ y: 0 }, seconds);
  }

  scrollToBottom(seconds = 0): void {
    this.scrollTo({ y: this.maxOffset.y }, seconds);
  }

  /** Scrolls by a turn of the mouse wheel. Returns whether the content moves. */
  scrollByWheel(distance: Vec2): boolean {
    if (this.state === 'dragged' || !this.isRunning) return false;

    const end = this.maxOffset;
    // If the wheel turns again while the content is still moving, the new distance is added to the previous goal.
    const start = this.state === 'animated' ? this.restingOffset : this.offset;
    // Most mouse wheels only turn up and down. In a view that only scrolls horizontally, such a turn scrolls sideways.
    const scrollsSideways = !this.vertical && !distance.x;
    const distanceX = scrollsSideways ? distance.y : distance.x;
    const goal = {
      x: this.horizontal && end.x ? clamp(start.x + distanceX, 0, end.x) : start.x,
      y: this.vertical && end.y ? clamp(start.y + distance.y, 0, end.y) : start.y,
    };
    if (goal.x === start.x && goal.y === start.y) return false;

    this.scrollTo(goal, WHEEL_SCROLL_SECONDS);

    return true;
  }

  override onEnable(): void {
    this.placeContent(this.offset);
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
    stopTweens(this.currentOffset);
    // If a window closes while its list is springing back, the list has to be in its place when the window opens again.
    if (this.state !== 'still') this.placeContent(this.offsetInRange());
    this.state = 'still';
  }

  /** Called at the end of each frame. */
  override lateUpdate(seconds: number): void {
    this.syncOffset();

    if (this.state === 'gliding') {
      this.glide(seconds);
    } else if (this.state === 'still') {
      // Content that got shorter moves back into view.
      const end = this.maxOffset;
      this.placeContent({ x: Math.min(this.currentOffset.x, end.x), y: Math.min(this.currentOffset.y, end.y) });
    }
  }

  /** Called when a finger touches the view. Stops the content if it is moving. */
  private startTouch(touch: Touch): void {
    // A touch on fast content, or a second finger while the first one scrolls, doesn't press anything.
    const isFast = this.state === 'gliding' && this.totalSpeed > STOP_ONLY_SPEED;
    if (isFast || this.state === 'dragged') touch.capture(this.node);

    if (this.state === 'dragged') return;
    this.finger = touch;
    stopTweens(this.currentOffset);
    this.state = 'still';
    this.trail = [{ time: touch.time, point: touch.point }];
  }

  /** Called when a finger moves. Scrolls the content with it. */
  private drag(touch: Touch): void {
    if (touch === this.finger) this.addToTrail(touch);
    else if (this.state === 'dragged') return;

    if (this.state !== 'dragged') {
      if (!this.isScrollGesture(touch)) return;
      touch.capture(this.node);
      // The first finger to move scrolls, because another one may only rest on the list.
      if (touch !== this.finger) this.trail = [{ time: touch.time, point: touch.point }];
      this.finger = touch;
      stopTweens(this.currentOffset);
      this.state = 'dragged';
    }

    this.syncOffset();
    const next = { ...this.currentOffset };
    // The offset grows when the content moves to the left or up.
    const distance = { x: this.horizontal ? -touch.delta.x : 0, y: this.vertical ? touch.delta.y : 0 };
    for (const axis of AXES) {
      // Content that was pulled beyond its end follows the finger more slowly.
      const [low, high] = this.offsetRange(axis);
      const isBeyond = next[axis] < low || next[axis] > high;
      next[axis] += distance[axis] * (isBeyond ? OVERSCROLL_FACTOR : 1);
      if (!this.bounce) next[axis] = clamp(next[axis], low, high);
    }

    this.placeContent(next);
  }

  private addToTrail({ time, point }: Touch): void {
    this.trail.push({ time, point });
    while (this.trail[1]!.time <= time - MEASURED_TIME) this.trail.shift();
  }

  /** Whether a finger has moved far enough, and mainly in a direction in which this view scrolls. */
  private isScrollGesture({ start, point, owner }: Touch): boolean {
    const isClaimedByOther = owner && owner !== this.node;
    if (isClaimedByOther) return false;

    const distanceX = Math.abs(point.x - start.x) * app.scale;
    const distanceY = Math.abs(point.y - start.y) * app.scale;
    if (this.horizontal && this.vertical) return Math.max(distanceX, distanceY) >= DRAG_DISTANCE;

    const isHorizontalDrag = distanceX >= DRAG_DISTANCE && distanceX >= distanceY;
    const isVerticalDrag = distanceY >= DRAG_DISTANCE && distanceY >= distanceX;
    return (this.horizontal && isHorizontalDrag) || (this.vertical && isVerticalDrag);
  }

  /** Called when the finger is lifted. Content that was moving fast goes on gliding. */
  private release(touch: Touch): void {
    if (touch !== this.finger) return;

    this.finger = null;
    // The touch was a tap whose own action has already started to scroll the content.
    if (this.state === 'animated') return;

    this.measureSpeed(touch);
    const isThrown = this.state === 'dragged' && this.inertia && this.totalSpeed > MIN_SPEED;
    if (isThrown) {
      this.state = 'gliding';
    } else {
      this.state = 'still';
      this.springBack();
    }
  }

  /**
   * Takes the speed from the finger's last movements. Frames don't matter, because on a slow device, a whole swipe can
   * happen between two of them. Content doesn't glide if the finger rested before it was lifted.
   */
  private measureSpeed({ time, point }: Touch): void {
    const olderEntries = this.trail.filter((entry) => entry.time <= time - MEASURED_TIME);
    const start = olderEntries.at(-1) ?? this.trail[0]!;
    const seconds = Math.max(time - start.time, MEASURED_TIME) / 1000;
    this.speed.x = this.horizontal ? (start.point.x - point.x) / seconds : 0;
    this.speed.y = this.vertical ? (point.y - start.point.y) / seconds : 0;
  }

  /** Moves gliding content on, more slowly each time, until it stops. */
  private glide(seconds: number): void {
    const next = { ...this.currentOffset };
    for (const axis of AXES) {
      const [low, high] = this.offsetRange(axis);
      // A long frame is divided into several steps, because a single one would carry the content far beyond its end.
      for (let secondsLeft = seconds; secondsLeft > 0; secondsLeft -= GLIDE_STEP) {
        const step = Math.min(secondsLeft, GLIDE_STEP);
        next[axis] += this.speed[axis] * step;

        const isBeyond = next[axis] < low || next[axis] > high;
        const factor = isBeyond ? OVERSCROLL_GLIDE_FACTOR : GLIDE_FACTOR;
        this.speed[axis] *= factor ** step;
      }

      if (!this.bounce) next[axis] = clamp(next[axis], low, high);
    }

    this.placeContent(next);

    const isStillGliding = this.totalSpeed > MIN_SPEED;
    if (isStillGliding) return;
    this.state = 'still';
    this.springBack();
  }

  /** The speed in the direction of the movement, in design units per second. */
  private get totalSpeed(): number {
    return Math.hypot(this.speed.x, this.speed.y);
  }

  /** Makes content that was pulled beyond an end spring back. */
  private springBack(): void {
    const goal = this.offsetInRange();
    const isBeyondEnd = goal.x !== this.currentOffset.x || goal.y !== this.currentOffset.y;
    if (isBeyondEnd) this.animateTo(goal, 0.25);
  }

  /** Moves the content to an offset over some seconds. */
  private animateTo(goal: Vec2, seconds: number): void {
    this.restingOffset = goal;
    this.state = 'animated';
    tween(this.currentOffset)
      .to(seconds, { ...goal }, { ease: 'cubicOut', step: () => this.placeContent(this.currentOffset) })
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
  private offsetRange(axis: 'x' | 'y'): [low: number, high: number] {
    const overflow = this.overflow(axis);
    if (overflow > 0) return [0, overflow];

    // Content that is shorter than the view has only one place to stay.
    const rest = clamp(this.restingOffset[axis], overflow, 0);
    return [rest, rest];
  }

  /** The current offset or, if the content was pulled beyond an end, the offset at that end. */
  private offsetInRange(): Vec2 {
    return {
      x: clamp(this.currentOffset.x, ...this.offsetRange('x')),
      y: clamp(this.currentOffset.y, ...this.offsetRange('y')),
    };
  }

  /** The position of the content at offset 0 0. */
  private startPosition(content: Node): Vec2 {
    const view = transformOf(content.parent!).box;
    const { width, height, anchorX, anchorY } = transformOf(content);
    return { x: view.x + width * anchorX, y: view.y + view.height - height * (1 - anchorY) };
  }

  /** Updates the offset if other code has moved the content. */
  private syncOffset(): void {
    const { content, lastPlaced, currentOffset } = this;
    if (!content?.parent || !lastPlaced) return;

    const hasMoved = content.x !== lastPlaced.x || content.y !== lastPlaced.y;
    if (!hasMoved) return;

    const start = this.startPosition(content);
    currentOffset.x = start.x - content.x;
    currentOffset.y = content.y - start.y;
    this.restingOffset = { ...currentOffset };
    this.lastPlaced = { x: content.x, y: content.y };
  }

  /** Sets the offset and moves the content there. */
  private placeContent({ x, y }: Vec2): void {
    this.currentOffset.x = x;
    this.currentOffset.y = y;

    const { content } = this;
    if (!content?.parent) return;

    const start = this.startPosition(content);
    const position = { x: start.x - x, y: start.y + y };
    const isInPlace = position.x === content.x && position.y === content.y;
    // The first time, `scrolled` is emitted in any case.
    if (isInPlace && this.lastPlaced) return;

    this.lastPlaced = position;
    content.setPosition(position.x, position.y);
    this.scrolled.emit();
  }
}
