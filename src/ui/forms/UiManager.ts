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

interface FormRequest {
  run(form: UiFrmBase): void;
  /** Called instead of `run` if this request won't get the form. Only requests of `getUiFrmPromise` have this. */
  dropped?(): void;
}

/** A request for a form that is still loading. It only counts in the scene in which it was made. */
type PendingRequest = FormRequest & { scene: string };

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

/**
 * The only way to get a window. Creates each form once per scene, keeps it hidden between uses, and provides it for
 * every request.
 */
export class UiManager {
  private readonly allNode = new Map<WindowName, CreatedForm>();
  private readonly layerArr = new WeakMap<Node, number>();
  /** The forms that are loading, with the requests that wait for them, in their order. */
  private readonly loading = new Map<WindowName, PendingRequest[]>();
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
   * form can't be loaded, or if the scene changes or all forms are hidden first. To show the form, use `showForm`.
   */
  getUiFrm<Name extends WindowName>(name: Name, callback?: (form: FormOf<Name>) => void): void {
    this.provide(formNameOf(name), callback && { run: callback as (form: UiFrmBase) => void });
  }

  /**
   * Returns null if there is no form to show, for example because it can't be loaded, was hidden while it loaded, or
   * closed itself while it opened.
   */
  async getUiFrmPromise<Name extends WindowName>(name: Name): Promise<FormOf<Name> | null> {
    const form = await new Promise<UiFrmBase | null>((done) =>
      this.provide(formNameOf(name), { run: done, dropped: () => done(null) }),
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

    const requests = this.loading.get(name) ?? [];
    const callbackRequests = requests.filter(({ dropped }) => !dropped);
    this.dropRequests(name);
    if (!callbackRequests.length) return;

    // Callbacks run in the order of their requests, so the last one hides the form after all others have run.
    requests.push(...callbackRequests);
    this.getUiFrm(name, () => this.HideFrm(name, intoTarget));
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
    for (const name of this.loading.keys()) this.dropRequests(name);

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

  /** Gives the form to the request, now or when it has loaded. Without a request, only loads the form. */
  private provide(name: WindowName, request?: FormRequest): void {
    const row = UI_CONFIG[name];
    if (!row) {
      log.error('no form is called', name);
      request?.dropped?.();
      return;
    }

    const isLoading = this.loading.has(name);
    const form = this.get_loaded_ui(name);
    // While a new form is given to the requests that waited for it, it still counts as loading. This request comes last.
    if (form && !isLoading) {
      if (request) runRequest(name, request, form);
      return;
    }

    if (!isLoading) void this.load(name, row);
    if (request) this.loading.get(name)!.push({ ...request, scene: app.scene.name });
  }

  /** Loads and creates a form, and answers the requests that were made in the meantime. */
  private async load(name: WindowName, row: FormRow): Promise<void> {
    const requests: PendingRequest[] = [];
    this.loading.set(name, requests);

    // The loading mask blocks touches while the layout loads.
    const mask = row.showMask === false ? null : this.get_loaded_ui('UiMask');
    mask?.show();
    const pendingLayout = hub.assetHelper.load_res(row.bundle, 'prefab');
    const stopReports = this.reportWhileLate(name, pendingLayout);
    const layout = await pendingLayout;
    stopReports();
    if (mask?.isValid) mask.hide();

    const form = layout && this.create(name, row, layout);

    // Each callback may add requests or drop the remaining ones, so take them from the list one by one.
    while (requests.length) this.answerRequest(name, requests.shift()!);
    this.loading.delete(name);

    if (form?.isValid) eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_create, name, form);
    if (layout) return;

    eventMananger.sendEvent(EventName.on_load_bundle_err, name);
    if (AppConfig.DEBUG) log.debug('on_load_bundle_err bundle name =', name);
  }

  /**
   * Reports at regular intervals that a form is late, if a request waits for it. Returns a function that stops this.
   */
  private reportWhileLate(name: WindowName, pendingLayout: Promise<unknown>): Stop {
    return clock.every(LOAD_TIMEOUT, () => {
      const isAwaited = !!this.loading.get(name)?.length;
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

  /** Gives a form to a request that has waited for it, unless there is no form or the scene has changed. */
  private answerRequest(name: WindowName, request: PendingRequest): void {
    // The form may have failed to load, or it was closed when it opened for an earlier request.
    const form = this.get_loaded_ui(name);
    const isSameScene = request.scene === app.scene.name;
    if (!isSameScene) log.debug(`${name} 激活场景:${request.scene} 当前场景:${app.scene.name}`);

    if (form && isSameScene) runRequest(name, request, form);
    else request.dropped?.();
  }

  /** Ends all requests that wait for a form, without giving them the form. */
  private dropRequests(name: WindowName): void {
    const requests = this.loading.get(name)?.splice(0) ?? [];
    for (const { dropped } of requests) dropped?.();
  }
}

/** Gives the form to a request. An error in its callback is only logged, so that other requests aren't affected. */
function runRequest(name: WindowName, request: FormRequest, form: UiFrmBase): void {
  try {
    request.run(form);
  } catch (error) {
    log.error('form', name, error);
  }
}

/** While its table is open, a game may have replaced a common window with its own. */
const formNameOf = (window: WindowName): WindowName => UI_NAME[window] ?? window;
