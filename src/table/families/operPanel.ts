import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type Kids } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import type { Selection } from '../board/HandState.ts';
import { mjClientBase } from '../client/mjClientBase.ts';
import { mjDataBase, PASS_WIN_QUESTION } from '../client/mjDataBase.ts';
import type { Option } from '../client/offer.ts';
import { Opt_Enum_MJ as Code } from '../protocol/codes.ts';
import { signPictureOf } from '../screens/callSigns.ts';
import { showFlatTile } from '../screens/flatTiles.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameOper: OperPanel;
  }
}

/** A picture that depends on the option. `from` lists all possible ones, which are loaded in advance. */
interface OptionArt {
  from: readonly string[];
  choose(option: Option): string;
}

/**
 * A button of the panel, for one or more kinds of moves. `art` is the name of a round picture, such as `peng`, or the
 * full address of a picture. It may depend on the option.
 */
export interface OperButton {
  codes: readonly number[];
  art: string | OptionArt;
  size?: number | readonly [width: number, height: number];
  /** Whether each option for this move has a button of its own, with its tile on it. */
  hasButtonPerOption?: boolean;
  /** Chooses one of several options, so that the player isn't asked which one. */
  pickOption?(options: readonly Option[]): Option;
  /** Set if the player chooses tiles in the hand before answering. Returns what they may choose. */
  selectionFor?(options: readonly Option[]): Selection;
}

/** For buttons after which the player taps one tile of their hand. Returns the function for `selectionFor`. */
export const selectTile =
  (tip: string) =>
  (options: readonly Option[]): Selection => ({
    code: options[0]!.operCode,
    tip,
    allowed: options.map(({ paiArr: [tile] }) => tile!.paiVal),
  });

export const firstOption = ([option]: readonly Option[]) => option!;

/** The buttons that most games have. */
export const BUTTONS = {
  pass: { codes: [Code.OPT_GUO], art: 'guo', size: 92 },
  gang: { codes: [Code.OPT_MGANG, Code.OPT_AGANG, Code.OPT_BGANG, Code.YING_GANG, Code.JING_GANG], art: 'gang' },
  peng: { codes: [Code.OPT_PENG], art: 'peng', pickOption: firstOption },
  chi: { codes: [Code.OPT_CHI], art: 'chi' },
  hu: { codes: [Code.OPT_HU], art: 'hu', size: 114, pickOption: firstOption },
} satisfies Record<string, OperButton>;

const CONTINUE_BUTTON: OperButton = {
  codes: [Code.YING_CONTINUE, Code.JING_CONTINU],
  art: 'jixu',
  pickOption: firstOption,
};
const END_BUTTON: OperButton = { codes: [Code.JINGY_END], art: 'jieshu', pickOption: firstOption };
/**
 * Returns the buttons for games in which a player who could win may also play on for a higher win. `own` are the
 * additional buttons of a game. They appear next to the button for the win.
 */
export const openEndedButtons = (...own: readonly OperButton[]) => [
  BUTTONS.pass,
  BUTTONS.hu,
  ...own,
  BUTTONS.peng,
  BUTTONS.chi,
  CONTINUE_BUTTON,
  END_BUTTON,
];

interface OperOptions {
  /** The buttons for the player's possible moves, from right to left. */
  buttons: readonly OperButton[];
  /**
   * Whether a player who declines a win is asked to confirm it, unless `isguoHuTip` is false in the `gameConfig` of the
   * table.
   */
  asksBeforePassing?: boolean;
  /**
   * Whether a player who makes a kong from their own hand first sees its tiles and has to tap them, even if no other
   * kong is possible.
   */
  previewsKongs?: boolean;
  /** Whether a button that closes the panel is added if declining isn't one of the offered moves. */
  canAlwaysClose?: boolean;
  /** Whether a sound announces the player's turn even if they can only discard. */
  playsSoundEachTurn?: boolean;
  /**
   * Whether runs (three tiles in sequence) are shown in rising order, because the server lists the claimed tile second.
   */
  sortsRuns?: boolean;
}

/**
 * Maximum number of options, such as possible kongs, that are shown tile by tile. If there are more, equal tiles are
 * shown once, with their number.
 */
const MAX_DETAILED = 3;
/** How far the tile that the player would claim is raised among the tiles of an option, in pixels. */
const CLAIMED_RAISE = 8;
const OPTION_GAP = 22;
/** Width of the space next to a move's options, for the button that closes them and shows all moves again. */
const BACK_BUTTON_SPACE = 104;
/** Space between two buttons for possible moves. */
const BUTTON_GAP = 10;
const TILE_WIDTH = 46;
/** Distance from the top of a move's button to the middle of the tile that stands on it. */
const TILE_RISE = 7;
const OUTLINE = { outline: '#12071F', outlineWidth: 6 };
/** The hint next to the buttons about which tiles to choose. */
const TIP_STYLE = { ...OUTLINE, fontSize: 28, weight: 700, color: INK.cream } as const;
/** Style of the text above a move's button, and above the tile on it. */
const NOTE_STYLE = { ...OUTLINE, fontSize: 24, weight: 900, color: GOLD[1] } as const;
const [NOTE_Y, TILE_NOTE_Y] = [66, 112];
/** Style of the number on a tile that stands for several equal ones. */
const COUNT_STYLE = { fontSize: 22, weight: 900, color: '#ffffff', outline: '#7C0F18', outlineWidth: 6 } as const;

export const operLayout = screen({
  'root@': autoLayout({ at: [502, -134], anchor: [1, 0.5], layout: { spacingX: BUTTON_GAP, align: 'middle' } }, {}),
  'selectBox@': darkPanel(
    { at: [502, -134], size: [640, 104], anchor: [1, 0.5], hidden: true },
    {
      'bgselect@': autoLayout({ at: [-76, 0], anchor: [1, 0.5], layout: { spacingX: OPTION_GAP } }, {}),
      'btnqx@': roundBtn('art://glyph-back', { at: [-40, 0], size: [56, 56] }),
    },
  ),
});

/**
 * Shows a button for each move that the player can make now, except for discarding. If a move is possible with
 * different tiles, the player then chooses among them.
 */
export class OperPanel extends formOf(operLayout) {
  protected readonly options: OperOptions = { buttons: openEndedButtons(BUTTONS.gang), asksBeforePassing: true };
  protected offeredOptions: Option[] = [];
  private winButton: Node | null = null;
  /** The hint about which tiles to choose for a move. */
  private tip: Node | null = null;
  /** The text above the button of each possible move. */
  readonly notes = new Map<Option, Label>();
  private onAnswer: ((option: Option) => void) | null = null;
  private selectInHand: (selection: Selection | null) => void = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnqx).Click(() => this.showOptions(null));
  }

  /** Pictures that are loaded in advance: those of the buttons, and those that announce the chosen move. */
  get pictures(): string[] {
    const pictures: string[] = [];
    for (const { art, codes } of this.options.buttons) {
      const names = typeof art === 'string' ? [art] : art.from;
      pictures.push(...names.map(artOf));
      pictures.push(...codes.flatMap((code) => signPictureOf(code) ?? []));
    }

    return pictures;
  }

  /**
   * Whether the buttons for the moves are visible. They are hidden while the player chooses tiles for one of the moves.
   */
  get isOffering(): boolean {
    return this.node.active && this.root.active && !this.tip?.isValid;
  }

  /**
   * Shows buttons for the options and passes the chosen one to `answer`. If `answer` is null, the buttons can't be
   * pressed. For moves that need tiles from the player's hand, `select` starts the choice of the tiles. Calling it with
   * null cancels the choice.
   */
  ask_oper_select(
    options: Option[],
    answer: ((option: Option) => void) | null,
    select: (selection: Selection | null) => void = () => {},
  ): void {
    this.offeredOptions = options;
    this.onAnswer = answer;
    this.selectInHand = select;

    // There is no button for discards, so a player who can only discard sees no panel.
    const hasButtons = this.options.buttons.some((button) => this.optionsOf(button).length);

    // Not played in `reload`, which also shows the same buttons again when a player cancels the choice of tiles.
    const playsSound = hasButtons || this.options.playsSoundEachTurn;
    if (playsSound) hub.AudioHelper.Self?.playClip(AudioName.oper_show);

    if (!hasButtons) {
      this.hide();
      return;
    }

    // The chat panel would cover the buttons.
    hideWindows('Mjchat');
    (this as OperPanel).show();
  }

  /** Replaces all buttons by those for the offered moves. */
  override reload(): void {
    this.removeButtons();
    this.winButton = null;

    // The first button that is added appears on the left.
    const buttonsFromLeft = [...this.options.buttons].reverse();
    for (const button of buttonsFromLeft) this.addButtonsFor(button);

    const canPass = this.optionsOf(BUTTONS.pass).length > 0;
    const needsCloseButton = this.options.canAlwaysClose && !canPass;
    if (needsCloseButton) this.addRoundButton('guo', () => this.hide());

    this.showNotes();

    // Arranged now, because otherwise the buttons would overlap until the next frame, and a quick tap could hit the
    // pass button by mistake.
    this.root.component(Layout)!.arrange();
    this.addWinRays();
  }

  /** Adds one button for all possible moves of a kind, or one for each of them. Adds none if no such move is possible. */
  private addButtonsFor(button: OperButton): void {
    const options = this.optionsOf(button);
    if (button.hasButtonPerOption) {
      for (const option of options) this.addButton(button, [option]);
      return;
    }

    if (options.length) this.addButton(button, options);
  }

  /** Adds a button for one or more possible moves of the same kind. */
  private addButton(button: OperButton, options: Option[]): void {
    const [option] = options as [Option];
    const [tile] = option.paiArr;
    const art = typeof button.art === 'string' ? button.art : button.art.choose(option);

    // For some moves, the player first chooses tiles in the hand. If the move names no tiles, there are none to choose.
    const selectionFor = tile ? button.selectionFor : undefined;
    const onPress = () => {
      if (selectionFor) this.selectInHand(selectionFor(options));
      else this.pressButton(options);
    };

    const node = this.addRoundButton(art, onPress, button.size);
    if (option.operCode === Code.OPT_HU) this.winButton = node;

    // An empty text above the button, which `showNotes` fills. It is higher if there is a tile on the button.
    const showsTile = !!button.hasButtonPerOption;
    const noteY = showsTile ? TILE_NOTE_Y : NOTE_Y;
    const noteNode = buildNode(text('', { ...NOTE_STYLE, at: [0, noteY] }), 'note', node);
    this.notes.set(option, noteNode.component(Label)!);

    if (!showsTile || !tile) return;

    const tileNode = addTileTo(node, tile.paiVal);
    // Most of the tile is outside the button, but players tap it as well.
    if (this.onAnswer) UIEventListener.Get(tileNode).Click(onPress);
  }

  /** Updates the text above the buttons. The value of a win may arrive after the win was offered. */
  showNotes(): void {
    const data = tableData(mjDataBase);
    for (const [option, label] of this.notes) label.text = data.buttonNoteOf(option) ?? '';
  }

  private removeButtons(): void {
    this.showOptions(null);
    this.root.removeChildren();
    this.notes.clear();
  }

  /**
   * In coin rooms, rays of light turn behind the button for a win. They are added to the button that is drawn first, so
   * that they appear behind all buttons.
   */
  private addWinRays(): void {
    const { winButton } = this;
    if (!winButton || !globalData.isForCoins()) return;

    const firstButton = this.root.children[0]!;
    const distance = winButton.x - firstButton.x;
    const rays = buildNode(image('art://light-rays', { at: [distance, 0], size: [300, 300], glow: true }), 'rays');
    firstButton.add(rays, 0);
    tween(rays).by(12, { angle: -144 }).forever().start();
  }

  /** Adds a button whose picture grows to its full size. For players who only watch, it can't be pressed. */
  private addRoundButton(art: string, onPress: () => void, buttonSize: OperButton['size'] = 102): Node {
    const size = typeof buttonSize === 'number' ? ([buttonSize, buttonSize] as const) : buttonSize;
    const node = buildNode(group({ size }, {}), art, this.root);
    const picture = buildNode(image(artOf(art), { size }), 'art', node);

    const canAnswer = !!this.onAnswer;
    if (canAnswer) UIEventListener.Get(node).Click(onPress);

    // The button itself keeps its size. Otherwise the whole row would move, and a tap could hit the pass button instead.
    picture.setScale(0.5);
    tween(picture).to(0.15, { scale: 1 }, { ease: 'backInOut' }).start();

    return node;
  }

  /**
   * Called while the player chooses tiles in their hand: shows only a hint, a button to go back and, if another choice
   * follows, a button to continue. Null shows all buttons again.
   */
  showSelection(selection: Selection | null): void {
    if (!selection) {
      (this as OperPanel).show();
      return;
    }

    this.removeButtons();
    this.tip = buildNode(text(selection.tip, TIP_STYLE), 'tip', this.root);
    if (selection.next) this.addRoundButton('jixu', () => this.selectInHand(selection.next!()));
    this.addRoundButton('guo', () => this.selectInHand(null), BUTTONS.pass.size);
  }

  /** Shows or hides the hint about which tiles to choose for a move. */
  showTip(on: boolean): void {
    if (this.tip?.isValid) this.tip.active = on;
  }

  protected optionsOf({ codes, pickOption }: OperButton): Option[] {
    const options = this.offeredOptions.filter(({ operCode }) => codes.includes(operCode));
    return pickOption && options.length ? [pickOption(options)] : options;
  }

  /**
   * Answers with the button's only option. If there are several, or if a kong is shown before it is made, the player
   * chooses among the tiles first. Passing on a win may have to be confirmed.
   */
  protected pressButton(options: Option[]): void {
    const [option] = options as [Option];
    const { operCode } = option;

    const isOwnKong = operCode === Code.OPT_AGANG || operCode === Code.OPT_BGANG;
    const showsTilesFirst = isOwnKong && this.options.previewsKongs;
    if (options.length > 1 || showsTilesFirst) {
      this.showOptions(options);
      return;
    }

    const couldWin = this.offeredOptions.some((offered) => offered.operCode === Code.OPT_HU);
    const passesOnWin = operCode === Code.OPT_GUO && couldWin;
    if (passesOnWin && this.mustConfirmPassing()) {
      void this.askToPass(option);
      return;
    }

    this.answerWith(option);
  }

  /** Whether a player who could win is asked to confirm that they pass. The game and the table's data decide. */
  private mustConfirmPassing(): boolean {
    const { isguoHuTip: isConfirmationOn = true } = tableData(mjDataBase).gameConfig;
    return isConfirmationOn && !!this.options.asksBeforePassing;
  }

  private async askToPass(passOption: Option): Promise<void> {
    const { offer } = tableClient(mjClientBase);
    const isConfirmed = await offer.confirm(PASS_WIN_QUESTION);
    if (isConfirmed) this.answerWith(passOption);
  }

  /**
   * Shows the tiles of each option for the pressed button, so that the player can choose. Null shows the buttons again.
   */
  private showOptions(options: Option[] | null): void {
    this.root.active = !options;
    this.selectBox.active = !!options;
    this.bgselect.removeChildren();
    if (!options) return;

    const isGrouped = options.length > MAX_DETAILED;
    const shownOptions = this.options.sortsRuns ? options.map(sortRun) : options;
    const tilesByOption = shownOptions.map((option) => tilesOf(option, isGrouped));

    for (const [index, option] of options.entries()) {
      const tiles = tilesByOption[index]!;
      const optionNode = buildNode(optionLayout(tiles, claimedValueOf(option)), String(index), this.bgselect);
      for (const [tileIndex, { value }] of tiles.entries()) {
        const tileNode = optionNode.child(String(tileIndex))!;
        showFlatTile(tileNode, value);
      }
      UIEventListener.Get(optionNode).Click(() => this.answerWith(option));
    }

    // The row is laid out only in the next frame, so its width is computed here.
    const tileCount = tilesByOption.flat().length;
    const rowWidth = tileCount * TILE_WIDTH + (options.length - 1) * OPTION_GAP;
    transformOf(this.selectBox).width = rowWidth + BACK_BUTTON_SPACE;
  }

  protected answerWith(option: Option): void {
    this.hide();
    this.onAnswer?.(option);
  }
}

/** Shows a tile on top of a move's button, where it doesn't cover the character. */
function addTileTo(button: Node, tileValue: number): Node {
  const y = transformOf(button).height / 2 + TILE_RISE;
  const tileNode = buildNode(flatTile(TILE_WIDTH, { at: [0, y] }), 'tile', button);
  showFlatTile(tileNode, tileValue);
  return tileNode;
}

/** Returns the option with its tiles in rising order if it is a run. */
function sortRun(option: Option): Option {
  if (option.operCode !== Code.OPT_CHI) return option;
  return { ...option, paiArr: [...option.paiArr].sort((a, b) => a.paiVal - b.paiVal) };
}

/**
 * Returns the value of the discarded tile that a run (three tiles in sequence) would claim, or undefined for other
 * moves. This tile is drawn slightly higher than the rest of the run.
 */
function claimedValueOf({ operCode, paiArr }: Option): number | undefined {
  if (operCode !== Code.OPT_CHI) return undefined;

  const { latest } = tableData(mjDataBase).board;
  const claimableValues = latest?.tiles.map(({ value }) => value) ?? [];
  // Several tiles can be claimed if they were turned up after a kong. The server lists the claimed one second.
  const secondValue = paiArr[1]?.paiVal;
  return claimableValues.find((value) => value === secondValue) ?? claimableValues[0];
}

const artOf = (art: string) => (art.includes('://') ? art : `art://tiles/op-${art}`);

interface OptionTile {
  value: number;
  /** The number of copies of this tile. */
  count: number;
}

/**
 * Returns the tiles that are shown for an option. Equal tiles are combined if `isGrouped` is set. Otherwise, the first
 * three tiles of a concealed kong are face down.
 */
function tilesOf({ operCode, paiArr }: Option, isGrouped: boolean): OptionTile[] {
  const values = paiArr.map(({ paiVal }) => paiVal);
  if (isGrouped) {
    const countOf = (value: number) => values.filter((other) => other === value).length;
    return [...new Set(values)].map((value) => ({ value, count: countOf(value) }));
  }

  const isConcealedKong = operCode === Code.OPT_AGANG;
  return values.map((value, index) => {
    const isFourthTile = index === 3;
    const isFaceDown = isConcealedKong && !isFourthTile;
    // The value 0 shows the back of a tile.
    return { value: isFaceDown ? 0 : value, count: 1 };
  });
}

/** Lays out the tiles of an option in a row. If a tile stands for several, their number is shown on it. */
function optionLayout(tiles: readonly OptionTile[], claimedValue: number | undefined) {
  const parts: Kids = {};
  const middleIndex = (tiles.length - 1) / 2;
  for (const [index, { value, count }] of tiles.entries()) {
    const x = (index - middleIndex) * TILE_WIDTH;
    const y = value === claimedValue ? CLAIMED_RAISE : 0;
    parts[index] = flatTile(TILE_WIDTH, { at: [x, y] });
    if (count > 1) parts[`times${index}`] = text(`×${count}`, { ...COUNT_STYLE, at: [x + 8, -27] });
  }

  return group({ size: [tiles.length * TILE_WIDTH, 70] }, parts);
}

/** Returns a class for the panel `UiGameOper` with the buttons and settings of a game. */
export function operPanel(options: OperOptions): typeof OperPanel {
  return class extends OperPanel {
    protected override readonly options = options;
  };
}
