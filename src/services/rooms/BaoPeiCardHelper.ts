import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import { cardsToCover, type Insurance, NO_INSURANCE } from './insurance.ts';
import { roomRow } from './roomRows.ts';
import { type CardCount, TableCards } from './TableCards.ts';

declare module '../../hub.ts' {
  interface Hub {
    baoPeiCardHelper: BaoPeiCardHelper;
  }
}

/** The server's id for insurance cards, which refund a part of a lost hand. */
const INSURANCE_KIND = 13;

/** Name of the node with the card's picture on the insurance button. */
export const CARD_PICTURE = 'spr_card';

/** Lets the player use cards to get back part of what a lost hand has cost. */
export class BaoPeiCardHelper extends TableCards {
  /** The button on the settlement screen that offers the insurance. */
  private cardNode: Node | null = null;

  constructor() {
    super('insurance', '？');
  }

  /** Returns how cards insure a lost hand in the current room. */
  getBaoPeiInfo(): Insurance {
    const row = roomRow(globalData.goldSiteID)?.noless;
    return row?.length ? row : NO_INSURANCE;
  }

  async useBaoPeiCard(cardCount: number, card: number): Promise<void> {
    if (cardCount > 0) await this.useOrBuy(cardCount, card);
  }

  /**
   * Uses an item of another kind instead of insurance cards to get back a part of the loss. If `toast` is set, shows it
   * and leaves the windows open.
   */
  useProp(kind: number, toast = ''): Promise<void> {
    return this.runOneAtATime(async () => {
      const isUsed = await this.spend(kind);
      if (!isUsed) return;
      if (toast) hub.UiToast.showToast(toast);
      else this.closeOffer();
    });
  }

  protected override async useCards(cards: CardCount): Promise<void> {
    const isUsed = await this.spend(INSURANCE_KIND, cards);
    if (isUsed) this.closeOffer();
  }

  /** Hides everything that offers insurance for the lost hand. */
  private closeOffer(): void {
    hub.uiManager.HideFrm('uigameBaoPeiUseTip');
    if (this.cardNode?.isValid) this.cardNode.active = false;
  }

  /** Asks whether to buy the insurance cards. `onOk` receives a function that closes the question. */
  protected override askToBuy(question: string, _cost: number, onOk: (hide: () => void) => void): void {
    showAndSetUp('uigameBaoPeiCardBuyTip', (tip) => {
      const hide = () => tip.hide();
      tip.setMessage(question);
      tip.setOkClickListener(() => onOk(hide));
      tip.setCancelClickListener(hide);
    });
  }

  /**
   * Shows the insurance button on the settlement screen after a loss that cards can reduce, and hides it otherwise.
   * `score` is negative after a loss.
   */
  setShowBaoPeiCard(node: Node, score = 0): void {
    this.cardNode = node;

    const insurance = this.getBaoPeiInfo();
    const [cardItem] = insurance;
    const hasInsurance = cardItem > 0;
    const hasLost = score < 0;
    const isOffered = hasInsurance && hasLost && cardsToCover(score, insurance) > 0;
    node.active = isOffered;
    if (!isOffered) return;

    const url = D.itemList[cardItem]?.itemIcon;
    const picture = node.child(CARD_PICTURE)?.component(Sprite);
    if (url && picture) void hub.util_ui.setStatic(picture, { url });

    UIEventListener.Get(node).Click(() => this.onClickBaoPeiCard(score));
  }

  onClickBaoPeiCard(score: number): void {
    showForm('uigameBaoPeiUseTip', score);
  }
}
