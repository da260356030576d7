import type { Stop } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, rich, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel, rowCard } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { ownRecords, ownSeat, type Turn } from '../board/CardBoard.ts';
import type { CardClient } from '../client/CardClient.ts';
import { possiblePlays, toSentCards } from '../rules/CardGame.ts';
import { cardsOf, inTableOrder, patternName, type pokerPlay, sizeOfPlay } from '../rules/patterns.ts';
import type { DeskLook, HandView } from './CardTableView.ts';
import { cardNode } from './cardNode.ts';
import { shownId } from './PlayedCards.ts';
import { getHandPokerPos } from './places.ts';
import { pokerClock } from './pokerClock.ts';

const BUTTON_SIZE = [150, 62] as const;
const button = (words: string, color: 'gold' | 'jade' | 'paper') =>
  btn(words, { size: BUTTON_SIZE, color, hidden: true });

const layout = autoLayout(
  { layout: { spacingX: 22 } },
  {
    'clockNode@': group({ size: [72, 64] }, {}),
    'bujiaoBtn@': button('不叫', 'paper'),
    'jiaoBtn@': button('叫地主', 'gold'),
    'buqiangBtn@': button('不抢', 'paper'),
    'qiangBtn@': button('抢地主', 'gold'),
    'buchuBtn@': button('不出', 'paper'),
    'yaobuqiBtn@': button('要不起', 'paper'),
    'tishiBtn@': button('提示', 'jade'),
    'chuBtn@': button('出牌', 'gold'),
  },
);
type Parts = FieldsOf<typeof layout>;

const noticeLayout = darkPanel(
  { at: [0, 72], size: [370, 46], hidden: true },
  { 'words@RichText': rich('', { fontSize: 22, color: INK.cream }) },
);

/** Sizes in the window where the player chooses between the patterns that the selected cards can form. */
const [SMALL_CARD_WIDTH, CELL_HEIGHT] = [40, 104];

/** Panel with a title and space for a grid of this size. */
function chooserPanel(gridWidth: number, gridHeight: number) {
  const height = gridHeight + 66;
  return darkPanel(
    { at: [0, height / 2 + 42], size: [gridWidth + 40, height], radius: 18 },
    { title: text('请选择出牌方式', { at: [0, gridHeight / 2 + 8], fontSize: 22, color: INK.sum }) },
  );
}

/** A button that only one game has. */
export interface OwnButton {
  words: string;
  color: 'gold' | 'jade' | 'paper';
  act(client: CardClient, hand: HandView): void;
}

/** The usual buttons for each kind of turn. */
const TURN_BUTTONS: Record<Turn['kind'], readonly (keyof Parts)[]> = {
  call: ['bujiaoBtn', 'jiaoBtn'],
  grab: ['buqiangBtn', 'qiangBtn'],
  give: ['chuBtn'],
  lead: ['chuBtn'],
  follow: ['buchuBtn', 'tishiBtn', 'chuBtn'],
};

/** The buttons with which the player acts in their turn. */
export class OperPanel {
  readonly node: Node;
  private readonly row: Node;
  private readonly parts: Parts;
  /** All buttons by name, including those that only this game has. */
  private readonly buttons: Record<string, Node>;
  private readonly clock: pokerClock;
  private readonly notice: Node;
  /** Cancels the timer that hides the notice, so that each new text is shown for its full time. */
  private stopHiding: Stop = () => {};
  private patternChooser: Node | null = null;
  private turn: Turn | null = null;
  /** Suggested plays for the current turn, and the index of the one shown last. */
  private hints: pokerPlay[] = [];
  private hintIndex = -1;

  constructor(
    parent: Node,
    private readonly client: CardClient,
    private readonly handView: HandView,
    private readonly look: Pick<
      DeskLook,
      'buttonsY' | 'ownButtons' | 'offeredButtons' | 'visibleClockSeconds' | 'tips'
    >,
  ) {
    this.node = parent.add(new Node('OperPanel').setPosition(0, look.buttonsY));
    this.row = buildNode(layout, 'oper', this.node);
    this.parts = fieldsOf(this.row, layout);
    this.clock = new pokerClock(this.parts.clockNode, [0, 0], look.visibleClockSeconds);
    this.notice = buildNode(noticeLayout, 'tip2', this.node);

    // All parts except the clock are buttons.
    const { clockNode: _, ...commonButtons } = this.parts;
    this.buttons = { ...commonButtons };
    this.bindCommonButtons();
    for (const [name, ownButton] of Object.entries(look.ownButtons ?? {})) this.addOwnButton(name, ownButton);

    handView.changed.on(() => {
      this.close();
      this.updatePlayButton();
    });
  }

  private bindCommonButtons(): void {
    const { parts, client } = this;
    const onClick = (node: Node, act: () => void) => UIEventListener.forQuickTaps(node).Click(act);

    onClick(parts.bujiaoBtn, () => client.answerCall(false));
    onClick(parts.jiaoBtn, () => client.answerCall(true));
    onClick(parts.buqiangBtn, () => client.answerCall(false));
    onClick(parts.qiangBtn, () => client.answerCall(true));
    onClick(parts.buchuBtn, () => this.pass());
    onClick(parts.yaobuqiBtn, () => this.pass());
    onClick(parts.tishiBtn, () => this.showHint());
    onClick(parts.chuBtn, () => this.playRaised());
  }

  private addOwnButton(name: string, { words, color, act }: OwnButton): void {
    const node = buildNode(button(words, color), name, this.row);
    UIEventListener.forQuickTaps(node).Click(() => act(this.client, this.handView));
    this.buttons[name] = node;
  }

  /** Shows the buttons for the player's turn; none if it isn't their turn. */
  show(turn: Turn | null): void {
    if (turn !== this.turn) this.startTurn(turn);

    const offeredButtons = turn ? this.buttonsFor(turn) : [];
    this.node.active = offeredButtons.length > 0;
    for (const [name, node] of Object.entries(this.buttons)) node.active = offeredButtons.includes(name);

    this.clock.show(turn ? this.client.turn.endsAt : 0);
    this.updatePlayButton();
  }

  private startTurn(turn: Turn | null): void {
    this.turn = turn;
    this.hints = [];
    this.hintIndex = -1;
    this.close();

    const isHopeless = turn && this.client.turn.isHopeless;
    const tip = turn && this.look.tips?.[turn.kind];
    if (isHopeless) this.showNotice('您没有牌能大过上家');
    else this.showNotice(tip ?? '');
  }

  /** Returns the names of the buttons that the player can use in this turn. */
  private buttonsFor(turn: Turn): readonly string[] {
    const { board } = this.client;
    const isAutoPlayed = (ownSeat(board)?.auto ?? 0) > 0;
    if (isAutoPlayed) return [];
    if (this.client.turn.isHopeless) return ['yaobuqiBtn'];
    return this.look.offeredButtons?.(board) ?? TURN_BUTTONS[turn.kind];
  }

  tick(): void {
    this.clock.tick();
  }

  /** Disables the play button while the raised cards can't be played. */
  private updatePlayButton(): void {
    if (!this.turn || !this.parts.chuBtn.active) return;
    const isPlayable = this.playsOfRaisedCards().length > 0;
    this.parts.chuBtn.component(Button)!.interactable = isPlayable;
    this.parts.chuBtn.opacity = isPlayable ? 255 : 150;
  }

  /** Returns the patterns that the raised cards form and that can be played now. */
  private playsOfRaisedCards(): pokerPlay[] {
    const { game, board } = this.client;
    const { raised } = this.handView;
    const cards = ownRecords(game, board).filter(({ val }) => raised.has(val));
    return cards.length ? possiblePlays(game, cards, board.last) : [];
  }

  /** Plays the raised cards, or shows that they can't be played. */
  private playRaised(): void {
    if (!this.handView.raised.size) return;

    this.client.turn.noteChoice();
    const options = this.playsOfRaisedCards();
    const [firstOption] = options;
    if (!firstOption) {
      this.showInvalidPlay();
      return;
    }

    // If the cards form several patterns, some games choose one of them. In the others, the player is asked.
    const { choosePattern } = this.client.game;
    if (choosePattern) this.client.play(choosePattern(this.putHintFirst(options)));
    else if (options.length > 1) this.askForPattern(options);
    else this.client.play(firstOption);
  }

  /**
   * Moves the pattern of the last hint to the front if its cards are still raised. The hint shows what its wild cards
   * stand for, so the player expects exactly this play.
   */
  private putHintFirst(options: pokerPlay[]): pokerPlay[] {
    const hint = this.hints[this.hintIndex];
    const { raised } = this.handView;
    const isHintRaised =
      hint && sizeOfPlay(hint) === raised.size && cardsOf(hint).every((card) => raised.has(card.val));
    if (!isHintRaised) return options;

    const isHint = ({ res, start }: pokerPlay) => res === hint.res && start === hint.start;
    return [...options.filter(isHint), ...options.filter((option) => !isHint(option))];
  }

  private showInvalidPlay(): void {
    this.showNotice('您选择的牌不符合规则');
    this.stopHiding = this.client.later(2, () => this.showNotice(''));
  }

  private showNotice(words: string): void {
    this.stopHiding();
    if (!this.notice.isValid) return;
    this.notice.active = !!words;
    fieldsOf(this.notice, noticeLayout).words.text = words;
  }

  private pass(): void {
    this.client.turn.noteChoice();
    this.client.play(null);
  }

  /** Raises the cards of the next hint, a play that beats the last one. Starts again after the last hint. */
  private showHint(): void {
    const { game, board } = this.client;
    if (!board.last) return;

    const isFirstHint = this.hintIndex < 0;
    if (isFirstHint) {
      const { res, num, minpai } = board.last;
      this.hints = game.analyser.beginCueFilter(res, num, minpai, ownRecords(game, board), true);
    }
    if (!this.hints.length) return;

    this.hintIndex = (this.hintIndex + 1) % this.hints.length;
    const cards = cardsOf(this.hints[this.hintIndex]!);
    const ids = cards.map(({ val }) => val);
    this.handView.raise(ids, cards);
  }

  // ---- choice when the same cards form several patterns

  /** Opens a window in which the player chooses between these patterns. */
  private askForPattern(options: pokerPlay[]): void {
    this.close();

    // The patterns are shown in a grid. All of them consist of the same cards, so all cells have the same width.
    const cardCount = sizeOfPlay(options[0]!);
    const columnCount = cardCount > 10 ? 1 : 2;
    const rowCount = Math.ceil(options.length / columnCount);
    const cellWidth = Math.max(cardCount, 2) * SMALL_CARD_WIDTH + 40;
    const gridWidth = columnCount * cellWidth;
    const gridHeight = rowCount * CELL_HEIGHT;
    this.patternChooser = buildNode(chooserPanel(gridWidth, gridHeight), 'selectPanel', this.node);

    // Positions are relative to the middle of the panel.
    const firstCellX = (cellWidth - gridWidth) / 2;
    const firstCellY = gridHeight / 2 - 60;
    for (const [index, option] of options.entries()) {
      const column = index % columnCount;
      const row = Math.floor(index / columnCount);
      const optionNode = this.addPatternOption(this.patternChooser, option, cellWidth);
      optionNode.setPosition(firstCellX + column * cellWidth, firstCellY - row * CELL_HEIGHT);
    }
  }

  /** Adds a button with the cards of a play and the name of its pattern. */
  private addPatternOption(parent: Node, option: pokerPlay, width: number): Node {
    const optionNode = buildNode(rowCard({ size: [width - 16, CELL_HEIGHT - 8] }, {}), 'option', parent);
    const { game, board } = this.client;
    const ids = inTableOrder(toSentCards(game, board, option), option.mainpai.length).map(shownId);
    for (const [index, id] of ids.entries()) {
      cardNode(optionNode, 'tiny', id, [getHandPokerPos(ids.length, index, SMALL_CARD_WIDTH), 14]);
    }

    buildNode(text(patternName(option.res), { at: [0, -32], fontSize: 20, weight: 700 }), 'name', optionNode);
    optionNode.addComponent(Button);
    UIEventListener.forQuickTaps(optionNode).Click(() => this.client.play(option));

    return optionNode;
  }

  /** Closes the window for choosing a pattern. Returns false if it wasn't open. */
  close(): boolean {
    const { patternChooser } = this;
    patternChooser?.destroy();
    this.patternChooser = null;
    return !!patternChooser;
  }
}
