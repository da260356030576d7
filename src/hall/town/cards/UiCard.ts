import { D } from '../../../core/config/D.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { TownCard } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { hub } from '../../../hub.ts';
import { askToConfirm } from '../../../net/questions.ts';
import { countOf } from '../../../services/player/me.ts';
import type { CardRow } from '../../../services/player/rewards/rewards.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { dim, element, fullScreen, group, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { slideIn } from '../../main/edges.ts';
import { TownItemID } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import { blockTouchesWhile } from '../shared/hold.ts';
import { Effect, playEffect } from '../views/effects.ts';
import { CARD_SIZE } from './cardFrame.ts';
import { cardItem, showCard, turnCard } from './cardItem.ts';
import { canUseWildCard } from './cardLook.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiCard: UiCard;
  }
}

/** A medal's data, as it appears in the list of medals. */
interface MedalView {
  medalid: number;
  receive: number;
  card_num: number;
}

const LIST_WIDTH = 1240;
const CARD_GAP = 4;
/** Space for parts that stick out beyond the first and the last card. */
const LIST_MARGIN = 8;
const numberStyle = { fontSize: 30, weight: 900, color: INK.sum } as const;

const layout = screen({
  'root@': closeOnTap(dim(0.85)),
  'conBg@': group(fullScreen, {
    'cardList@ListView': list({
      at: [0, 26],
      size: [LIST_WIDTH, CARD_SIZE[1] + 24],
      item: cardItem,
      horizontal: true,
      gap: CARD_GAP,
      margin: [LIST_MARGIN, 0, LIST_MARGIN, 0],
    }),
    'note@AnswerNote': answerNote('', { at: [0, 26], color: INK.cream }),
    'getInfo@': autoLayout(
      { at: [0, -196], layout: { spacingX: 6 } },
      {
        words: text('已收集', { fontSize: 26, weight: 700, color: INK.cream }),
        'haveNum@Label': text('', numberStyle),
        slash: text('/', { fontSize: 26, color: INK.cream }),
        'allNum@Label': text('', { ...numberStyle, color: INK.cream }),
      },
    ),
    'btnGet@': btn('领取勋章奖励', { at: [0, -206], size: [280, 80] }),
    hint: text('点击空白区域关闭', { at: [0, -300], fontSize: 20, color: INK.cream, opacity: 190 }),
  }),
  'titleBg@': group(
    { at: [0, 280], edge: { top: 33 }, size: [580, 94] },
    {
      ribbon: image('art://ribbon-red', { size: [580, 70] }),
      'title@Label': title('', { at: [0, 3], fontSize: 40, spacing: 4 }),
    },
  ),
  'mask@': element({ ...fullScreen, hidden: true }, (node) => void node.addComponent(BlockInput)),
});

/**
 * Shows the collectible cards of a medal (a set of cards). Players can fill gaps with wild cards, and claim the reward
 * for a complete set.
 */
@window('ui_town_cards://UiCard', layout)
export class UiCard extends formOf(layout) {
  medalid = 0;

  override init(node: Node): void {
    super.init(node);
    this.note.retried.on(() => void this.load());
    UIEventListener.Get(this.btnGet).Click(() => void blockTouchesWhile(this.mask, () => this.claim()));
  }

  override reload({ medalid, receive, card_num }: MedalView): void {
    const medal = D.medal[medalid]!;
    this.medalid = medalid;
    this.title.text = medal.name;
    this.allNum.text = `${medal.cards.length}`;
    this.showProgress({ ownedCount: card_num, isRewardClaimed: !!receive });
    this.mask.active = false;

    // Remove the cards of the medal that was shown before.
    hub.townBaseManager.cardLst = [];
    this.cardList.clear();

    slideIn([
      { group: this.titleBg, fromY: 200 },
      { group: this.conBg, fromX: 1280 },
    ]);
    void this.load();
  }

  /**
   * Fetches the medals (sets of cards) again, because the reward may have been claimed although the response was lost.
   */
  override async renew(): Promise<void> {
    const isCurrent = this.trackOpening();
    await hub.townBaseManager.medalChange();
    const medal = hub.townBaseManager.medalLst.find(({ medal_id }) => medal_id === this.medalid);
    if (!medal || !isCurrent()) return;
    this.showProgress({ ownedCount: medal.card_num, isRewardClaimed: !!medal.receive });
    void this.load();
  }

  /**
   * Shows the number of owned cards while the set is incomplete, and then the button for the reward until it has been
   * claimed.
   */
  private showProgress({ ownedCount, isRewardClaimed }: { ownedCount: number; isRewardClaimed: boolean }): void {
    const totalCount = D.medal[this.medalid]!.cards.length;
    this.haveNum.text = `${ownedCount}`;
    this.btnGet.active = !isRewardClaimed && ownedCount === totalCount;
    this.getInfo.active = !isRewardClaimed && ownedCount < totalCount;
  }

  /** Loads the player's cards. Until then, and if that fails, the cards that are already shown stay. */
  private async load(): Promise<void> {
    const manager = hub.townBaseManager;
    const isCurrent = this.trackOpening();
    const shownCount = manager.cardLst.length;
    this.note.showState('loading', shownCount);

    const response = successOrShowRefusal(await townService.getTownCardList(this.medalid));
    if (!isCurrent()) return;

    if (!response) {
      this.note.showState('failed', shownCount);
      return;
    }

    this.note.showState('loaded', true);
    manager.cardLst = response.card;
    this.setCardList();
  }

  /** Shows the cards that belong to the medal. They are centered if they don't fill the row. */
  private setCardList(): void {
    const rows = D.medal[this.medalid]!.cards.flatMap((id) => D.card[id] ?? []);
    this.cardList.node.x = Math.max(0, (LIST_WIDTH - widthOfCards(rows.length)) / 2);
    this.cardList.show('cards', rows, (cell, row) => {
      showCard(cell, row, cardOf(row));
      UIEventListener.Get(cell).Click(() => void this.onCardTap(cell, row));
    });
  }

  private async onCardTap(cell: Node, row: CardRow): Promise<void> {
    const card = cardOf(row);
    if (!card) return;
    if (canUseWildCard(card, wildCardCount())) await this.offerExchange(cell, row, card);
    else if (card.new_card === 1) await this.markSeen(card);
  }

  private async markSeen(card: TownCard): Promise<void> {
    const response = await hub.userBagManager.cancelRedPoint({ type: 1, prop_ids: [card.user_prop_id] });
    if (!response) return;
    card.new_card = 0;
    this.cardList.notifyUpdate();
  }

  /** Asks whether to spend a wild card to get this missing card. */
  private async offerExchange(cell: Node, row: CardRow, card: TownCard): Promise<void> {
    const message = `是否使用赖子卡兑换【${D.itemList[row.Id]?.itemName}】`;
    const isCurrent = this.trackOpening();
    const isConfirmed = await askToConfirm({ message, ok: '确定', cancel: '取消' });
    if (isConfirmed && isCurrent()) await blockTouchesWhile(this.mask, () => this.exchange(cell, row, card));
  }

  /** Exchanges a wild card for a missing card. */
  private async exchange(cell: Node, row: CardRow, card: TownCard): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = successOrShowRefusal(await townService.transTownCard(row.Id));
    if (!response) return;

    // The list of medals shows how many cards the player has of each.
    void hub.townBaseManager.medalChange();
    if (!isCurrent()) return;

    // The player has the card now, so turn it over in a burst of light.
    card.num = 1;
    card.new_card = 1;
    const { x, y } = this.conBg.toLocal(cell.worldPosition);
    const lightEffect = playEffect(this.conBg, Effect.LIGHT_BURST, { at: [x, y] });
    await turnCard(cell, () => showCard(cell, row, card));
    await lightEffect;
    if (!isCurrent()) return;

    this.finishCard();
    // Reload, because only the server knows the new card's ID in the bag.
    void this.load();
  }

  /** Updates the number of owned cards after one was added. The set may now be complete. */
  private finishCard(): void {
    const { cardLst } = hub.townBaseManager;
    const ownedCount = cardLst.filter(({ num }) => num > 0).length;
    this.showProgress({ ownedCount, isRewardClaimed: false });
    // If no wild card is left, redraw the missing cards, because they still offer an exchange for one.
    if (!wildCardCount()) this.cardList.notifyUpdate();
  }

  private async claim(): Promise<void> {
    const isCurrent = this.trackOpening();
    if (!successOrShowRefusal(await townService.getTownMedalReward(this.medalid))) return;
    if (isCurrent()) this.hide();
    await hub.townBaseManager.medalChange();
  }
}

const widthOfCards = (count: number): number => count * (CARD_SIZE[0] + CARD_GAP) - CARD_GAP + 2 * LIST_MARGIN;
const cardOf = ({ Id }: CardRow) => hub.townBaseManager.cardLst.find(({ card_id }) => card_id === Id);
const wildCardCount = () => countOf(TownItemID.TownItem_LaiziCard);
