import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Toggle } from '../../engine/widgets/Toggle.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, setText, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { check } from '../../ui/kit/elements/inputs.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { type CardBoard, type Counts, ownSeat } from '../board/CardBoard.ts';
import { type CardClient, DESK_ITEM } from '../client/CardClient.ts';
import type { CardTableView, DeskPart } from '../view/CardTableView.ts';
import { openShop, ownedItemCount, ToolButton } from '../view/tools.ts';

/**
 * Item ids of card counters, which show how many cards of each face are left: one that lasts for a time, and one that
 * is used up.
 */
const [TIMED_COUNTER_ID, SINGLE_COUNTER_ID] = [105, 104];
const AUTO_KEY = 'card_counter_auto';
/** Color of a count of 0. */
const NONE_COLOR = '#8d8798';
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
/** Index of the column in the middle of the panel. The caption takes the space of two columns. */
const MIDDLE_COLUMN = 6;

/** A card face with its count below. */
function faceColumn(index: number) {
  const face = FACES[index]!;
  const faceName = FACE_NAMES[face] ?? String(face);
  return group(
    { at: [(index - MIDDLE_COLUMN) * COLUMN_WIDTH, 0] },
    {
      face: text(faceName, { at: [0, 14], fontSize: 20, weight: 700, color: INK.cream }),
      'num@Label': text('', { at: [0, -14], fontSize: 22, weight: 900, color: GOLD[1] }),
    },
  );
}

/** Leaves room for open hands, which may be shown next to the counter. */
const layout = darkPanel(
  { at: [0, 212], size: [468, 66], radius: 14, hidden: true },
  {
    'btnType@': btn('剩余', { at: [-200, 0], size: [56, 42], fontSize: 20, color: 'jade' }),
    'valNode@': numberedKids(FACES.length, faceColumn),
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

/**
 * Panel that shows how many cards of each face the player can't see, or how many have been played. Appears once the
 * player has used a card counter (an item).
 */
export class CardCounter implements DeskPart {
  private readonly panel: Node;
  private readonly parts: FieldsOf<typeof layout>;
  private readonly countLabels: readonly Label[];
  private readonly button: ToolButton;
  /** Whether the player wants to use a card counter (an item that shows which cards are left) in every hand. */
  private readonly autoToggle: Toggle;
  private isHidden = false;
  private showsPlayed = false;
  /**
   * True once the client has requested to use a card counter (an item that shows which cards are left). One is enough
   * for the whole hand, even after a reconnect or if the cards are dealt again.
   */
  private isRequested = false;

  constructor(
    desk: CardTableView,
    private readonly client: CardClient,
  ) {
    const place = { at: [0, 248], edge: { left: 20 } } as const;
    this.button = new ToolButton(desk.node, 'art://item-counter', place, () => this.press());

    this.panel = buildNode(layout, 'JPQPanel', desk.node);
    this.parts = fieldsOf(this.panel, layout);
    this.countLabels = this.parts.valNode.children.map((column) => fieldsOf(column, faceColumn).num);
    for (const node of [this.panel, this.parts.btnType]) {
      UIEventListener.forQuickTaps(node).Click(() => this.showOtherCounts());
    }

    const autoPanel = buildNode(autoLayout, 'autoFlagNode', desk.node);
    this.autoToggle = fieldsOf(autoPanel, autoLayout).autoUse;
    this.autoToggle.setSilently(storage.get(AUTO_KEY) !== 'false');
    this.autoToggle.changed.on((on) => storage.set(AUTO_KEY, String(on)));
  }

  /**
   * Uses a card counter, an item that shows which cards are left. One that lasts for a time is always used; one that is
   * used up only if the player has turned on automatic use. Does nothing if a counter is already in use, for example
   * after a reconnect.
   */
  useIfWanted(): void {
    const isInUse = this.isRequested || !!this.client.board.counter;
    if (!isAllowed() || isInUse) return;

    const hasTimedCounter = ownedItemCount(TIMED_COUNTER_ID) > 0;
    const mayUseSingleCounter = this.autoToggle.isChecked && ownedItemCount(SINGLE_COUNTER_ID) > 0;
    if (hasTimedCounter || mayUseSingleCounter) this.use();
  }

  private use(): void {
    this.isRequested = true;
    this.client.useItem(DESK_ITEM.countCards);
  }

  /**
   * If a card counter is in use, shows or hides its panel. Otherwise uses one, or opens the shop if the player has
   * none.
   */
  private press(): void {
    const { board } = this.client;
    if (board.counter) {
      this.isHidden = !this.isHidden;
      this.align(board);
      return;
    }

    const hasCounter = ownedItemCount(TIMED_COUNTER_ID, SINGLE_COUNTER_ID) > 0;
    if (hasCounter) this.use();
    else openShop(SINGLE_COUNTER_ID);
  }

  /** Switches between the cards that the player can't see and those that have been played. */
  private showOtherCounts(): void {
    this.showsPlayed = !this.showsPlayed;
    this.align(this.client.board);
  }

  /** Shows the panel while a counter is in use, and the controls for using one while cards are played. */
  align(board: CardBoard): void {
    const { counter, isOver } = board;
    if (isOver) this.isRequested = this.isHidden = this.showsPlayed = false;

    const isPlaying = isAllowed() && !isOver && !!ownSeat(board)?.cards.length;
    this.showControls(isPlaying);

    this.panel.active = isPlaying && !!counter && !this.isHidden;
    if (!counter) return;

    setText(this.parts.btnType, this.showsPlayed ? '已出' : '剩余');
    this.showCounts(this.showsPlayed ? counter.played : counter.left);
  }

  /** Shows the button for using a card counter, and the setting for using one automatically. */
  private showControls(isPlaying: boolean): void {
    // While the player has a card counter that lasts for a time, those that are used up aren't needed and aren't shown.
    const hasTimedCounter = ownedItemCount(TIMED_COUNTER_ID) > 0;
    const singleCounters = hasTimedCounter ? 0 : ownedItemCount(SINGLE_COUNTER_ID);

    this.button.node.active = isPlaying;
    this.button.show(singleCounters);
    this.autoToggle.node.parent!.active = isPlaying && singleCounters > 0;
  }

  private showCounts(counts: Counts): void {
    for (const [index, face] of FACES.entries()) {
      const label = this.countLabels[index]!;
      const count = counts[face] ?? 0;
      label.text = String(count);
      label.color = count ? GOLD[1] : NONE_COLOR;
    }
  }
}
