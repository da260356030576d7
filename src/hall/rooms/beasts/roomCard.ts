/*
 * Builds the card of one beast room and fills it with the room's state. The constructor creates
 * the nodes and attaches the clicks once, and `show` can then be called repeatedly with new data.
 * The click handlers read the room and its state at the moment of the click, so they follow the
 * latest `show`, which has to run before the first click. Entering and explaining are left to the
 * owner of the card, which also writes the remaining time into `parts.time`.
 */
import { D } from '../../../core/config/D.ts';
import type { GodBeastRoomRow } from '../../../core/state/rooms.ts';
import type { Node } from '../../../engine/Node.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { litPanel } from '../../../ui/kit/skins/litPanel.ts';
import { type CardColors, cardSkin } from '../../main/cardSkin.ts';

const CARD_SIZE = [258, 400] as const;
const PLATE_HEIGHT = 168;

/** Colors of the card for each divine beast's room, and the color of the name of its key. */
const CARD_COLORS: readonly CardColors[] = [
  ['#FFE0A0', '#E0A040', '#8E4A12', '#4A2206'],
  ['#C4FFF2', '#3CBFB4', '#11766E', '#06403E'],
  ['#FFC0A0', '#EE5A3A', '#A0201E', '#560A16'],
  ['#B8F0FF', '#3C98E0', '#1254A0', '#0A2C60'],
];
/**
 * Matched with `CARD_COLORS` by position. `show` uses one index for both lists, so they need the
 * same length.
 */
const KEY_COLORS = ['#F6952E', '#43E9DA', '#FF8A7A', '#3BC572'];
const textStyle = { color: '#ffffff', outline: '#2A1440', outlineWidth: 6, weight: 900 } as const;

/**
 * `time` and `key` are at the same place on the card, so they must not be visible together. `show`
 * switches between them.
 */
const layout = group(
  { size: CARD_SIZE },
  {
    'back@Sprite': image(null, { size: CARD_SIZE }),
    'picture@Sprite': image(null, { at: [0, 82], size: [210, 210] }),
    'lb_name@Label': text('', { at: [0, -44], font: 'title', fontSize: 34, ...textStyle }),
    'time@Label': text('', { at: [0, -88], fontSize: 22, weight: 700, color: INK.sum }),
    'key@': autoLayout(
      { at: [0, -88], layout: { spacingX: 6 } },
      {
        'lb_key@Label': text('', { fontSize: 20, weight: 700 }),
        'icon@Sprite': image(null, { size: [34, 34] }),
        'count@RichText': rich('', { fontSize: 24, weight: 900 }),
      },
    ),
    'btn_tips@': roundBtn('art://glyph-help', { at: [96, 166], size: [44, 44] }),
    'btn_enter@': btn('进入', { at: [0, -148], size: [180, 62] }),
    'lit@': image(litPanel(), { size: CARD_SIZE }),
  },
);

interface CardActions {
  enter(room: GodBeastRoomRow): void;
  /** Shows a message next to a room's card that explains how to get the key to that room. */
  explain(room: GodBeastRoomRow, card: Node): void;
}

/** Card for a divine beast's room. Shows the required keys, or how long the room stays open. */
export class RoomCard {
  readonly node: Node;
  readonly parts: FieldsOf<typeof layout>;
  /**
   * Not set until the first `show`.
   */
  private room!: GodBeastRoomRow;
  private isOpen = false;

  constructor(parent: Node, actions: CardActions) {
    this.node = buildNode(layout, 'room', parent);
    this.parts = fieldsOf(this.node, layout);
    this.node.addComponent(Button);

    const explain = () => actions.explain(this.room, this.node);
    // The choice is made at each click. For a closed room, both the card and its enter button lead
    // to the explanation of the key.
    const enterOrExplain = () => (this.isOpen ? actions.enter(this.room) : explain());
    UIEventListener.Get(this.node).Click(enterOrExplain);
    UIEventListener.Get(this.parts.btn_enter).Click(enterOrExplain);
    UIEventListener.Get(this.parts.btn_tips).Click(explain);
  }

  show(room: GodBeastRoomRow, index: number, isOpen: boolean): void {
    this.room = room;
    this.isOpen = isOpen;
    const { back, picture, lb_name, time, key, btn_tips, btn_enter, lit } = this.parts;

    // The colors repeat after the last set: with four sets, the card at index 5 gets 5 % 4 = 1,
    // the second one.
    const colorIndex = index % CARD_COLORS.length;
    back.picture = cardSkin(CARD_COLORS[colorIndex]!, ...CARD_SIZE, PLATE_HEIGHT);
    lb_name.text = room.roomname ?? '';

    // An open room shows its remaining time, and a closed one the keys that it needs.
    time.node.active = isOpen;
    // The lit frame and the colored pictures mark an open room, while a closed one is grey and
    // offers the help button.
    lit.active = isOpen;
    key.active = !isOpen;
    btn_tips.active = !isOpen;
    // The keys are filled in for an open room too, although they are hidden then.
    this.showKeys(room, KEY_COLORS[colorIndex]!);

    picture.grey = !isOpen;
    btn_enter.component(Sprite)!.grey = !isOpen;
    // The picture isn't waited for, so the rest of the card is up to date before it has loaded.
    void hub.util_ui.setStatic(picture, { url: isOpen ? room.roompic : room.roomclosepic });
  }

  /** Shows which key the room needs, and how many of the required keys the player has. */
  private showKeys({ keyItemId, keyItemNum }: GodBeastRoomRow, nameColor: string): void {
    const { lb_key, icon, count } = this.parts;
    // If the item isn't in the config table, the brackets stay empty instead of the card failing.
    lb_key.text = `【${D.itemList[keyItemId]?.itemName ?? ''}】`;
    lb_key.color = nameColor;
    void showItemIcon(icon, keyItemId);
    // With 1 key owned and 3 needed, this gives "1/3", with the owned number in yellow and the
    // rest in white.
    const writeCount = (owned: number) => `<color=#ffcc5f>${owned}</color><color=#ffffff>/${keyItemNum}</color>`;
    count.text = itemCountText(keyItemId, writeCount);
  }
}
