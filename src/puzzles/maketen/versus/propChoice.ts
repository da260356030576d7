/*
 * Shows the items that the endless level offers and lets the player decide which to take along.
 * The offered items come from the level's configuration, the owned counts from the bag, and the
 * refusals from a set at module level that outlives the component. A tap on an owned item changes
 * that set and redraws the row, and a change in the bag redraws it too. `chosenProps` reads the
 * same three sources directly, so it works without the component being on screen.
 */
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { Component } from '../../../engine/Component.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { hub } from '../../../hub.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { group, image, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { type Element, type FieldsOf, fieldsOf, type NodeProps, withOwnFields } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { levelOf } from '../levels.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    PropChoice: PropChoice;
  }
}

/** Items that the player doesn't want to take into the endless game. The choice is kept from one game to the next. */
const declined = new Set<number>();

const countOf = (item: number): number => hub.userBagManager.getValidItemCountById(item);
/**
 * Without a level for the endless game the list is empty, and items missing from the item table
 * are dropped, so neither the cells nor `chosenProps` ever contain one.
 */
const offeredItems = (): readonly number[] =>
  (levelOf(C10TTL_MODE.ENDLESS)?.Usableprops ?? []).filter((item) => D.itemList[item]);

/** Returns the items that the player takes into the next endless game. */
export const chosenProps = (): number[] => offeredItems().filter((item) => countOf(item) > 0 && !declined.has(item));

const itemCell = darkPanel(
  { size: [128, 82], radius: 16 },
  {
    'icon@Sprite': image(null, { at: [-34, 0], size: [42, 58] }),
    'count@Label': text('', { at: [16, 22], font: 'text', fontSize: 20, weight: 700, color: INK.sum }),
    'mark@Sprite': image(null, { at: [28, -14], size: [30, 30], color: '#6FE0A6' }),
  },
);

const parts = withOwnFields((place: NodeProps) =>
  group(place, {
    'words@': text('携带道具', {
      at: [0, 58],
      fontSize: 22,
      weight: 700,
      color: INK.cream,
      outline: '#3A1408',
      outlineWidth: 5,
    }),
    'items@': autoLayout({ layout: { spacingX: 12 } }, {}),
  }),
);

/**
 * The items for the endless game, with a tick on those that the player takes into it. Tapping one that the player
 * doesn't have opens the shop.
 */
@registerClass('PropChoice')
export class PropChoice extends Component {
  /**
   * Assigned by `propChoice` from outside, and needed before `onEnable`, which draws at once.
   */
  parts!: FieldsOf<typeof parts>;
  /**
   * Starts as an empty function, so that `onDisable` can call it in any case.
   */
  private stopListening: Stop = () => {};

  override onEnable(): void {
    // Changes in the bag aren't heard while the component is disabled, so the row is brought up to
    // date first.
    this.draw();
    this.stopListening = eventMananger.AddListener(EventName.on_bag_itemChange, () => this.draw());
  }

  override onDisable(): void {
    this.stopListening();
  }

  private draw(): void {
    const items = offeredItems();
    this.parts.words.active = items.length > 0;
    repeat(this.parts.items, itemCell, items, (node, item) => this.fill(node, item));
  }

  private fill(node: Node, item: number): void {
    const { icon, count, mark } = fieldsOf(node, itemCell);
    const ownedCount = countOf(item);
    // The tap handler keeps this value from the time of drawing. It stays right because a change
    // in the bag draws the cell again.
    const isOwned = ownedCount > 0;

    void showItemIcon(icon, item);
    count.text = itemCountText(item, (owned) => `x${owned}`);
    icon.node.opacity = isOwned ? 255 : 120;
    mark.picture = pictureAt(isOwned ? 'art://glyph-check' : 'art://glyph-plus');
    // With a count of 0, the plus shows even if the item was declined earlier. With a count of 3,
    // the tick shows unless the item is declined.
    mark.node.active = !isOwned || !declined.has(item);
    UIEventListener.Get(node).Click(() => {
      if (isOwned) this.toggle(item);
      else showForm('c10ttlShop');
    });
  }

  /**
   * Only reached for owned items. A declined item stays in the set when its count falls to 0, so
   * it is still declined when the player gets more.
   */
  private toggle(item: number): void {
    if (declined.has(item)) declined.delete(item);
    else declined.add(item);
    this.draw();
  }
}

export const propChoice = (place: NodeProps): Element<'PropChoice' | 'UITransform'> =>
  withComponent(parts(place), 'PropChoice', PropChoice, (node) => ({ parts: fieldsOf(node, parts) }));
