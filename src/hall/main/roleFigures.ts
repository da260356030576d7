import { registerAnimations } from '../../engine/animation/figures.ts';

const breathe = { seconds: 3, motion: 'breathe' } as const;
const animations = { animation: breathe, daiji: breathe, hudong: { motion: 'nod' } } as const;

/** Adds animations to the pictures of two cats, which serve as the figures of players and as the figure in the hall. */
registerAnimations({ 'art://cat-greeting': { animations }, 'art://cat-cheering': { animations } });
