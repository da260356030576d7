import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { ScreenFitted } from '../../engine/widgets/ScreenFitted.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { element, fullScreen } from '../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { addKids, type Checked, type Element, type Fields, type Kids } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    AtSeat: AtSeat;
  }
}

/** Position of a player on the screen. Everything shown about the player is placed relative to their panel. */
export interface SeatPlace {
  /** Centre of the panel, relative to the centre of the screen. */
  at: readonly [x: number, y: number];
  /** Whether the player's details are next to the portrait (`wide`) or below it (`high`). */
  shape: 'wide' | 'high';
  /** Keeps the panel at the same distance from the edge of the screen, or from the notch there. */
  isAtEdge?: true;
  /** Vertical position on phones. They have room next to the table, so the panel is larger there. */
  onPhones?: number;
  /**
   * Where the free area next to the panel and its badges starts, relative to the panel's centre. Amounts won or lost,
   * marks and notes start here and extend towards the middle of the screen.
   */
  free: readonly [x: number, y: number];
  /** Where the badges start, relative to the panel's centre, if there are tiles next to the portrait. */
  badgesFrom?: number;
  /**
   * Position of the amounts that the player wins or loses if it isn't the free area, relative to the centre of the
   * screen.
   */
  sum?: readonly [x: number, y: number];
  /** How much higher than usual the player's chat messages appear. */
  speaks?: number;
}

/** Size of the panels. */
export const PANEL_SIZES = { wide: [176, 66], high: [124, 142] } as const;
const GAP = 12;
/** Lowest position for the centre of a card, because the player's tiles are below. */
const LOWEST_CARD = -10;

/** Position of the amounts that the player themselves wins or loses: large, in the middle, away from the tiles. */
export const OWN_AMOUNT_POSITION = [0, -120] as const;

/** The seats around a desk, starting with the player's own. */
const DESK_SEATS: readonly SeatPlace[] = [
  { at: [-498, -127], shape: 'wide', free: [102, 0], sum: OWN_AMOUNT_POSITION, onPhones: -127 },
  { at: [554, 93], shape: 'high', free: [-62, -120], isAtEdge: true, onPhones: 93 },
  { at: [-310, 317], shape: 'wide', free: [-34, -95], badgesFrom: 24, onPhones: 303 },
  { at: [-554, 93], shape: 'high', free: [62, -120], isAtEdge: true, onPhones: 93 },
];

/** How the seat of the current table differs from those around a desk, if it does. */
export const tablePlaceOf = (view: View) => globalData.getMjconfig?.()?.table?.places?.[view];

export function seatPlace(view: View): SeatPlace {
  const tablePlace = tablePlaceOf(view);
  return tablePlace && 'at' in tablePlace ? tablePlace : { ...DESK_SEATS[view]!, ...tablePlace };
}

/** Direction from the panel to the middle of the screen: 1 is to the right. */
export const inwardDirection = ({ at: [x] }: Pick<SeatPlace, 'at'>): 1 | -1 => (x > 0 ? -1 : 1);

/** Centre of an element of this width that starts in the seat's free area, relative to the panel's centre. */
export function freePosition(view: View, width: number): [x: number, y: number] {
  const place = seatPlace(view);
  const [x, y] = place.free;
  return [x + (inwardDirection(place) * width) / 2, y];
}

/**
 * Like `freePosition`, but directly next to the panel, where no tiles lie between the end of one hand and the next
 * deal.
 */
export function besidePanel(view: View, width: number): [x: number, y: number] {
  const place = seatPlace(view);
  return [inwardDirection(place) * (PANEL_SIZES[place.shape][0] / 2 + GAP + width / 2), 0];
}

/** Centre of a card about the player that is shown next to their panel, relative to the panel's centre. */
export function cardPosition(view: View, [width, height]: readonly [number, number]): [x: number, y: number] {
  const [, y] = seatPlace(view).at;
  const [x] = besidePanel(view, width);
  return [x, Math.min((HEIGHT - PHONE_SCALE * height) / 2, Math.max(LOWEST_CARD, y)) - y];
}

/** Phones have small screens, with room next to the table. */
export const isOnPhone = (): boolean => app.scale < 0.7 && app.size.width > 1480;
const PHONE_SCALE = 1.2;
const [WIDTH, HEIGHT] = [1280, 720];

/** Centre and scale of a player's panel, in a window that fills the screen. */
function panelPosition(window: Node, view: View): { x: number; y: number; scale: number } {
  const {
    at: [x, y],
    shape,
    isAtEdge,
    onPhones,
  } = seatPlace(view);
  const notch = x > 0 ? app.notch.right : app.notch.left;
  const isLarge = onPhones !== undefined && isOnPhone();
  // Panels that aren't at the edge grow away from the tiles.
  const growth = isLarge ? ((PHONE_SCALE - 1) * PANEL_SIZES[shape][0]) / 2 : 0;
  const offset = isAtEdge ? (transformOf(window).width - WIDTH) / 2 - notch : growth;
  return { x: x + Math.sign(x) * offset, y: isLarge ? onPhones : y, scale: isLarge ? PHONE_SCALE : 1 };
}

/**
 * Centre of the amount that a player wins or loses, in a window that fills the screen. `width` is the width of the
 * amount.
 */
export function amountPosition(window: Node, view: View, width = 0): readonly [x: number, y: number] {
  const { sum, shape, onPhones } = seatPlace(view);
  if (sum) return sum;
  // On phones, another panel is right below the one at the side.
  if (shape === 'high' && onPhones !== undefined && isOnPhone()) return amountBesidePanel(window, view, width);
  const { x, y, scale } = panelPosition(window, view);
  const [free, offsetY] = freePosition(view, width / scale);
  return [x + scale * free, y + scale * offsetY];
}

/**
 * Like `amountPosition`, but directly next to the panel, so that the amount isn't taken for a neighbour's. The player's
 * own amounts stay where they are.
 */
export function amountBesidePanel(window: Node, view: View, width: number): readonly [x: number, y: number] {
  if (view === 0) return amountPosition(window, view, width);
  const { x, y, scale } = panelPosition(window, view);
  const [beside, offsetY] = besidePanel(view, width / scale);
  return [x + scale * beside, y + scale * offsetY];
}

/** Keeps its node at a player's panel, whatever the table and the screen. The node's children move along. */
@registerClass('AtSeat')
export class AtSeat extends ScreenFitted {
  view: View = 0;

  align(): void {
    const { parent } = this.node;
    if (!parent) return;
    const { x, y, scale } = panelPosition(parent, this.view);
    this.node.setPosition(x, y).setScale(scale);
  }
}

/** Children positioned relative to the centre of a player's panel. */
export const atSeat = <K extends Kids>(
  view: View,
  kids: K & Checked<K>,
): Element<'UITransform' | 'AtSeat', Fields<K>> =>
  element({}, (node) => {
    transformOf(node);
    addKids(node, kids);
    node.addComponent(AtSeat, { view });
  });

/** Like `atSeat`, but for all four seats. */
export const atSeats = (kids: (view: View) => Kids): Element<'UITransform'> =>
  numberedKids(4, (view) => atSeat(view as View, kids(view as View)), fullScreen);
