import { registerAnimations } from '../../engine/animation/figures.ts';

/** Frames around a player's head, by the name in the table of dresses. */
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
      // They stand still.
      animations: { animation: { parts: {} } },
    },
  });
}
