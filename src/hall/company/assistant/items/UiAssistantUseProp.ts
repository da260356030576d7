import { D } from '../../../../core/config/D.ts';
import { AssistantUIType } from '../../../../core/constants/AssistantUIType.ts';
import { kShopMenu } from '../../../../core/constants/menus.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventAssistant, EventName } from '../../../../core/events/EventName.ts';
import { format } from '../../../../core/tools/numbers.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { countOf } from '../../../../services/player/me.ts';
import { offerShop } from '../../../../services/rooms/entry.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { nightColumn } from '../../../../ui/common/nightColumn.ts';
import { fadeBeforeClose } from '../../../../ui/delegate/fadeBeforeClose.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { rich } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showRisingText } from '../riseFrom.ts';
import { type LoveItemRow, UseType } from '../rules/rows.ts';
import { assistantService } from '../service/assistantService.ts';
import { propCell, showProp } from './propCell.ts';

const layout = nightColumn(
  { name: 'uiassistantuseprop', size: [460, 200] },
  {
    'lb_desc@RichText': rich('', { fontSize: 22, color: INK.cream }),
    'items@': autoLayout({ size: [420, 136], layout: { spacingX: 8 } }, {}),
  },
);

interface Offer {
  items: LoveItemRow[];
  assistant_id: number;
  desc: string;
  useType: number;
}

const GAIN_NAMES: Record<number, string> = {
  [UseType.EXPERIENCE]: '经验值',
  [UseType.ENERGY]: '体力',
  [UseType.GIFT]: '亲密度',
};
const MIN_WIDTH = 300;
/** Width of an item, including the gap to the next one. */
const CELL_WIDTH = 112;
const PADDING = 28;
/** Delay between two items while the player holds one down, in seconds. */
const REPEAT_DELAY = 0.3;

/** Gives items to an assistant: one per tap, or one after another while an item is held down. */
@window('ui_assistant://prefab/uiassistantuseprop', layout, 'UiAssistantUseProp')
export class UiAssistantUseProp extends formOf(layout) {
  private offer: Offer = { items: [], assistant_id: 0, desc: '', useType: 0 };
  /** The item that was tapped but not given yet, and the item that is being held down. */
  private tappedItem: LoveItemRow | null = null;
  private heldItem: LoveItemRow | null = null;
  /**
   * Ensures that only one loop gives items. If the player presses another item meanwhile, the same loop gives it next.
   */
  private readonly giveLoop = new OneAtATime();

  override onEnable(): void {
    fadeBeforeClose(this);
  }

  override reload(offer: Offer): void {
    this.offer = { ...offer, items: offer.items.filter(({ id }) => D.itemList[id]) };
    this.lb_desc.text = offer.desc;
    transformOf(this.node).width = Math.max(MIN_WIDTH, CELL_WIDTH * this.offer.items.length + PADDING);
    this.draw();
  }

  @listen_method(EventName.on_bag_itemChange)
  draw(): void {
    repeat(this.items, propCell, this.offer.items, (node, item) => {
      showProp(node, item, this.isDouble(item));
      UIEventListener.Get(node).Press((isPressed) => this.onPress(item, isPressed));
    });
  }

  private isDouble({ ASid }: LoveItemRow): boolean {
    return this.offer.useType === UseType.GIFT && ASid === this.offer.assistant_id;
  }

  private onPress(item: LoveItemRow, isPressed: boolean): void {
    this.heldItem = isPressed ? item : null;
    if (!isPressed) return;
    this.tappedItem = item;
    void this.giveLoop.run(() => this.giveItems());
  }

  /** Gives the tapped item, and then more of it as long as the player holds it down. */
  private async giveItems(): Promise<void> {
    let item = this.takeNextItem();
    while (item && (await this.useItem(item))) {
      await this.wait(REPEAT_DELAY);
      item = this.takeNextItem();
    }

    this.tappedItem = null;
    this.heldItem = null;
  }

  private takeNextItem(): LoveItemRow | null {
    const item = this.tappedItem ?? this.heldItem;
    this.tappedItem = null;
    return item;
  }

  /**
   * Gives the assistant one item, or offers the shop if the player has none left. Returns false if no more items should
   * be given.
   */
  private async useItem(item: LoveItemRow): Promise<boolean> {
    const isCurrent = this.trackOpening();
    const { assistant_id, useType: use_type } = this.offer;

    if (!countOf(item.id)) {
      this.closeBubble();
      offerShop({ name: '道具', shopPage: kShopMenu.PROP, item: item.id });
      return false;
    }

    const reply = await assistantService.useProp({ assistant_id, use_type, item_id: item.id });
    if (!reply) return false;

    // The assistant thanks the player, even if they have closed the bubble.
    if (use_type === UseType.GIFT) eventMananger.sendEvent(EventAssistant.on_GetGift, AssistantUIType.Assistent);
    if (!isCurrent()) return false;

    this.showGain(item);

    // With enough experience for the next star, the assistant can't get any more.
    const hasFullExperience = use_type === UseType.EXPERIENCE && reply.xp1 >= reply.xp2;
    if (hasFullExperience) this.closeBubble();

    return !hasFullExperience;
  }

  private closeBubble(): void {
    hub.uiManager.HideFrm('UiCommonToast', false);
  }

  private showGain(item: LoveItemRow): void {
    const cell = this.items.children[this.offer.items.indexOf(item)];
    const gainText = `${GAIN_NAMES[this.offer.useType]}+${format(item.addval)}${this.isDouble(item) ? 'x2' : ''}`;
    if (cell) showRisingText(cell, this.node.parent!, gainText);
  }
}
