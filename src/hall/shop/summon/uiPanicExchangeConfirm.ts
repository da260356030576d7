/*
 * Lets the player confirm an exchange of fragments for a prize, then sends it. `reload` stores the
 * award and sets up the stepper, and a change of the stepper redraws the cost and the prize from
 * that stored award. The confirm button closes the window before the request is sent, and an event
 * tells the rest of the program about a success. `reload` has to run before the button is used,
 * because the request takes its award from there.
 */
import { D } from '../../../core/config/D.ts';
import { ItemType } from '../../../core/constants/items.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { countOf } from '../../../services/player/me.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { heading, image } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { rewardCell } from '../../../ui/kit/elements/rewards.ts';
import { stepper } from '../../../ui/kit/elements/stepper.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showReward } from '../../widgets/rewardCells.ts';
import { type AwardRow, SHOWN_BY_SERVER } from '../exchange/awards.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiPanicExchangeConfirm: uiPanicExchangeConfirm;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    /**
     * Carries no arguments: a listener learns that an exchange succeeded, but not which prize or
     * how many.
     */
    on_summon_exchange_success: [];
  }
}

const layout = dialog(
  { size: [620, 480], title: '确认兑换' },
  {
    'prizeName@Label': heading('', { at: [0, 138], align: 'center' }),
    'front@': rewardCell({ at: [-126, 44], side: 120 }),
    arrow: image('art://glyph-arrow-right', { at: [0, 44], size: [56, 56], color: INK.second }),
    'back@': rewardCell({ at: [126, 44], side: 120 }),
    'control@Stepper': stepper({ at: [0, -70], size: [300, 56] }),
    'btnCancel@': closeOnTap(btn('取消', { at: [-136, -166], size: [220, 70], color: 'jade' })),
    'btnSure@': btn('兑换', { at: [136, -166], size: [220, 70] }),
  },
);

/**
 * Asks how many of a prize the player wants in exchange for fragments. A skin can be obtained only once, so its number
 * can't be changed.
 */
@window('hall_summon://uiPanicExchangeConfirm', layout)
export class uiPanicExchangeConfirm extends formOf(layout) {
  /**
   * Null until the first `reload`; it keeps the last award after the window closes.
   */
  private award: AwardRow | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.control.changed.on(() => this.showCount());
    this.control.refused.on(() => hub.UiToast.showToast('碎片不足', 2));
    UIEventListener.Get(this.btnSure).Click(() => void this.exchange(), AudioName.btnclose);
  }

  override reload(award: AwardRow): void {
    const { item_id, cost_item_id, cost_item_num, prize_name } = award;
    // Stored before the stepper is touched, because the `changed` handler draws from this field.
    this.award = award;
    this.prizeName.text = prize_name;

    const isDress = D.itemList[item_id]?.itemType === ItemType.DRESS;
    // With the stepper hidden, the value of 1 set below stays as it is, which keeps a skin to a
    // single exchange.
    this.control.node.active = !isDress;
    // Rounds down to whole exchanges: 186 fragments at 50 each allow 3. At 240 each the result is
    // 0, which the next line raises to 1 so that the window still shows one exchange.
    const affordableCount = Math.floor(countOf(cost_item_id) / cost_item_num);
    this.control.most = Math.max(1, affordableCount);
    this.control.value = 1;
    // Draws the new award even if the stepper already stood at 1 and has no change to report.
    this.showCount();
  }

  private showCount(): void {
    // The stepper is connected in `init`, before there is an award to draw.
    if (!this.award) return;
    const { item_id, item_num, cost_item_id, cost_item_num } = this.award;
    const count = this.control.value;
    // Both sides grow with the count: at 50 fragments for 2 items, a count of 3 shows 150 and 6.
    showReward(this.front, { prop_id: cost_item_id, prop_num: cost_item_num * count });
    showReward(this.back, { prop_id: item_id, prop_num: item_num * count });
  }

  /** Closes the window immediately, whether or not the exchange succeeds. */
  private async exchange(): Promise<void> {
    // Read before the window closes, so the request uses the number that the player confirmed.
    const count = this.control.value;
    this.hide();
    const response = await hub.duihuanManager.duihuan(this.award!, null, null, SHOWN_BY_SERVER, count);
    // An empty response sends no event, so listeners don't react to a failed exchange.
    if (response) eventMananger.sendEvent(EventName.on_summon_exchange_success);
  }
}
