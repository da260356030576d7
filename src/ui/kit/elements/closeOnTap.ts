import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { AudioName } from '../../audio/AudioName.ts';
import { isCoolingDown, REACTION_TIME, UIEventListener } from '../../click/UIEventListener.ts';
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
    const hideForm = () => listener.ui?.hide();
    listener.Click(hideForm, AudioName.btnclose);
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

/**
 * Presses the button that closes the window around a background, unless the window has only just opened or the finger has
 * only rested there while another one used the window.
 */
function pressCloser(background: Node, touch: Touch): void {
  const form = formAround(background);
  if (!form?.isFullyShown || !touch.isAlone) return;
  if (isCoolingDown(form.shownAt, REACTION_TIME, touch.time)) return;

  // The first tap of a double tap may have opened this window. The second one must not close it again at once.
  if (UIEventListener.isSecondTap(touch)) return;
  closerOf(form)?.click(touch);
}

/**
 * Returns the button that currently closes a form, or null. If there are several, the last one in the layout counts.
 */
export function closerOf({ node }: UiFrmBase): UIEventListener | null {
  const activeClosers = node.componentsBelow(Closer).filter(({ isRunning }) => isRunning);
  const lastCloser = activeClosers.at(-1);
  return lastCloser?.node.component(UIEventListener) ?? null;
}
