import { isPaused } from '../../engine/animation/pausedNodes.ts';
import { app } from '../../engine/app.ts';
import { clock } from '../../engine/clock.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { covers } from '../../engine/touch/hits.ts';
import { platform } from './platform.ts';

declare module '../../hub.ts' {
  interface Hub {
    wechatClickManager: WechatClickManager;
  }
}

interface ClickEvent {
  node: Node;
  callback(node: Node): void;
  /** If set, `node` can only be tapped where it is inside the mask, as in a scrolling list. */
  mask?: Node | null;
  /** Whether another window was in front of the node when the touch began. */
  isCovered?: boolean;
}

/** A tap moves at most this many screen pixels and lasts at most this many milliseconds. */
const MAX_TAP_MOVE = 10;
const MAX_TAP_DURATION = 500;

/**
 * Reports taps on nodes during the platform's own touch event, because some of its functions can only be called then.
 * Used only on the mini-game platform.
 */
export class WechatClickManager {
  eventList: ClickEvent[] = [];
  private start: { x: number; y: number; time: number } | null = null;
  private isListening = false;

  /** Calls `callback` when the player taps the node. Each node has only one callback: the first that was added. */
  addEvent(node: Node, callback: (node: Node) => void, mask?: Node | null): void {
    this.listen();
    if (!this.eventList.some((event) => event.node === node)) this.eventList.push({ node, callback, mask });
  }

  removeEvent(node: Node): void {
    this.eventList = this.eventList.filter((event) => event.node !== node && event.node.isValid);
  }

  /** Removes the callbacks of all nodes. Unused so far; for scenes that replace all buttons at once. */
  removeAllEvent(): void {
    this.eventList = [];
  }

  /** Notifies the nodes at `point`, which is in design units with the origin in the center. */
  checkEvent(point: Vec2): void {
    // A callback may add or remove nodes, so go through a copy of the list.
    for (const { node, callback, mask, isCovered } of [...this.eventList]) {
      const isOutsideMask = mask?.isValid && !covers(mask, point);
      const isTapped = node.activeInTree && !isCovered && !isOutsideMask && covers(node, point);
      if (isTapped) callback(node);
    }
  }

  private listen(): void {
    const api = platform();
    if (this.isListening || !api) return;

    this.isListening = true;
    api.onTouchStart(({ changedTouches: [touch] }) => {
      this.start = touch ? { x: touch.clientX, y: touch.clientY, time: clock.now() } : null;
      // Check this now, because the tap may close the window in front before the platform reports its end.
      for (const event of this.eventList) event.isCovered = isPaused(event.node);
    });

    api.onTouchCancel(() => {
      this.start = null;
    });
    api.onTouchEnd((event) => this.end(event));
  }

  /** Called when a finger is lifted. Notifies the nodes below it if the touch was a tap. */
  private end({ changedTouches: [touch] }: WechatMinigame.OnTouchStartListenerResult): void {
    const { start } = this;
    this.start = null;
    if (!start || !touch) return;

    const { clientX, clientY } = touch;
    const moveX = Math.abs(clientX - start.x);
    const moveY = Math.abs(clientY - start.y);
    const distance = Math.max(moveX, moveY);
    const duration = clock.now() - start.time;
    const isTap = distance <= MAX_TAP_MOVE && duration <= MAX_TAP_DURATION;
    if (isTap) this.checkEvent(toDesignUnits(clientX, clientY));
  }
}

/** Converts screen pixels, measured from the upper left corner, to design units with the origin in the center. */
function toDesignUnits(screenX: number, screenY: number): Vec2 {
  const { width, height } = app.screen;
  return { x: (screenX - width / 2) / app.scale, y: (height / 2 - screenY) / app.scale };
}
