import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { tableData } from '../../core/state/openTable.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { NO_TILE } from '../board/HandState.ts';
import { mjDataBase, type ReadyOption } from '../client/mjDataBase.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import { closesAfterHand } from './closesAfterHand.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameting: ReadyList;
  }
}

type Waiting = ReadyOption['paiArr'][number];

export interface ReadyOptions {
  /** Sorts the tiles that the hand waits for. By default, the wild tiles come last. */
  sortTiles?(tiles: Waiting[]): Waiting[];
  /** Whether a win with this value is the highest possible one, which is highlighted. */
  isHighestValue?(times: number): boolean;
  /** Whether to show this tile next to the list, and not in it, if the other tiles need more than one line. */
  isShownAside?(value: number): boolean;
  /** Whether to also list the tiles that the hand would wait for after a discard. True by default. */
  listsPerDiscard?: boolean;
}

const CELL = { width: 72, height: 106 } as const;
const COLUMNS = 9;
/** Width of the panel, in columns, if it shows text instead of tiles. */
const TEXT_COLUMNS = 3;
const MARGIN = 16;
/**
 * Lower edge of the list of tiles that the player's hand waits for. The second value applies while buttons for possible
 * moves are shown below the list.
 */
const [ABOVE_HAND, ABOVE_BUTTONS] = [-172, -28];
/** Width of the space for the total number of tiles that the hand waits for. */
const COUNT_WIDTH = 76;
/** Color for the value of a win that is the highest possible one. */
const HIGHEST_COLOR = '#FF7A5C';

const waitCell = group(
  { size: [CELL.width, CELL.height] },
  {
    'tile@': flatTile(44, { at: [0, 16] }),
    'times@Label': text('', { at: [0, -26], fontSize: 16, weight: 700, color: INK.sum }),
    'left@Label': text('', { at: [0, -43], fontSize: 16, color: '#9FE8C8' }),
  },
);

/** Button that shows which tiles the player's hand waits for, as long as the player holds the button down. */
export const readyBtn = (y: number) =>
  image('art://tiles/op-ting', { size: [84, 84], edge: { right: 40 }, at: [560, y], hidden: true });

export const waitsLayout = group(
  {},
  {
    'tingroot@': darkPanel(
      { at: [0, -112], size: [400, 130], hidden: true },
      {
        'tingparent@': autoLayout({ at: [0, 0], layout: { kind: 'grid', fit: true } }, {}),
        'aside@': autoLayout({ layout: {} }, {}),
        'jianzihu@Label': text('', { fontSize: 30, weight: 700, color: INK.sum, hidden: true }),
        'count@Label': text('', { fontSize: 24, weight: 700, color: '#9FE8C8', hidden: true }),
      },
    ),
  },
);

// The button is placed right above the hand, because the next player's badges need the space above it.
export const readyLayout = screen({ 'btnting@': readyBtn(-162), waits: waitsLayout });

/**
 * Lists the tiles that the player's hand waits for while a button is held down. When the player touches one of their
 * tiles, the window can also list what the hand would wait for after that tile is discarded.
 */
export class ReadyList extends closesAfterHand(formOf(readyLayout)) {
  protected readonly options: ReadyOptions = {};
  /** Whether the player holds the button down. */
  private isHeld = false;

  override init(node: Node): void {
    super.init(node);
    const press = UIEventListener.Get(this.btnting);
    press.Press((isHeld) => {
      this.isHeld = isHeld;
      this.showList(isHeld ? this.data.canHuArr : null);
    });
    // Registered only once, in `init`, because the window stays loaded over several hands.
    eventMananger.AddListener(GmeventName.g_uigamemain_ting, this.click_tingByval, this);
  }

  override unload(): void {
    super.unload();
    eventMananger.RemoveListener(GmeventName.g_uigamemain_ting, this.click_tingByval, this);
  }

  private get data(): mjDataBase {
    return tableData(mjDataBase);
  }

  /** Shows or hides the button. If the player holds it down, its list shows how many tiles are left now. */
  setbtn_ting(on: boolean): void {
    this.btnting.active = on;
    if (on && this.isHeld) this.showList(this.data.canHuArr);
  }

  /** Shows what the hand would wait for after discarding this tile. With `NO_TILE`, the list is hidden. */
  click_tingByval(value: number): void {
    const { listsPerDiscard = true } = this.options;
    const isListed = value !== NO_TILE && listsPerDiscard;
    this.showList(isListed ? this.waitsWithout(value) : null);
  }

  protected waitsWithout(value: number): ReadyOption | null {
    return this.data.tingArr.get(value) ?? null;
  }

  protected showList(option: ReadyOption | null): void {
    const { sortTiles = sortPlainFirst } = this.options;
    const tiles = option && sortTiles(option.paiArr);
    showWaits(this, tiles, this.data, this.options);
    // The list would cover the hint about which tiles to choose for a move, so only one of them is shown.
    hub.uiManager.get_loaded_ui('UiGameOper')?.showTip(!this.tingroot.active);
  }
}

interface WaitsOptions extends Pick<ReadyOptions, 'isHighestValue' | 'isShownAside'> {
  /**
   * Position of the lower edge of the list of tiles. The panel extends slightly below it. By default, the list appears
   * above the player's hand.
   */
  bottom?: number;
}

type WaitsParts = FieldsOf<typeof waitsLayout>;

/** Lists the tiles that a hand waits for. Without tiles, the panel is hidden. */
export function showWaits(
  parts: WaitsParts,
  tiles: readonly Waiting[] | null,
  data: mjDataBase,
  { bottom = bottomAboveHand(), isHighestValue, isShownAside }: WaitsOptions = {},
): void {
  parts.tingroot.active = !!tiles?.length;
  if (!tiles?.length) return;

  // If nearly every tile would complete the hand, a text says so, and no tiles are listed.
  const { Tingcount: maxListed, JianziHu: waitsForAnyText } = data.gameConfig;
  const waitsForAny = tiles.length > maxListed;
  parts.jianzihu.node.active = waitsForAny;
  parts.jianzihu.text = waitsForAnyText;

  const { listed, aside } = waitsForAny ? { listed: [], aside: [] } : splitTiles(tiles, isShownAside);
  addWaitCells(parts.tingparent, listed, data, isHighestValue);
  addWaitCells(parts.aside, aside, data, isHighestValue);

  const totalCount = tiles.reduce((sum, { leavenum: tilesLeft }) => sum + tilesLeft, 0);
  parts.count.node.active = !waitsForAny;
  parts.count.text = `共${totalCount}张`;

  arrangeWaits(parts, bottom);
}

/** Returns the lower edge of a list above the player's hand, and above the buttons for possible moves if there are any. */
function bottomAboveHand(): number {
  const hasButtons = hub.uiManager.get_loaded_ui('UiGameOper')?.isOffering;
  return hasButtons ? ABOVE_BUTTONS : ABOVE_HAND;
}

/**
 * Moves the tiles for which `isShownAside` returns true out of the list, so that they can be shown next to it. They
 * stay in the list if the other tiles fit on one line.
 */
function splitTiles(tiles: readonly Waiting[], isShownAside: ReadyOptions['isShownAside'] = () => false) {
  const others = tiles.filter(({ paiVal: value }) => !isShownAside(value));
  if (others.length <= COLUMNS) return { listed: tiles, aside: [] };
  return { listed: others, aside: tiles.filter((tile) => !others.includes(tile)) };
}

/**
 * Fits the panel to its content. The tiles, or the text instead of them, are on the right. On the left are the tiles
 * that are shown next to the list, and below them the total number.
 */
function arrangeWaits({ tingroot: panel, tingparent: list, aside, jianzihu, count }: WaitsParts, bottom: number): void {
  const { columns, lines } = listSize(list.children.length, bottom);
  const listWidth = columns * CELL.width;
  const listHeight = lines * CELL.height;
  const leftWidth = count.node.active ? COUNT_WIDTH : 0;
  const panelWidth = leftWidth + listWidth + 2 * MARGIN;

  transformOf(panel).setSize(panelWidth, listHeight + 2 * MARGIN);
  panel.y = bottom + listHeight / 2;

  // Positions in the panel are measured from its middle.
  const rightX = leftWidth / 2;
  transformOf(list).width = listWidth;
  list.x = rightX;
  jianzihu.node.x = rightX;

  const leftX = (MARGIN + leftWidth - panelWidth) / 2;
  aside.x = leftX;
  aside.y = CELL.height / 4;
  count.node.x = leftX;
  count.node.y = aside.children.length ? -CELL.height / 2 : 0;
}

/** Returns how many columns and lines the list has. The tiles are distributed evenly over the lines. */
function listSize(tileCount: number, bottom: number): { columns: number; lines: number } {
  if (!tileCount) return { columns: TEXT_COLUMNS, lines: 1 };

  // If there is no room for more lines, long lists become wider instead.
  const maxLines = bottom > ABOVE_HAND ? 3 : 4;
  const neededLines = Math.min(maxLines, Math.ceil(tileCount / COLUMNS));
  const columns = Math.ceil(tileCount / neededLines);
  return { columns, lines: Math.ceil(tileCount / columns) };
}

function addWaitCells(
  parent: Node,
  tiles: readonly Waiting[],
  data: mjDataBase,
  isHighestValue: ReadyOptions['isHighestValue'],
): void {
  parent.removeChildren();
  for (const tile of tiles) {
    const cell = buildNode(waitCell, String(tile.paiVal), parent);
    fillWaitCell(cell, tile, data, isHighestValue);
  }
}

function fillWaitCell(
  cell: Node,
  { paiVal: value, paiflg: flag, leavenum: tilesLeft, paiBeiShu: winValue }: Waiting,
  data: mjDataBase,
  isHighestValue?: (times: number) => boolean,
): void {
  const tile = { value, flag };
  const { tile: tileNode, times: valueLabel, left: tilesLeftLabel } = fieldsOf(cell, waitCell);
  showFlatTile(tileNode, data.faceOf(tile), data.markOf(tile));

  valueLabel.text = `${dovTools.format(winValue, 1)}倍`;
  if (isHighestValue?.(winValue)) valueLabel.color = HIGHEST_COLOR;

  tilesLeftLabel.text = `${tilesLeft}张`;
}

/** Reverses the order of the tiles that a hand waits for, and moves the wild tiles to the end. */
export function sortPlainFirst(tiles: Waiting[]): Waiting[] {
  return [...tiles].reverse().sort((a, b) => a.paiflg - b.paiflg);
}

export function readyList(options: ReadyOptions): typeof ReadyList {
  return class extends ReadyList {
    protected override readonly options = options;
  };
}
