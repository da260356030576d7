import type { ActUiConfig } from '../../../core/constants/activityWindows.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import type { ActivityParms } from './ActivityForm.ts';

type Page = UiFrmBase & { show(parms: ActivityParms): void };
type PageConfig = NonNullable<ActUiConfig[number]>;

/** Shows activities as pages inside a window, one at a time. The page of each activity is created only once. */
export class HostedPages {
  /** The parameters of the page that was requested last; null after `hide`. */
  private request: ActivityParms | null = null;
  private visiblePage: Page | null = null;
  /** The pages by the id of their activity, including those that are still loading. */
  private readonly pages = new Map<number, Promise<Page | null>>();

  constructor(
    private readonly holder: Node,
    private readonly config: ActUiConfig,
  ) {}

  /** The id of the activity whose page was requested last; 0 if there is none. */
  get shown(): number {
    return this.request?.act_id ?? 0;
  }

  /**
   * Shows the page of an activity. Shows nothing if `config` has no page for this type of activity. Returns false if the
   * page couldn't be loaded; it can then be requested again.
   */
  async show(type: number, parms: ActivityParms): Promise<boolean> {
    this.hide();
    const pageConfig = this.config[type];
    if (!pageConfig) return true;

    const request = { ...parms, type, parent: this.holder };
    this.request = request;
    const page = await this.pageOf(parms.act_id, pageConfig);
    // If the page couldn't be loaded, the next request tries again.
    if (!page) this.pages.delete(parms.act_id);

    // While the page was loading, another one may have been requested, or the same one again.
    const isLatestRequest = this.request === request;
    if (!isLatestRequest) return true;

    if (!page) {
      this.request = null;
      return false;
    }

    this.visiblePage = page;
    page.show(request);
    return true;
  }

  hide(): void {
    const { visiblePage } = this;
    this.visiblePage = null;
    this.request = null;
    if (visiblePage?.isValid) visiblePage.hide();
  }

  private pageOf(actId: number, pageConfig: PageConfig): Promise<Page | null> {
    const page = this.pages.get(actId) ?? this.createPage(pageConfig);
    this.pages.set(actId, page);
    return page;
  }

  private async createPage({ component, prefabPath }: PageConfig): Promise<Page | null> {
    const hideWaiting = hub.UiWaiting.showWaiting('加载中');
    const layout = await hub.assetHelper.load_res(prefabPath, 'prefab');
    hideWaiting();
    if (!layout) eventMananger.sendEvent(EventName.on_load_bundle_err, component);
    if (!layout || !this.holder.isValid) return null;

    const node = buildNode(layout, component, this.holder);
    const page = node.addComponent<Page>(component);

    page.init(node);
    node.active = false;

    return page;
  }
}
