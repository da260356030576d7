import { AppConfig } from '../../core/config/AppConfig.ts';
import { EventHelper } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { autoBind } from '../../core/tools/nodes.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { Signal } from '../../engine/Signal.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { type Rect, transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { baseWithFields } from '../kit/layout.ts';
import type { WindowName } from './Forms.ts';
import { frameRate } from './frameRate.ts';
import { MovingForm, UI_ANI_TYPE } from './MovingForm.ts';
import { Preload } from './Preload.ts';
import { type FormRow, LAYER } from './UI_CONFIG.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    /** Sent when a window opens with an animation. */
    on_form_moved_in: [];
    on_uibase_event: UiEvent;
  }
}

export { UI_ANI_TYPE } from './MovingForm.ts';

/** Why a popup was opened. Sent to the analytics service when the popup opens. */
export interface PopupContext {
  act_id?: number;
  act_type?: number;
  curr_pos_id?: number;
  ops_receipt_properties?: object;
}

/** The arguments of `on_uibase_event`: what happened, the window's name, and details that depend on the kind. */
export type UiEvent =
  | [kind: typeof EventUIBase.on_ui_create, window: string, form: UiFrmBase]
  | [kind: typeof EventUIBase.on_ui_open, window: string]
  | [kind: typeof EventUIBase.on_ui_close, window: string]
  | [kind: typeof EventUIBase.on_ui_click, window: string, button: string, context?: PopupContext | null];

/**
 * Base class of every window. Nodes of the layout whose names contain "@" are available as fields. `show` fills the
 * window through `reload` and plays the opening animation of `root`; `hide` hides the window, so that it can be shown
 * again later.
 */
@registerClass('UiFrmBase')
export class UiFrmBase extends MovingForm {
  objSelf!: Node;
  ShushuData: PopupContext | null = null;
  protected _uiConf: Partial<FormRow> = {};
  private _uiFrom: WindowName | null = null;
  private readonly preload = new Preload();
  /** Emitted when the form opens, before `reload` fills it. Its lists then return to their top. */
  readonly opening = new Signal();
  // Declared with `#`, so that window classes can use the name `stops` themselves.
  readonly #stops: Stop[] = [];
  /** Changes with each opening and closing, so that anything left over from an earlier one can be ignored. */
  private openingId = 0;
  /** Whether the form is completely open, so that the player sees what they tap. */
  isFullyShown = false;
  shownAt = 0;
  /** Whether the form is open, but hidden because another form covers the whole screen. */
  isCovered = false;

  /** Sets up the form once, before it is first shown. */
  init(node: Node): void {
    this.objSelf = node;
    autoBind(node, this);
    EventHelper.listen(this);
  }

  setUiConfig(row: FormRow): void {
    this._uiConf = row;
  }

  setFPS(rate: number): void {
    frameRate.set(rate);
  }

  // ---- to be overridden by windows

  /** Registers what has to be loaded before the form opens, with `setPreLoadUrl`. */
  initPreLoad(..._args: any[]): void {}
  /** Fills the form with the data that it is shown with. */
  reload(..._args: never[]): void {}
  /**
   * Called when the form's data may be outdated, for example because a new day has begun or the player has logged in
   * again.
   */
  renew(): void {}
  /**
   * Called when the form that covered or replaced this one has closed. This form may have missed changes of its data
   * meanwhile.
   */
  onUncovered(): void {
    this.renew();
  }
  onPlayShowEnd(..._args: any[]): void {}
  onPlayHideEnd(): void {}

  // ---- opening

  setPreLoadUrl(url: string, loadType: number, resType = ''): void {
    this.preload.add(url, loadType, resType);
  }

  /** Shows the form once its resources have loaded, or after 10 seconds. */
  preShow(...args: Parameters<this['reload']>): void {
    this.initPreLoad(...args);
    this.invalidateOpening();
    const isCurrent = this.trackOpening();
    this.preload.run(this, () => {
      if (isCurrent()) this.show(...args);
    });
  }

  /** Shows the form, fills it through `reload`, and plays its opening animation. */
  show(...args: Parameters<this['reload']>): void {
    if (!this.isValid) return;

    // From now on, results that were requested by an earlier opening are ignored.
    this.invalidateOpening();
    const isCurrent = this.trackOpening();

    this.shownAt = clock.now();
    this.node.active = true;
    // A form inside another one has no layer of its own.
    if (this._uiConf.layer !== undefined) hub.uiManager.raise(this.node);
    if (this._uiConf.fps) this.setFPS(this._uiConf.fps);

    this.opening.emit();
    // The form may close itself in `reload`, for example if it has nothing to show.
    this.reload(...args);
    if (!isCurrent()) return;

    const isAnimated = this.aniType !== UI_ANI_TYPE.ani_none;
    if (isAnimated) eventMananger.sendEvent(EventName.on_form_moved_in);
    this.play_show(() => {
      if (isCurrent()) this.finishOpening(args);
    });
  }

  /** Called when the opening animation has ended, or at once if the form has none. */
  private finishOpening(args: readonly unknown[]): void {
    const { name } = this.node;
    this.isFullyShown = true;
    this.onPlayShowEnd(...args);
    if (AppConfig.DEBUG_ERROR) log.info(`@@@@@@ on_ui_open_${name} time = ${globalData.getServerTime()}`);
    eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_open, name);
    this.shushureport();
  }

  get covers(): boolean {
    return !!this._uiConf.covers;
  }

  get layer(): number {
    return this._uiConf.layer ?? LAYER.hall;
  }

  /**
   * Hides the form while another one covers the whole screen, or shows it again. Does nothing to a form that isn't
   * open.
   */
  setCovered(isCovered: boolean): void {
    if (isCovered) {
      if (!this.node.active) return;
      this.isCovered = true;
      this.node.active = false;
      return;
    }

    if (!this.isCovered) return;
    this.isCovered = false;
    this.node.active = true;

    // This form and those inside it, such as pages, may have missed changes.
    for (const form of this.node.componentsBelow(UiFrmBase)) {
      if (form.node.activeInTree) form.onUncovered();
    }
  }

  /** Sets which form is shown again when this one closes. */
  setFrom(name: WindowName | null): void {
    this._uiFrom = name;
  }

  /** Shows the form again as it was, after the form that was opened from it has closed. */
  private restoreForm(): void {
    if (this.node.active) return;
    this.node.active = true;
    this.isFullyShown = true;
    this.onUncovered();
  }

  /** Reports to the analytics service why this popup was opened, if that is known. */
  shushureport(): void {
    const context = this.ShushuData;
    if (!context) return;

    report('package_pop_show', {
      act_id: context.act_id || 0,
      act_type: context.act_type || 0,
      act_scene_id: context.curr_pos_id || 0,
      '#ops_receipt_properties': context.ops_receipt_properties || {},
    });
  }

  // ---- closing

  /** Hides the form. With `intoTarget`, it flies into the node `hideTarget` first, if that is set. */
  hide(intoTarget = false): void {
    if (!this.isValid) return;

    this.invalidateOpening();
    this.unscheduleAll();
    if (intoTarget && this.hideTarget) this.specialHide(() => this.hideAction());
    else this.hideAction();
  }

  /** Hides the form without an animation, and shows the form from which it was opened. */
  hideAction(): void {
    if (!this.isValid) return;

    this.deactivateForm();
    this.ShushuData = null;

    // Comes before the event, because its listeners check which windows are open.
    if (this._uiFrom) hub.uiManager.get_loaded_ui(this._uiFrom)?.restoreForm();
    this._uiFrom = null;

    eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_close, this.node.name);
  }

  /** Hides the form, and also destroys it if its settings say so. */
  close(): void {
    if (!this.isValid) return;

    this.unscheduleAll();
    this.deactivateForm();

    const { name } = this.node;
    if (this._uiConf.release) {
      log.info('销毁:', name);
      this.node.destroy();
    }

    eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_close, name);
    this.ShushuData = null;
  }

  unload(): void {
    EventHelper.unlisten(this);
  }

  /** Registers functions that end what the form has started in `init`. They run when the form is destroyed. */
  protected stopOnDestroy(...stops: Stop[]): void {
    this.#stops.push(...stops);
  }

  /**
   * Tells whether a result still belongs on the screen. Call `const isCurrent = this.trackOpening()` before waiting for
   * something, and `if (!isCurrent()) return` afterwards. It returns false if the window was closed or shown again in
   * the meantime.
   *
   * If the player can request something else for the same part of the window, such as another tab, give the part a
   * name: `this.trackOpening('list')` also returns false once there is a newer request for that part.
   */
  trackOpening(part?: string): () => boolean {
    const { openingId } = this;
    const isLatest = part === undefined ? () => true : trackLatest(this, part);
    return () => this.isValid && openingId === this.openingId && isLatest();
  }

  /** The button that Enter presses. */
  get mainButton(): Node | null {
    return null;
  }

  override onDestroy(): void {
    super.onDestroy();
    this.invalidateOpening();
    this.unload();
    for (const stop of this.#stops) stop();
  }

  /**
   * Called whenever the form opens or closes. From now on, the functions that `trackOpening` has returned so far return
   * false.
   */
  private invalidateOpening(): void {
    this.endFlight();
    this.isFullyShown = false;
    this.isCovered = false;
    this.openingId++;
  }

  /** Hides the form's node, and ends everything that only concerns its current opening. */
  private deactivateForm(): void {
    this.invalidateOpening();
    this.node.active = false;
    this.onPlayHideEnd();
    if (AppConfig.DEBUG_ERROR) log.info(`@@@@@@ on_ui_close_${this.node.name}`);
    if (this._uiConf.fps) frameRate.restore();
  }

  // ---- helpers for windows

  waitForSeconds(seconds = 0): Promise<void> {
    return this.wait(seconds);
  }

  /** Returns the area of a scroll view. Unused so far; for windows that call `checkScrollViewVisible`. */
  getScrollViewCollisonBox(node: Node): Rect {
    const { width, height, anchorX, anchorY } = transformOf(node);
    const corner = { x: node.x - anchorX * width, y: node.y - anchorY * height, z: 0 };
    const { x, y } = node.parent?.toWorld(corner) ?? corner;
    return { x, y, width, height };
  }

  /** Whether a node and an area, given in world coordinates, overlap. */
  isInCollisonBox(node: Node, area: Rect): boolean {
    const box = transformOf(node).worldBox;
    const overlapsInX = box.x <= area.x + area.width && area.x <= box.x + box.width;
    const overlapsInY = box.y <= area.y + area.height && area.y <= box.y + box.height;
    return overlapsInX && overlapsInY;
  }

  /**
   * Reports for each child whether it is inside the visible area. Without a callback, the child's own child "root" is
   * shown or hidden.
   */
  checkScrollViewVisible(
    visibleArea: Rect | null,
    parent: Node,
    onChecked?: (child: Node, isVisible: boolean) => void,
  ): void {
    if (!visibleArea) return;

    for (const child of parent.children) {
      const isVisible = this.isInCollisonBox(child, visibleArea);
      const content = child.child('root');
      if (onChecked) onChecked(child, isVisible);
      else if (content) content.active = isVisible;
    }
  }
}

/** Returns the form that contains a node. */
export function formAround(node: Node): UiFrmBase | null {
  for (let ancestor = node.parent; ancestor; ancestor = ancestor.parent) {
    const form = ancestor.component(UiFrmBase);
    if (form) return form;
  }
  return null;
}

/** Returns the base class for a window with this layout, whose bound names are typed fields. */
export const formOf = baseWithFields(UiFrmBase);
