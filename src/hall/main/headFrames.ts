import { registerAnimations } from '../../engine/animation/figures.ts';

/** Drawings of the frames around a player's portrait, by the name in the table of skins. */
const FRAMES = {
  headframe_default: 'lacquer',
  headframe_lantern: 'lantern',
  headframe_bamboo: 'bamboo',
  headframe_crown: 'crown',
};

for (const [name, drawing] of Object.entries(FRAMES)) {
  registerAnimations({
    [`ui_hall://static/headframe/${name}`]: {
      parts: { frame: { picture: `art://frame-${drawing}`, size: [122, 122] } },
      // The frames aren't animated.
      animations: { animation: { parts: {} } },
    },
  });
}
