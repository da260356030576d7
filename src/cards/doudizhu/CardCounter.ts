import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { Label } from '../../engine/widgets/Label.ts';
import type { Toggle } from '../../engine/widgets/Toggle.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, text } from '../../ui/kit/elements/basic.ts';
import { check } from '../../ui/kit/elements/inputs.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { type CardBoard, ownSeat } from '../board/CardBoard.ts';
import type { CardClient } from '../client/CardClient.ts';
import type { CardTableView, DeskPart } from '../view/CardTableView.ts';
import { openShop, ownedItemCount, ToolButton } from '../view/tools.ts';

/** Item ids of card counters: one that lasts for a time, and one that is used up. */
const [TIMED_COUNTER_ID, SINGLE_COUNTER_ID] = [105, 104];
const AUTO_KEY = 'card_counter_auto';
/** The card faces, from the highest to the lowest. */
const FACES = [17, 16, 15, 14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3];
const FACE_NAMES: Record<number, string | undefined> = {
  17: '大',
  16: '小',
  15: '2',
  14: 'A',
  13: 'K',
  12: 'Q',
  11: 'J',
};
const COLUMN_WIDTH = 26;

const column = (at: number) =>
  group(
    { at: [(at - 6) * COLUMN_WIDTH, 0] },
    {
      face: text(FACE_NAMES[FACES[at]!] ?? String(FACES[at]), {
        at: [0, 14],
        fontSize: 20,
        weight: 700,
        color: INK.cream,
      }),
      num: text('', { at: [0, -14], fontSize: 22, weight: 900, color: GOLD[1] }),
    },
  );

/** Leaves room for open hands, which may be shown next to the counter. */
const layout = darkPanel(
  { at: [0, 212], size: [468, 66], radius: 14, hidden: true },
  {
    'type@Label': text('剩余', { at: [-202, 0], fontSize: 22, weight: 700, color: INK.sum }),
    'valNode@': numberedKids(FACES.length, column),
  },
);
const autoLayout = darkPanel(
  { at: [0, 198], edge: { left: 20 }, size: [128, 36], radius: 12, hidden: true },
  {
    'autoUse@Toggle': check({ at: [-42, 0], scale: 0.75 }),
    words: text('自动使用', { at: [18, 0], fontSize: 18, color: INK.cream }),
  },
);

/** Card counters can't be used in tournaments and friend rooms. */
const isAllowed = () => globalData.goldSiteID > 0;

/** Shows how many cards of each face are still out or have been played. Appears once the player uses a counter. */
export class CardCounter implements DeskPart {
  private readonly board: Node;
  private readonly parts: FieldsOf<typeof layout>;
  private readonly button: ToolButton;
  private readonly auto: Toggle;
  private isHidden = false;
  private showsPlayed = false;
  /** True once a counter was requested in this hand. One is enough, even after a reconnect. */
  private isRequested = false;

  constructor(
    desk: CardTableView,
    private readonly client: CardClient,
  ) {
    const place = { at: [0, 248], edge: { left: 20 } } as const;
    this.button = new ToolButton(desk.node, 'art://item-counter', place, () => this.press());
    this.board = buildNode(layout, 'JPQPanel', desk.node);
    this.parts = fieldsOf(this.board, layout);
    const auto = buildNode(autoLayout, 'autoFlagNode', desk.node);
    this.auto = fieldsOf(auto, autoLayout).autoUse;
    this.auto.setSilently(storage.get(AUTO_KEY) !== 'false');
    this.auto.changed.on((on) => storage.set(AUTO_KEY, String(on)));
    UIEventListener.Get(this.board, false).Click(() => {
      this.showsPlayed = !this.showsPlayed;
      this.align(client.board);
    });
  }

  /** Called when a new hand starts. */
  reset(): void {
    this.isRequested = this.isHidden = this.showsPlayed = false;
  }

  /**
   * Uses a counter if the player wants one in every hand. The setting only applies to counters that are used up. A
   * player who joins in the middle of a hand has already received the state of a counter in use.
   */
  offer(): void {
    const isWanted =
      ownedItemCount(TIMED_COUNTER_ID) > 0 || (this.auto.isChecked && ownedItemCount(SINGLE_COUNTER_ID) > 0);
    if (isAllowed() && !this.isRequested && !this.client.board.counter && isWanted) this.use();
  }

  private use(): void {
    this.isRequested = true;
    this.client.useItem(2);
  }

  private press(): void {
    if (this.client.board.counter) {
      this.isHidden = !this.isHidden;
      this.align(this.client.board);
    } else if (ownedItemCount(TIMED_COUNTER_ID, SINGLE_COUNTER_ID)) this.use();
    else openShop(SINGLE_COUNTER_ID);
  }

  align(board: CardBoard): void {
    const { counter, isOver } = board;
    const isPlaying = isAllowed() && !isOver && !!ownSeat(board)?.cards.length;
    this.button.node.active = isPlaying;
    this.auto.node.parent!.active =
      isPlaying && ownedItemCount(SINGLE_COUNTER_ID) > 0 && !ownedItemCount(TIMED_COUNTER_ID);
    this.button.show(ownedItemCount(TIMED_COUNTER_ID) ? 0 : ownedItemCount(SINGLE_COUNTER_ID));
    this.board.active = isPlaying && !!counter && !this.isHidden;
    if (!counter) return;
    const counts = this.showsPlayed ? counter.played : counter.left;
    this.parts.type.text = this.showsPlayed ? '已出' : '剩余';
    for (const [at, face] of FACES.entries()) {
      const label = this.parts.valNode.children[at]!.child('num')!.component(Label)!;
      const count = counts[face] ?? 0;
      label.text = String(count);
      label.color = count ? GOLD[1] : '#8d8798';
    }
  }
}
