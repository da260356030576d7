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

export function easingOf(ease: Ease = 'linear'): Easing {
  const curve = typeof ease === 'function' ? ease : easings[ease];
  // Some curves slightly miss their ends, but a movement must end exactly at its target.
  return (progress) => (progress <= 0 ? 0 : progress >= 1 ? 1 : curve(progress));
}

/** The height of a ball that is dropped from the top: four arcs, each lower than the last. */
function bounce(t: number): number {
  for (const [until, middle, low] of [
    [1, 0, 0],
    [2, 1.5, 0.75],
    [2.5, 2.25, 0.9375],
  ] as const) {
    if (t < until / 2.75) return 7.5625 * (t - middle / 2.75) ** 2 + low;
  }
  return 7.5625 * (t - 2.625 / 2.75) ** 2 + 0.984375;
}
