import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';
import { group } from '../../ui/kit/elements/basic.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import type { PictureData } from '../../ui/rules/UiActPicture.ts';
import { banner } from '../widgets/banner.ts';
import type { BannerEntry } from '../widgets/RollingPageView.ts';
import { packCell, showPack } from './packCell.ts';

const COLUMNS = 4;
/** Distances between the centers of two special offers, horizontally and vertically. */
const COLUMN_WIDTH = 226;
const ROW_HEIGHT = 241;
const ROW_GAP = 12;
/** Distance between the top of the list and the center of the first row. */
const FIRST_ROW_OFFSET = 0.475 * ROW_HEIGHT;

export const specialPage = scroll(
  { at: [86, -57], size: [892, 470] },
  {
    'rollPage@RollingPageView': banner({ at: [-226, -114.5], size: [440, 229], pictures: [440, 256] }),
    'specials@': group({}, {}),
  },
);

/** How long the special offers wait for the banner's pictures, in milliseconds. */
const PICTURE_TIMEOUT = 2000;

/** True if a tap on the picture opens another page of the shop, or nothing because the picture has no link. */
function staysInShop({ goto }: BannerEntry): boolean {
  const target = D.systemUI[goto ?? 0];
  return !target || target.uiName === 'uiShoppingMallEx';
}

/** Shop page with special offers and banner pictures of current activities. */
export class SpecialPage {
  private readonly parts;
  private pictures: BannerEntry[] = [];

  constructor(
    private readonly node: Node,
    /** Closes the shop after a picture has opened another window. */
    private readonly closeShop: () => void,
  ) {
    this.parts = fieldsOf(node, specialPage);
  }

  /** Shows the offers in rows, from left to right. If there is a banner, it takes up the first two cells. */
  show(entries: readonly ShopEntry[]): void {
    const { rollPage: banner, specials } = this.parts;
    const hasNewPictures = banner.currRollingData !== this.pictures;
    if (hasNewPictures) this.startBanner();

    const hasBanner = this.pictures.length > 0;
    const bannerCells = hasBanner ? 2 : 0;
    banner.node.active = hasBanner;

    const centerColumn = (COLUMNS - 1) / 2;
    repeat(specials, packCell, entries, (cell, entry, index) => {
      const cellIndex = bannerCells + index;
      const column = cellIndex % COLUMNS;
      const row = Math.floor(cellIndex / COLUMNS);
      // x is 0 in the middle of the page, and y is 0 at its top.
      cell.setPosition((column - centerColumn) * COLUMN_WIDTH, -row * ROW_HEIGHT - FIRST_ROW_OFFSET);
      showPack(cell, entry);
    });

    const rowCount = Math.max(1, Math.ceil((bannerCells + entries.length) / COLUMNS));
    const { content } = this.node.component(ScrollView)!;
    transformOf(content!).height = rowCount * ROW_HEIGHT - ROW_GAP;
  }

  /**
   * Loads the banner's pictures, which the next call of `show` displays. The returned promise resolves after
   * `PICTURE_TIMEOUT` at the latest, so that a slow response doesn't delay the offers.
   */
  async loadPictures(): Promise<void> {
    await Promise.race([this.fetchPictures(), sleep(PICTURE_TIMEOUT)]);
  }

  /** Fetches the pictures. Each of them comes from an activity, and opens a window when it is tapped. */
  private async fetchPictures(): Promise<void> {
    const isCurrent = trackLatest(this);
    const response = await hub.activityManager.getActiveTriggerList(SCENE_TYPE.SHOP_BANNER);
    const activities = response?.act_list?.filter(({ act_type }) => act_type === ActiveType.ActTypePicture) ?? [];
    const details = await Promise.all(activities.map(({ act_id }) => hub.activityService.getActiveDetail(act_id)));
    if (!isCurrent()) return;

    // An activity only has a picture if its details contain an address.
    const pictures: BannerEntry[] = [];
    for (const [index, { act_id }] of activities.entries()) {
      const { url, link } = readJsonText<PictureData>(details[index]?.act_data) ?? {};
      if (url) pictures.push({ icon: url, goto: link, act_id });
    }
    this.pictures = pictures;
  }

  /** Shows the pictures one after the other. A tap opens the picture's window, which usually closes the shop. */
  private startBanner(): void {
    const { rollPage: banner } = this.parts;
    const start = () => banner.startMove(this.pictures.length > 1);

    banner.setItem(this.pictures, (picture) => {
      // Restart the pictures: the tap has stopped them, and this page may be shown again without reloading.
      start();
      if (!staysInShop(picture)) this.closeShop();
    });
    start();
  }
}
