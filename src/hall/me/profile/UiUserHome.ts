import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { env } from '../../../engine/env.ts';
import { log } from '../../../engine/log.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { UserChange } from '../../../services/player/UserData.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { InfoPage, infoPage } from './infoPage.ts';
import { LinksPage, linksPage } from './linksPage.ts';
import type { Page } from './Page.ts';
import { BindTelephone, phonePage } from './phonePage.ts';
import { RecordsPage, recordsPage } from './recordsPage.ts';
import { StatsPage, statsPage } from './statsPage.ts';

const layout = dialog(
  { size: [1094, 604], title: '个人中心' },
  {
    'subpage_group@ToggleContainer': tabs(['基本信息', '游戏战绩', '对局记录', '手机绑定', '协议隐私'], {
      at: [-430, 14],
      tab: [172, 70],
      upright: true,
    }),
    pages: group(
      { at: [92, -30] },
      {
        'page1@': infoPage,
        'page2@': statsPage,
        'page3@': recordsPage,
        'page4@': phonePage,
        'page5@': linksPage,
      },
    ),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiUserHome: UiUserHome;
  }
}

const PHONE_TAB = 3;
const LINKS_TAB = 4;

interface ProfileArgs {
  uid?: number;
  /** The page to open, starting at 1. */
  subpage_index?: number;
}

/** The player's profile: personal details, statistics, latest hands, phone number and legal documents. */
@window('hall_profile://UiUserHome', layout)
export class UiUserHome extends formOf(layout) {
  cur_uid = 0;
  /** The page shown, starting at 1; 0 if there is none yet. */
  cur_subpage_index = 0;
  private info!: InfoPage;
  private subpages: Page[] = [];
  /** Pages whose data has been loaded since the window was opened or last renewed. */
  private readonly loadedPages = new Set<Page>();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;

    this.info = new InfoPage(this.page1);
    const stats = new StatsPage(this.page2);
    // Binding a phone may merge two accounts, so the statistics have to be loaded again.
    const phone = new BindTelephone(this.page4, () => this.loadedPages.delete(stats));
    const records = new RecordsPage(this.page3, () => this.hide());
    const links = new LinksPage(this.page5);

    // In the order of the tabs
    this.subpages = [this.info, stats, records, phone, links];
    this.subpage_group.chosen.on((_tab, index) => {
      this.showPage(index);
    });

    // The window doesn't close first if the player is taken to a table while it is open.
    this.stopOnDestroy(() => this.currentPage?.leave?.());

    const tabs = this.subpage_group.node.children;
    tabs[PHONE_TAB]!.active = !hub.Gh5Sdk.isInIframe();
    tabs[LINKS_TAB]!.active = env.native;
  }

  override reload({ uid = 0, subpage_index = 1 }: ProfileArgs = {}): void {
    if (uid <= 0) {
      log.debug('UiUserHome: no player');
      return;
    }

    this.cur_uid = uid;
    this.loadedPages.clear();

    const wantedIndex = subpage_index - 1;
    const isAvailable = !!this.subpage_group.toggles[wantedIndex]?.node.active;
    const index = isAvailable ? wantedIndex : 0;

    this.subpage_group.chooseSilently(index);
    this.showPage(index);
  }

  private get currentPage(): Page | undefined {
    return this.subpages[this.cur_subpage_index - 1];
  }

  override renew(): void {
    const page = this.currentPage;
    if (!page) return;

    this.loadedPages.clear();
    this.loadedPages.add(page);
    // Don't leave the page, so that the player's unfinished input stays.
    if (page.renew) page.renew();
    else page.show(this.cur_uid, true);
  }

  override onPlayHideEnd(): void {
    this.currentPage?.leave?.();
    this.cur_subpage_index = 0;
  }

  private showPage(index: number): void {
    this.currentPage?.leave?.();
    this.cur_subpage_index = index + 1;

    const page = this.subpages[index]!;
    for (const other of this.subpages) other.node.active = other === page;

    const mustLoad = !this.loadedPages.has(page);
    this.loadedPages.add(page);
    page.show(this.cur_uid, mustLoad);
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    const isShown = this.node.active && (uid === this.cur_uid || uid === globalData.myUid);
    if (!isShown) return;

    this.info.showPlayer();
    // A new level can unlock the town.
    if (prop === 'account_level') void this.info.showTown();
  }

  @listen_method(EventName.on_refresh_account_canget)
  on_refresh_account_canget(): void {
    this.info.showRewardHint();
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    for (const page of this.subpages) page.forget?.();
  }
}
