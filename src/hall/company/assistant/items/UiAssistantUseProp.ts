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
/** Delay between two items while the player holds one down, in seconds. */
const REPEAT_DELAY = 0.3;

/** Gives items to an assistant: one per tap, or one after another while an item is held down. */
@window('ui_assistant://prefab/uiassistantuseprop', layout, 'UiAssistantUseProp')
export class UiAssistantUseProp extends formOf(layout) {
  private offer: Offer = { items: [], assistant_id: 0, desc: '', useType: 0 };
  /** The item that was tapped but not given yet, and the item that is being held down. */
  private tappedItem: LoveItemRow | null = null;
  private held: LoveItemRow | null = null;
  /** Ensures that only one loop gives items. Another press merely keeps that loop running. */
  private readonly giveLoop = new OneAtATime();

  override onEnable(): void {
    fadeBeforeClose(this);
  }

  override reload(offer: Offer): void {
    this.offer = { ...offer, items: offer.items.filter(({ id }) => D.itemList[id]) };
    this.lb_desc.text = offer.desc;
    transformOf(this.node).width = Math.max(MIN_WIDTH, 112 * this.offer.items.length + 28);
    this.draw();
  }

  @listen_method(EventName.on_bag_itemChange)
  draw(): void {
    repeat(this.items, propCell, this.offer.items, (node, item) => {
      showProp(node, item, this.isDouble(item));
      UIEventListener.Get(node).Press((on) => this.press(item, on));
    });
  }

  private isDouble({ ASid }: LoveItemRow): boolean {
    return this.offer.useType === UseType.GIFT && ASid === this.offer.assistant_id;
  }

  private press(item: LoveItemRow, on: boolean): void {
    this.held = on ? item : null;
    if (!on) return;
    this.tappedItem = item;
    void this.giveLoop.run(() => this.give());
  }

  private async give(): Promise<void> {
    for (let item = this.takeNextItem(); item && (await this.useItem(item)); item = this.takeNextItem())
      await this.wait(REPEAT_DELAY);
    this.tappedItem = this.held = null;
  }

  private takeNextItem(): LoveItemRow | null {
    const item = this.tappedItem ?? this.held;
    this.tappedItem = null;
    return item;
  }

  /** Gives one item. Returns whether more can follow. */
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
    if (use_type === UseType.GIFT) eventMananger.sendEvent(EventAssistant.on_GetGift, AssistantUIType.Assistent);
    if (!isCurrent()) return false;
    this.showGain(item);
    const isFull = use_type === UseType.EXPERIENCE && reply.xp1 >= reply.xp2;
    if (isFull) this.closeBubble();
    return !isFull;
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
