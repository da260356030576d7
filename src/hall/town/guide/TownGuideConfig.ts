import type { PlainEvent } from '../../../core/events/Events.ts';

type Edges<T> = readonly [top: T, left: T, bottom: T, right: T];
type Pair = readonly [number, number];

/** Steps of the town's tutorial, each named after the control that it highlights. */
export const GuideStep = { BUILD: 1, ATTACK: 2, RAID: 3, VISIT: 4, MEDALS: 5, SHOP: 6 } as const;

/** Shape of the hole that a tutorial step leaves in the dark overlay. */
export const HoleShape = { RECTANGLE: 1, CIRCLE: 2 } as const;

/** Side of the highlighted control on which the pointing hand is placed. */
export const HandSide = { ABOVE: 1, LEFT: 2, BELOW: 3, RIGHT: 4 } as const;
export type HandSide = (typeof HandSide)[keyof typeof HandSide];

/** A step of the town's tutorial. The screen is dark except for a hole over one control. */
export interface TownGuideStep {
  maskType0?: (typeof HoleShape)[keyof typeof HoleShape];
  /** Width and height of the hole in the dark overlay, or only the diameter of a round hole. */
  maskSize0?: Pair | readonly [number];
  maskPos0?: Pair;
  /**
   * For each edge of the screen: whether the hole in the dark overlay keeps a fixed distance to it, and in the next
   * field, that distance.
   */
  maskWidgetIsAlign0?: Edges<boolean>;
  maskWidgetAlign0?: Edges<number>;
  /** Text of the hint, which is shown in a bubble. */
  txt?: string;
  txtSize?: Pair;
  txtPos?: Pair;
  txtWidgetIsAlign?: Edges<boolean>;
  txtWidgetAlign?: Edges<number>;
  /** If true, the dark overlay doesn't block touches until the frame after the step has opened. */
  block?: boolean;
  /**
   * Side of the highlighted control from which a moving hand points at it, or the position of a hand that doesn't move.
   */
  hand?: HandSide | Pair;
  /** If true, a tap on the dark overlay closes the step. */
  close?: boolean;
  /** Event that is sent when the step closes. No step has one yet. */
  closeEvent?: PlainEvent;
}

interface Distances {
  top?: number;
  left?: number;
  bottom?: number;
  right?: number;
}

const alignedEdges = ({ top, left, bottom, right }: Distances) =>
  [top, left, bottom, right].map((distance) => distance !== undefined) as unknown as Edges<boolean>;
const distances = ({ top = 0, left = 0, bottom = 0, right = 0 }: Distances) => [top, left, bottom, right] as const;

/**
 * The hole of a step. If its size is a single number, it is a circle. `edges` are the fixed distances that it keeps to
 * the screen's edges.
 */
const hole = (maskPos0: Pair, maskSize0: Pair | readonly [number], edges?: Distances): TownGuideStep => ({
  maskType0: maskSize0.length === 1 ? HoleShape.CIRCLE : HoleShape.RECTANGLE,
  maskSize0,
  maskPos0,
  ...(edges && { maskWidgetIsAlign0: alignedEdges(edges), maskWidgetAlign0: distances(edges) }),
  block: true,
  close: true,
});

/** The text of a step, with the place of its bubble. */
const hint = (text: string, txtPos: Pair, txtSize: Pair, edges?: Distances): TownGuideStep => ({
  txt: `<color=#2d76cb>${text}</c>`,
  txtSize,
  txtPos,
  ...(edges && { txtWidgetIsAlign: alignedEdges(edges), txtWidgetAlign: distances(edges) }),
});

export const townGuideConf: Readonly<Record<number, TownGuideStep | undefined>> = {
  [GuideStep.BUILD]: {
    ...hole([540, -317], [200, 86], { bottom: 0, right: 0 }),
    ...hint('点击【修建小镇】，开始修建', [250, -220], [340, 60], { bottom: 110, right: 220 }),
    hand: HandSide.LEFT,
  },
  [GuideStep.ATTACK]: {
    ...hole([384, -302], [100, 108], { bottom: 4, right: 206 }),
    ...hint('点击【拆房子】，发起攻击', [150, -200], [320, 60], { bottom: 130, right: 330 }),
    hand: HandSide.ABOVE,
  },
  [GuideStep.RAID]: {
    ...hole([484, -302], [100, 108], { bottom: 4, right: 106 }),
    ...hint('点击【抢锤子】，发起攻击', [250, -200], [320, 60], { bottom: 130, right: 230 }),
    hand: HandSide.ABOVE,
  },
  [GuideStep.VISIT]: {
    ...hole([584, -302], [100, 108], { bottom: 4, right: 6 }),
    ...hint('点击【捞金币】，发起捞金', [350, -200], [320, 60], { bottom: 130, right: 130 }),
    hand: HandSide.ABOVE,
  },
  [GuideStep.MEDALS]: {
    ...hole([530, 218], [100], { top: 92, right: 60 }),
    ...hint('点击【勋章】', [200, 218], [180, 60], { top: 112, right: 350 }),
    hand: HandSide.LEFT,
  },
  [GuideStep.SHOP]: {
    ...hole([428, -264], [260, 90]),
    ...hint('点击【卡牌商店】', [0, -264], [220, 60]),
    hand: HandSide.LEFT,
  },
};
