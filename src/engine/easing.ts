/** Converts the part of the time that has passed, 0 to 1, to the completed part of the movement. */
export type Easing = (progress: number) => number;

const BACK_OVERSHOOT = 1.70158;

/** The curve of each kind when it eases in. Those for easing out, and for both, are derived from it. */
const easeInCurves = {
  sine: (t: number) => 1 - Math.cos((t * Math.PI) / 2),
  quad: (t: number) => t ** 2,
  cubic: (t: number) => t ** 3,
  quart: (t: number) => t ** 4,
  quint: (t: number) => t ** 5,
  back: (t: number) => t * t * ((BACK_OVERSHOOT + 1) * t - BACK_OVERSHOOT),
  elastic: (t: number) => -(2 ** (10 * (t - 1))) * Math.sin(((t - 1.075) * 2 * Math.PI) / 0.3),
  bounce: (t: number) => 1 - bounce(1 - t),
};

type Kind = keyof typeof easeInCurves;
export type EaseName = 'linear' | 'easeOut' | `${Kind}${'In' | 'Out' | 'InOut'}`;
export type Ease = EaseName | Easing;

const easings = { linear: (t: number) => t, easeOut: (t: number) => 1 - (1 - t) ** 2 } as Record<EaseName, Easing>;
for (const kind of Object.keys(easeInCurves) as Kind[]) {
  const inCurve = easeInCurves[kind];
  const outCurve: Easing = (t) => 1 - inCurve(1 - t);
  easings[`${kind}In`] = inCurve;
  easings[`${kind}Out`] = outCurve;
  easings[`${kind}InOut`] = (t) => (t < 0.5 ? inCurve(t * 2) / 2 : (1 + outCurve(t * 2 - 1)) / 2);
}

/** Returns the curve of that name, or the given one. In either case, it starts exactly at 0 and ends exactly at 1. */
export function easingOf(ease: Ease = 'linear'): Easing {
  const curve = typeof ease === 'function' ? ease : easings[ease];
  return (progress) => {
    // Some curves slightly miss their ends, but a movement must end exactly at its target.
    if (progress <= 0) return 0;
    return progress >= 1 ? 1 : curve(progress);
  };
}

/** Duration of the whole bouncing movement, in the time units of `BOUNCE_ARCS`. */
const BOUNCE_DURATION = 2.75;

/**
 * The arcs of a bouncing ball. `end` and `middle` are times. `lowest` is the completed part of the movement at
 * `middle`, when the ball is farthest from its target.
 */
const BOUNCE_ARCS = [
  { end: 1, middle: 0, lowest: 0 },
  { end: 2, middle: 1.5, lowest: 0.75 },
  { end: 2.5, middle: 2.25, lowest: 0.9375 },
  { end: 2.75, middle: 2.625, lowest: 0.984375 },
] as const;

/** The movement of a ball that is dropped on its target: it hits the target four times and bounces less each time. */
function bounce(progress: number): number {
  const arc = BOUNCE_ARCS.find(({ end }) => progress < end / BOUNCE_DURATION) ?? BOUNCE_ARCS[3];
  // Each arc is a parabola around its middle.
  const timeFromMiddle = progress - arc.middle / BOUNCE_DURATION;
  return BOUNCE_DURATION ** 2 * timeFromMiddle ** 2 + arc.lowest;
}
