import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { AudioName } from '../../audio/AudioName.ts';
import { UIEventListener } from '../../click/UIEventListener.ts';
import { formAround, type UiFrmBase } from '../../forms/UiFrmBase.ts';
import type { Element, Kinds } from '../layout.ts';
import { element } from './basic.ts';

/** Marks a node that closes its form. */
@registerClass('Closer')
class Closer extends Component {}

/**
 * Makes an element close its form when it is tapped, or when Esc or a phone's back key is pressed. A form that needs to
 * do more can set another action with `Click`.
 */
export function closeOnTap<Has extends keyof Kinds, Binds>(base: Element<Has, Binds>): Element<Has, Binds> {
  return element<Has, Binds>(base.place, (node) => {
    base.build(node);
    node.addComponent(Closer);
    const listener = UIEventListener.withSharedCooldown(node);
    listener.Click(() => listener.ui?.hide(), AudioName.btnclose);
  }) as Element<Has, Binds>;
}

/** Sets whether Esc and a tap outside the window press this button. */
export function setClosesForm(button: Node, closesForm: boolean): void {
  button.ensureComponent(Closer).enabled = closesForm;
}

/** The background around a window. A tap on it presses the button that closes the window, if there is one. */
export function closeOnTapOutside<Has extends keyof Kinds, Binds>(base: Element<Has, Binds>): Element<Has, Binds> {
  return element<Has, Binds>(base.place, (node) => {
    base.build(node);
    listenTouch(node, { end: (touch) => pressCloser(node, touch) });
  }) as Element<Has, Binds>;
}

function pressCloser(background: Node, touch: Touch): void {
  const form = formAround(background);
  if (!form?.isFullyShown) return;
  // Ignores the second tap of a double tap whose first tap opened this window. Otherwise, the window would close again
  // at once.
  if (!UIEventListener.isSecondTap(touch)) closerOf(form)?.click();
}

/**
 * Returns the button that currently closes a form, or null. If there are several, the last one in the layout counts.
 */
export function closerOf({ node }: UiFrmBase): UIEventListener | null {
  const closers = node.componentsBelow(Closer).filter((closer) => closer.isRunning);
  return closers.at(-1)?.node.component(UIEventListener) ?? null;
}
