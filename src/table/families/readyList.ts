import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { type FieldsOf, make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { NO_TILE } from '../board/HandState.ts';
import type { mjDataBase, ReadyOption } from '../client/mjDataBase.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import { ofOneHand } from './ofOneHand.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameting: ReadyList;
  }
}

type Waiting = ReadyOption['paiArr'][number];

export interface ReadyOptions {
  /** In which order the waiting tiles stand. */
  order?: (tiles: Waiting[]) => Waiting[];
  /** What a win counts at the most stands out. */
  isMost?(times: number): boolean;
  /** What stands beside the list once more than one line of others waits. */
  isBeside?(value: number): boolean;
  /** What a discard would wait for is shown too. */
  perDiscard?: boolean;
}

const CELL = { width: 72, height: 106 } as const;
const COLUMNS = 9;
const MARGIN = 16;
/** Where the player's own list begins, and while he is offered something. */
const [ABOVE_HAND, ABOVE_BUTTONS] = [-172, -56];
/** So many lines fit above that; what needs more is wider, and reaches the player's panel. */
const mostLines = (bottom: number) => (bottom > ABOVE_HAND ? 3 : 4);
/** For the number of all tiles. */
export const SIDE = 76;
/** Of a worth that can't be more. */
const MOST = '#FF7A5C';

const cell = group(
  { size: [CELL.width, CELL.height] },
  {
    tile: flatTile(44, { at: [0, 16] }),
    times: text('', { at: [0, -26], fontSize: 16, weight: 700, color: INK.sum }),
    left: text('', { at: [0, -43], fontSize: 16, color: '#9FE8C8' }),
  },
);

/** Held to see what one waits for. */
export const readyBtn = (y: number) =>
  image('art://tiles/op-ting', { size: [84, 84], edge: { right: 40 }, at: [560, y], hidden: true });

export const waitsLayout = group(
  {},
  {
    'tingroot@': night(
      { at: [0, -112], size: [400, 130], hidden: true },
      {
        'tingparent@': live({ at: [0, 0], layout: { kind: 'grid', fit: true } }, {}),
        'aside@': live({ layout: {} }, {}),
        'jianzihu@Label': text('', { fontSize: 30, weight: 700, color: INK.sum, hidden: true }),
        'count@Label': text('', { fontSize: 24, weight: 700, color: '#9FE8C8', hidden: true }),
      },
    ),
  },
);

// Right above the hand, where nothing lies meanwhile: the next player's badges need the room.
export const readyLayout = screen({ 'btnting@': readyBtn(-162), waits: waitsLayout });

/** What a ready hand waits for: while the button is held, and for each discard that the player looks at. */
export class ReadyList extends ofOneHand(formOf(readyLayout)) {
  protected readonly options: ReadyOptions = { order: plainFirst, perDiscard: true };

  override init(node: Node): void {
    super.init(node);
    const press = UIEventListener.Get(this.btnting);
    press.Press((isHeld) => this.list(isHeld ? this.data.canHuArr : null));
    // Bound here, because the window stays while hands come and go.
    eventMananger.AddListener(GmeventName.g_uigamemain_ting, this.click_tingByval, this);
  }

  override unload(): void {
    super.unload();
    eventMananger.RemoveListener(GmeventName.g_uigamemain_ting, this.click_tingByval, this);
  }

  private get data(): mjDataBase {
    return globalData.gameData as mjDataBase;
  }

  setbtn_ting(on: boolean): void {
    this.btnting.active = on;
  }

  /** What the hand would wait for without this tile. */
  click_tingByval(value: number): void {
    const isTile = value !== NO_TILE && this.options.perDiscard;
    this.list(isTile ? this.waitsWithout(value) : null);
  }

  protected waitsWithout(value: number): ReadyOption | null {
    return this.data.tingArr.get(value) ?? null;
  }

  protected list(option: ReadyOption | null): void {
    showWaits(this, option && this.options.order!(option.paiArr), this.data, { side: SIDE, ...this.options });
    // Both need that line of the screen.
    hub.uiManager.get_loaded_ui('UiGameOper')?.showTip(!this.tingroot.active);
  }
}

type Shown = Pick<ReadyOptions, 'isMost' | 'isBeside'> & { bottom?: number; side?: number };

const ownPlace = () => (hub.uiManager.get_loaded_ui('UiGameOper')?.isOffering ? ABOVE_BUTTONS : ABOVE_HAND);

/** Lists the tiles from `bottom` on upwards, with `side` for their number in all; nothing hides the plate. */
export function showWaits(
  { tingroot, tingparent, aside, jianzihu, count }: FieldsOf<typeof waitsLayout>,
  tiles: readonly Waiting[] | null,
  data: mjDataBase,
  { bottom = ownPlace(), side = 0, isMost, isBeside = () => false }: Shown = {},
): void {
  tingroot.active = !!tiles?.length;
  if (!tiles?.length) return;
  const { Tingcount, JianziHu } = data.gameConfig;
  const isAny = tiles.length > Tingcount;
  jianzihu.node.active = isAny;
  jianzihu.text = JianziHu;
  const others = tiles.filter(({ paiVal }) => !isBeside(paiVal));
  const listed = isAny ? [] : others.length > COLUMNS ? others : tiles;
  const lines = Math.min(mostLines(bottom), Math.ceil(listed.length / COLUMNS)) || 1;
  // As many in each line.
  const columns = isAny ? 3 : Math.ceil(listed.length / lines);
  sizeOf(tingparent).width = columns * CELL.width;
  for (const [parent, shown] of [
    [tingparent, listed],
    [aside, isAny ? [] : tiles.filter((tile) => !listed.includes(tile))],
  ] as const) {
    parent.removeChildren();
    for (const tile of shown) showWait(make(cell, String(tile.paiVal), parent), tile, data, isMost);
  }
  const rows = isAny ? 1 : Math.ceil(listed.length / columns);
  const beside = isAny ? 0 : side;
  const width = columns * CELL.width + 2 * MARGIN + beside;
  sizeOf(tingroot).setSize(width, rows * CELL.height + 2 * MARGIN);
  tingparent.x = jianzihu.node.x = beside / 2;
  count.node.active = beside > 0;
  count.text = `共${tiles.reduce((sum, { leavenum }) => sum + leavenum, 0)}张`;
  count.node.x = aside.x = (beside + MARGIN - width) / 2;
  count.node.y = aside.children.length ? -CELL.height / 2 : 0;
  aside.y = CELL.height / 4;
  tingroot.y = bottom + (rows * CELL.height) / 2;
}

function showWait(
  node: Node,
  { paiVal, leavenum, paiflg, paiBeiShu }: Waiting,
  data: mjDataBase,
  isMost?: (times: number) => boolean,
): void {
  showFlatTile(node.child('tile')!, paiVal, data.markOf({ value: paiVal, flag: paiflg }));
  const times = node.child('times')!.component(Label)!;
  times.text = `${dovTools.format(paiBeiShu, 1)}倍`;
  if (isMost?.(paiBeiShu)) times.color = MOST;
  node.child('left')!.component(Label)!.text = `${leavenum}张`;
}

/** Wild tiles stand behind the others. */
export function plainFirst(tiles: Waiting[]): Waiting[] {
  return [...tiles].reverse().sort((a, b) => a.paiflg - b.paiflg);
}

export function readyList(options: ReadyOptions): typeof ReadyList {
  return class extends ReadyList {
    protected override readonly options = { order: plainFirst, perDiscard: true, ...options };
  };
}
