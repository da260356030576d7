/*
 * Builds the window that stands between the player and the start of a hand, and reports the choice
 * through two callbacks. init binds the buttons once, and reload then stores the callbacks of the
 * caller and fills the row of cards. A hand starts from the normal button, after an advertisement,
 * or when an opening card arrives; the first passes false to startHand, the other two pass true.
 * The window itself doesn't change the table.
 */
import { watchAd } from '../../core/tools/watchAd.ts';
import type { Node } from '../../engine/Node.ts';
import { giftLayout, giftPage, offerTitle, pulsingPicture } from '../../hall/activities/gifts/base/giftPage.ts';
import { AdSceneType } from '../../net/commercials/AdSceneType.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { group, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { GameModel } from '../model/GameModel.ts';
import { OPENING_CARDS } from '../model/itemConfig.ts';
import type { Goods } from '../model/RoleData.ts';
import { bestOwnedOfKind, CARD_KINDS, KIND_NAMES, remainingText } from './kinds.ts';
import { offerFormOf } from './OfferForm.ts';
import { showItem } from './showItem.ts';

/**
 * Adds the window to the shared map of forms, so that its name and its type are known wherever
 * forms are opened by name.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiActHZStart: uiActHZStart;
  }
}

const itemSlot = group(
  { size: [130, 150] },
  {
    'cell@': rewardCell({ at: [0, 20], side: 104 }),
    'name@Label': text('', { at: [0, -50], fontSize: 20, weight: 700, color: INK.cream }),
  },
);

/**
 * Keys that end in "@" become fields of the form, such as btn_ad and items. Renaming one here
 * means renaming its uses in the class.
 */
const page = giftPage(
  { size: [960, 520], color: 'ruby', motif: 'clouds', light: [0, 60] },
  {
    title: offerTitle('红中开局', 'ruby', { at: [0, 204] }),
    banner: card(
      { at: [0, 116], size: [660, 84] },
      {
        ticket: pulsingPicture('item-ticket', { at: [-282, 0], size: [66, 66] }),
        words: text('开局福卡：每一局都从三张红中开始', { at: [-40, 0], fontSize: 24, weight: 700 }),
        'btn_card@': btn('去看看', { color: 'jade', at: [252, 0], size: [130, 56] }),
      },
    ),
    'items@': autoLayout({ at: [0, -16], layout: { spacingX: 26 } }, {}),
    ways: autoLayout(
      { at: [0, -178], layout: { spacingX: 40 } },
      {
        'btn_common@': btn('普通开局', { color: 'blue', size: [280, 84] }),
        'btn_ad@': btn('红中开局', { size: [280, 84], sub: '看广告' }),
      },
    ),
  },
);

// The close button takes the player back to the hall, which a stray tap outside the window must not do.
const layout = giftLayout(page, { staysOpen: true });

/**
 * Window shown before a hand. The player either starts normally, or watches an advertisement to start with three red
 * dragons. Also lists the player's cards.
 */
@window('battle_offers://uiActHZStart', layout)
export class uiActHZStart extends offerFormOf(layout) {
  /**
   * The page above has no such key, so the type is declared by hand. With "declare", no field is
   * created that could overwrite the node with undefined.
   */
  declare btn_close: Node;
  /**
   * Does nothing until reload supplies the real callback, so an early click is harmless.
   */
  private startHand: (hasDragons: boolean) => void = () => {};
  private leaveTable: () => void = () => {};

  override init(node: Node): void {
    super.init(node);

    const { battleData } = GameModel;
    // The arrow function looks up startHand at the moment of the click. Passing this.startHand
    // itself would bind the empty initial function for good, and later calls of reload would have
    // no effect on the button.
    UIEventListener.Get(this.btn_common).Click(() => this.startHand(false));
    UIEventListener.Get(this.btn_ad).Click(() => this.watchAdvert());
    UIEventListener.Get(this.btn_card).Click(() => void battleData.openOffer('artifact_card'));
    UIEventListener.Get(this.btn_close).Click(() => this.leaveTable(), AudioName.btnclose);
  }

  /** Shows an advertisement, and then starts the hand with three red dragons. */
  private watchAdvert(): void {
    // Also looked up late, so the callback from the latest reload is used when the advertisement
    // has ended.
    const startWithDragons = () => this.startHand(true);
    watchAd(AdSceneType.ad_9, startWithDragons, { skipped: '您已跳过广告，无法获得', owner: this });
  }

  override reload(startHand: (hasDragons: boolean) => void, leaveTable: () => void): void {
    this.startHand = startHand;
    this.leaveTable = leaveTable;
    this.updateItems();
  }

  private updateItems(): void {
    repeat(this.items, itemSlot, CARD_KINDS, (node, kind) => {
      const { cell, name } = fieldsOf(node, itemSlot);
      // If the player has no card of this kind, id is the first item of the kind and held is
      // absent. The cell then still shows a picture, with "0" as its amount.
      const { id, held } = bestOwnedOfKind(kind);

      showItem(cell, id, held ? remainingText(held) : '0');
      name.text = `${KIND_NAMES[kind]}卡`;
      UIEventListener.Get(node).Click(() => {
        // Must come before the offer opens, because that window picks its tab from itemType. In
        // the other order it could open on the kind that was chosen last.
        GameModel.role.itemType = kind;
        void GameModel.battleData.openOffer('ad_blessing');
      });
    });
  }

  /**
   * Starts the hand at once if the player has just bought an opening card, with which every hand starts with three red
   * dragons.
   */
  protected override onItemsChanged(goods: readonly Goods[]): void {
    this.updateItems();
    // An entry with the number 0 doesn't count as having the card. Other goods only refresh the
    // row, and the player still has to choose how to start.
    const hasOpeningCard = goods.some(({ id, num }) => OPENING_CARDS.includes(id) && num > 0);
    if (hasOpeningCard) this.startHand(true);
  }
}
