import { app } from '../../src/engine/app.ts';
import type { Node } from '../../src/engine/Node.ts';
import { Label } from '../../src/engine/widgets/Label.ts';
import { Sprite } from '../../src/engine/widgets/Sprite.ts';

const MARK_PATH = 'art://tiles/mark-';
const FACE_PATH = 'resources://pl_pai2d/';

export const canvas = (): Node => app.scene.root.child('Canvas')!;

/** What a player sees of a node: its texts and pictures, and those of everything in it. */
export interface Looks {
  texts: string[];
  /** Names of small pictures such as the banker's mark, which is `zhuang`. */
  marks: string[];
  /** Values of flat mahjong tiles. The special tiles that only some games have are left out. */
  tiles: number[];
}

/** Lists the visible texts and pictures in a node. */
export function looksIn(node: Node | null | undefined): Looks {
  const looks: Looks = { texts: [], marks: [], tiles: [] };
  if (node?.activeInTree) addLooks(node, looks);
  return looks;
}

function addLooks(node: Node, looks: Looks): void {
  if (!node.active || node.opacity === 0) return;

  const text = node.component(Label)?.text;
  if (text) looks.texts.push(text);

  const picture = node.component(Sprite)?.picture?.address ?? '';
  if (picture.startsWith(MARK_PATH)) looks.marks.push(picture.slice(MARK_PATH.length));
  const tile = picture.startsWith(FACE_PATH) ? Number(picture.slice(FACE_PATH.length)) : 0;
  if (tile > 0) looks.tiles.push(tile);

  for (const child of node.children) addLooks(child, looks);
}

/**
 * Returns the values of visible flat tiles that have no mark, although tiles with these values should have one. Some games
 * also mark other tiles.
 */
export function unmarkedTiles(node: Node, markedValues: readonly number[]): number[] {
  if (!node.active || node.opacity === 0) return [];

  const isTile = !!node.child('face') && !!node.child('mark');
  if (!isTile) return node.children.flatMap((child) => unmarkedTiles(child, markedValues));
  const { tiles, marks } = looksIn(node);
  return marks.length ? [] : tiles.filter((value) => markedValues.includes(value));
}

/** Returns a sentence if the player sees something else than what the server knows, otherwise nothing. */
export function difference(subject: string, shown: unknown, known: unknown): string[] {
  const [shownText, knownText] = [JSON.stringify(shown), JSON.stringify(known)];
  return shownText === knownText ? [] : [`${subject}: ${shownText} instead of ${knownText}`];
}

/** Returns the amount at the beginning of a text, such as +1200, or null if it begins with something else. */
export function amountIn(text = ''): number | null {
  const amount = /^[+-]?\d+/.exec(text)?.[0];
  return amount ? Number(amount) : null;
}
