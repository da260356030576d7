import { D } from '../../core/config/D.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { cardsToCover, savedLoss } from '../../services/rooms/insurance.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { image, setText, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn, setSubtitle } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { formatWithCurrency, tableCurrency } from './amounts.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameBaoPeiUseTip: uigameBaoPeiUseTip;
  }
}

const ICON_STYLE = { size: [44, 44] } as const;

const layout = dialog(
  { size: [680, 460], title: '保赔卡' },
  {
    sum: card(
      { at: [0, 64], size: [560, 130] },
      {
        words: text('本局可免输', { at: [0, 34], fontSize: 24, color: INK.second }),
        line: autoLayout(
          { at: [0, -16], layout: { spacingX: 10 } },
          {
            'currency@Sprite': image('art://item-coin', { size: [48, 48] }),
            'lb_saved@Label': text('', { fontSize: 40, weight: 900, color: '#E0701A' }),
          },
        ),
      },
    ),
    use: autoLayout(
      { at: [0, -32], layout: { spacingX: 6 } },
      { 'spr_use@Sprite': image(null, ICON_STYLE), 'lb_use@Label': text('', { fontSize: 24, weight: 700 }) },
    ),
    owned: autoLayout(
      { at: [0, -82], layout: { spacingX: 6 } },
      {
        words: text('拥有', { fontSize: 22, color: INK.second }),
        'spr_owned@Sprite': image(null, { size: [32, 32] }),
        'lb_owned@Label': text('', { fontSize: 22, color: INK.second }),
      },
    ),
    buttons: autoLayout(
      { at: [0, -160], layout: { spacingX: 28 } },
      {
        'btnok@': btn('', { color: 'jade', size: [240, 76], sub: ' ' }),
        'btnallin@': btn('购买并使用', { size: [240, 76], sub: ' ' }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/**
 * Offers insurance cards after a lost hand: shows how many of the lost coins they would give back, uses the cards that
 * the player has, and buys missing ones.
 */
@window('ui_game_base://uigameBaoPeiUseTip', layout)
export class uigameBaoPeiUseTip extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(loss: number): void {
    const insurance = hub.baoPeiCardHelper.getBaoPeiInfo();
    const [cardItem] = insurance;
    const neededCards = cardsToCover(loss, insurance);
    const ownedCards = hub.userBagManager.getValidItemCountById(cardItem);
    const savedText = (cards: number) => formatWithCurrency(savedLoss(cards, loss, insurance));

    this.showIcons(cardItem);
    this.lb_saved.text = savedText(neededCards);
    this.lb_use.text = `x${neededCards}张，免输${savedText(neededCards)}吗？`;
    this.lb_owned.text = `x${ownedCards}`;

    // The first button only uses cards that the player has, even if they cover just a part of the loss.
    const usableCards = Math.min(ownedCards, neededCards);
    setText(this.btnok, `使用${usableCards}张`);
    this.setCardButton(this.btnok, usableCards, `免输${savedText(usableCards)}`);

    // The second button covers the whole loss and buys the missing cards. It is hidden if none are missing.
    const missingCards = neededCards - ownedCards;
    const cardsWithPurchase = missingCards > 0 ? neededCards : 0;
    this.setCardButton(this.btnallin, cardsWithPurchase, `补足${missingCards}张`);
  }

  private showIcons(cardItem: number): void {
    this.currency.picture = pictureAt(tableCurrency().icon);
    const url = D.itemList[cardItem]?.itemIcon;
    if (!url) return;
    for (const sprite of [this.spr_use, this.spr_owned]) void hub.util_ui.setStatic(sprite, { url });
  }

  /** Makes the button use this many insurance cards, and buy those that are missing. With 0 cards, it is hidden. */
  private setCardButton(button: Node, cards: number, words: string): void {
    button.active = cards > 0;
    setSubtitle(button, words);
    const [cardItem] = hub.baoPeiCardHelper.getBaoPeiInfo();
    UIEventListener.Get(button).Click(() => void hub.baoPeiCardHelper.useBaoPeiCard(cards, cardItem));
  }
}
