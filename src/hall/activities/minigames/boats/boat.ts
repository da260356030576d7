/*
 * Draws a single boat of the race and moves it across the water. Both races share the same two
 * floating movements and differ only in the picture. `showBoat` and `slideBoat` work on a node
 * built from `boatLayout`, find its parts through `fieldsOf` and keep no state of their own.
 * `showBoat` has to come first, because it sets the figure whose animations `slideBoat` plays.
 */
import { figureAt, registerAnimations } from '../../../../engine/animation/figures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { tween } from '../../../../engine/tween.ts';
import { showPlayer } from '../../../../services/player/showPlayer.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { skeleton } from '../../../../ui/kit/elements/figures.ts';
import { headFrame } from '../../../../ui/kit/elements/headFrame.ts';
import { badge } from '../../../../ui/kit/elements/marks.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import type { Racer } from './race.ts';

const BoatAnimation = { IDLE: 'chuan_daiji', MOVING: 'chuan_kaidong' } as const;

/**
 * One period of floating, with fractions of its duration as keys. `wave(4, 1)` rises from 0 to 4
 * and sinks back while the boat tilts from -1 to 1 and back. Start and end are equal, so the loop
 * repeats without a jump.
 */
const wave = (height: number, angle: number) => ({
  y: { 0: 0, 0.5: height, 1: 0 },
  angle: { 0: -angle, 0.5: angle, 1: -angle },
});
const floatingFigure = (picture: string) => ({
  parts: { boat: { picture, size: [176, 110] as const } },
  animations: {
    [BoatAnimation.IDLE]: { seconds: 2.6, parts: { boat: wave(4, 1) } },
    [BoatAnimation.MOVING]: { seconds: 0.7, parts: { boat: wave(7, 3) } },
  },
});

/** Addresses of the animated boats, one for each of the two boat races. */
export const BOATS = { dragon: 'hall_boats://dragon', moon: 'hall_boats://moon' } as const;

// Runs when the module loads, so both figures are registered before `showBoat` can ask for one.
registerAnimations({
  [BOATS.dragon]: floatingFigure('art://boat-dragon-small'),
  [BOATS.moon]: floatingFigure('art://boat-moon'),
});

export const boatLayout = group(
  {},
  {
    'figure@Skeleton': skeleton(null),
    'head@Sprite': image('art://face-01', { at: [-4, 46], size: [46, 46] }),
    'frame@Skeleton': headFrame({ at: [-4, 46], size: [46, 46] }),
    'me@': badge('我', 'gold', { at: [34, 56], round: true }),
    'tag@Label': text('', {
      at: [0, -34],
      fontSize: 20,
      weight: 700,
      color: '#ffffff',
      outline: '#12455A',
      outlineWidth: 5,
    }),
  },
);

/**
 * Rank 0 gives `第1名`, rank 4 gives `第5名`, and -1 gives `暂无排名`.
 */
const rankText = (rank: number): string => (rank < 0 ? '暂无排名' : `第${rank + 1}名`);

/**
 * Sets the figure, the badge, the text and the player's picture anew, so a node can be used again
 * for another racer. The picture isn't awaited, so the boat appears without waiting for it.
 */
export function showBoat(node: Node, { uid, dis = 0, rank = 0 }: Racer, isOwn: boolean, figure: string): void {
  const parts = fieldsOf(node, boatLayout);
  parts.figure.assign({ figure: figureAt(figure) });
  parts.figure.play(BoatAnimation.IDLE, true);
  parts.me.active = isOwn;
  // Shows the text again. It is hidden while the boat moves, and stays hidden if the movement is interrupted.
  parts.tag.node.active = true;
  parts.tag.text = `${rankText(rank)} ${dis}米`;
  void showPlayer(uid, { head: parts.head, frame: parts.frame });
}

/** Lets a boat move from `startX` to its place, after the player has had a moment to look. */
export async function slideBoat(node: Node, startX: number): Promise<void> {
  const { figure, tag } = fieldsOf(node, boatLayout);
  // The node must already stand at its final place when this function is called: its `x` is read
  // here, before it is overwritten with `startX`.
  const { x: finalX } = node;

  figure.play(BoatAnimation.MOVING, true);
  tag.node.active = false;
  node.x = startX;
  // The boat waits one second at `startX` and then slides for one second. The moving animation
  // already plays during the wait.
  await tween(node).delay(1).to(1, { x: finalX }).ended();

  tag.node.active = true;
  figure.play(BoatAnimation.IDLE, true);
}
