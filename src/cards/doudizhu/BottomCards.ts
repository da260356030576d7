import { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { group, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { type CardBoard, shownMultiple } from '../board/CardBoard.ts';
import { type CardClient, DESK_ITEM } from '../client/CardClient.ts';
import { BOTTOM_CARDS_TURN } from '../client/steps.ts';
import { type CardId, COVERED } from '../rules/cardIds.ts';
import { LAST_HAND_TASKS } from '../rules/tasks.ts';
import type { CardTableView, DeskPart } from '../view/CardTableView.ts';
import { cardNode, setCardPicture } from '../view/cardNode.ts';
import { CARD_SIZES } from '../view/cardPictures.ts';
import type { SeatArea } from '../view/SeatArea.ts';
import { BOMB_FLIGHT } from '../view/TableEffects.ts';
import { openShop, ownedItemCount, ToolButton } from '../view/tools.ts';

/** Id of the item with which the player can look at the bottom cards. */
const PEEK_ITEM_ID = 103;
/** Patterns of the bottom cards, numbered from 1. */
const BONUS_NAMES = ['', '对子', '单王', '顺子', '三张', '同花', '对王', '同花顺'];

/** Text for how much the bottom cards raise the stake; empty if they don't. */
export function bonusText({ pattern, factor }: CardBoard['bonus']): string {
  const name = BONUS_NAMES[pattern];
  return name && factor > 1 ? `${name} x${factor}` : '';
}

const multipleText = (multiple: number) => `x${multiple}倍`;

const PANEL_Y = 318;
/** The middle of the table, relative to the panel with the cards. */
const MIDDLE_OF_TABLE = [0, -PANEL_Y] as const;

const look = { fontSize: 24, weight: 900, color: GOLD[1], outline: '#3A1020', outlineWidth: 6 } as const;
const layout = group(
  { at: [0, PANEL_Y] },
  {
    'diPaiBg@': darkPanel({ size: [172, 72], radius: 14 }, {}),
    'beiShuLabel@Label': text(multipleText(1), { at: [-102, 0], anchor: [1, 0.5], ...look }),
    'bonus@Label': text('', { at: [102, 0], anchor: [0, 0.5], ...look }),
    'pzTaskNode@': darkPanel(
      { at: [0, -54], size: [330, 32], radius: 12, hidden: true },
      { 'task@Label': text('', { fontSize: 20, color: INK.cream }) },
    ),
  },
);

/** Shows the three bottom cards, the multiplier, and the task for the last play of the hand. */
export class BottomCards implements DeskPart {
  private readonly parts: FieldsOf<typeof layout>;
  private readonly cards: Node[];
  /** Contains the cards while they are in the middle of the table during the deal. */
  private readonly dealtCards: Node;
  private readonly peekButton: ToolButton;
  private shownIds: readonly CardId[] = [];
  private shownMultiple = 1;
  /** Whether the label still shows an older multiplier than `shownMultiple`. */
  private isMultipleHeld = false;

  constructor(
    desk: CardTableView,
    private readonly client: CardClient,
  ) {
    const node = buildNode(layout, 'DPPanel', desk.node);
    this.parts = fieldsOf(node, layout);
    this.cards = [-50, 0, 50].map((x) => cardNode(this.parts.diPaiBg, 'tiny', COVERED, [x, 0]));
    this.dealtCards = this.parts.diPaiBg.add(new Node('coming'));
    this.peekButton = new ToolButton(node, 'art://item-peek', { at: [128, 0] }, () => this.peek());
  }

  /** Looks at the bottom cards, or opens the shop if the player has no item for it. */
  private peek(): void {
    if (ownedItemCount(PEEK_ITEM_ID)) this.client.useItem(DESK_ITEM.lookAtBottomCards);
    else openShop(PEEK_ITEM_ID);
  }

  align(board: CardBoard): void {
    // Checks all seats, because the player may already have played their last card.
    const isDealt = board.seats.some(({ count }) => count > 0) || board.isOver;

    this.parts.diPaiBg.active = isDealt;
    this.showCards(board.bottom);
    this.parts.bonus.text = bonusText(board.bonus);

    const areInPlace = isDealt && !this.dealtCards.children.length;
    // Once there is a landlord, everybody is about to see the cards, so no item must be spent on them.
    const canPeek = areInPlace && !board.bottom.length && board.landlord < 0 && !board.isOver;
    this.peekButton.node.active = canPeek;
    this.peekButton.show(ownedItemCount(PEEK_ITEM_ID));

    this.parts.beiShuLabel.node.active = isDealt;
    this.showMultiple(shownMultiple(board));

    this.showTask(board);
  }

  /**
   * Leaves the cards in the middle of the table during the deal, and then moves them to their places. The player can't
   * look at them before that.
   */
  deal(seconds: number): void {
    const placeScale = CARD_SIZES.tiny[0] / CARD_SIZES.hand[0];
    this.dealtCards.removeChildren();
    for (const place of this.cards) {
      place.active = false;
      const card = cardNode(this.dealtCards, 'hand', COVERED, MIDDLE_OF_TABLE);
      card.setScale(0.8);

      const arrive = () => {
        place.active = true;
        card.destroy();
        this.align(this.client.board);
      };
      const move = () => tween(card).to(0.2, { x: place.x, y: place.y, scale: placeScale }).call(arrive).start();
      // The delay of a tween would stand still while the page is hidden.
      this.client.later(seconds, move);
    }
    this.align(this.client.board);
  }

  /** Moves copies of the cards to the landlord once they are turned up. The cards themselves stay visible. */
  giveTo(landlord: SeatArea | undefined): void {
    for (const [index, id] of this.shownIds.entries()) {
      const { x } = this.cards[index]!;
      landlord?.receiveCard(id, [x, PANEL_Y], BOTTOM_CARDS_TURN + 0.05 * index);
    }
  }

  /** Shows the multiplier. If it has grown, its cause is seen first, such as a bomb on its way. */
  private showMultiple(multiple: number): void {
    if (multiple === this.shownMultiple) return;
    const hasGrown = multiple > this.shownMultiple;
    this.shownMultiple = multiple;
    // The label will show this multiplier, too, when it is updated.
    if (hasGrown && this.isMultipleHeld) return;

    this.holdMultiple();
    if (!hasGrown) {
      this.updateMultiple();
      return;
    }

    const { node } = this.parts.beiShuLabel;
    const pop = () => this.popMultiple();
    tween(node).delay(BOMB_FLIGHT).call(pop).start();
  }

  /** Keeps the old multiplier on the screen, even if it grows further, until `popMultiple` is called. */
  holdMultiple(): void {
    this.isMultipleHeld = true;
    const { node } = this.parts.beiShuLabel;
    stopTweens(node);
    node.setScale(1);
  }

  /** Shows the current multiplier in a large size that shrinks. */
  popMultiple(): void {
    this.updateMultiple();
    tween(this.parts.beiShuLabel.node).set({ scale: 2 }).to(0.2, { scale: 1 }).start();
  }

  private updateMultiple(): void {
    this.isMultipleHeld = false;
    this.parts.beiShuLabel.text = multipleText(this.shownMultiple);
  }

  /** Hides the bonus until the cards that it is for are turned up. */
  private showBonusAfterCards(): void {
    const { node } = this.parts.bonus;
    stopTweens(node);
    node.opacity = 0;
    tween(node).delay(BOTTOM_CARDS_TURN).to(0.2, { opacity: 255 }).start();
  }

  private showTask({ task, isTaskDone }: CardBoard): void {
    this.parts.pzTaskNode.active = !!task;
    if (!task) return;
    const taskText = isTaskDone ? '任务完成' : (LAST_HAND_TASKS[task.number - 1]?.text ?? '');
    this.parts.task.text = `${taskText} x${task.factor}`;
  }

  /** Turns the cards up, or covers them if `ids` is empty. */
  private showCards(ids: readonly CardId[]): void {
    if (ids.join() === this.shownIds.join()) return;

    this.shownIds = ids;
    if (ids.length) this.showBonusAfterCards();
    for (const [index, card] of this.cards.entries()) {
      stopTweens(card);
      card.setScale(1);
      if (ids.length) turnOver(card, ids[index] ?? COVERED, 0.1 * index);
      else setCardPicture(card, 'tiny', COVERED);
    }
  }
}

/** Turns a card over so that it shows `id`. `delay` is in seconds. */
function turnOver(card: Node, id: CardId, delay: number): void {
  tween(card)
    .delay(delay)
    .to(0.2, { scaleX: 0 })
    .call(() => setCardPicture(card, 'tiny', id))
    .to(0.2, { scaleX: 1 })
    .start();
}
