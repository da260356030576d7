import { Clip, registerClips } from '../../../engine/animation/Clip.ts';
import { app } from '../../../engine/app.ts';
import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { dim, element, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../../ui/kit/layout.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';

const SLIP_COUNT = 60;
const SLIP_COLORS = ['#FFD54A', '#F4503F', '#35BE87', '#5DB6F2', '#FF9FB0', '#FFFFFF'];
/** How long the confetti is thrown, in seconds, and how fast it sinks, in units per second. */
const THROW_SECONDS = 0.9;
const SINK_SPEED = 26;

interface Slip {
  /** Where this piece of confetti is thrown to, relative to the middle of the screen. */
  x: number;
  y: number;
  /** How fast this piece sinks, turns and sways, compared with the other pieces. */
  pace: number;
}

/** Confetti that is thrown from the middle of the screen, and then sinks as long as the window is open. */
@registerClass('Confetti')
class Confetti extends Component {
  private slips: Slip[] = [];
  private time = 0;

  override onEnable(): void {
    this.time = 0;
    this.slips = this.node.children.map(randomSlip);
  }

  override update(seconds: number): void {
    this.time += seconds;
    for (const [index, slip] of this.slips.entries()) moveSlip(this.node.children[index]!, slip, this.time);
  }
}

function randomSlip(): Slip {
  const distance = 250 + Math.random() * 500;
  const direction = Math.random() * Math.PI * 2;
  return { x: Math.cos(direction) * distance, y: Math.sin(direction) * distance * 0.62, pace: 0.7 + Math.random() };
}

/** Places a piece of confetti where it is `time` seconds after the window has opened. */
function moveSlip(node: Node, { x, y, pace }: Slip, time: number): void {
  // The confetti flies fast at first and then slows down.
  const throwProgress = 1 - (1 - Math.min(time / THROW_SECONDS, 1)) ** 3;

  // Halfway through, it begins to sink.
  const sinkingTime = Math.max(0, time - THROW_SECONDS / 2);
  const sunkenY = y * throwProgress - sinkingTime * SINK_SPEED * pace;

  // Confetti that sinks below the screen reappears at the top.
  const height = app.size.height + 40;
  const distanceFromBottom = wrapAround(sunkenY + height / 2, height);

  const sway = Math.sin(time * pace) * 16;
  node.setPosition(x * throwProgress + sway, distanceFromBottom - height / 2);

  // Changing the height makes it look as if the piece turned over.
  node.setScale(1, Math.cos(time * pace * 3));
  node.angle = (x + time * pace * 40) % 360;
}

/** Returns the remainder of a division, which is never negative. */
const wrapAround = (value: number, length: number): number => ((value % length) + length) % length;

registerClips({ 'rewards/rays': { seconds: 30, motion: 'spin' } });

export const turningRays = (side: number, place: NodeProps = {}) =>
  element({ ...place, size: [side, side] }, (node) => {
    image('art://light-rays', { size: [side, side], glow: true }).build(node);
    node.addComponent(Clip).play('rewards/rays', true);
  });

/** Background of reward windows: a dark overlay, turning rays, light and confetti. */
export const rewardBackdrop = {
  // The overlay doesn't close the window, because a reward appears right where the player tapped to claim it.
  background: dim(0.9),
  // Large enough for the ends of the rays to be outside any screen.
  rays: turningRays(2000, { opacity: 160 }),
  light: image('art://light-glow', { size: [1000, 1000], color: '#B4671E', glow: true }),
  core: image('art://light-glow', { size: [420, 420], color: '#FFC766', glow: true }),
  confetti: element({}, (node) => {
    for (let index = 0; index < SLIP_COUNT; index++) {
      const width = 10 + (index % 5) * 2;
      const color = SLIP_COLORS[index % SLIP_COLORS.length];
      buildNode(image(solidColor('#ffffff'), { size: [width, width / 2], color }), '', node);
    }
    node.addComponent(Confetti);
  }),
};
