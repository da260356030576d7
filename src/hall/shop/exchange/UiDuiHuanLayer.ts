import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote, type RequestState } from '../../../ui/kit/elements/answerNote.ts';
import { iconOf } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { balancePill, setNumber } from '../../../ui/kit/elements/rewards.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { prizeCell, showPrize } from './prizeCell.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiDuiHuanLayer: UiDuiHuanLayer;
  }
}

const VOUCHER_ITEM = 10011;
const HELP_ID = 8006;
/** Tabs by page. Other pages, such as that of a summon (a prize draw), have no tab here. */
const PRIZE_PAGES = [
  { id: 1, name: '热门', icon: 'art://item-voucher' },
  { id: 2, name: '道具', icon: 'art://item-card-double' },
  { id: 3, name: '实物', icon: 'art://item-gift' },
];

const layout = dialog(
  { size: [1160, 640], title: '兑奖中心' },
  {
    'helpBtn@': roundBtn('art://glyph-help', { edge: { right: 83, top: 9 }, size: [54, 54] }),
    'tabMenu@TabList': tabList({ at: [-464, 48], size: [184, 362], tab: [176, 62], gap: 9 }),
    'record@': btn('兑换记录', { at: [-464, -196], size: [176, 56], color: 'paper', fontSize: 24 }),
    'address@': btn('收货地址', { at: [-464, -262], size: [176, 56], color: 'paper', fontSize: 24 }),
    'vouchers@': balancePill('art://item-voucher', { at: [452, 208], size: [160, 42], plus: false }),
    'prizes@ListView': list({ at: [86, -57], size: [892, 470], item: prizeCell, column: 4, gap: 12 }),
    'note@AnswerNote': answerNote('奖品正在准备中', { at: [86, -57] }),
    'btn_back@': closeBtn(),
  },
);

/** Window in which players exchange coins, diamonds and vouchers for prizes, page by page. */
@window('hall_exchange://UiDuiHuanLayer', layout)
export class UiDuiHuanLayer extends formOf(layout) {
  private requestState: RequestState = 'loading';

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    void showItemIcon(iconOf(this.vouchers), VOUCHER_ITEM);

    this.tabMenu.chosen.on(({ id }) => {
      hub.duihuanManager.pageIndex = id;
      this.draw();
    });
    this.note.retried.on(() => void this.load());

    UIEventListener.Get(this.record).Click(() => showForm('UiDuiHuanRecord'), AudioName.btnclose);
    UIEventListener.Get(this.address).Click(() => showForm('UiDuiHuanAddress'), AudioName.btnclose);
    UIEventListener.Get(this.helpBtn).Click(() => showHelp(HELP_ID), AudioName.btnclose);
  }

  override reload(): void {
    void hub.mapManager.init();
    // Returns to the first page now and not when the list has arrived, because the player may already be choosing.
    // `pageIndex` outlives the window, and a new window has no tabs to choose yet.
    hub.duihuanManager.pageIndex = 1;
    this.tabMenu.choose(Math.min(...hub.duihuanManager.duihuanMap.keys()));
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  /** Draws the current page. Also called after exchanges and item changes that another window caused. */
  @listen_method([EventName.duihuan_layer_update, EventName.on_bag_itemChange])
  draw(): void {
    if (!this.node.active) return;

    setNumber(this.vouchers, itemCountText(VOUCHER_ITEM));

    const { pageIndex, duihuanMap } = hub.duihuanManager;
    const records = [...(duihuanMap.get(pageIndex)?.values() ?? [])].sort((a, b) => a.prize_id - b.prize_id);
    this.note.showState(this.requestState, records.length);
    this.prizes.show(pageIndex, records, (cell, record) => {
      const award = D.awardList[record.prize_id]!;
      showPrize(cell, award, record, () => openPrize(record.prize_id));
    });
  }

  /** Loads the prizes. If the request fails, the previous ones stay. */
  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    this.requestState = 'loading';
    this.note.showState(this.requestState, hub.duihuanManager.duihuanMap.size);

    const response = await hub.duihuanManager.getDuihuanShopList();
    if (!isCurrent()) return;
    this.requestState = response ? 'loaded' : 'failed';

    // Only pages with prizes have a tab.
    const { duihuanMap, pageIndex } = hub.duihuanManager;
    const tabs = PRIZE_PAGES.filter(({ id }) => duihuanMap.has(id));
    this.tabMenu.show(tabs);

    // Stay on the current page, which the player may have selected in the meantime, unless it has no prizes any more.
    const tab = tabs.find(({ id }) => id === pageIndex) ?? tabs[0];
    if (tab) this.tabMenu.choose(tab.id);
    else this.draw();
  }
}

function openPrize(prizeId: number): void {
  hub.duihuanManager.prize_id_now = prizeId;
  showForm('UiDuiHuanConfirm');
}
