import { D } from '../../../core/config/D.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { element, group, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode, type Element, type NodeProps } from '../../../ui/kit/layout.ts';
import { BuildingState } from '../rules/kinds.ts';
import { houseScale } from '../rules/size.ts';
import { smoke } from './smoke.ts';

/** Anchor of the house drawings: the middle of their ground, which is 188 x 94. */
const GROUND_ANCHOR = [0.5, 48 / 256] as const;
/** Scale of an empty plot, which is no larger than the house that will stand there. */
const PLOT_SCALE = 0.86;
/** Colour of damaged houses, dark enough to stand out from their neighbours by lantern light. */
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

const at = (place: NodeProps, picture: string, anchor: readonly [number, number]) =>
  image(picture, { ...place, anchor });

/** A lantern on its post. */
export const lanternPost = (x: number, y: number, scale = 0.6) =>
  group(
    { at: [x, y], scale },
    {
      post: at({}, 'art://town-lantern-post', [24 / 64, 11 / 112]),
      lantern: at({ at: [21, 83] }, 'art://town-lantern', [45 / 64, 94 / 112]),
    },
  );

/** Decorations that are added to a house with each grade, from the second one on. */
const DECORATIONS: readonly Element<any, any>[] = [
  at({ at: [-84, -10], scale: 0.42 }, 'art://scene-bush', [0.5, 0]),
  lanternPost(72, -22),
  at({ at: [88, 2], scale: 0.4 }, 'art://scene-tree-blossom', [0.5, 0]),
  lanternPost(-66, -26),
];

/** A house of the town. Its position is the middle of its ground; `showHouse` decides what is shown. */
export const house = (place: NodeProps = {}) =>
  group(
    // Touch area that covers the ground and the house.
    { size: [180, 160], anchor: [0.5, 0.28], ...place },
    {
      light: image('art://light-glow', { at: [0, 10], size: [330, 190], color: '#c79a3c', glow: true }),
      body: group({}, {}),
    },
  );

export function showHouse(node: Node, { building_id, building_grade: grade, building_state: state }: Building): void {
  const row = D.buildList[building_id];
  const [light, body] = [node.child('light')!, node.child('body')!];
  body.removeChildren();
  light.active = !!row && grade >= row.buildLmt && state === BuildingState.STANDING;
  if (!row) return;
  const { DESTROYED, DAMAGED, STANDING } = BuildingState;
  const isDestroyed = state === DESTROYED;
  if (!grade) {
    buildNode(
      image(isDestroyed ? 'townbuild://destroy' : 'art://town-plot', { anchor: GROUND_ANCHOR, scale: PLOT_SCALE }),
      'house',
      body,
    );
    if (isDestroyed) buildNode(smoke('fire', { at: [10, 50] }), 'smoke', body);
    return;
  }
  const houseGroup = buildNode(group({ scale: houseScale(grade, row.buildLmt) }, {}), 'standing', body);
  const picture = buildNode(
    image(`townbuild://${row.buildTM}_${grade}`, { anchor: GROUND_ANCHOR }),
    'house',
    houseGroup,
  );
  const movingPart = MOVING_PARTS[row.buildTM];
  if (movingPart && state === STANDING) buildNode(movingPart, 'life', houseGroup);
  if (state === DAMAGED) {
    picture.ensureComponent(Sprite).color = DAMAGED_COLOR;
    for (const [x, y] of [
      [-26, 70],
      [34, 96],
    ] as const)
      buildNode(smoke('fire', { at: [x, y], scale: 1.5 }), 'smoke', houseGroup);
  }
  DECORATIONS.slice(0, grade - 1).forEach((piece, at) => void buildNode(piece, `finery${at}`, body));
}
