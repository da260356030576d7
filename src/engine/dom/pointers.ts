import { app } from '../app.ts';
import type { Stop } from '../clock.ts';
import { toDesign } from '../touch/hits.ts';
import { mouse } from '../touch/mouse.ts';
import { touches } from '../touch/touches.ts';

/** Number of pixels in a wheel event's unit, by its `deltaMode`: pixels, lines or pages. */
const WHEEL_UNIT_PIXELS = [1, 32, 480];

/** How long ago an event happened. A busy page receives it late. */
const millisecondsSince = (event: Event) => performance.now() - event.timeStamp;

/** Forwards touches and mouse events on the canvas to the nodes. */
export function followPointers(canvas: HTMLCanvasElement): Stop {
  // Removes all listeners at once.
  const controller = new AbortController();
  const addListener = (
    type: 'pointerdown' | 'pointermove' | 'pointerup' | 'pointercancel',
    handler: (event: PointerEvent) => void,
  ) => canvas.addEventListener(type, handler, { signal: controller.signal });

  let pointerType = '';
  addListener('pointerdown', (event) => {
    pointerType = event.pointerType;
    if (event.button !== 0) return;
    // Keeps receiving this pointer's events when it leaves the canvas.
    canvas.setPointerCapture(event.pointerId);
    touches.start(event.pointerId, event.offsetX, event.offsetY, millisecondsSince(event));
  });

  addListener('pointermove', (event) => {
    touches.move(event.pointerId, event.offsetX, event.offsetY, millisecondsSince(event));

    // The mouse pointer is a hand over everything that a click would press.
    const isHovering = event.pointerType === 'mouse' && !event.buttons;
    if (!isHovering) return;
    const isOverButton = mouse.isOverButton(toDesign(event.offsetX, event.offsetY));
    canvas.style.cursor = isOverButton ? 'pointer' : '';
  });

  addListener('pointerup', (event) => {
    touches.end(event.pointerId, event.offsetX, event.offsetY, millisecondsSince(event));
  });
  addListener('pointercancel', (event) => touches.cancel(event.pointerId));

  // After a touch, browsers also send the events of a mouse click. These would close a text field that the touched button
  // has just opened elsewhere.
  const keepFocusAfterTouch = (event: MouseEvent) => {
    if (pointerType !== 'mouse') event.preventDefault();
  };
  canvas.addEventListener('mousedown', keepFocusAfterTouch, { signal: controller.signal });

  const onWheel = (event: WheelEvent) => {
    const point = toDesign(event.offsetX, event.offsetY);
    // The length of one unit of the event, in design units.
    const unit = WHEEL_UNIT_PIXELS[event.deltaMode]! / app.scale;
    mouse.turnWheel(point, { x: event.deltaX * unit, y: event.deltaY * unit });
  };

  // The browser's menu would offer to save the table as a picture, and cover it.
  canvas.addEventListener('contextmenu', (event) => event.preventDefault(), { signal: controller.signal });
  canvas.addEventListener('wheel', onWheel, { signal: controller.signal, passive: true });

  return () => controller.abort();
}
