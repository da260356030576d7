import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { named } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { AudioName } from '../../audio/AudioName.ts';
import { UIEventListener } from '../../click/UIEventListener.ts';
import { formAround, type UiFrmBase } from '../../forms/UiFrmBase.ts';
import type { Element, Kinds } from '../layout.ts';
import { element } from './basic.ts';

/** Marks what closes its form. */
@named('Closer')
class Closer extends Component {}

/**
 * Closes its form when it is tapped; a form that has more to do then gives it a click of its own. Esc and a phone's
 * back key press it too.
 */
export function closing<Has extends keyof Kinds, Binds>(base: Element<Has, Binds>): Element<Has, Binds> {
  return element<Has, Binds>(base.place, (node) => {
    base.build(node);
    node.addComponent(Closer);
    const listener = UIEventListener.Get(node, true, true);
    listener.Click(() => listener.ui?.hide(), AudioName.btnclose);
  }) as Element<Has, Binds>;
}

/** Lets a button that does more than close stand in for what closes the form, or no longer. */
export function standIn(button: Node, on: boolean): void {
  button.need(Closer).enabled = on;
}

/** The ground around a window: a tap on it presses what closes the window, if anything does. */
export function beside<Has extends keyof Kinds, Binds>(base: Element<Has, Binds>): Element<Has, Binds> {
  return element<Has, Binds>(base.place, (node) => {
    base.build(node);
    listenTouch(node, { end: (touch) => pressCloser(node, touch) });
  }) as Element<Has, Binds>;
}

function pressCloser(ground: Node, touch: Touch): void {
  const form = formAround(ground);
  // A second tap on what opened the window must not close it again, however long it took to come.
  if (form?.stands && !UIEventListener.isSecond(touch)) closerOf(form)?.click();
}

/** What closes a form now. Of several the last, which is the corner's button. */
export function closerOf({ node }: UiFrmBase): UIEventListener | null {
  const shown = node.componentsBelow(Closer).filter((closer) => closer.isRunning);
  return shown.at(-1)?.node.component(UIEventListener) ?? null;
}
