import { D } from '../../../core/config/D.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { element, group, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode, type Element, fieldsOf, type NodeProps, withOwnFields } from '../../../ui/kit/layout.ts';
import { BuildingState } from '../rules/kinds.ts';
import { houseScale } from '../rules/size.ts';
import type { BuildingRow } from '../rules/tables.ts';
import { smoke } from './smoke.ts';

/** Anchor of the house drawings: the middle of their ground, which is 188 x 94. */
const GROUND_ANCHOR = [0.5, 48 / 256] as const;
/** Scale of the drawings of an empty plot and of a ruin, so that they are about as large as a house. */
const PLOT_SCALE = 0.86;
/** Color of damaged houses, dark enough to stand out from the houses around them even at night. */
const DAMAGED_COLOR = '#77697c';

/** The mill wheel is on a wall that is seen at an angle, so it is rotated, stretched and rotated back. */
const millWheel = element({ at: [-44, 18], angle: -52 }, (node) => {
  node.setScale(1.28, 0.78, 1);
  const spokes = buildNode(image('art://town-mill-wheel'), 'spokes', node);
  tween(spokes).by(9, { angle: -360 }).forever().start();
});

/** Moving parts of an intact house, by type of house. */
const MOVING_PARTS: Record<string, Element<any, any> | undefined> = {
  mill: millWheel,
  workshop: smoke('chimney', { at: [37, 122] }),
  temple: smoke('chimney', { at: [17, 20], scale: 0.4 }),
};

/** A lantern on its post. */
export const lanternPost = (x: number, y: number, scale = 0.6) =>
  group(
    { at: [x, y], scale },
    {
      post: image('art://town-lantern-post', { anchor: [24 / 64, 11 / 112] }),
      lantern: image('art://town-lantern', { at: [21, 83], anchor: [45 / 64, 94 / 112] }),
    },
  );

/** Decorations that are added to a house with each grade, from the second one on. */
const DECORATIONS: readonly Element<any, any>[] = [
  image('art://scene-bush', { at: [-84, -10], scale: 0.42, anchor: [0.5, 0] }),
  lanternPost(72, -22),
  image('art://scene-tree-blossom', { at: [88, 2], scale: 0.4, anchor: [0.5, 0] }),
  lanternPost(-66, -26),
];

/** A house of the town. Its position is the middle of its ground; `showHouse` decides what is shown. */
export const house = withOwnFields((place: NodeProps = {}) =>
  group(
    // Touch area that covers the ground and the house.
    { size: [180, 160], anchor: [0.5, 0.28], ...place },
    {
      'light@': image('art://light-glow', { at: [0, 10], size: [330, 190], color: '#c79a3c', glow: true }),
      'body@': group({}, {}),
    },
  ),
);

/** Draws a building in its current state. Undamaged houses of the highest grade are surrounded by light. */
export function showHouse(node: Node, { building_id, building_grade: grade, building_state: state }: Building): void {
  const row = D.buildList[building_id];
  const { body, light } = fieldsOf(node, house);
  body.removeChildren();

  const isFinished = !!row && grade >= row.buildLmt && state === BuildingState.STANDING;
  light.active = isFinished;
  if (!row) return;

  // A destroyed building may still have its grade.
  const isDestroyed = state === BuildingState.DESTROYED;
  if (grade > 0 && !isDestroyed) {
    addHouse(body, row, grade, state);
    return;
  }

  const plot = isDestroyed ? 'townbuild://destroy' : 'art://town-plot';
  buildNode(image(plot, { anchor: GROUND_ANCHOR, scale: PLOT_SCALE }), 'house', body);
}

function addHouse(body: Node, { buildTM: type, buildLmt: topGrade }: BuildingRow, grade: number, state: number): void {
  const houseGroup = buildNode(group({ scale: houseScale(grade, topGrade) }, {}), 'standing', body);
  const picture = buildNode(image(`townbuild://${type}_${grade}`, { anchor: GROUND_ANCHOR }), 'house', houseGroup);

  const movingPart = MOVING_PARTS[type];
  if (state === BuildingState.STANDING && movingPart) buildNode(movingPart, 'life', houseGroup);

  if (state === BuildingState.DAMAGED) {
    picture.ensureComponent(Sprite).color = DAMAGED_COLOR;
    buildNode(smoke('fire', { at: [-26, 70], scale: 1.5 }), 'smoke', houseGroup);
    buildNode(smoke('fire', { at: [34, 96], scale: 1.5 }), 'smoke', houseGroup);
  }

  const decorations = DECORATIONS.slice(0, grade - 1);
  for (const [index, decoration] of decorations.entries()) buildNode(decoration, `finery${index}`, body);
}
