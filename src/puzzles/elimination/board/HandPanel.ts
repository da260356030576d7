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
import { litPanel } from '../../../ui/kit/skins/litPanel.ts';
import { effectLevelOf, namesOfTypes, scoreOfTypes } from '../levels.ts';
import { type Game, GROUPS, PAIR_GROUP } from '../rules/Game.ts';
import { HEIGHT, type Place, WIDTH } from './mjxxlPai.ts';

const TILE_SCALE = 0.82;
const TILE_WIDTH = WIDTH * TILE_SCALE;
const TRAY_PADDING = 8;
const TRAY_GAP = 12;
/** Distance between the groups of a complete hand and the light around them. */
const LIGHT_MARGIN = 6;
const TRAY_HEIGHT = HEIGHT * TILE_SCALE + 2 * TRAY_PADDING;

const sizeOfGroup = (index: number): number => (index === PAIR_GROUP ? 2 : 3);
const trayWidth = (index: number): number => sizeOfGroup(index) * TILE_WIDTH + 2 * TRAY_PADDING;
/** Width kept free for the button with which the player declares a complete hand. */
const HU_WIDTH = 176;
/** Width of four groups of three tiles and the pair. */
const GROUPS_WIDTH = (GROUPS - 1) * (trayWidth(0) + TRAY_GAP) + trayWidth(PAIR_GROUP);
/** Width of the whole hand: all groups, and the button that declares the hand. */
const TOTAL_WIDTH = GROUPS_WIDTH + TRAY_GAP + HU_WIDTH;
/** Returns the horizontal center of a group of the hand. */
function trayCentre(index: number): number {
  const leftEdge = index * (trayWidth(0) + TRAY_GAP) - TOTAL_WIDTH / 2;
  return leftEdge + trayWidth(index) / 2;
}

const trayLayout = (index: number) =>
  group(
    { at: [trayCentre(index), 0] },
    {
      tray: darkPanel({ size: [trayWidth(index), TRAY_HEIGHT], radius: 14, opacity: 170 }, {}),
      hint: text(index === PAIR_GROUP ? '对子' : '顺子 刻子', { fontSize: 20, color: INK.cream, opacity: 120 }),
    },
  );

const closer = (index: number) =>
  pictureBtn(closeDisc(), {
    at: [trayCentre(index) + trayWidth(index) / 2 - 6, TRAY_HEIGHT / 2 - 4],
    size: [44, 44],
    hidden: true,
  });

/** The backgrounds of the groups in the player's hand, drawn below its tiles. */
export const traysLayout = numberedKids(GROUPS, trayLayout);

/** The buttons and labels of the hand, drawn above its tiles. */
export const handLayout = group(
  {},
  {
    'light@Sprite': image(litPanel(), {
      at: [(GROUPS_WIDTH - TOTAL_WIDTH) / 2, 0],
      size: [GROUPS_WIDTH + 2 * LIGHT_MARGIN, TRAY_HEIGHT + 2 * LIGHT_MARGIN],
      hidden: true,
    }),
    'closers@': numberedKids(GROUPS, closer),
    'hu@': group(
      { at: [TOTAL_WIDTH / 2 - HU_WIDTH / 2 + 6, 0] },
      {
        // Pulses while the hand is complete. The button itself only changes its size when it is pressed.
        'pulse@': group({ at: [0, -18] }, { 'btn_hu@': btn('胡', { size: [164, 64], font: 'text', fontSize: 30 }) }),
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

/**
 * Colors of the line and the glow around a complete hand, by the highest `areaLevel` (1 to 3) of its hand types (patterns
 * that earn points).
 */
const LIGHT_COLORS = [
  ['#FFFFFF', '#FFF3CF'],
  ['#FFDC6B', '#FFC23C'],
  ['#FFA6E6', '#FF7AD9'],
] as const;

/** Writes the first hand type (the pattern that earns points) on one line and all others on a second line. */
function typesText(types: readonly number[]): string {
  const [firstName = '', ...otherNames] = namesOfTypes(types);
  return otherNames.length ? `${firstName}\n${otherNames.join(' ')}` : firstName;
}

/** The five tile groups of the player's hand, and the button that declares the hand. */
export class HandPanel {
  private readonly parts: FieldsOf<typeof handLayout>;

  constructor(node: Node, onClose: (group: number) => void, onHu: () => void) {
    this.parts = fieldsOf(node, handLayout);
    for (const [index, button] of this.parts.closers.children.entries())
      UIEventListener.Get(button).Click(() => onClose(index), AudioName.btnclose);
    UIEventListener.Get(this.parts.btn_hu).Click(onHu);
  }

  /** Returns where a tile of the hand is drawn, by its group and its position in the group. */
  placeOf(group: number, index: number): Place {
    const stepsFromCentre = index - (sizeOfGroup(group) - 1) / 2;
    return { x: trayCentre(group) + stepsFromCentre * TILE_WIDTH, y: 0, scale: TILE_SCALE };
  }

  /**
   * `types` lists the hand types (patterns that earn points) of a complete hand; it is null while the hand is
   * incomplete. `canClose` tells which groups can be returned to the wall, the stock of tiles.
   */
  showHand({ hand }: Game, types: readonly number[] | null, canClose: (group: number) => boolean = () => true): void {
    const { closers, light, pulse, btn_hu, label_paiypes } = this.parts;
    for (const [group, button] of closers.children.entries()) {
      const isFilled = hand[group]!.length > 0;
      button.active = isFilled && canClose(group);
    }

    // A complete hand may have been shown before, so stop its animation.
    stopTweens(pulse);
    pulse.setScale(1);

    if (!types) {
      light.node.active = false;
      btn_hu.opacity = 90;
      setText(btn_hu, '胡');
      label_paiypes.text = '';
      return;
    }

    light.node.active = true;
    light.picture = litPanel(LIGHT_COLORS[effectLevelOf(types, 'areaLevel') - 1]!);
    btn_hu.opacity = 255;
    setText(btn_hu, `胡 +${scoreOfTypes(types)}`);
    label_paiypes.text = typesText(types);
    this.animateHuButton(types);
  }

  private animateHuButton(types: readonly number[]): void {
    const pulseScale = effectLevelOf(types, 'btnLevel') > 1 ? 1.1 : 1.05;
    tween(this.parts.pulse)
      .to(0.4, { scale: pulseScale }, { ease: 'sineInOut' })
      .to(0.4, { scale: 1 }, { ease: 'sineInOut' })
      .forever()
      .start();
  }

  get btn_hu(): Node {
    return this.parts.btn_hu;
  }

  /** The button that returns a group of the hand to the wall, the stock of tiles. */
  closeButtonOf(group: number): Node {
    return this.parts.closers.children[group]!;
  }

  /** World positions of the five tile groups in the player's hand. */
  get groupPositions() {
    return this.parts.closers.children.map((_, index) =>
      this.parts.closers.toWorld({ x: trayCentre(index), y: 0, z: 0 }),
    );
  }
}
