/*
 * Listens to the platform's four touch events and passes on each finger by its identifier and
 * position.
 */
import { touches } from '../touch/touches.ts';
import { host } from './host.ts';

/** Forwards touches to the nodes. */
export function followPointers(): void {
  const forward =
    (act: (id: number, x: number, y: number) => void) => (event: WechatMinigame.OnTouchStartListenerResult) => {
      // One event can report several fingers, and this list leaves out those that haven't changed.
      for (const { identifier, clientX, clientY } of event.changedTouches) act(identifier, clientX, clientY);
    };

  host.onTouchStart(forward((...touch) => touches.start(...touch)));
  host.onTouchMove(forward((...touch) => touches.move(...touch)));
  host.onTouchEnd(forward((...touch) => touches.end(...touch, 0)));
  host.onTouchCancel(forward((id) => touches.cancel(id)));
}
