import type { Stop } from '../clock.ts';
import { touches } from '../touch/touches.ts';

/** Hands the fingers and the mouse on the canvas to the nodes. */
export function followPointers(canvas: HTMLCanvasElement): Stop {
  const end = new AbortController();
  const on = (
    type: 'pointerdown' | 'pointermove' | 'pointerup' | 'pointercancel',
    act: (event: PointerEvent) => void,
  ) => canvas.addEventListener(type, act, { signal: end.signal });
  on('pointerdown', (event) => {
    if (event.button !== 0) return;
    // The finger stays ours when it leaves the canvas.
    canvas.setPointerCapture(event.pointerId);
    touches.start(event.pointerId, event.offsetX, event.offsetY);
  });
  on('pointermove', (event) => touches.move(event.pointerId, event.offsetX, event.offsetY));
  on('pointerup', (event) => touches.end(event.pointerId, event.offsetX, event.offsetY));
  on('pointercancel', (event) => touches.cancel(event.pointerId));
  return () => end.abort();
}
