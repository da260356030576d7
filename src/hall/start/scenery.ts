/*
 * Builds the night scene from tables of positions and scales. `eveningScene` adds the drawings
 * from back to front, as later nodes cover earlier ones, and leaves the repeated pieces to
 * `addPieces` and the lanterns to `addLantern`. Only the lanterns are animated.
 */
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { LargeBackground } from '../../engine/widgets/LargeBackground.ts';
import { element, image } from '../../ui/kit/elements/basic.ts';
import { buildNode, type Element } from '../../ui/kit/layout.ts';

/** A drawing of the evening scene: its name, the position of its lower edge, and its scale. */
type Piece = readonly [name: string, x: number, y: number, scale: number];

/**
 * The line on which houses, trees and bushes stand. Hills and water are placed relative to it, so
 * the whole shore moves with this value, but the lotus plants have fixed positions and don't.
 */
const SHORE_Y = -172;

/**
 * The order matters: trees and bushes come after the houses, so they are drawn in front of them.
 */
const TOWN: Piece[] = [
  ['house-small-night', -188, SHORE_Y, 0.62],
  ['house-small-night', 182, SHORE_Y, 0.6],
  ['house-medium-night', -290, SHORE_Y, 0.9],
  ['house-medium-night', 310, SHORE_Y, 0.86],
  ['house-large-night', -444, SHORE_Y, 0.95],
  ['house-large-night', 470, SHORE_Y, 1.06],
  ['house-medium-night', -610, SHORE_Y, 1.1],
  ['house-small-night', 622, SHORE_Y, 1],
  ['tree-blossom', -368, SHORE_Y, 0.85],
  ['tree-green', -528, SHORE_Y, 0.7],
  ['tree-blossom', -240, SHORE_Y, 0.5],
  ['tree-blossom', 376, SHORE_Y, 0.8],
  ['tree-blossom', 248, SHORE_Y, 0.5],
  ['tree-green', 556, SHORE_Y, 0.75],
  ['bush', -580, SHORE_Y, 0.7],
  ['bush', -310, SHORE_Y, 0.5],
  ['bush', 420, SHORE_Y, 0.6],
];
/**
 * Kept apart from the town because these have to be added after the water, which would otherwise
 * cover them.
 */
const LOTUS: Piece[] = [
  ['lotus', -372, -258, 0.75],
  ['lotus', -450, -316, 0.95],
  ['lotus', -324, -326, 0.85],
  ['lotus', 312, -308, 0.8],
];
/** Lanterns at the top of the screen. `seconds` is how long each one swings in one direction. */
const LANTERNS = [
  { x: -548, scale: 84 / 119, seconds: 3.1 },
  { x: -422, scale: 62 / 119, seconds: 2.7 },
  { x: 422, scale: 62 / 119, seconds: 2.9 },
  { x: 548, scale: 84 / 119, seconds: 3.3 },
];
const CLOUDS = [
  { at: [-330, 190], scale: 1.1 },
  { at: [370, 210], scale: 1.2 },
  { at: [-520, 60], scale: 1 },
  { at: [560, 70], scale: 1 },
] as const;

/**
 * Evening scene behind the first screens. It is composed of single drawings, because their files are much smaller than
 * a painted background.
 */
export function eveningScene(): Element<'UITransform'> {
  return element({ size: [1600, 960] }, (node) => {
    buildNode(image('art://scene-sky-plain-night'), 'sky', node);
    buildNode(image('art://scene-moon', { at: [0, 124], scale: 1.72 }), 'moon', node);
    for (const place of CLOUDS) buildNode(image('art://scene-cloud', { ...place, opacity: 40 }), 'cloud', node);
    // The hills are centred at y = -72 and the water at y = -330, which is -172 + 100 and -172 -
    // 158.
    buildNode(image('art://scene-hills-night', { at: [0, SHORE_Y + 100] }), 'hills', node);
    addPieces(node, TOWN);
    buildNode(image('art://scene-water-night', { at: [0, SHORE_Y - 158] }), 'water', node);
    addPieces(node, LOTUS);
    for (const lantern of LANTERNS) addLantern(node, lantern);
    node.addComponent(LargeBackground);
  });
}

function addPieces(node: Node, pieces: readonly Piece[]): void {
  // The anchor is the middle of the lower edge, so a piece stays on its line when its scale
  // changes.
  for (const [name, x, y, scale] of pieces)
    buildNode(image(`art://scene-${name}`, { at: [x, y], scale, anchor: [0.5, 0] }), name, node);
}

function addLantern(node: Node, { x, scale, seconds }: (typeof LANTERNS)[number]): void {
  // The anchor is the middle of the upper edge, so the lantern turns around the point from which
  // it hangs. It starts at -3 degrees, where each round of the swing ends, so the repetition has
  // no jump.
  const picture = image('art://scene-lantern-round', { at: [x, 300], scale, anchor: [0.5, 1], angle: -3 });
  const lantern = buildNode(picture, 'lantern', node);
  const swing = { ease: 'sineInOut' } as const;
  // A lantern with 3.1 seconds takes 6.2 seconds for a full round. As the durations differ, the
  // four soon swing out of step.
  tween(lantern).to(seconds, { angle: 3 }, swing).to(seconds, { angle: -3 }, swing).forever().start();
}
