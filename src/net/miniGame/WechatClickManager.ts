import { app } from '../../engine/app.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { covers } from '../../engine/touch/hits.ts';
import { type PlatformTouch, platform } from './platform.ts';

declare module '../../hub.ts' {
  interface Hub {
    wechatClickManager: WechatClickManager;
  }
}

interface ClickEvent {
  node: Node;
  callback(node: Node): void;
  /** Only what lies inside it can be tapped, as in a list that scrolls. */
  mask?: Node | null;
}

/** Screen pixels and milliseconds within which a touch is a tap. */
const RANGE = 10;
const DURATION = 500;

/**
 * Taps on nodes, told while the platform tells of the touch itself: some of its functions can only be called then.
 * Used on the mini-game platform alone.
 */
export class WechatClickManager {
  eventList: ClickEvent[] = [];
  private start: { x: number; y: number; time: number } | null = null;
  private listens = false;

  /** A node has one callback, the first. */
  addEvent(node: Node, callback: (node: Node) => void, mask?: Node | null): void {
    this.listen();
    if (!this.eventList.some((event) => event.node === node)) this.eventList.push({ node, callback, mask });
  }

  removeEvent(node: Node): void {
    this.eventList = this.eventList.filter((event) => event.node !== node && event.node.isValid);
  }

  removeAllEvent(): void {
    this.eventList = [];
  }

  /** A point in design units, origin in the middle. */
  checkEvent(point: Vec2): void {
    for (const { node, callback, mask } of [...this.eventList]) {
      const hidden = mask?.isValid && !covers(mask, point);
      if (node.activeInTree && !hidden && covers(node, point)) callback(node);
    }
  }

  private listen(): void {
    const here = platform();
    if (this.listens || !here) return;
    this.listens = true;
    here.onTouchStart(({ changedTouches: [touch], timeStamp }) => {
      this.start = touch ? { x: touch.clientX, y: touch.clientY, time: timeStamp } : null;
    });
    here.onTouchCancel(() => {
      this.start = null;
    });
    here.onTouchEnd((event) => this.end(event));
  }

  private end({ changedTouches: [touch], timeStamp }: PlatformTouch): void {
    const { start } = this;
    this.start = null;
    if (!start || !touch) return;
    const { clientX: x, clientY: y } = touch;
    const isTap = Math.max(Math.abs(x - start.x), Math.abs(y - start.y)) <= RANGE && timeStamp - start.time <= DURATION;
    const { width, height } = app.screen;
    if (isTap) this.checkEvent({ x: (x - width / 2) / app.scale, y: (height / 2 - y) / app.scale });
  }
}
