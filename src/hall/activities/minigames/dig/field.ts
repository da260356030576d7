import type { Prop } from '../../../../core/wire/Prop.ts';
import { registerAnimations } from '../../../../engine/animation/figures.ts';
import type { Skeleton } from '../../../../engine/animation/Skeleton.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Picture } from '../../../../engine/Picture.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { amountOf } from '../../../../services/player/rewards/rewards.ts';
import { drawBox, verticalGradient } from '../../../../ui/kit/brush.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { skeleton } from '../../../../ui/kit/elements/figures.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { fieldsOf, type NodeProps } from '../../../../ui/kit/layout.ts';
import { GOLD } from '../../../../ui/kit/palette.ts';
import { skin } from '../../../../ui/kit/skin.ts';
import { iconOf } from '../../base/propTexts.ts';
import { HOLE_COUNT } from './dig.ts';

const COLUMNS = 4;
const HOLE_PITCH = 138;
const HOLE_SIZE = 132;
const HOE_FIGURE = 'hall_dig://hoe';
const STRIKE_SOUND = 'ui_act://static/dig';
registerSounds({ [STRIKE_SOUND]: 'chess-capture' });

/**
 * Builds an animation that lasts `seconds`. The hoe is raised and strikes the ground at each of the `strikeTimes`, in
 * seconds. After the last strike, it fades so that the player sees the open hole.
 */
function strikeAnimation(seconds: number, strikeTimes: readonly number[]) {
  // The angles of the hoe, by the part of the animation that has passed, from 0 to 1. The blade is on the left of the
  // handle, so it is lowered by positive angles.
  const angles: Record<number, number> = { 0: -20 };
  const setAngle = (time: number, angle: number) => {
    angles[time / seconds] = angle;
  };

  for (const strikeTime of strikeTimes) {
    // The hoe is raised, strikes the ground, and bounces back a little.
    setAngle(strikeTime - 0.2, -60);
    setAngle(strikeTime, 20);
    setAngle(strikeTime + 0.1, 12);
  }

  const lastStrike = strikeTimes.at(-1)!;
  const opacity = { [(lastStrike + 0.05) / seconds]: 255, [(lastStrike + 0.2) / seconds]: 0 };
  return { seconds, parts: { hoe: { angle: angles, opacity } } };
}

/** The animations of the hoe, and when it strikes the ground, in seconds. */
const DIG = { name: 'chutou_1', strikeTimes: [0.5, 1.2] };
const GRAND_PRIZE_DIG = { name: 'chutou_2', strikeTimes: [0.5, 1.2, 2.2] };

registerAnimations({
  [HOE_FIGURE]: {
    // The hoe turns around the point where it is held.
    parts: { hoe: { picture: 'art://item-hoe', size: [140, 140], anchor: [0.78, 0.19], at: [78, 6] } },
    animations: {
      [DIG.name]: strikeAnimation(1.6, DIG.strikeTimes),
      [GRAND_PRIZE_DIG.name]: strikeAnimation(2.6, GRAND_PRIZE_DIG.strikeTimes),
    },
  },
});

const holeLayout = group(
  { size: [HOLE_SIZE, HOLE_SIZE] },
  {
    'bg@Sprite': image('art://item-mound', { size: [HOLE_SIZE, HOLE_SIZE] }),
    'icon@Sprite': image(null, { at: [0, 8], size: [74, 74] }),
    'num@Label': text('', {
      at: [0, -40],
      fontSize: 22,
      weight: 900,
      color: '#ffffff',
      outline: '#3A160C',
      outlineWidth: 5,
    }),
  },
);

const FIELD_SIZE = COLUMNS * HOLE_PITCH + 28;

/** A lawn with a checkered pattern. */
const meadow = (): Picture =>
  skin('dig meadow', () => ({
    width: FIELD_SIZE,
    height: FIELD_SIZE,
    paint: (canvas) => {
      drawBox(canvas, 0, 0, FIELD_SIZE, FIELD_SIZE, 30, '#6E2C06');
      drawBox(canvas, 3, 3, FIELD_SIZE - 6, FIELD_SIZE - 6, 27, verticalGradient(GOLD[1], GOLD[2]));
      drawBox(canvas, 9, 9, FIELD_SIZE - 18, FIELD_SIZE - 18, 22, '#5FC48A');

      const squareSide = HOLE_PITCH - 4;
      for (let index = 0; index < HOLE_COUNT; index++) {
        const column = index % COLUMNS;
        const row = Math.floor(index / COLUMNS);
        const color = (column + row) % 2 ? '#8ADBA2' : '#A6E8B0';
        drawBox(canvas, 16 + column * HOLE_PITCH, 16 + row * HOLE_PITCH, squareSide, squareSide, 16, color);
      }
    },
  }));

/** The field on which the player digs. */
export const field = (place: NodeProps) =>
  group(
    { ...place, size: [FIELD_SIZE, FIELD_SIZE] },
    {
      meadow: image(meadow()),
      'holes@': group({}, {}),
      'hoe@Skeleton': skeleton(HOE_FIGURE, { hidden: true }),
    },
  );

/** Creates the places where the player can dig, and arranges them in a grid. */
export function buildHoles(holes: Node): void {
  // There are as many rows as columns.
  const middle = (COLUMNS - 1) / 2;
  repeat(holes, holeLayout, Array.from({ length: HOLE_COUNT }), (node, _, index) => {
    const column = index % COLUMNS;
    const row = Math.floor(index / COLUMNS);
    node.setPosition((column - middle) * HOLE_PITCH, (middle - row) * HOLE_PITCH);
  });
}

/** Shows the item that was dug up in a place, or a mound if the place is still covered. */
export function showHole(node: Node, foundItem: Prop | undefined): void {
  const { bg, icon, num } = fieldsOf(node, holeLayout);
  bg.picture = pictureAt(foundItem ? 'art://item-hole' : 'art://item-mound');
  num.text = foundItem ? amountOf(foundItem) : '';

  const url = foundItem && iconOf(foundItem.prop_id);
  if (url) void hub.util_ui.setStatic(icon, { url });
  else icon.picture = null;
}

/**
 * Shows that a new layer of the ground begins: all places where the player can dig disappear, and come back row by row.
 */
export function showNewLayer(holes: Node): void {
  for (const [index, node] of holes.children.entries()) {
    const row = Math.floor(index / COLUMNS);
    stopTweens(node);
    tween(node)
      .delay(0.2)
      .to(0.15, { scale: 0 })
      .delay(0.3 + 0.05 * row)
      .to(0.15, { scale: 1 }, { ease: 'backOut' })
      .start();
  }
}

/** Stops the animation of `showNewLayer`, and shows all places where the player can dig at once. */
export function showAllHoles(holes: Node): void {
  for (const node of holes.children) {
    stopTweens(node);
    node.setScale(1);
  }
}

/**
 * Plays the animation in which the hoe strikes a place, with one more blow for a grand prize. Calls `openHole` at the
 * last blow.
 */
export function playDigging(hoe: Skeleton, { x, y }: Node, isGrandPrize: boolean, openHole: () => void): Promise<void> {
  const { name, strikeTimes } = isGrandPrize ? GRAND_PRIZE_DIG : DIG;
  hoe.node.active = true;
  hoe.node.setPosition(x, y + 10);

  const playStrikeSound = () => {
    if (hoe.isRunning) hub.AudioHelper.Self?.playClip(STRIKE_SOUND);
  };
  for (const strikeTime of strikeTimes) tween({}).delay(strikeTime).call(playStrikeSound).start();
  tween({}).delay(strikeTimes.at(-1)!).call(openHole).start();

  return hoe.playOnce(name);
}
