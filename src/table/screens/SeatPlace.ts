import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { named } from '../../engine/registry.ts';
import { Fitting } from '../../engine/widgets/Fitting.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { element, fullScreen } from '../../ui/kit/elements/basic.ts';
import { numbered } from '../../ui/kit/elements/rows.ts';
import { addKids, type Checked, type Element, type Fields, type Kids } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    AtSeat: AtSeat;
  }
}

/** Where a player sits on the screen. What is told of him stands at his panel, and so has no place of its own. */
export interface SeatPlace {
  /** The middle of his panel, as seen from the middle of the screen. */
  at: readonly [x: number, y: number];
  /** Beside the head stands who he is, or below it. */
  shape: 'wide' | 'high';
  /** It keeps its distance to the side of the screen, or to the notch there. */
  isAtEdge?: true;
  /** Phones have room beside the table: the panel is larger there, and stands so high. */
  onPhones?: number;
  /**
   * Where nothing lies beside the panel and its badges, as seen from the panel's middle: sums, marks and notes begin
   * there, and go on towards the middle of the screen.
   */
  free: readonly [x: number, y: number];
  /** Where his badges begin, as seen from the panel's middle, when tiles lie beside the head. */
  badgesFrom?: number;
  /** Where his sums stand when it isn't there, as seen from the middle of the screen. */
  sum?: readonly [x: number, y: number];
  /** What he says stands so much higher than elsewhere. */
  speaks?: number;
}

/** How large they are. */
export const PANELS = { wide: [176, 66], high: [124, 142] } as const;
const GAP = 12;
/** So low may stand the middle of a card: below are the player's tiles. */
const LOWEST_CARD = -10;

/** Of the player's own sums: large, in the middle, away from his tiles. */
export const OWN_SUM = [0, -120] as const;

/** Around a desk, from the player himself on. */
const DESK: readonly SeatPlace[] = [
  { at: [-498, -127], shape: 'wide', free: [102, 0], sum: OWN_SUM, onPhones: -127 },
  { at: [554, 93], shape: 'high', free: [-62, -120], isAtEdge: true, onPhones: 93 },
  { at: [-310, 317], shape: 'wide', free: [-34, -95], badgesFrom: 24, onPhones: 303 },
  { at: [-554, 93], shape: 'high', free: [62, -120], isAtEdge: true, onPhones: 93 },
];

/** What the open table says of a place, where it isn't as around a desk. */
export const ownPlace = (view: View) => globalData.getMjconfig?.()?.table?.places?.[view];

export function seatPlace(view: View): SeatPlace {
  const own = ownPlace(view);
  return own && 'at' in own ? own : { ...DESK[view]!, ...own };
}

/** From the panel to the middle of the screen: 1 is to the right. */
export const inward = ({ at: [x] }: Pick<SeatPlace, 'at'>): 1 | -1 => (x > 0 ? -1 : 1);

/** The middle of something so wide that stands where a hand leaves room, as seen from the panel's middle. */
export function freeSpot(view: View, width: number): [x: number, y: number] {
  const place = seatPlace(view);
  const [x, y] = place.free;
  return [x + (inward(place) * width) / 2, y];
}

/** The same right beside the panel, where nothing lies between two hands. */
export function besidePanel(view: View, width: number): [x: number, y: number] {
  const place = seatPlace(view);
  return [inward(place) * (PANELS[place.shape][0] / 2 + GAP + width / 2), 0];
}

/** The middle of a card about the player that stands beside his panel, as seen from the panel's middle. */
export function cardBeside(view: View, [width, height]: readonly [number, number]): [x: number, y: number] {
  const [, y] = seatPlace(view).at;
  const [x] = besidePanel(view, width);
  return [x, Math.min((HEIGHT - GROWS * height) / 2, Math.max(LOWEST_CARD, y)) - y];
}

/** A phone's screen is small, and has room beside the table. */
export const isOnPhone = (): boolean => app.scale < 0.7 && app.size.width > 1480;
const GROWS = 1.2;
const [WIDTH, HEIGHT] = [1280, 720];

/** The middle of somebody's panel in a window as large as the screen, and how large the panel is. */
function panelIn(window: Node, view: View): { x: number; y: number; scale: number } {
  const {
    at: [x, y],
    shape,
    isAtEdge,
    onPhones,
  } = seatPlace(view);
  const notch = x > 0 ? app.notch.right : app.notch.left;
  const isLarge = onPhones !== undefined && isOnPhone();
  // What isn't at the edge grows away from the tiles.
  const growth = isLarge ? ((GROWS - 1) * PANELS[shape][0]) / 2 : 0;
  const further = isAtEdge ? (sizeOf(window).width - WIDTH) / 2 - notch : growth;
  return { x: x + Math.sign(x) * further, y: isLarge ? onPhones : y, scale: isLarge ? GROWS : 1 };
}

/** Where a sum so wide appears that a player wins or loses: the middle of it, in a window as large as the screen. */
export function sumAt(window: Node, view: View, width = 0): readonly [x: number, y: number] {
  const { sum, shape, onPhones } = seatPlace(view);
  if (sum) return sum;
  // Below a panel at the side stands the next one on phones.
  if (shape === 'high' && onPhones !== undefined && isOnPhone()) return sumBeside(window, view, width);
  const { x, y, scale } = panelIn(window, view);
  const [free, line] = freeSpot(view, width / scale);
  return [x + scale * free, y + scale * line];
}

/** The same right beside his panel, so that nobody takes it for his neighbour's; his own sums stay where they are. */
export function sumBeside(window: Node, view: View, width: number): readonly [x: number, y: number] {
  if (view === 0) return sumAt(window, view, width);
  const { x, y, scale } = panelIn(window, view);
  const [beside, line] = besidePanel(view, width / scale);
  return [x + scale * beside, y + scale * line];
}

/** Stands where the panel of a player stands, whatever the table and the screen: what lies in its node moves along. */
@named('AtSeat')
export class AtSeat extends Fitting {
  view: View = 0;

  align(): void {
    const { parent } = this.node;
    if (!parent) return;
    const { x, y, scale } = panelIn(parent, this.view);
    this.node.setPosition(x, y).setScale(scale);
  }
}

/** Kids that are laid out from the middle of a player's panel. */
export const atSeat = <K extends Kids>(
  view: View,
  kids: K & Checked<K>,
): Element<'UITransform' | 'AtSeat', Fields<K>> =>
  element({}, (node) => {
    sizeOf(node);
    addKids(node, kids);
    node.addComponent(AtSeat, { view });
  });

/** The same for everybody. */
export const atSeats = (kids: (view: View) => Kids): Element<'UITransform'> =>
  numbered(4, (view) => atSeat(view as View, kids(view as View)), fullScreen);
