import { onOffManager } from '../../core/config/OnOffManager.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { Component } from '../../engine/Component.ts';
import { named } from '../../engine/registry.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../windows.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    UserBeanComp: UserBeanComp;
  }
}

const HAMMER = 7;

/** A counter of the currency bar: what it shows, and the shop's menu that its plus opens. */
interface Counter {
  value(): string;
  menu: number;
}

const bag = (id: number): number => hub.userBagManager.getValidItemCountById(id);
const me = () => hub.userManager.getLocalUserData(globalData.myUid);

const COUNTERS: Record<string, Counter> = {
  gold: { value: () => dovTools.format(me().gold_bean), menu: 2 },
  diamond: { value: () => dovTools.format(me().holy_bean), menu: 3 },
  hammer: { value: () => dovTools.format(bag(HAMMER)), menu: 4 },
  suibei: { value: () => dovTools.format(bag(globalData.secondGoldID) * globalData.ratio, 2, 2), menu: 7 },
  bgbjg: { value: () => hub.BattleUtils.numToTxtForM(hub.userBagManager.getMySongJingCount()), menu: 0 },
};

/** The currency bar: each counter is a child with "num" and, where there is more to be had, "plus". */
@named('UserBeanComp')
export class UserBeanComp extends Component {
  canClick = true;
  /** Hidden before the shop opens. */
  isInBackpack = false;

  override onLoad(): void {
    EventHelper.listen(this);
    this.show('suibei', onOffManager.getOnff('shop_suibei'));
    for (const name of Object.keys(COUNTERS)) {
      const node = this.node.child(name);
      if (node && this.canClick) UIEventListener.Get(node).Click(() => this.add(name));
    }
  }

  override onEnable(): void {
    void this.refresh();
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
  }

  @listen_method(EventName.on_sys_login)
  async refresh(): Promise<void> {
    this.setAll();
    if (!globalData.loginState) return;
    await hub.userManager.getMyHallUserInfo(0);
    if (this.isValid) this.setAll();
  }

  @listen_method([EventName.on_bag_itemChange, EventName.on_change_songjing])
  setAll(): void {
    for (const name of Object.keys(COUNTERS)) this.set(name);
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: { uid: number; prop: string }): void {
    if (uid !== globalData.myUid) return;
    if (prop === 'gold_bean') this.set('gold');
    if (prop === 'holy_bean') this.set('diamond');
  }

  private set(name: string): void {
    const label = this.node.child(name)?.child('num')?.component(Label);
    if (label) label.text = COUNTERS[name]!.value();
  }

  private show(name: string, shown: boolean): void {
    const node = this.node.child(name);
    if (node) node.active = shown;
  }

  private add(name: string): void {
    if (this.isInBackpack) hub.uiManager.HideFrm('uiBackpack');
    void showForm('uiShoppingMallEx', COUNTERS[name]!.menu);
  }
}
