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

/** Position of a player on the screen. Most of what is shown about the player is placed relative to their panel. */
export interface SeatPlace {
  /** Center of a player's panel, relative to the center of the screen. */
  at: readonly [x: number, y: number];
  /** Whether the player's details are next to the portrait (`wide`) or below it (`high`). */
  shape: 'wide' | 'high';
  /** Keeps the panel at the same distance from the edge of the screen, or from the notch there. */
  isAtEdge?: true;
  /** Vertical position on phones. The panel is larger there, because phones have room next to the table. */
  phoneY?: number;
  /**
   * Where the free area next to the panel and its badges starts, relative to the panel's center. Amounts won or lost,
   * marks and notes start here and extend towards the middle of the screen.
   */
  freeAreaAt: readonly [x: number, y: number];
  /** Where the badges start, relative to the panel's center. Only set if there are tiles next to the portrait. */
  badgesStartX?: number;
  /** Maximum width of the badges at a side of the table, if something else needs the space next to them. */
  badgesWidth?: number;
  /**
   * Position of the amounts that the player wins or loses, relative to the center of the screen. If it isn't set, the
   * amounts are shown next to the panel, in the area that starts at `freeAreaAt`.
   */
  amountAt?: readonly [x: number, y: number];
  /** How much higher than usual the player's chat messages appear. */
  chatOffsetY?: number;
  /** How much higher than usual the player's emotes appear. They are larger than chat messages. */
  emoteOffsetY?: number;
  /**
   * Where the player's chat messages start, relative to the panel's center and towards the middle of the screen. Only
   * set if something else is shown directly above the panel.
   */
  chatStartX?: number;
}

/** Width and height of the players' panels, by shape. */
export const PANEL_SIZES = { wide: [176, 66], high: [124, 142] } as const;
const GAP = 12;
/** Lowest position for the center of a player's profile card, because the player's own tiles are below. */
const LOWEST_CARD_Y = -10;

/**
 * Position of the amounts that the player at this device wins or loses. They are large and shown in the middle, away
 * from the tiles.
 */
export const OWN_AMOUNT_POSITION = [0, -120] as const;

/** The seats around a desk, starting with the player's own. */
const DESK_SEATS: readonly SeatPlace[] = [
  { at: [-498, -127], shape: 'wide', freeAreaAt: [102, 0], amountAt: OWN_AMOUNT_POSITION, phoneY: -127 },
  { at: [554, 93], shape: 'high', freeAreaAt: [-62, -120], isAtEdge: true, phoneY: 93 },
  // The same size on phones: a larger panel would cover tiles that the player on the left has claimed.
  { at: [-310, 317], shape: 'wide', freeAreaAt: [-34, -95], badgesStartX: 24 },
  { at: [-554, 93], shape: 'high', freeAreaAt: [62, -120], isAtEdge: true, phoneY: 93 },
];

/**
 * Returns how the place of a player at the current table differs from the usual one. Returns undefined if it doesn't.
 */
export const tablePlaceOf = (view: View) => globalData.getMjconfig?.()?.table?.places?.[view];

/**
 * Returns the place of a player at the current table. A place that the table defines completely replaces the usual one;
 * otherwise, the table only changes some of its properties.
 */
export function seatPlace(view: View): SeatPlace {
  const tablePlace = tablePlaceOf(view);
  const isComplete = tablePlace && 'at' in tablePlace;
  return isComplete ? tablePlace : { ...DESK_SEATS[view]!, ...tablePlace };
}

/** Direction from a player's panel to the middle of the screen: 1 is to the right. */
export const inwardDirection = ({ at: [x] }: Pick<SeatPlace, 'at'>): 1 | -1 => (x > 0 ? -1 : 1);

/** Returns the center of an element that is shown in the free area next to a player's panel, relative to the panel. */
export function positionInFreeArea(view: View, width: number): [x: number, y: number] {
  const place = seatPlace(view);
  const [startX, y] = place.freeAreaAt;
  return [startX + (inwardDirection(place) * width) / 2, y];
}

/**
 * Returns the center of an element that is shown directly next to a player's panel, relative to the panel. During a
 * hand, the element might cover tiles there.
 */
export function positionBesidePanel(view: View, width: number): [x: number, y: number] {
  const place = seatPlace(view);
  const [panelWidth] = PANEL_SIZES[place.shape];
  return [inwardDirection(place) * (panelWidth / 2 + GAP + width / 2), 0];
}

/** Returns the center of a player's profile card, which is shown next to their panel, relative to the panel. */
export function cardPosition(view: View, [width, height]: readonly [number, number]): [x: number, y: number] {
  const [x] = positionBesidePanel(view, width);

  // The card is at the height of the panel, unless it would leave the screen or cover the player's own tiles there.
  const [, panelY] = seatPlace(view).at;
  const highestCardY = (DESIGN_HEIGHT - PHONE_SCALE * height) / 2;
  const cardY = Math.min(highestCardY, Math.max(LOWEST_CARD_Y, panelY));
  return [x, cardY - panelY];
}

/** Whether the screen is small and wide, as on a phone, so that there is room next to the table. */
export const isOnPhone = (): boolean => app.scale < 0.7 && app.size.width > 1480;
/** Scale of the players' panels on phones. */
export const PHONE_SCALE = 1.2;
/** Size of the screen for which all positions are given. */
const [DESIGN_WIDTH, DESIGN_HEIGHT] = [1280, 720];

/**
 * How much further from the middle the left or right edge of the screen, or the notch there, is than on a screen of the
 * design's size.
 */
function extraSpaceAtEdge(window: Node, side: 'left' | 'right'): number {
  return (transformOf(window).width - DESIGN_WIDTH) / 2 - app.notch[side];
}

/** Returns the center and scale of a player's panel in a window that fills the screen. */
function panelPosition(window: Node, view: View): { x: number; y: number; scale: number } {
  const { at, shape, isAtEdge, phoneY } = seatPlace(view);
  const [usualX, usualY] = at;
  const [panelWidth] = PANEL_SIZES[shape];

  const isLarge = phoneY !== undefined && isOnPhone();
  const scale = isLarge ? PHONE_SCALE : 1;
  const y = isLarge ? phoneY : usualY;

  // On wide screens, some panels stay at the edge. The others only move outwards as they grow, so that they don't cover
  // more tiles.
  const outwardShift = isAtEdge
    ? extraSpaceAtEdge(window, usualX > 0 ? 'right' : 'left')
    : ((scale - 1) * panelWidth) / 2;
  const outward = Math.sign(usualX);
  return { x: usualX + outward * outwardShift, y, scale };
}

/**
 * Returns the center of the amount that a player wins or loses, in a window that fills the screen. `width` is the width
 * of the amount.
 */
export function amountPosition(window: Node, view: View, width = 0): readonly [x: number, y: number] {
  const { amountAt, shape, phoneY } = seatPlace(view);
  if (amountAt) return amountAt;

  // On phones, the panels are larger. Below a panel at the side of the screen, there may be another panel instead of
  // room for an amount.
  const isAtSide = shape === 'high';
  const isLarge = phoneY !== undefined && isOnPhone();
  if (isAtSide && isLarge) return amountBesidePanel(window, view, width);

  // Positions next to the panel are scaled with it.
  const { x, y, scale } = panelPosition(window, view);
  const [offsetX, offsetY] = positionInFreeArea(view, width / scale);

  return [x + scale * offsetX, y + scale * offsetY];
}

/**
 * Like `amountPosition`, but directly next to the panel, so that the amount isn't taken for that of another player. The
 * player's own amounts stay where they are.
 */
export function amountBesidePanel(window: Node, view: View, width: number): readonly [x: number, y: number] {
  if (view === 0) return amountPosition(window, view, width);
  const { x, y, scale } = panelPosition(window, view);
  const [offsetX, offsetY] = positionBesidePanel(view, width / scale);
  return [x + scale * offsetX, y + scale * offsetY];
}

/** Component that keeps its node, with all children, at a player's panel when the table or the screen size changes. */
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

/** Children positioned relative to the center of a player's panel. */
export const atSeat = <K extends Kids>(
  view: View,
  kids: K & Checked<K>,
): Element<'UITransform' | 'AtSeat', Fields<K>> =>
  element({}, (node) => {
    transformOf(node);
    addKids(node, kids);
    node.addComponent(AtSeat, { view });
  });

/** Returns nodes for all four seats, positioned relative to the center of each player's panel. */
export const atSeats = (kids: (view: View) => Kids): Element<'UITransform'> =>
  numberedKids(4, (view) => atSeat(view as View, kids(view as View)), fullScreen);

/** Returns the only element that `atSeats` has created for each seat, by view. */
export const elementsAtSeats = (node: Node): Node[] => node.children.map((seat) => seat.children[0]!);
