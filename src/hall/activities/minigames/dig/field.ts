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
import { box, verticalGradient } from '../../../../ui/kit/brush.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { skeleton } from '../../../../ui/kit/elements/figures.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { fieldsOf, type NodeProps } from '../../../../ui/kit/layout.ts';
import { GOLD } from '../../../../ui/kit/palette.ts';
import { skin } from '../../../../ui/kit/skin.ts';
import { iconOf } from '../../base/propTexts.ts';
import { HOLES } from './dig.ts';

const COLUMNS = 4;
const PITCH = 138;
const SIDE = 132;
const HOE = 'hall_dig://hoe';
const STRIKE_SOUND = 'ui_act://static/dig';
registerSounds({ [STRIKE_SOUND]: 'chess-capture' });

/** Builds an animation in which the hoe is raised and strikes at each of these times, in seconds. */
const strikeAnimation = (seconds: number, at: readonly number[]) => ({
  seconds,
  parts: {
    hoe: {
      angle: Object.fromEntries([
        [0, 30],
        ...at.flatMap((blow) => [
          [(blow - 0.25) / seconds, 40],
          [blow / seconds, -30],
          [(blow + 0.1) / seconds, -24],
        ]),
        [1, 0],
      ]) as Record<number, number>,
    },
  },
});
const STRIKE_TIMES: Record<string, readonly number[]> = { chutou_1: [0.5, 1.2], chutou_2: [0.5, 1.2, 2.2] };

registerAnimations({
  [HOE]: {
    // The hoe turns around the point where it is held.
    parts: { hoe: { picture: 'art://item-hoe', size: [140, 140], anchor: [0.78, 0.19], at: [78, 6] } },
    animations: {
      chutou_1: strikeAnimation(1.6, STRIKE_TIMES.chutou_1!),
      chutou_2: strikeAnimation(2.6, STRIKE_TIMES.chutou_2!),
    },
  },
});

const hole = group(
  { size: [SIDE, SIDE] },
  {
    'bg@Sprite': image('art://item-mound', { size: [SIDE, SIDE] }),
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

const FIELD = COLUMNS * PITCH + 28;

/** A lawn with a chequered pattern. */
const meadow = (): Picture =>
  skin('dig meadow', () => ({
    width: FIELD,
    height: FIELD,
    paint: (canvas) => {
      box(canvas, 0, 0, FIELD, FIELD, 30, '#6E2C06');
      box(canvas, 3, 3, FIELD - 6, FIELD - 6, 27, verticalGradient(GOLD[1], GOLD[2]));
      box(canvas, 9, 9, FIELD - 18, FIELD - 18, 22, '#5FC48A');
      for (let at = 0; at < HOLES; at++) {
        const [column, row] = [at % COLUMNS, Math.floor(at / COLUMNS)];
        const color = (column + row) % 2 ? '#8ADBA2' : '#A6E8B0';
        box(canvas, 16 + column * PITCH, 16 + row * PITCH, PITCH - 4, PITCH - 4, 16, color);
      }
    },
  }));

/** The field on which the player digs. */
export const field = (place: NodeProps) =>
  group(
    { ...place, size: [FIELD, FIELD] },
    {
      meadow: image(meadow()),
      'holes@': group({}, {}),
      'hoe@Skeleton': skeleton(HOE, { hidden: true }),
    },
  );

/** Creates the places where the player can dig, and arranges them in a grid. */
export function plant(holes: Node): void {
  repeat(holes, hole, Array.from({ length: HOLES }), (node, _, at) => {
    node.setPosition(((at % COLUMNS) - 1.5) * PITCH, (1.5 - Math.floor(at / COLUMNS)) * PITCH);
  });
}

/** Shows what was found in a place, or a mound if the place is still covered. */
export function showHole(node: Node, found: Prop | undefined): void {
  const { bg, icon, num } = fieldsOf(node, hole);
  const url = found && iconOf(found.prop_id);
  bg.picture = pictureAt(`art://item-${found ? 'hole' : 'mound'}`);
  num.text = found ? amountOf(found) : '';
  if (url) void hub.util_ui.setStatic(icon, { url });
  else icon.picture = null;
}

/** Shows a new layer: the places disappear and come back row by row. */
export function renewField(holes: Node): void {
  for (const [at, node] of holes.children.entries()) {
    stopTweens(node);
    tween(node)
      .delay(0.2)
      .to(0.15, { scale: 0 })
      .delay(0.3 + 0.05 * Math.floor(at / COLUMNS))
      .to(0.15, { scale: 1 }, { ease: 'backOut' })
      .start();
  }
}

export function settleField(holes: Node): void {
  for (const node of holes.children) {
    stopTweens(node);
    node.setScale(1);
  }
}

/** Plays the animation in which the hoe strikes a place, with one more blow for a grand prize. */
export function strike(hoe: Skeleton, { x, y }: Node, isGrand: boolean): Promise<void> {
  const name = isGrand ? 'chutou_2' : 'chutou_1';
  hoe.node.active = true;
  hoe.node.setPosition(x, y + 10);
  const sounds = tween({});
  STRIKE_TIMES[name]!.forEach((blow, at, all) => {
    sounds.delay(blow - (all[at - 1] ?? 0)).call(() => {
      if (hoe.isRunning) hub.AudioHelper.Self?.playClip(STRIKE_SOUND);
    });
  });
  sounds.start();
  return hoe.playOnce(name);
}
