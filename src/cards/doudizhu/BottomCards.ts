import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { group, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { type CardBoard, shownMultiple } from '../board/CardBoard.ts';
import type { CardClient } from '../client/CardClient.ts';
import { type CardId, COVERED } from '../rules/cardIds.ts';
import { LAST_HAND_TASKS } from '../rules/tasks.ts';
import type { CardTableView, DeskPart } from '../view/CardTableView.ts';
import { cardNode, setCardPicture } from '../view/cardNode.ts';
import { openShop, ownedItemCount, ToolButton } from '../view/tools.ts';

const PEEK_ITEM_ID = 103;
/** Patterns of the bottom cards, numbered from 1. */
const BONUS_NAMES = ['', '对子', '单王', '顺子', '三张', '同花', '对王', '同花顺'];

/** Text for how much the bottom cards raise the stake; empty if they don't. */
export const bonusText = ([kind, times]: CardBoard['bonus']): string =>
  BONUS_NAMES[kind] && times > 1 ? `${BONUS_NAMES[kind]} x${times}` : '';

const look = { fontSize: 24, weight: 900, color: GOLD[1], outline: '#3A1020', outlineWidth: 6 } as const;
const layout = group(
  { at: [0, 318] },
  {
    'diPaiBg@': darkPanel({ size: [172, 72], radius: 14 }, {}),
    'beiShuLabel@Label': text('', { at: [-102, 0], anchor: [1, 0.5], ...look }),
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
  private readonly peek: ToolButton;
  private shown = '';
  private multiple = 1;

  constructor(
    desk: CardTableView,
    private readonly client: CardClient,
  ) {
    const node = buildNode(layout, 'DPPanel', desk.node);
    this.parts = fieldsOf(node, layout);
    this.cards = [-1, 0, 1].map((at) => cardNode(this.parts.diPaiBg, 'tiny', COVERED, [50 * at, 0]));
    this.peek = new ToolButton(node, 'art://item-peek', { at: [128, 0] }, () => this.look());
  }

  private look(): void {
    if (ownedItemCount(PEEK_ITEM_ID)) this.client.useItem(1);
    else openShop(PEEK_ITEM_ID);
  }

  align(board: CardBoard): void {
    const { parts } = this;
    // Checks all seats, because the player may already have played their last card.
    const isDealt = board.seats.some(({ count }) => count > 0) || board.isOver;
    parts.diPaiBg.active = isDealt;
    this.peek.node.active = isDealt && !board.bottom.length && !board.isOver;
    this.peek.show(ownedItemCount(PEEK_ITEM_ID));
    const shown = board.bottom.join();
    if (shown !== this.shown) this.turn(board.bottom);
    this.shown = shown;
    const multiple = shownMultiple(board);
    parts.beiShuLabel.node.active = isDealt;
    parts.beiShuLabel.text = `x${multiple}倍`;
    if (multiple > this.multiple) animatePop(parts.beiShuLabel.node);
    this.multiple = multiple;
    parts.bonus.text = bonusText(board.bonus);
    parts.pzTaskNode.active = !!board.task;
    if (!board.task) return;
    const [task, factor] = board.task;
    const words = `${LAST_HAND_TASKS[task - 1]?.text ?? ''} x${factor}`;
    parts.task.text = board.isTaskDone ? `任务完成 x${factor}` : words;
  }

  private turn(ids: readonly CardId[]): void {
    for (const [at, card] of this.cards.entries()) {
      stopTweens(card);
      card.setScale(1);
      if (!ids.length) {
        setCardPicture(card, 'tiny', COVERED);
        continue;
      }
      tween(card)
        .delay(0.1 * at)
        .to(0.2, { scaleX: 0 })
        .call(() => setCardPicture(card, 'tiny', ids[at] ?? COVERED))
        .to(0.2, { scaleX: 1 })
        .start();
    }
  }
}

function animatePop(node: Node): void {
  stopTweens(node);
  node.setScale(2);
  tween(node).to(0.2, { scale: 1 }).start();
}
