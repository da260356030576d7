import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { headFrame } from '../../ui/kit/elements/headFrame.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { litPanel } from '../../ui/kit/skins/litPanel.ts';
import { nightPanel } from '../../ui/kit/skins/parts.ts';
import type { View } from '../protocol/seats.ts';
import { inwardDirection, PANEL_SIZES, type SeatPlace, seatPlace } from './SeatPlace.ts';

const HEAD_SIZE = 66;
/** Portrait of a player whose picture hasn't loaded. */
export const UNKNOWN_FACE = 'art://face-01';

/** Maximum width of the badges at the sides of the table, up to the player's tiles. */
const MAX_BADGES_WIDTH = 220;
/** Width of the narrowest screen. Badges next to a portrait on the left may extend up to its edge. */
const MIN_SCREEN_WIDTH = 1280;

/**
 * Positions of the parts of a player's panel, relative to its center. Name and coins are next to the portrait (`wide`)
 * or, at the sides of the table, below it (`high`).
 */
const PANEL_SHAPES = {
  wide: { card: [132, 0], head: [-72, 0], name: [27, 15], coins: [27, -14], width: 112 },
  high: { card: [110, 0], head: [0, 34], name: [0, -19], coins: [0, -48], width: 112 },
} as const;

/** Center of a player's portrait, relative to the center of their panel. */
export const headPosition = (view: View) => PANEL_SHAPES[seatPlace(view).shape].head;

const markImage = (name: string, at: readonly [number, number], size = 34) =>
  image(`art://tiles/mark-${name}`, { at, size: [size, size], hidden: true });

/** The properties of a seat that the layout of its panel depends on. */
type PanelPlace = Pick<SeatPlace, 'shape' | 'at' | 'badgesStartX' | 'badgesWidth'>;

/** Row of badges at the lower edge of a player's panel. Its position is relative to the panel's center. */
function badgeRow({ shape, at, badgesStartX, badgesWidth = MAX_BADGES_WIDTH }: PanelPlace) {
  const [panelWidth, panelHeight] = PANEL_SIZES[shape];
  const y = 3 - panelHeight / 2;

  // A portrait on the left reaches down to the badges, so they start next to it.
  const [headX] = PANEL_SHAPES[shape].head;
  const isPortraitOnLeft = headX !== 0;
  if (isPortraitOnLeft) {
    const portraitEndX = headX + HEAD_SIZE / 2;
    const startX = badgesStartX ?? portraitEndX + 6;
    const [panelX] = at;
    const screenEdgeX = MIN_SCREEN_WIDTH / 2 - panelX;
    return badgeGrid([startX, y], screenEdgeX - startX - 4, 'start');
  }

  // Below a portrait in the middle, they start at the panel's outer edge; otherwise a long row would leave the screen.
  const isPanelOnLeft = inwardDirection({ at }) > 0;
  if (isPanelOnLeft) return badgeGrid([-panelWidth / 2, y], badgesWidth, 'start');
  return badgeGrid([panelWidth / 2, y], badgesWidth, 'end');
}

/** Creates the node for a panel's badges. They start at `at` and continue to the right or, with 'end', to the left. */
function badgeGrid(at: readonly [x: number, y: number], width: number, align: 'start' | 'end') {
  return autoLayout(
    {
      at,
      anchor: [align === 'start' ? 0 : 1, 1],
      size: [width, 30],
      layout: { kind: 'grid', spacingX: 4, spacingY: 4, align },
    },
    {},
  );
}

/** Panel of one player at the table. */
export function seatLayout(place: PanelPlace) {
  const { card, head, name, coins, width } = PANEL_SHAPES[place.shape];
  const size = PANEL_SIZES[place.shape];
  const [headX, headY] = head;
  return darkPanel(
    { size },
    {
      'glow@': image(litPanel(), { size, color: '#FF4A2C', hidden: true }),
      'light@': image(litPanel(), { size, hidden: true }),
      'head@Sprite': image(UNKNOWN_FACE, { at: head, size: [HEAD_SIZE, HEAD_SIZE] }),
      'frame@Skeleton': headFrame({ at: head, size: [HEAD_SIZE, HEAD_SIZE] }),
      'lb_name@Label': nick(width, { at: name, fontSize: 20, weight: 700, color: INK.cream }),
      // The balance is centered together with the coin, if that is shown.
      'purse@': autoLayout(
        { at: coins, layout: { spacingX: 4, align: 'middle' } },
        {
          'coin@Sprite': image('art://item-coin', { size: [24, 24] }),
          'lb_coins@Label': text('', { fontSize: 20, weight: 700, color: GOLD[1] }),
        },
      ),
      'badges@': badgeRow(place),
      // Players have either a VIP badge or, in tournaments, the mark for streamers, so both are in the same place.
      'sprVip@Sprite': image(null, { at: [headX, headY - 33], size: [46, 19], hidden: true }),
      'anchor@': badge('主播', 'red', { at: [headX, headY - 33], scale: 0.75, hidden: true }),
      'flgzhuang@': markImage('zhuang', [headX + 28, headY + 28]),
      'double@': image('art://item-double', { at: [headX + 31, headY - 6], size: [30, 30], hidden: true }),
      'sign@Sprite': markImage('piao', [headX - 28, headY + 28]),
      'won@Sprite': markImage('first', head, 60),
      'delegate@': markImage('tuoguan', [headX - 34, headY - 4], 40),
      'offline@': markImage('offline', head, 56),
      'grayImg@': image(nightPanel(), { size, hidden: true }),
      // The player's fan club card briefly slides in next to the panel, so that it doesn't cover the panel's text.
      fans: group(
        { at: [inwardDirection(place) * card[0], card[1]] },
        { 'fansCard@Sprite': image(null, { size: [84, 42], opacity: 0, hidden: true }) },
      ),
      'Timeleft@Label': text('', {
        at: head,
        fontSize: 36,
        weight: 900,
        color: '#ffffff',
        outline: '#7C0F18',
        outlineWidth: 7,
      }),
    },
  );
}
