import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { group, image, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

/** Size of a level's cell, high enough to contain the light of the lowest lantern. */
export const LEVEL_SIZE = [176, 680] as const;
const [WIDTH] = LEVEL_SIZE;
/**
 * Number of lights on the way from one level to the next, and how far along the way the first and the last light are,
 * from 0 to 1.
 */
const LIGHT_COUNT = 4;
const FIRST_LIGHT = 0.32;
const LAST_LIGHT = 0.68;
/** The figure above the selected level's lantern floats between these two heights. */
const FIGURE_Y = { low: 92, high: 100 };
/** Vertical positions of the levels' lanterns, which repeat in this order. */
const HEIGHTS = [-170, -34, 30, -75, -170, -40, 35, -85, -170, -32];
const levelY = (position: number) => HEIGHTS[position % HEIGHTS.length]!;

/**
 * Cell of a streamer's level: a lantern with the level's number. The selected one glows, and the player's figure is
 * above it.
 */
export const endgameLevelItem = group(
  { size: LEVEL_SIZE },
  {
    'way@': numberedKids(LIGHT_COUNT, () => image('art://light-glow', { size: [30, 30], color: '#FFD27A' })),
    'lantern@Button': withComponent(
      group(
        { size: [120, 150] },
        {
          'light1@': image('art://light-glow', { size: [330, 330], color: '#FFB347', glow: true }),
          'light2@': image('art://light-rays', { size: [250, 250], glow: true }),
          picture: image('art://scene-lantern-round', { size: [100, 155], at: [0, -10] }),
          'levelLabel@Label': text('', {
            at: [0, 2],
            fontSize: 36,
            weight: 900,
            color: INK.cream,
            outline: '#5E0B18',
            outlineWidth: 6,
          }),
          'people@': image('art://cat-head', { size: [92, 85], at: [0, FIGURE_Y.low] }),
        },
      ),
      'Button',
      Button,
    ),
  },
);

/**
 * Fills a level's cell and returns its lantern. The lantern after the last level is dim, because it is a button for
 * adding a level.
 */
export function showLevel(cell: Node, position: number, isSelected: boolean, isNewLevel: boolean): Node {
  const { way, lantern, levelLabel, light1, light2, people } = fieldsOf(cell, endgameLevelItem);

  lantern.node.y = levelY(position);
  lantern.node.opacity = isNewLevel ? 110 : 255;
  levelLabel.text = isNewLevel ? '+' : `${position + 1}`;

  // The selected lantern glows, and the player's figure floats above it.
  light1.active = isSelected;
  light2.active = isSelected;
  people.active = isSelected;
  stopTweens(people);
  people.y = FIGURE_Y.low;
  if (isSelected) floatFigure(people);

  // Small lights show the way to the next lantern, so there are none after the last one.
  const isLastLantern = isNewLevel;
  way.active = !isLastLantern;
  placeLights(way.children, levelY(position), levelY(position + 1));

  return lantern.node;
}

function floatFigure(figure: Node): void {
  tween(figure)
    .to(0.5, { y: FIGURE_Y.high }, { ease: 'sineInOut' })
    .to(0.5, { y: FIGURE_Y.low }, { ease: 'sineInOut' })
    .forever()
    .start();
}

/** Places the lights on the straight line from this level to the next one. */
function placeLights(lights: readonly Node[], levelHeight: number, nextLevelHeight: number): void {
  for (const [index, light] of lights.entries()) {
    // How far along the way the light is, from 0 to 1.
    const progress = FIRST_LIGHT + ((LAST_LIGHT - FIRST_LIGHT) * index) / (LIGHT_COUNT - 1);
    const y = levelHeight + (nextLevelHeight - levelHeight) * progress;
    light.setPosition(WIDTH * progress, y);
  }
}
