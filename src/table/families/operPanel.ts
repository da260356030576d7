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
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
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

/** A button of the panel, for one or more operations. `art` is the name of a round picture, or any address. */
export interface OperButton {
  codes: readonly number[];
  art: string | ((option: Option) => string);
  size?: number | readonly [width: number, height: number];
  /** Whether each option has a button of its own, with its tile on it. */
  isEach?: boolean;
  /** Chooses one of several options, so that the player isn't asked which one. */
  pick?(options: readonly Option[]): Option;
  /** Lets the player choose tiles in the hand before answering. */
  selects?(options: readonly Option[]): Selection;
}

/** Returns the `selects` option of a button whose single tile is chosen in the hand. */
export const selectTile =
  (tip: string) =>
  (options: readonly Option[]): Selection => ({
    code: options[0]!.operCode,
    tip,
    allowed: options.map(({ paiArr }) => paiArr[0]!.paiVal),
  });

export const firstOption = ([option]: readonly Option[]) => option!;

export const PASS_BUTTON: OperButton = { codes: [Code.OPT_GUO], art: 'guo', size: 92 };
export const GANG_BUTTON: OperButton = {
  codes: [Code.OPT_MGANG, Code.OPT_AGANG, Code.OPT_BGANG, Code.YING_GANG, Code.JING_GANG],
  art: 'gang',
};
export const PENG_BUTTON: OperButton = { codes: [Code.OPT_PENG], art: 'peng', pick: firstOption };
export const CHI_BUTTON: OperButton = { codes: [Code.OPT_CHI], art: 'chi' };
export const HU_BUTTON: OperButton = { codes: [Code.OPT_HU], art: 'hu', size: 114, pick: firstOption };
const CONTINUE_BUTTON: OperButton = { codes: [Code.YING_CONTINUE, Code.JING_CONTINU], art: 'jixu', pick: firstOption };
const END_BUTTON: OperButton = { codes: [Code.JINGY_END], art: 'jieshu', pick: firstOption };
/**
 * Buttons for games in which a player who could win may also play on for a higher win. The game's own buttons are next
 * to the one for the win.
 */
export const openEndedButtons = (...own: readonly OperButton[]) => [
  PASS_BUTTON,
  HU_BUTTON,
  ...own,
  PENG_BUTTON,
  CHI_BUTTON,
  CONTINUE_BUTTON,
  END_BUTTON,
];

interface OperOptions {
  /** The buttons, in their order from the right edge. */
  buttons: readonly OperButton[];
  /** Whether passing on a win has to be confirmed. */
  asksBeforePassing?: boolean;
  /** Whether a kong from the player's own hand is shown before it is made, even if it is the only one. */
  showsKongs?: boolean;
  /** Whether the buttons can be closed even if there is nothing to pass on. */
  passesAlways?: boolean;
  /** Whether a sound announces the player's turn even if they can only discard. */
  soundsEachTurn?: boolean;
}

/** Up to this many options are shown tile by tile. If there are more, equal tiles are shown once, with their number. */
const MAX_DETAILED = 3;
/** How far the tile that would be claimed is raised. */
const CLAIMED_RAISE = 8;
const OPTION_GAP = 22;
/** Space between two buttons. */
const BUTTON_GAP = 10;
const TILE_WIDTH = 46;
/** Distance from a button's corner to the middle of the tile on it. */
const TILE_INSET = 17;
const OUTLINE = { outline: '#12071F', outlineWidth: 6 };
/** The hint next to the buttons about which tiles to choose. */
const TIP_STYLE = { ...OUTLINE, fontSize: 28, weight: 700, color: INK.cream } as const;
/** Text above a button, and above the tile on a button. */
const NOTE_STYLE = { ...OUTLINE, fontSize: 24, weight: 900, color: GOLD[1] } as const;
const [NOTE_Y, TILE_NOTE_Y] = [66, 90];
/** The number of copies, on a tile. */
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
 * Shows a button for each operation that the player may choose in addition to discarding. If there are several ways to
 * carry it out, the player then chooses one.
 */
export class OperPanel extends formOf(operLayout) {
  protected readonly options: OperOptions = { buttons: openEndedButtons(GANG_BUTTON), asksBeforePassing: true };
  protected offered: Option[] = [];
  private winButton: Node | null = null;
  /** The text above each button. */
  private readonly notes = new Map<Option, Label>();
  private answer: ((option: Option) => void) | null = null;
  private select: (selection: Selection | null) => void = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnqx).Click(() => this.showOptions(null));
  }

  /** All pictures that the panel may show, and the signs that are announced when a button is pressed. */
  get pictures(): string[] {
    return this.options.buttons.flatMap(({ art, codes }) => [
      ...(typeof art === 'string' ? [artOf(art)] : []),
      ...codes.flatMap((code) => signPictureOf(code) ?? []),
    ]);
  }

  /** Whether the buttons are visible, which they aren't while tiles are being chosen for one of them. */
  get isOffering(): boolean {
    return this.node.active && this.root.active && !this.root.child('tip');
  }

  /**
   * If `answer` is null, the buttons are only displayed. `select` lets the player choose tiles in the hand first;
   * called with null, it returns to the buttons.
   */
  ask_oper_select(
    options: Option[],
    answer: ((option: Option) => void) | null,
    select: (selection: Selection | null) => void = () => {},
  ): void {
    this.offered = options;
    Object.assign(this, { answer, select });
    const hasButtons = this.options.buttons.some((button) => this.optionsOf(button).length);
    // Played here and not in `reload`, because players who return from choosing tiles already know the buttons.
    if (hasButtons || this.options.soundsEachTurn) hub.AudioHelper.Self?.playClip(AudioName.oper_show);
    if (hasButtons) (this as OperPanel).show();
    else this.hide();
  }

  override reload(): void {
    this.clear();
    this.winButton = null;
    for (const button of [...this.options.buttons].reverse()) {
      const options = this.optionsOf(button);
      const optionGroups = button.isEach ? options.map((option) => [option]) : options.length ? [options] : [];
      for (const entry of optionGroups) this.addButton(button, entry);
    }
    if (this.options.passesAlways && !this.optionsOf(PASS_BUTTON).length) this.addRoundButton('guo', () => this.hide());
    this.showNotes();
    // Arranged now, because otherwise the buttons would overlap until the next frame, and a quick tap could hit the
    // pass button by mistake.
    this.root.component(Layout)!.arrange();
    this.addWinRays();
  }

  private addButton(button: OperButton, options: Option[]): void {
    const [option] = options as [Option];
    const art = typeof button.art === 'string' ? button.art : button.art(option);
    // An option without tiles has nothing to choose.
    const selects = option.paiArr.length ? button.selects : undefined;
    const press = () => (selects ? this.select(selects(options)) : this.press(options));
    const node = this.addRoundButton(art, press, button.size);
    if (option.operCode === Code.OPT_HU) this.winButton = node;
    const note = text('', { ...NOTE_STYLE, at: [0, button.isEach ? TILE_NOTE_Y : NOTE_Y] });
    this.notes.set(option, buildNode(note, 'note', node).component(Label)!);
    const [tile] = option.paiArr;
    if (!button.isEach || !tile) return;
    const corner = transformOf(node).width / 2 - TILE_INSET;
    showFlatTile(buildNode(flatTile(TILE_WIDTH, { at: [corner, corner] }), 'tile', node), tile.paiVal);
  }

  /** Updates the text above the buttons. The value of a win may arrive after the win was offered. */
  showNotes(): void {
    for (const [option, label] of this.notes) label.text = tableData(mjDataBase).buttonNoteOf(option) ?? '';
  }

  private clear(): void {
    this.showOptions(null);
    this.root.removeChildren();
    this.notes.clear();
  }

  /**
   * In coin rooms, rays of light turn behind the button for a win. They are added to the button that is drawn first, so
   * that they appear behind all of them.
   */
  private addWinRays(): void {
    const index = this.winButton ? this.root.children.indexOf(this.winButton) : -1;
    const [first] = this.root.children;
    if (!first || index < 0 || !globalData.isForCoins()) return;
    const widths = this.root.children.slice(0, index + 1).map((button) => transformOf(button).width);
    const x = widths.reduce((sum, width) => sum + width + BUTTON_GAP, -BUTTON_GAP) - (widths[0]! + widths.at(-1)!) / 2;
    const rays = buildNode(image('art://light-rays', { at: [x, 0], size: [300, 300], glow: true }), 'rays');
    first.add(rays, 0);
    tween(rays).by(12, { angle: -144 }).forever().start();
  }

  private addRoundButton(art: string, press: () => void, buttonSize: OperButton['size'] = 102): Node {
    const size = typeof buttonSize === 'number' ? ([buttonSize, buttonSize] as const) : buttonSize;
    const node = buildNode(group({ size }, {}), art, this.root);
    buildNode(image(artOf(art), { size }), 'art', node);
    if (this.answer) UIEventListener.Get(node).Click(press);
    node.setScale(0.5);
    tween(node).to(0.15, { scale: 1 }, { ease: 'backInOut' }).start();
    return node;
  }

  /**
   * While tiles are being chosen, only the buttons to go back and to continue are left. Null shows all buttons again.
   */
  showSelection(selection: Selection | null): void {
    if (!selection) {
      (this as OperPanel).show();
      return;
    }
    this.clear();
    buildNode(text(selection.tip, TIP_STYLE), 'tip', this.root);
    if (selection.next) this.addRoundButton('jixu', () => this.select(selection.next!()));
    this.addRoundButton('guo', () => this.select(null), PASS_BUTTON.size);
  }

  /** Shows or hides the hint about what to choose. */
  showTip(on: boolean): void {
    const tip = this.root.child('tip');
    if (tip) tip.active = on;
  }

  protected optionsOf({ codes, pick }: OperButton): Option[] {
    const options = this.offered.filter(({ operCode }) => codes.includes(operCode));
    return pick && options.length ? [pick(options)] : options;
  }

  protected press(options: Option[]): void {
    const [firstChoice] = options;
    const isKong = firstChoice!.operCode === Code.OPT_AGANG || firstChoice!.operCode === Code.OPT_BGANG;
    const isPass = firstChoice!.operCode === Code.OPT_GUO;
    const couldWin = this.offered.some(({ operCode }) => operCode === Code.OPT_HU);
    const { isguoHuTip: needsConfirm = true } = tableData(mjDataBase).gameConfig;
    if (options.length > 1 || (isKong && this.options.showsKongs)) this.showOptions(options);
    else if (isPass && couldWin && needsConfirm && this.options.asksBeforePassing) void this.askToPass(firstChoice!);
    else this.take(firstChoice!);
  }

  private async askToPass(option: Option): Promise<void> {
    const { offer } = tableClient(mjClientBase);
    if (await offer.confirm(PASS_WIN_QUESTION)) this.take(option);
  }

  /** Shows the options for the pressed button. Null goes back to the buttons. */
  private showOptions(options: Option[] | null): void {
    this.root.active = !options;
    this.selectBox.active = !!options;
    this.bgselect.removeChildren();
    const isGrouped = !!options && options.length > MAX_DETAILED;
    const claimedValue = tableData(mjDataBase).board.latest?.tiles[0]?.value;
    let tileCount = 0;
    for (const [index, option] of (options ?? []).entries()) {
      const tiles = tilesOf(option, isGrouped);
      tileCount += tiles.length;
      const entry = buildNode(
        optionLayout(tiles, option.operCode === Code.OPT_CHI ? claimedValue : undefined),
        String(index),
        this.bgselect,
      );
      tiles.forEach(({ value }, k) => void showFlatTile(entry.child(String(k))!, value));
      UIEventListener.Get(entry).Click(() => this.take(option));
    }
    // The row is laid out only in the next frame, so its width is computed here.
    transformOf(this.selectBox).width = tileCount * TILE_WIDTH + ((options?.length ?? 1) - 1) * OPTION_GAP + 104;
  }

  protected take(option: Option): void {
    this.hide();
    this.answer?.(option);
  }
}

const artOf = (art: string) => (art.includes('://') ? art : `art://tiles/op-${art}`);

interface OptionTile {
  value: number;
  /** The number of copies of this tile. */
  count: number;
}

/** The tiles of one option. Those of a concealed kong are face down, except for the fourth. */
function tilesOf({ operCode, paiArr }: Option, isGrouped: boolean): OptionTile[] {
  const values = paiArr.map(({ paiVal }) => paiVal);
  if (isGrouped) {
    return [...new Set(values)].map((value) => ({ value, count: values.filter((other) => other === value).length }));
  }
  return values.map((value, index) => ({ value: operCode === Code.OPT_AGANG && index !== 3 ? 0 : value, count: 1 }));
}

const optionLayout = (tiles: readonly OptionTile[], claimedValue: number | undefined) =>
  group(
    { size: [tiles.length * TILE_WIDTH, 70] },
    Object.fromEntries(
      tiles.flatMap(({ value, count }, index) => {
        const x = (index - (tiles.length - 1) / 2) * TILE_WIDTH;
        const tile = [index, flatTile(TILE_WIDTH, { at: [x, value === claimedValue ? CLAIMED_RAISE : 0] })] as const;
        const times = text(`×${count}`, { ...COUNT_STYLE, at: [x + 8, -27] });
        return count > 1 ? [tile, [`times${index}`, times] as const] : [tile];
      }),
    ),
  );

/** Creates a panel with other buttons or settings. */
export function operPanel(options: OperOptions): typeof OperPanel {
  return class extends OperPanel {
    protected override readonly options = options;
  };
}
