import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, setText, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn, pictureBtn } from '../../../ui/kit/elements/buttons.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { closeDisc } from '../../../ui/kit/skins/buttons.ts';
import { lightOf, namesOfTypes, scoreOf } from '../levels.ts';
import { type Game, GROUPS } from '../rules/Game.ts';
import { HEIGHT, type Place, WIDTH } from './mjxxlPai.ts';

const SCALE = 0.82;
const TILE_WIDTH = WIDTH * SCALE;
const PAD = 8;
const GAP = 12;
const TRAY_HEIGHT = HEIGHT * SCALE + 2 * PAD;

const sizeOfGroup = (at: number): number => (at === GROUPS - 1 ? 2 : 3);
const widthOf = (at: number): number => sizeOfGroup(at) * TILE_WIDTH + 2 * PAD;
const HU_WIDTH = 176;
const TOTAL_WIDTH = Array.from({ length: GROUPS }, (_, at) => widthOf(at) + GAP).reduce(
  (sum, width) => sum + width,
  HU_WIDTH,
);
/** Returns the horizontal centre of a group. */
const middleOf = (at: number): number => at * (widthOf(0) + GAP) + widthOf(at) / 2 - TOTAL_WIDTH / 2;

const tray = (at: number) =>
  group(
    { at: [middleOf(at), 0] },
    {
      tray: darkPanel({ size: [widthOf(at), TRAY_HEIGHT], radius: 14, opacity: 170 }, {}),
      hint: text(sizeOfGroup(at) === 2 ? '对子' : '顺子 刻子', { fontSize: 20, color: INK.cream, opacity: 120 }),
    },
  );

const closer = (at: number) =>
  pictureBtn(closeDisc(), {
    at: [middleOf(at) + widthOf(at) / 2 - 6, TRAY_HEIGHT / 2 - 4],
    size: [44, 44],
    hidden: true,
  });

/** The trays of the hand, drawn below its tiles. */
export const traysLayout = numberedKids(GROUPS, tray);

/** The buttons and labels of the hand, drawn above its tiles. */
export const handLayout = group(
  {},
  {
    'closers@': numberedKids(GROUPS, closer),
    'hu@': group(
      { at: [TOTAL_WIDTH / 2 - HU_WIDTH / 2 + 6, 0] },
      {
        'glow@Sprite': image('art://light-glow', { size: [260, 190], at: [0, -14], glow: true, hidden: true }),
        'btn_hu@': btn('胡', { size: [164, 64], at: [0, -18], font: 'text', fontSize: 30 }),
        'label_paiypes@Label': title('', {
          at: [0, 46],
          size: [178, 62],
          fit: 'shrink',
          fontSize: 30,
          lineHeight: 1,
          upright: 'bottom',
        }),
      },
    ),
  },
);

/** Glow colours of a complete hand, by the `areaLevel` of its hand types. */
const GLOW_COLORS = ['#FFF3CF', '#FFC23C', '#FF7AD9'];

/** The five groups of the hand below the grid, and the button that declares the hand. */
export class HandPanel {
  private readonly parts: FieldsOf<typeof handLayout>;

  constructor(node: Node, onClose: (group: number) => void, onHu: () => void) {
    this.parts = fieldsOf(node, handLayout);
    for (const [at, button] of this.parts.closers.children.entries())
      UIEventListener.Get(button).Click(() => onClose(at), AudioName.btnclose);
    UIEventListener.Get(this.parts.btn_hu).Click(onHu);
  }

  placeOf(group: number, at: number): Place {
    return { x: middleOf(group) + (at - (sizeOfGroup(group) - 1) / 2) * TILE_WIDTH, y: 0, scale: SCALE };
  }

  /**
   * `types` are the hand types of a complete hand, otherwise null. `mayClose` tells which groups can be returned to the
   * wall.
   */
  show({ hand }: Game, types: readonly number[] | null, mayClose: (group: number) => boolean = () => true): void {
    const { closers, glow, btn_hu, label_paiypes } = this.parts;
    for (const [at, button] of closers.children.entries()) button.active = !!hand[at]!.length && mayClose(at);
    btn_hu.opacity = types ? 255 : 90;
    setText(btn_hu, types ? `胡 +${scoreOf(types)}` : '胡');
    const [first, ...others] = types ? namesOfTypes(types) : [''];
    label_paiypes.text = others.length ? `${first}\n${others.join(' ')}` : first!;
    glow.node.active = !!types;
    stopTweens(glow.node);
    stopTweens(btn_hu);
    btn_hu.setScale(1);
    if (!types) return;
    glow.color = GLOW_COLORS[lightOf(types, 'areaLevel') - 1]!;
    const size = lightOf(types, 'btnLevel') > 1 ? 1.1 : 1.05;
    tween(btn_hu)
      .to(0.4, { scale: size }, { ease: 'sineInOut' })
      .to(0.4, { scale: 1 }, { ease: 'sineInOut' })
      .forever()
      .start();
  }

  get btn_hu(): Node {
    return this.parts.btn_hu;
  }

  /** The button that returns a group to the wall. */
  closer(group: number): Node {
    return this.parts.closers.children[group]!;
  }

  /** World positions of the groups. */
  get places() {
    return this.parts.closers.children.map((_, at) => this.parts.closers.toWorld({ x: middleOf(at), y: 0, z: 0 }));
  }
}
