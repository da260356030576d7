/*
 * Shows the prize pool, a card for each available room and the player's balances, and lets the
 * player enter a room. The two layouts are described once: `page` for the window and `roomItem`
 * for a card, which is built anew for each room. `draw` combines the activity's data, which lists
 * room ids, with the rows of `D.Session`, which hold names and prices. A click on a card ends in
 * the event `enter_maipai_game`, so the window itself doesn't open the table. Balances are
 * refreshed separately from the cards, whenever the user or the bag changes.
 */
import { D } from '../../core/config/D.ts';
import type { ActiveType } from '../../core/constants/ActiveType.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Node } from '../../engine/Node.ts';
import { activityFormOf } from '../../hall/activities/base/ActivityForm.ts';
import { activityWindow } from '../../hall/activities/base/activityWindow.ts';
import { showHelp } from '../../hall/widgets/showHelp.ts';
import { hub } from '../../hub.ts';
import { COINS } from '../../services/player/items.ts';
import { itemCountText, me } from '../../services/player/me.ts';
import { showItemIcon } from '../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, heading, image, text, title } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card, tray } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../ui/rules/activityPage.ts';
import { formatPoolShare, formatRewardTxt, type SessionRow } from './rows.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiActMaiPaiMj: uiActMaiPaiMj;
  }
}
declare module '../../services/activity/activityTypes.ts' {
  interface ActivityData {
    [ActiveType.ActTypeMaiPai]: BuyTilesData;
  }
}
declare module '../../core/events/Events.ts' {
  interface Events {
    /**
     * The event has a single argument, which is an array. Room and activity are both numbers, so
     * the compiler doesn't notice if they are swapped.
     */
    enter_maipai_game: [game: [room_id: number, act_id: number, isNormal: boolean]];
  }
}

/**
 * The part of a key before the `@` is the name under which the class reaches the element, such as
 * `this.label_rewardPool` or `this.btn_rule`. Renaming a key therefore means changing the code
 * below as well.
 */
const page = group(
  { size: PAGE_SIZE },
  {
    pool: tray(
      { at: [0, 188], size: [560, 88] },
      {
        name: title('奖池', { at: [-200, 0], fontSize: 38 }),
        'label_rewardPool@Label': text('0', { at: [50, 0], fontSize: 44, weight: 900, color: INK.warning }),
      },
    ),
    'btn_rule@': roundBtn('art://glyph-help', { at: [396, 200], size: [48, 48] }),
    'roomlayout@': autoLayout({ at: [0, -28], layout: { spacingX: 20 } }, {}),
    own: autoLayout(
      { at: [0, -216], layout: { spacingX: 10 } },
      {
        coin: image('art://item-coin', { size: [38, 38] }),
        'my_gold@Label': text('0', { fontSize: 26, weight: 700 }),
        gap: group({ size: [30, 10] }, {}),
        crystal: image('art://item-crystal', { size: [38, 38] }),
        'my_crystals@Label': text('0', { fontSize: 26, weight: 700 }),
      },
    ),
  },
);

/**
 * Captions are anchored at their left edge and values at their right edge, so both grow towards
 * the middle of the card. A caption and its value form a row by having the same `y`.
 */
const name = (caption: string, y: number) =>
  text(caption, { at: [-104, y], anchor: [0, 0.5], fontSize: 22, color: INK.second });
const value = (y: number) => text('', { at: [104, y], anchor: [1, 0.5], fontSize: 24, weight: 900 });

/**
 * The texts that depend on the room are empty here and are filled in by `addRoom`.
 */
const roomItem = card(
  { size: [256, 304] },
  {
    'name@Label': heading('', { at: [0, 112], align: 'center' }),
    'coin@Sprite': image('art://item-coin-pile', { at: [0, 70], size: [64, 64] }),
    base: name('单倍奖励', 20),
    'label_reward@Label': value(20),
    share: name('奖池份额', -10),
    'label_rewardpool@Label': value(-10),
    tile: name('首张牌价', -40),
    'label_tile@Label': value(-40),
    'label_rise@Label': text('', { at: [0, -67], fontSize: 18, color: INK.second }),
    'enter@': btn('进入', { at: [0, -112], size: [190, 60] }),
  },
);

/**
 * The order of `room_id_arr` is also the order of the cards.
 */
export interface BuyTilesData {
  /** The rooms of the game, as ids of rows in the table `Session`. */
  room_id_arr: number[];
  reward_pool: number;
  /** How many times the player has won in this room. */
  win_count?: number;
}

/**
 * Id of a row in `D.helpInfo`. The help button is hidden if there is no such row.
 */
const HELP_ID = 8011;

/** Window with the rooms of the buy-tiles game and its reward pool. */
@activityWindow('hall_maipaimj://uiActMaiPaiMj', { title: '买牌' }, page)
export class uiActMaiPaiMj extends activityFormOf(page) {
  /**
   * `declare` only narrows the type. A normal field could reset the inherited value to undefined
   * when the object is created.
   */
  declare currDetailData: BuyTilesData;
  /**
   * With these values, `draw` shows a pool of 0 and no cards. `win_count` can be left out because
   * `draw` doesn't use it.
   */
  protected override readonly defaultDetails: Partial<BuyTilesData> = { room_id_arr: [], reward_pool: 0 };

  override init(node: Node): void {
    super.init(node);
    // This button belongs to the page and gets its handler once, unlike the buttons of the cards,
    // which are created by each `draw`.
    UIEventListener.Get(this.btn_rule).Click(() => showHelp(HELP_ID));
  }

  protected override draw({ room_id_arr, reward_pool }: BuyTilesData): void {
    this.btn_rule.active = !!D.helpInfo[HELP_ID];
    this.label_rewardPool.text = formatRewardTxt(reward_pool);
    this.showMyGold();
    // Without this, drawing again would add a second set of cards after the first.
    this.roomlayout.removeChildren();

    for (const id of room_id_arr) {
      const room = D.Session[id];
      // An id without a row in the table is skipped, so that the other rooms still appear.
      if (room) this.addRoom(id, room);
    }
  }

  private addRoom(id: number, room: SessionRow): void {
    const node = buildNode(roomItem, String(id), this.roomlayout);
    // These names hide the helper `name` and are easily confused with the method `enter`, which
    // has to be called as `this.enter`.
    const { name, coin, label_reward, label_rewardpool, label_tile, label_rise, enter } = fieldsOf(node, roomItem);
    // Reward and tile prices are all amounts of the room's own currency. The pool share is a
    // percentage and is formatted differently: a `Carve_up` of 250 becomes "2.5%".
    const formatAmount = (count: number) => dovTools.formatItemNum(room.Prop_ID, count);

    name.text = room.Session;
    // The layout already shows coins. Rooms with another currency need its icon.
    if (room.Prop_ID !== COINS) void showItemIcon(coin, room.Prop_ID);

    label_reward.text = formatAmount(room.Base_score);
    label_rewardpool.text = formatPoolShare(room);
    label_tile.text = formatAmount(room.initial);
    // With a first price of 200 and a rise of 50, the second tile costs 250 and the third 300.
    label_rise.text = `每多买一张，牌价涨${formatAmount(room.Single_time)}`;

    // The whole card can be clicked as well as its button, and both lead to the same room.
    for (const button of [node, enter]) UIEventListener.withSharedCooldown(button).Click(() => this.enter(id));
  }

  private enter(room: number): void {
    eventMananger.sendEvent(EventName.enter_maipai_game, [room, this.parms.act_id, true]);
  }

  @listen_method([EventName.on_user_change, EventName.on_bag_itemChange])
  showMyGold(): void {
    // While the window is hidden, the texts keep their old values. `draw` calls this method too,
    // so they don't depend on the events alone.
    if (!this.node.active) return;
    this.my_gold.text = dovTools.format(me().gold_bean);
    this.my_crystals.text = itemCountText(globalData.secondGoldID);
  }

  /** If a table is open, returns to the hall first. */
  override leave(): void {
    // An arrow function is needed so that `super` still works when the receiver of the event calls
    // it. If a table is open, the window closes only once that call is made.
    const close = () => super.leave();
    if (hub.scenceManager.isInGamesceen()) eventMananger.sendEvent(EventName.on_gamebf__closeroom, close);
    else close();
  }
}
