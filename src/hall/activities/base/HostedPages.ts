import type { ActUiConfig } from '../../../core/constants/activityWindows.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import type { ActivityParms } from './ActivityForm.ts';

type Page = UiFrmBase & { show(parms: ActivityParms): void };

/** Shows activities as pages inside a window, one at a time. The page of each activity is created only once. */
export class HostedPages {
  /** The id of the activity whose page was requested last; 0 after `hide`. */
  shown = 0;
  private readonly pages = new Map<number, Promise<Page | null>>();
  private currentPage: Page | null = null;

  constructor(
    private readonly holder: Node,
    private readonly config: ActUiConfig,
  ) {}

  /**
   * Shows the page of an activity. Shows nothing if `config` has no page for this type of activity. Returns false if the
   * page couldn't be loaded; it can then be requested again.
   */
  async show(type: number, parms: ActivityParms): Promise<boolean> {
    const { act_id } = parms;
    this.hide();
    this.shown = act_id;

    const page = await this.pageOf(act_id, type);
    // While the page was loading, another one may have been requested.
    const isStillRequested = this.shown === act_id;
    // If the same page was requested twice, the earlier request has already shown it.
    const isAlreadyVisible = this.currentPage !== null;
    if (!isStillRequested || isAlreadyVisible) return true;

    if (!page) {
      this.shown = 0;
      return !this.config[type];
    }

    this.currentPage = page;
    page.show({ ...parms, type, parent: this.holder });
    return true;
  }

  hide(): void {
    const { currentPage } = this;
    this.currentPage = null;
    this.shown = 0;
    if (currentPage?.isValid) currentPage.hide();
  }

  private pageOf(actId: number, type: number): Promise<Page | null> {
    const existing = this.pages.get(actId);
    if (existing) return existing;

    const page = this.createPage(type).then((createdPage) => {
      // If the page couldn't be loaded, the next call tries again.
      if (!createdPage) this.pages.delete(actId);
      return createdPage;
    });
    this.pages.set(actId, page);

    return page;
  }

  private async createPage(type: number): Promise<Page | null> {
    const pageConfig = this.config[type];
    if (!pageConfig) return null;

    const hideWaiting = hub.UiWaiting.showWaiting('加载中');
    const layout = await hub.assetHelper.load_res(pageConfig.prefabPath, 'prefab');
    hideWaiting();
    if (!layout) eventMananger.sendEvent(EventName.on_load_bundle_err, pageConfig.component);
    if (!layout || !this.holder.isValid) return null;

    const node = buildNode(layout, pageConfig.component, this.holder);
    const page = node.addComponent<Page>(pageConfig.component);

    page.init(node);
    node.active = false;

    return page;
  }
}
