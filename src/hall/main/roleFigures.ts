import { registerAnimations } from '../../engine/animation/figures.ts';

const breathe = { seconds: 3, motion: 'breathe' } as const;
const animations = { animation: breathe, daiji: breathe, hudong: { motion: 'nod' } } as const;

/** The figures that represent players, and the figure in the hall. */
registerAnimations({ 'art://cat-greeting': { animations }, 'art://cat-cheering': { animations } });
