import { AppConfig } from '../../core/config/AppConfig.ts';
import { EventHelper } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { autoBind } from '../../core/tools/nodes.ts';
import type { Component } from '../../engine/Component.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { named } from '../../engine/registry.ts';
import { type Rect, sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import type { Element } from '../kit/layout.ts';
import { frameRate } from './frameRate.ts';
import { MovingForm, UI_ANI_TYPE } from './MovingForm.ts';
import { Preload } from './Preload.ts';
import type { FormRow } from './UI_CONFIG.ts';

export { UI_ANI_TYPE } from './MovingForm.ts';

/** Why a popup came up, told with its opening. */
export interface PopupContext {
  act_id?: number;
  act_type?: number;
  curr_pos_id?: number;
  ops_receipt_properties?: object;
}

/**
 * The base of every window. Its layout's bound nodes are its fields; `show` fills it through `reload` and plays the
 * opening animation of `root`, `hide` puts it away for the next time.
 */
@named('UiFrmBase')
export class UiFrmBase extends MovingForm {
  objSelf!: Node;
  ShushuData: PopupContext | null = null;
  protected _uiConf: Partial<FormRow> = {};
  private _uiFrom: string | null = null;
  private readonly preload = new Preload();
  // Truly private, so that every window may use the name.
  readonly #stops: Stop[] = [];
  /** Counts openings and closings: what belongs to an earlier one is out of date. */
  private turn = 0;
  /** It has come up whole, and the player sees what he taps. */
  stands = false;
  shownAt = 0;
  /** It is open, but out of sight beneath a form that covers it. */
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

  // ---- for windows to fill

  /** Names what has to be loaded before the form opens, with `setPreLoadUrl`. */
  initPreLoad(..._args: any[]): void {}
  /** Fills the form with what it is shown with. */
  reload(..._args: any[]): void {}
  /** What it tells may be out of date: while it shows a new day has begun, or the player has signed in again. */
  renew(): void {}
  /** What covered it, or what it was left for, has closed: it may have missed something meanwhile. */
  uncovered(): void {
    this.renew();
  }
  onPlayShowEnd(..._args: any[]): void {}
  onPlayHideEnd(): void {}

  // ---- opening

  setPreLoadUrl(url: string, loadType: number, resType = ''): void {
    this.preload.add(url, loadType, resType);
  }

  /** Shows the form when its resources are there, or after 10 s. */
  preShow(...args: Parameters<this['reload']>): void {
    this.initPreLoad(...args);
    this.nextTurn();
    const still = this.opening();
    this.preload.run(this, () => {
      if (still()) this.show(...args);
    });
  }

  show(...args: Parameters<this['reload']>): void {
    if (!this.isValid) return;
    this.nextTurn();
    const still = this.opening();
    this.shownAt = clock.now();
    this.node.active = true;
    // One that lies within another form has no layer of its own.
    if (this._uiConf.layer !== undefined) hub.uiManager.raise(this.node);
    if (this._uiConf.fps) this.setFPS(this._uiConf.fps);
    this.reload(...args);
    if (!still()) return;
    if (this.aniType !== UI_ANI_TYPE.ani_none) eventMananger.sendEvent(EventName.on_form_moved_in);
    this.play_show(() => {
      if (!still()) return;
      this.stands = true;
      this.onPlayShowEnd(...args);
      if (AppConfig.DEBUG_ERROR) log.info(`@@@@@@ on_ui_open_${this.node.name} time = ${globalData.getServerTime()}`);
      eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_open, this.node.name);
      this.shushureport();
    });
  }

  get covers(): boolean {
    return !!this._uiConf.covers;
  }

  setCovered(on: boolean): void {
    if (on ? !this.node.active : !this.isCovered) return;
    this.isCovered = on;
    this.node.active = !on;
    if (on) return;
    for (const form of this.node.componentsBelow(UiFrmBase)) if (form.node.activeInTree) form.uncovered();
  }

  /** The form that comes back when this one hides. */
  setFrom(name: string): void {
    this._uiFrom = name;
  }

  /** What it was left for has closed: it is there as it was. */
  private comeBack(): void {
    if (this.node.active) return;
    this.node.active = this.stands = true;
    this.uncovered();
  }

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

  hide(special = false): void {
    if (!this.isValid) return;
    this.nextTurn();
    this.unscheduleAll();
    if (special && this.hideTarget) this.specialHide(() => this.hideAction());
    else this.hideAction();
  }

  hideAction(): void {
    if (!this.isValid) return;
    this.putAway();
    eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_close, this.node.name);
    if (this._uiFrom) hub.uiManager.get_loaded_ui(this._uiFrom)?.comeBack();
    this._uiFrom = null;
    this.ShushuData = null;
  }

  close(): void {
    if (!this.isValid) return;
    this.unscheduleAll();
    this.putAway();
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

  /** For what a form begins in `init`: it ends when the form is destroyed. */
  protected whenGone(...stops: Stop[]): void {
    this.#stops.push(...stops);
  }

  /** Tells later whether this is still the same opening: `const still = this.opening()`, then load, then ask. */
  opening(): () => boolean {
    const { turn } = this;
    return () => this.isValid && turn === this.turn;
  }

  /** What Enter presses. */
  get mainButton(): Node | null {
    return null;
  }

  override onDestroy(): void {
    super.onDestroy();
    this.nextTurn();
    this.unload();
    for (const stop of this.#stops) stop();
  }

  private nextTurn(): void {
    this.endFlight();
    this.stands = this.isCovered = false;
    this.turn++;
  }

  private putAway(): void {
    this.nextTurn();
    this.node.active = false;
    this.onPlayHideEnd();
    if (AppConfig.DEBUG_ERROR) log.info(`@@@@@@ on_ui_close_${this.node.name}`);
    if (this._uiConf.fps) frameRate.restore();
  }

  // ---- for lists that hide what lies outside

  waitForSeconds(seconds = 0): Promise<void> {
    return this.wait(seconds);
  }

  getScrollViewCollisonBox(node: Node): Rect {
    const { width, height, anchorX, anchorY } = sizeOf(node);
    const corner = { x: node.x - anchorX * width, y: node.y - anchorY * height, z: 0 };
    const { x, y } = node.parent?.toWorld(corner) ?? corner;
    return { x, y, width, height };
  }

  isInCollisonBox(node: Node, rect: Rect): boolean {
    const box = sizeOf(node).worldBox;
    return (
      box.x <= rect.x + rect.width &&
      rect.x <= box.x + box.width &&
      box.y <= rect.y + rect.height &&
      rect.y <= box.y + box.height
    );
  }

  checkScrollViewVisible(rect: Rect | null, parent: Node, fn?: (child: Node, visible: boolean) => void): void {
    if (!rect) return;
    for (const child of parent.children) {
      const visible = this.isInCollisonBox(child, rect);
      const content = child.child('root');
      if (fn) fn(child, visible);
      else if (content) content.active = visible;
    }
  }
}

/** The form in which a node lies. */
export function formAround(node: Node): UiFrmBase | null {
  for (let up = node.parent; up; up = up.parent) {
    const form = up.component(UiFrmBase);
    if (form) return form;
  }
  return null;
}

/** The base of a window with this layout: its bound names are typed fields. */
export function formOf<Binds>(_layout: Element<any, Binds>): new () => UiFrmBase & Omit<Binds, keyof Component> {
  return UiFrmBase as never;
}
