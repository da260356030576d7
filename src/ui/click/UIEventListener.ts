import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { runTapAction } from '../../core/tools/taps.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { clearTouch, listenTouch } from '../../engine/touch/listenTouch.ts';
import { Touch } from '../../engine/touch/Touch.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../audio/AudioName.ts';
import { formAround, type UiFrmBase } from '../forms/UiFrmBase.ts';

/** How late a busy page may receive a touch, in milliseconds. */
const MAX_TOUCH_DELAY = 5000;
/** Maximum distance between two taps that count as being in the same place. */
const SAME_PLACE_DISTANCE = 50;
/** Passed to `Click` instead of a sound, for nodes that make no sound when they are tapped. */
export const NO_SOUND = null;
/** How long a button ignores a second tap, in milliseconds. */
const PRIVATE_CD = 500;
/**
 * How long a form has to be open before players can react to it, in milliseconds. On a slow connection, they tap a button
 * again until its form appears, and the last tap must not press anything in the form, or close it at once.
 */
export const REACTION_TIME = 200;

/**
 * Makes a node a button: `UIEventListener.Get(node).Click(() => ...)`. A click plays a sound and sends an event, and
 * the second tap of a double tap is ignored. For buttons that react when they are touched and released, use `Press`
 * instead.
 */
@registerClass('UIEventListener')
export class UIEventListener extends Component {
  /** Time of the last accepted click on any button. */
  static publicTime = 0;
  /** The form whose button was clicked last, and where that click was. */
  static publicForm: UiFrmBase | null = null;
  static publicPoint: Vec2 = { x: 0, y: 0 };
  static readonly publicCD = 300;

  onClick: ((touch: Touch) => void) | null = null;
  onPress: ((pressed: boolean) => void) | null = null;
  soundurl = '';
  /** Name of the form that contains the button, and the form itself. */
  uifrmName = '';
  ui: UiFrmBase | null = null;
  readonly privateCD = PRIVATE_CD;
  priveateTime = 0;
  privateCLickCD = true;
  publicClickCD = false;
  private stopListening: Stop = () => {};

  /**
   * Returns a node's listener, which is created on first use. By default, it ignores a second tap on the same button
   * until the button's cooldown is over. The functions below choose other cooldowns.
   */
  static Get(node: Node, privateCD = true, publicCD = false): UIEventListener {
    const listener = node.ensureComponent(UIEventListener);
    // A copied cell is only added to its form after its listener was created.
    if (!listener.ui) listener.findForm();
    listener.privateCLickCD = privateCD;
    listener.publicClickCD = publicCD;
    return listener;
  }

  /**
   * Like `Get`, but accepts taps in quick succession. For buttons that players tap repeatedly, such as those that
   * change a number.
   */
  static forQuickTaps(node: Node): UIEventListener {
    return UIEventListener.Get(node, false);
  }

  /** Like `Get`, but also ignores a tap that follows immediately after a tap on another button. */
  static withSharedCooldown(node: Node): UIEventListener {
    return UIEventListener.Get(node, true, true);
  }

  /**
   * Like `withSharedCooldown`, but without the button's own cooldown of 0.5 seconds. If the finger has moved, a second
   * tap on the button already counts after 0.3 seconds.
   */
  static withSharedCooldownOnly(node: Node): UIEventListener {
    return UIEventListener.Get(node, false, true);
  }

  /**
   * Whether this may be the second tap of a double tap on any button: less than 0.3 seconds after the last tap or, in
   * the same place, less than 0.5 seconds.
   */
  static isSecondTap({ time, point }: Touch): boolean {
    const { publicTime: lastTapTime, publicPoint: lastPoint, publicCD: shortCooldown } = UIEventListener;

    // If the finger has moved, the tap is meant for the button at the new position.
    const distance = Math.hypot(point.x - lastPoint.x, point.y - lastPoint.y);
    const isInSamePlace = distance < SAME_PLACE_DISTANCE;
    return isCoolingDown(lastTapTime, isInSamePlace ? PRIVATE_CD : shortCooldown, time);
  }

  /** Unused so far; for nodes that are buttons only for some time. */
  static Clear(node: Node): void {
    node.component(UIEventListener)?.destroy();
    clearTouch(node);
  }

  /** Sets what a tap does, and its sound, or `NO_SOUND`. */
  Click(onClick: (touch: Touch) => void, sound: string | null = AudioName.btnclick): this {
    this.onClick = onClick;
    this.soundurl = sound ?? '';
    return this;
  }

  /** Sets what is called with true when the node is touched, and with false when the finger is lifted. */
  Press(onPress: (pressed: boolean) => void): this {
    this.onPress = onPress;
    return this;
  }

  override onLoad(): void {
    this.stopListening = listenTouch(this.node, {
      start: () => this.reportPress(true),
      end: (touch) => {
        this.onPress?.(false);
        if (!this.isForPreviousTarget(touch)) this.click(touch);
      },
      cancel: () => this.reportPress(false),
    });
  }

  override onDestroy(): void {
    this.stopListening();
  }

  /** Calls the listener that was set with `Press`, and plays the sound of a button. */
  private reportPress(pressed: boolean): void {
    if (!this.onPress) return;
    this.onPress(pressed);
    hub.AudioHelper.Self?.playClip(AudioName.btnclick);
  }

  /**
   * Whether the tap was meant for something else that was here before, because the button's form has only just opened or
   * become visible.
   */
  private isForPreviousTarget(touch: Touch): boolean {
    if (!this.ui) this.findForm();
    if (!this.ui) return false;

    // The player may have touched the screen before they could react to the form, or even before it opened, because a busy
    // page receives touches late.
    const { shownAt } = this.ui;
    const timeBeforeOpening = shownAt - touch.time;
    if (timeBeforeOpening > -REACTION_TIME && timeBeforeOpening < MAX_TOUCH_DELAY) return true;

    // If a popup has opened since the last tap, this may be the second tap of a double tap. It might agree to a purchase
    // that the player hasn't read, so the popup ignores taps until the cooldown is over.
    const { publicTime: lastTapTime, publicForm: lastTappedForm } = UIEventListener;
    const hasJustOpened = shownAt >= lastTapTime;
    if (hasJustOpened && !this.ui.covers) return isCoolingDown(lastTapTime, this.privateCD, touch.time);

    // If the last tap has opened a new screen, or closed another form above this one, a second tap was meant for what was
    // there before. Players who know their way quickly go on to a button elsewhere.
    const hasLastTapClosedForm = !!lastTappedForm && !lastTappedForm.node.activeInTree;
    return (hasJustOpened || hasLastTapClosedForm) && UIEventListener.isSecondTap(touch);
  }

  /**
   * Does what a tap on the button does, unless a cooldown is running. Also called when a key or a tap outside the window
   * presses the button.
   */
  click(touch = new Touch(0, this.node.worldPosition)): void {
    const now = touch.time;
    if (this.publicClickCD && UIEventListener.isSecondTap(touch)) {
      log.debug('public CD ');
      return;
    }
    if (this.privateCLickCD && isCoolingDown(this.priveateTime, this.privateCD, now)) {
      log.debug('private click cd');
      return;
    }

    // Layouts create some buttons before their form exists.
    if (!this.ui) this.findForm();

    // Remember this tap for the cooldown of this button and for those of all others.
    this.priveateTime = now;
    UIEventListener.publicTime = now;
    UIEventListener.publicForm = this.ui;
    UIEventListener.publicPoint = touch.point;

    const { onClick } = this;
    if (!onClick) return;

    const { name } = this.node;
    // Read this before the click, because a click that closes the popup also clears it.
    const context = this.ui?.ShushuData ?? null;

    runTapAction(() => onClick(touch));
    eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_click, this.uifrmName, name, context);
    if (AppConfig.DEBUG) log.debug(`@@@@@@ on_ui_click_${this.uifrmName}_${name}`);
    if (this.soundurl) hub.AudioHelper.Self?.playClip(this.soundurl);
  }

  /** Finds the form that contains the button. */
  private findForm(): void {
    this.ui = formAround(this.node);
    this.uifrmName = this.ui?.node.name ?? '';
  }
}

/**
 * Whether less than `cooldown` milliseconds have passed since `lastTime`. If `lastTime` is in the future, the clock was
 * set back, and there is no cooldown.
 */
export function isCoolingDown(lastTime: number, cooldown: number, now: number): boolean {
  return lastTime <= now && now < lastTime + cooldown;
}
