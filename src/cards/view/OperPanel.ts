import type { Stop } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { RichText } from '../../engine/widgets/RichText.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, rich, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel, rowCard } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { ownRecords, ownSeat, type Turn } from '../board/CardBoard.ts';
import type { CardClient } from '../client/CardClient.ts';
import { possiblePlays } from '../rules/CardGame.ts';
import { type CardId, firstIdOf } from '../rules/cardIds.ts';
import { cardsOf, inTableOrder, patternName, type pokerPlay } from '../rules/patterns.ts';
import type { DeskLook, HandView } from './CardTableView.ts';
import { cardNode } from './cardNode.ts';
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

/** A button that only one game has. */
export interface OwnButton {
  words: string;
  color: 'gold' | 'jade' | 'paper';
  act(client: CardClient, hand: HandView): void;
}

/** The buttons for each kind of turn. */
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
  /** Hints for the current turn, and the index of the one shown last. */
  private hints: pokerPlay[] = [];
  private hintIndex = -1;

  constructor(
    parent: Node,
    y: number,
    private readonly client: CardClient,
    private readonly handView: HandView,
    private readonly look: Pick<DeskLook, 'own' | 'offers' | 'lastSeconds' | 'tips'>,
  ) {
    this.node = parent.add(new Node('OperPanel').setPosition(0, y));
    this.row = buildNode(layout, 'oper', this.node);
    this.parts = fieldsOf(this.row, layout);
    this.clock = new pokerClock(this.parts.clockNode, [0, 0], look.lastSeconds);
    this.notice = buildNode(
      darkPanel(
        { at: [0, 72], size: [370, 46], hidden: true },
        { words: rich('', { fontSize: 22, color: INK.cream }) },
      ),
      'tip2',
      this.node,
    );
    const clicks: [Node, () => void][] = [
      [this.parts.bujiaoBtn, () => client.call(false)],
      [this.parts.jiaoBtn, () => client.call(true)],
      [this.parts.buqiangBtn, () => client.call(false)],
      [this.parts.qiangBtn, () => client.call(true)],
      [this.parts.buchuBtn, () => this.pass()],
      [this.parts.yaobuqiBtn, () => this.pass()],
      [this.parts.tishiBtn, () => this.showHint()],
      [this.parts.chuBtn, () => this.playRaised()],
    ];
    const { clockNode: _, ...common } = this.parts;
    this.buttons = { ...common };
    for (const [name, { words, color, act }] of Object.entries(look.own ?? {})) {
      const node = buildNode(button(words, color), name, this.row);
      this.buttons[name] = node;
      clicks.push([node, () => act(client, handView)]);
    }
    for (const [node, act] of clicks) UIEventListener.Get(node, false).Click(act);
    handView.changed.on(() => {
      this.close();
      this.updatePlayButton();
    });
  }

  show(turn: Turn | null): void {
    if (turn !== this.turn) {
      this.turn = turn;
      this.hints = [];
      this.hintIndex = -1;
      this.close();
      const tip = turn && this.look.tips?.[turn.kind];
      this.showNotice(turn && this.client.turn.isHopeless ? '您没有牌能大过上家' : (tip ?? ''));
    }
    const { turn: own, board } = this.client;
    const isAuto = (ownSeat(board)?.auto ?? 0) > 0;
    const offeredButtons =
      !turn || isAuto ? [] : own.isHopeless ? ['yaobuqiBtn'] : (this.look.offers?.(board) ?? TURN_BUTTONS[turn.kind]);
    this.node.active = offeredButtons.length > 0;
    for (const [name, node] of Object.entries(this.buttons)) node.active = offeredButtons.includes(name);
    this.clock.show(turn ? own.endsAt : 0);
    this.updatePlayButton();
  }

  tick(): void {
    this.clock.tick();
  }

  /** Disables the play button while the raised cards can't be played. */
  private updatePlayButton(): void {
    if (!this.turn || !this.parts.chuBtn.active) return;
    const isPlayable = this.readings().length > 0;
    this.parts.chuBtn.component(Button)!.interactable = isPlayable;
    this.parts.chuBtn.opacity = isPlayable ? 255 : 150;
  }

  private readings(): pokerPlay[] {
    const { game, board } = this.client;
    const { raised } = this.handView;
    const cards = ownRecords(game, board).filter(({ val }) => raised.has(val));
    return cards.length ? possiblePlays(game, cards, board.last) : [];
  }

  private playRaised(): void {
    if (!this.handView.raised.size) return;
    this.client.turn.choose();
    const options = this.readings();
    const { prefer } = this.client.game;
    if (options.length > 1 && !prefer) this.askForPattern(options);
    else if (options[0]) this.client.play(prefer?.(options) ?? options[0]);
    else this.showInvalidPlay();
  }

  private showInvalidPlay(): void {
    this.showNotice('您选择的牌不符合规则');
    this.stopHiding = this.client.later(2, () => this.showNotice(''));
  }

  private showNotice(words: string): void {
    this.stopHiding();
    if (!this.notice.isValid) return;
    this.notice.active = !!words;
    this.notice.child('words')!.component(RichText)!.text = words;
  }

  private pass(): void {
    this.client.turn.choose();
    this.client.play(null);
  }

  /** Raises the cards of the next hint, a play that beats the last one. Starts again after the last hint. */
  private showHint(): void {
    const { game, board } = this.client;
    if (!board.last) return;
    if (this.hintIndex < 0) {
      const { res, num, minpai } = board.last;
      this.hints = game.analyser.beginCueFilter(res, num, minpai, ownRecords(game, board), true);
    }
    if (!this.hints.length) return;
    this.hintIndex = (this.hintIndex + 1) % this.hints.length;
    const cards = cardsOf(this.hints[this.hintIndex]!);
    this.handView.raise(
      cards.map(({ val }) => val),
      cards,
    );
  }

  // ---- choice when the same cards form several patterns

  private askForPattern(options: pokerPlay[]): void {
    this.close();
    const count = cardsOf(options[0]!).length;
    const perRow = count > 10 ? 1 : 2;
    const [width, height] = [Math.max(40 * count, 80) + 40, 104];
    const rows = Math.ceil(options.length / perRow);
    const size = [perRow * width + 40, rows * height + 66] as const;
    const panel = darkPanel({ at: [0, size[1] / 2 + 42], size, radius: 18 }, {});
    this.patternChooser = buildNode(panel, 'selectPanel', this.node);
    const top = (rows * height) / 2 - 14;
    buildNode(
      text('请选择出牌方式', { at: [0, top + 22], fontSize: 22, color: INK.sum }),
      'title',
      this.patternChooser,
    );
    for (const [index, option] of options.entries()) {
      const x = perRow === 1 ? 0 : (index % 2 ? 1 : -1) * (width / 2);
      const optionNode = buildNode(rowCard({ size: [width - 16, height - 8] }, {}), `way${index}`, this.patternChooser);
      optionNode.setPosition(x, top - 46 - height * Math.floor(index / perRow));
      for (const [cardIndex, id] of cardsToShow(option).entries()) {
        cardNode(optionNode, 'tiny', id, [(cardIndex - (count - 1) / 2) * 40, 14]);
      }
      buildNode(text(patternName(option.res), { at: [0, -32], fontSize: 20, weight: 700 }), 'name', optionNode);
      optionNode.addComponent(Button);
      UIEventListener.Get(optionNode, false).Click(() => this.client.play(option));
    }
  }

  /** Closes the choice. Returns false if none was open. */
  close(): boolean {
    const { patternChooser } = this;
    patternChooser?.destroy();
    this.patternChooser = null;
    return !!patternChooser;
  }
}

/** The cards of a play. Wild cards are replaced by the cards that they stand for. */
const cardsToShow = (option: pokerPlay): CardId[] =>
  inTableOrder(cardsOf(option), option.mainpai.length).map(({ val, laival }) => {
    const face = { 1: 14, 2: 15 }[laival] ?? laival;
    return laival > 0 ? firstIdOf(4 * face) : val;
  });
