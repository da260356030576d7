import { AppConfig } from '../../core/config/AppConfig.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { app } from '../../engine/app.ts';
import type { ComponentClass } from '../../engine/Component.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { classByName } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { buildNode, type Element } from '../kit/layout.ts';
import { UI_NAME } from '../UI_NAME.ts';
import type { FormOf, WindowName } from './Forms.ts';
import { type FormRow, LAYER, UI_CONFIG } from './UI_CONFIG.ts';
import { UiFrmBase } from './UiFrmBase.ts';

declare module '../../hub.ts' {
  interface Hub {
    uiManager: UiManager;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    /** Sent shortly after midnight, by the server's clock. */
    on_new_day: [];
    on_load_bundle_err: [window: string];
    /**
     * Sent repeatedly while a requested window is late. The promise settles once the window has loaded or failed to
     * load.
     */
    on_load_bundle_late: [loading: Promise<unknown>];
  }
}

interface CreatedForm {
  node: Node;
  script: UiFrmBase;
}

interface FormCallbacks {
  run(form: UiFrmBase): void;
  /** Called instead of `run` if this request won't get the form. */
  dropped?(): void;
}

/**
 * How long after midnight a new day begins for the client, in milliseconds. The delay allows for a server clock that is
 * slightly behind.
 */
const MIDNIGHT_DELAY = 2000;
const today = () => new Date(serverTime.now() - MIDNIGHT_DELAY).toDateString();
/**
 * How long a requested window may take to load before it is reported as late, in milliseconds. This is longer than it
 * takes to detect a lost connection.
 */
const LOAD_TIMEOUT = 20_000;

/** A request only counts in the scene in which it was made. */
type PendingRequest = FormCallbacks & { scene: string };

/**
 * The only way to get a window. Creates each form once per scene, keeps it hidden between uses, and provides it for
 * every request.
 */
export class UiManager {
  private readonly allNode = new Map<WindowName, CreatedForm>();
  private readonly layerArr = new WeakMap<Node, number>();
  private readonly waiting = new Map<WindowName, PendingRequest[]>();
  private readonly loading = new Set<WindowName>();
  private root: Node | null = null;

  /** Renews the open forms after each login, at midnight, and if it is unknown whether a purchase has succeeded. */
  wake(): Stop {
    // Forms show the tasks, gifts and prices of the day, so they are renewed after midnight.
    let day = today();
    const checkDay = () => {
      if (day === today()) return;

      day = today();
      this.renewShownForms();
      eventMananger.sendEvent(EventName.on_new_day);
    };

    return combineStops(
      eventMananger.AddListener(EventName.on_sys_login, () => this.renewShownForms()),
      eventMananger.AddListener(EventName.on_outcome_unknown, () => this.renewShownForms()),
      clock.every(5000, checkDay),
    );
  }

  /** Checks a name that comes from data, such as a configuration table. The compiler checks all other names. */
  isWindowName(name: string): name is WindowName {
    return name in UI_CONFIG;
  }

  /**
   * Calls the callback at once if the form exists, otherwise when it has loaded. The callback is never called if the
   * form can't be loaded, or if the scene changes or all forms are hidden first.
   */
  getUiFrm<Name extends WindowName>(name: Name, callback?: (form: FormOf<Name>) => void): void {
    this.request(formNameOf(name), callback && { run: callback as (form: UiFrmBase) => void });
  }

  /**
   * Returns null if there is no form to show, for example because it can't be loaded, was hidden while it loaded, or
   * closed itself while it opened.
   */
  async getUiFrmPromise<Name extends WindowName>(name: Name): Promise<FormOf<Name> | null> {
    const form = await new Promise<UiFrmBase | null>((done) =>
      this.request(formNameOf(name), { run: done, dropped: () => done(null) }),
    );
    // The callback of another request may have closed the form since.
    return form?.isValid ? (form as FormOf<Name>) : null;
  }

  /**
   * Hides the form. If the form is still loading, it is hidden as soon as it has loaded and the waiting callbacks of
   * `getUiFrm` have run. Waiting calls of `getUiFrmPromise` return null.
   */
  HideFrm<Name extends WindowName>(key: Name, intoTarget = true): void {
    const name = formNameOf(key);
    const form = this.get_loaded_ui(name);
    if (form) {
      form.hide(intoTarget);
      return;
    }

    // Only `getUiFrmPromise` sets `dropped`, which makes it return null. The requests of `getUiFrm` stay in the list.
    const requests = this.waiting.get(name) ?? [];
    const callbackRequests = requests.filter(({ dropped }) => !dropped);
    this.waiting.set(name, callbackRequests);
    for (const { dropped } of requests) dropped?.();
    if (!callbackRequests.length) return;

    // Callbacks run in the order of their requests, so this one hides the form after all others have run.
    const hideLoadedForm = () => this.HideFrm(name, intoTarget);
    this.getUiFrm(name, hideLoadedForm);
  }

  /** Closes the form, and cancels all requests that wait for it. */
  closeFrm<Name extends WindowName>(key: Name): void {
    const name = formNameOf(key);
    const form = this.get_loaded_ui(name);
    if (form) form.close();
    else log.info('关闭异常. 没有打开过界面:', name);
    this.dropRequests(name);
  }

  /** Returns the form if it was already created, even if it is hidden. */
  get_loaded_ui<Name extends WindowName>(name: Name): FormOf<Name> | null {
    const created = this.allNode.get(formNameOf(name));
    return created?.node.isValid ? (created.script as FormOf<Name>) : null;
  }

  getUIVisible<Name extends WindowName>(name: Name): boolean {
    return this.get_loaded_ui(name)?.node.active ?? false;
  }

  /** Hides all forms. Forms that are still loading won't open. */
  hideAllUiFrm(): void {
    for (const name of [...this.waiting.keys()]) this.dropRequests(name);

    // When the table preview closes, the windows that it has hidden appear again. Close it first, so that they are
    // hidden, too.
    if (this.getUIVisible('uiTablePreview')) this.HideFrm('uiTablePreview');

    for (const [name, { script }] of this.allNode) {
      const isOpen = this.getUIVisible(name) || script.isCovered;
      if (!isOpen) continue;
      // Otherwise, hiding this form would show the form from which it was opened.
      script.setFrom(null);
      this.HideFrm(name);
    }
  }

  getLoadedUi(): ReadonlyMap<WindowName, CreatedForm> {
    return this.allNode;
  }

  /**
   * Puts a form's node above all lower layers. Within its own layer, a form goes above the existing ones if the layer
   * is `LAYER.window` or higher, and below them otherwise.
   */
  setUiLayer(node: Node, layer: number): void {
    this.layerArr.set(node, layer);

    const isWindow = layer >= LAYER.window;
    const belongsAbove = (other: Node) => {
      const otherLayer = this.layerArr.get(other);
      if (otherLayer === layer) return !isWindow;
      // Nodes without a layer are always below.
      return otherLayer !== undefined && otherLayer > layer;
    };

    // The children are sorted from back to front.
    const others = this.uiRoot.children.filter((child) => child !== node);
    const firstAbove = others.findIndex(belongsAbove);
    const index = firstAbove < 0 ? others.length : firstAbove;
    const isInPlace = this.uiRoot.children[index] === node;
    if (!isInPlace) this.uiRoot.add(node, index);
  }

  /** Moves a window to the top of its layer when it is shown. */
  raise(node: Node): void {
    const layer = this.layerArr.get(node) ?? LAYER.hall;
    if (layer >= LAYER.window) this.setUiLayer(node, layer);
  }

  /** Moves a node to another layer. */
  resetUiLayer(node: Node | null | undefined, layer: number): void {
    if (!node) return;
    node.remove();
    this.setUiLayer(node, layer);
  }

  /** The node that contains all forms of the current scene. */
  get uiRoot(): Node {
    if (!this.root?.isValid) {
      this.root = app.scene.canvas;
      // Loads the loading mask now, so that it is ready when other forms load.
      this.getUiFrm('UiMask');
    }
    return this.root;
  }

  /** Renews all open forms, including forms inside others, such as pages. */
  private renewShownForms(): void {
    for (const form of this.uiRoot.componentsBelow(UiFrmBase)) {
      const isOpen = form.node.activeInTree || form.isCovered;
      if (isOpen) form.renew();
    }
  }

  /** Provides a form for the callbacks, now or when it has loaded. Without callbacks, only loads the form. */
  private request(name: WindowName, callbacks?: FormCallbacks): void {
    const row = UI_CONFIG[name];
    if (!row) {
      log.error('no form is called', name);
      callbacks?.dropped?.();
      return;
    }

    if (callbacks) {
      const earlierRequests = this.waiting.get(name) ?? [];
      this.waiting.set(name, [...earlierRequests, { ...callbacks, scene: app.scene.name }]);
    }

    if (this.get_loaded_ui(name)) this.deliverForm(name);
    else if (!this.loading.has(name)) void this.load(name);
  }

  /** Loads and creates a form, and gives it to everything that waits for it. */
  private async load(name: WindowName): Promise<void> {
    const row = UI_CONFIG[name]!;
    this.loading.add(name);

    // The loading mask blocks touches while the layout loads.
    const mask = row.showMask === false ? null : this.get_loaded_ui('UiMask');
    mask?.show();
    const pendingLayout = hub.assetHelper.load_res(row.bundle, 'prefab');
    const stopReports = this.reportWhileLate(name, pendingLayout);
    const layout = await pendingLayout;
    stopReports();
    if (mask?.isValid) mask.hide();

    // Creating the first form of a scene requests the loading mask. If this form is the mask itself, it still has to be
    // in `loading`, because it would be loaded twice otherwise.
    const form = layout && this.create(name, row, layout);
    this.loading.delete(name);

    if (form) {
      this.deliverForm(name);
      if (form.isValid) eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_create, name, form);
      return;
    }

    this.dropRequests(name);
    if (layout) return;

    eventMananger.sendEvent(EventName.on_load_bundle_err, name);
    if (AppConfig.DEBUG) log.debug('on_load_bundle_err bundle name =', name);
  }

  /**
   * Reports at regular intervals that a form is late, if a request waits for it. Returns a function that stops this.
   */
  private reportWhileLate(name: WindowName, pendingLayout: Promise<unknown>): Stop {
    return clock.every(LOAD_TIMEOUT, () => {
      const isAwaited = !!this.waiting.get(name)?.length;
      if (isAwaited) eventMananger.sendEvent(EventName.on_load_bundle_late, pendingLayout);
    });
  }

  /** Returns null if the form can't be set up. Its node is removed then. */
  private create(name: WindowName, row: FormRow, layout: Element<any, any>): UiFrmBase | null {
    const formClass = classByName<UiFrmBase>(name) as ComponentClass<UiFrmBase> | undefined;
    if (!formClass) {
      log.error('no class is registered for the form', name);
      return null;
    }

    const node = buildNode(layout, layout.place.name ?? name);
    try {
      this.setUiLayer(node, row.layer);
      const form = node.addComponent(formClass);
      form.setUiConfig(row);
      form.init(node);
      node.active = false;
      this.allNode.set(name, { node, script: form });
      return form;
    } catch (error) {
      log.error('form', name, error);
      node.destroy();
      return null;
    }
  }

  /** Gives the form to everything that waits for it, including requests that are made in the meantime. */
  private deliverForm(name: WindowName): void {
    // The list is read again each time, because a request may add others or replace the list.
    let request = this.waiting.get(name)?.shift();
    while (request) {
      this.answerRequest(name, request);
      request = this.waiting.get(name)?.shift();
    }
  }

  /** Gives a form to a request, unless the form or the scene of the request no longer exists. */
  private answerRequest(name: WindowName, request: PendingRequest): void {
    const form = this.get_loaded_ui(name);
    const isSameScene = request.scene === app.scene.name;
    if (!isSameScene) log.debug(`${name} 激活场景:${request.scene} 当前场景:${app.scene.name}`);

    // Opening the form for an earlier request may have closed it.
    if (!form || !isSameScene) {
      request.dropped?.();
      return;
    }

    try {
      request.run(form);
    } catch (error) {
      log.error('form', name, error);
    }
  }

  /** Ends all requests that wait for a form, without giving them the form. */
  private dropRequests(name: WindowName): void {
    const requests = this.waiting.get(name) ?? [];
    this.waiting.delete(name);
    for (const { dropped } of requests) dropped?.();
  }
}

/** While its table is open, a game may have replaced a common window with its own. */
const formNameOf = (window: WindowName): WindowName => UI_NAME[window] ?? window;
