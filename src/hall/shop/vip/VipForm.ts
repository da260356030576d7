import { kShopMenu } from '../../../core/constants/menus.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Privileges } from '../../../core/wire/hall/account.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { baseWithFields } from '../../../ui/kit/layout.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { showHeader, vipHeader } from './vipHeader.ts';

const HELP_ID = 7001;

/** Base class of the VIP windows. Shows their shared header and fetches the player's privileges. */
class VipForm extends formOf(vipHeader) {
  /** True if the rewards for reached levels are announced in popups. */
  protected readonly announcesLevelUps: boolean = true;
  private readonly claims = new OneAtATime();
  /** The player's VIP level when the window was last drawn; null if it hasn't been drawn since it opened. */
  private drawnLevel: number | null = null;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.joinVipBtn).Click(() => showForm('uiShoppingMallEx', kShopMenu.DIAMOND));
    UIEventListener.Get(this.help).Click(() => showHelp(HELP_ID));
  }

  override reload(): void {
    this.drawnLevel = null;
    const { vipPriData } = hub.vipManager;
    if (vipPriData) this.draw(vipPriData);
    void this.refresh({ announcesLevelUps: this.announcesLevelUps });
  }

  override renew(): void {
    void this.refresh();
  }

  /** Fetches the privileges again. If the request fails, the window stays as it is. */
  async refresh({ announcesLevelUps = false } = {}): Promise<void> {
    const isCurrent = this.trackOpening('privileges');
    const state = await hub.vipManager.getVipPri();
    if (!state || !isCurrent()) return;
    if (announcesLevelUps) this.announceLevelUps(state);
    this.draw(state);
  }

  private draw(state: Privileges): void {
    showHeader(this);

    const { vip_level: ownLevel } = me();
    const selectsOwnLevel = ownLevel !== this.drawnLevel;
    this.drawnLevel = ownLevel;
    this.fill(state, selectsOwnLevel);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number): void {
    if (id === Hall.vipLevelChanged.id && this.node.active) void this.refresh();
  }

  /**
   * Shows what the VIP levels bring. `selectsOwnLevel` is true when the window has opened or the player has reached a new
   * level. Otherwise the window stays at the level that the player is looking at.
   */
  protected fill(_state: Privileges, _selectsOwnLevel: boolean): void {}

  /** Called after the player has bought a VIP gift or tried to claim one. */
  protected refreshAfterChange(): void {
    eventMananger.sendEvent(EventName.on_hall_vipchange);
    if (this.node.active) void this.refresh({ announcesLevelUps: this.announcesLevelUps });
  }

  /** Claims the daily gift or level rewards. The window is refreshed afterwards, even if the request fails. */
  protected async claim({ gift, levels = [] }: { gift?: true; levels?: number[] }): Promise<void> {
    if (this.claims.isBusy) return;

    const giftFlag = gift ? 1 : 0;
    const response = await this.claims.run(() => withWaitingOverlay(hub.vipManager.usePri(0, giftFlag, levels)));
    if (response) hub.UiPropRewards.showProp({ props: response.reward ?? [] });
    this.refreshAfterChange();
  }

  private announceLevelUps({ can_recv_vip_lv_reward: reachedLevels }: Privileges): void {
    hub.vipManager.setTaskList(reachedLevels.map((level) => ({ from: level - 1, to: level })));
    hub.vipManager.doTask();
  }
}

/** Returns the base class of the VIP windows. Their layouts must contain the parts of `vipHeader`. */
export const vipFormOf = baseWithFields(VipForm);
