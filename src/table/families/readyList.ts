import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { tableData } from '../../core/state/openTable.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type FieldsOf } from '../../ui/kit/layout.ts';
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
  /** Sorts the tiles that the hand waits for. */
  order?: (tiles: Waiting[]) => Waiting[];
  /** Whether this is the highest value that a win can have, which is highlighted. */
  isMost?(times: number): boolean;
  /** Whether a tile is shown next to the list if the others need more than one line. */
  isBeside?(value: number): boolean;
  /** Whether to also list the tiles that the hand would wait for after a discard. */
  perDiscard?: boolean;
}

const CELL = { width: 72, height: 106 } as const;
const COLUMNS = 9;
const MARGIN = 16;
/** Lower edge of the player's own list: usually, and while buttons are shown. */
const [ABOVE_HAND, ABOVE_BUTTONS] = [-172, -56];
/** Maximum number of lines above `bottom`. Longer lists become wider instead, up to the player's panel. */
const maxLines = (bottom: number) => (bottom > ABOVE_HAND ? 3 : 4);
/** Width of the space for the total number of tiles that the hand waits for. */
export const COUNT_WIDTH = 76;
/** Colour of the highest possible value. */
const HIGHEST_COLOR = '#FF7A5C';

const waitCell = group(
  { size: [CELL.width, CELL.height] },
  {
    tile: flatTile(44, { at: [0, 16] }),
    times: text('', { at: [0, -26], fontSize: 16, weight: 700, color: INK.sum }),
    left: text('', { at: [0, -43], fontSize: 16, color: '#9FE8C8' }),
  },
);

/** Button that shows what the hand waits for while it is held. */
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

/** Shows what a ready hand waits for: while the button is held, and for each discard that the player considers. */
export class ReadyList extends closesAfterHand(formOf(readyLayout)) {
  protected readonly options: ReadyOptions = { order: sortPlainFirst, perDiscard: true };

  override init(node: Node): void {
    super.init(node);
    const press = UIEventListener.Get(this.btnting);
    press.Press((isHeld) => this.list(isHeld ? this.data.canHuArr : null));
    // Registered here, because the window stays loaded over several hands.
    eventMananger.AddListener(GmeventName.g_uigamemain_ting, this.click_tingByval, this);
  }

  override unload(): void {
    super.unload();
    eventMananger.RemoveListener(GmeventName.g_uigamemain_ting, this.click_tingByval, this);
  }

  private get data(): mjDataBase {
    return tableData(mjDataBase);
  }

  setbtn_ting(on: boolean): void {
    this.btnting.active = on;
  }

  /** Shows what the hand would wait for without this tile. */
  click_tingByval(value: number): void {
    const isTile = value !== NO_TILE && this.options.perDiscard;
    this.list(isTile ? this.waitsWithout(value) : null);
  }

  protected waitsWithout(value: number): ReadyOption | null {
    return this.data.tingArr.get(value) ?? null;
  }

  protected list(option: ReadyOption | null): void {
    showWaits(this, option && this.options.order!(option.paiArr), this.data, { side: COUNT_WIDTH, ...this.options });
    // The list would cover the hint about what to choose, so only one of them is shown.
    hub.uiManager.get_loaded_ui('UiGameOper')?.showTip(!this.tingroot.active);
  }
}

type WaitsOptions = Pick<ReadyOptions, 'isMost' | 'isBeside'> & { bottom?: number; side?: number };

const defaultBottom = () => (hub.uiManager.get_loaded_ui('UiGameOper')?.isOffering ? ABOVE_BUTTONS : ABOVE_HAND);

/**
 * Lists the tiles from `bottom` upwards. `side` is the width for their total number. Without tiles, the panel is
 * hidden.
 */
export function showWaits(
  { tingroot, tingparent, aside, jianzihu, count }: FieldsOf<typeof waitsLayout>,
  tiles: readonly Waiting[] | null,
  data: mjDataBase,
  { bottom = defaultBottom(), side = 0, isMost, isBeside = () => false }: WaitsOptions = {},
): void {
  tingroot.active = !!tiles?.length;
  if (!tiles?.length) return;
  const { Tingcount, JianziHu } = data.gameConfig;
  const waitsForAny = tiles.length > Tingcount;
  jianzihu.node.active = waitsForAny;
  jianzihu.text = JianziHu;
  const others = tiles.filter(({ paiVal }) => !isBeside(paiVal));
  const listed = waitsForAny ? [] : others.length > COLUMNS ? others : tiles;
  const lines = Math.min(maxLines(bottom), Math.ceil(listed.length / COLUMNS)) || 1;
  // Distributes the tiles evenly over the lines.
  const columns = waitsForAny ? 3 : Math.ceil(listed.length / lines);
  transformOf(tingparent).width = columns * CELL.width;
  for (const [parent, shown] of [
    [tingparent, listed],
    [aside, waitsForAny ? [] : tiles.filter((tile) => !listed.includes(tile))],
  ] as const) {
    parent.removeChildren();
    for (const tile of shown) fillWaitCell(buildNode(waitCell, String(tile.paiVal), parent), tile, data, isMost);
  }
  const rows = waitsForAny ? 1 : Math.ceil(listed.length / columns);
  const sideWidth = waitsForAny ? 0 : side;
  const width = columns * CELL.width + 2 * MARGIN + sideWidth;
  transformOf(tingroot).setSize(width, rows * CELL.height + 2 * MARGIN);
  tingparent.x = jianzihu.node.x = sideWidth / 2;
  count.node.active = sideWidth > 0;
  count.text = `共${tiles.reduce((sum, { leavenum }) => sum + leavenum, 0)}张`;
  count.node.x = aside.x = (sideWidth + MARGIN - width) / 2;
  count.node.y = aside.children.length ? -CELL.height / 2 : 0;
  aside.y = CELL.height / 4;
  tingroot.y = bottom + (rows * CELL.height) / 2;
}

function fillWaitCell(
  node: Node,
  { paiVal, leavenum, paiflg, paiBeiShu }: Waiting,
  data: mjDataBase,
  isMost?: (times: number) => boolean,
): void {
  showFlatTile(node.child('tile')!, paiVal, data.markOf({ value: paiVal, flag: paiflg }));
  const times = node.child('times')!.component(Label)!;
  times.text = `${dovTools.format(paiBeiShu, 1)}倍`;
  if (isMost?.(paiBeiShu)) times.color = HIGHEST_COLOR;
  node.child('left')!.component(Label)!.text = `${leavenum}张`;
}

/** Reverses the order of the tiles, and moves wild tiles to the end. */
export function sortPlainFirst(tiles: Waiting[]): Waiting[] {
  return [...tiles].reverse().sort((a, b) => a.paiflg - b.paiflg);
}

export function readyList(options: ReadyOptions): typeof ReadyList {
  return class extends ReadyList {
    protected override readonly options = { order: sortPlainFirst, perDiscard: true, ...options };
  };
}
