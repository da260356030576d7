import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Atlas } from '../../../engine/Picture.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';

const FACE_DOWN = 10;
/** Games whose own tiles show animals, or stars with lower numbers in the same order. */
const ANIMALS = 4146;
const STARS = 4150;
const APART = 20;

/** One tile of an example: the node's sprite is the body, its children are the face and the mark. */
export class pai2d {
  private readonly body: Sprite;
  private readonly face: Sprite;
  private readonly mark: Sprite;

  constructor(private readonly node: Node) {
    this.body = node.component(Sprite)!;
    [this.face, this.mark] = node.children.map((child) => child.component(Sprite)!) as [Sprite, Sprite];
  }

  showPaiVal(value: number | null, flag = 0, marks: Atlas | null = null, gameId = 0): void {
    this.node.active = !!value;
    if (!value) return;
    const isDown = value > 100 || flag === FACE_DOWN;
    const mark = isDown ? null : (marks?.frame(`flg${flag}`) ?? null);
    this.body.showFrame(isDown ? 'bg_bk' : 'bg');
    this.face.node.active = !isDown;
    if (!isDown) this.face.picture = this.body.picture?.atlas?.frame(faceOf(value, gameId)) ?? null;
    this.mark.node.active = !!mark;
    this.mark.picture = mark;
  }
}

/** The number of its drawing. */
export function faceOf(value: number, gameId: number): string {
  const animal = globalData._12xzspecialPaivalMap[value];
  if (!animal || (gameId !== ANIMALS && gameId !== STARS)) return `${value}`;
  return `${Number(animal) - (gameId === STARS ? APART : 0)}`;
}
