import { pictureAt } from '../assets/pictures.ts';
import { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { Sprite } from '../widgets/Sprite.ts';
import { transformOf } from '../widgets/UITransform.ts';
import { Animated, type AnimationRow } from './Animated.ts';

/** A cloud of small pictures; lengths are in design units. */
interface CloudRow {
  picture: string;
  count: number;
  size: number;
  seconds: number;
  /** How far the pictures fly, and how far they have fallen at the end. */
  reach: number;
  fall?: number;
  glow?: boolean;
}

const rows: Record<string, CloudRow> = {
  sparks: { picture: 'art://light-spark', count: 14, size: 36, seconds: 0.9, reach: 130, glow: true },
  coins: { picture: 'art://item-coin', count: 12, size: 34, seconds: 1.1, reach: 150, fall: 260 },
  petals: { picture: 'art://scene-petal', count: 10, size: 26, seconds: 3, reach: 220, fall: 160 },
};
const HOLDER_NAME = 'particles';

/** Registers particle clouds by name. */
export function registerParticles(clouds: Record<string, CloudRow>): void {
  Object.assign(rows, clouds);
}

/** Throws a cloud of pictures from its node: `play('sparks')`, once or in a loop. */
@registerClass('Particles')
export class Particles extends Animated {
  private cloud: CloudRow | null = null;
  private flying: readonly Node[] = [];

  protected override rowOf(name: string): AnimationRow {
    const cloud = rows[name] ?? rows.sparks!;
    if (this.cloud !== cloud) this.fill(cloud);
    this.cloud = cloud;
    return { seconds: cloud.seconds };
  }

  protected override partNode(): null {
    return null;
  }

  /** Places the pictures for this progress of the animation, from 0 to 1. */
  protected override draw(progress: number): void {
    const { count, reach, fall = 0 } = this.cloud!;
    // The pictures fly out more and more slowly, and fall faster and faster.
    const slowedProgress = 1 - (1 - progress) ** 2;
    const fallenDistance = fall * progress ** 2;

    // `scatter` returns a number from 0 to 1 that looks random, but stays the same in all frames. The numbers added to
    // the index give each picture different values for its direction, distance and rotation.
    for (const [index, node] of this.flying.entries()) {
      // Spreads the pictures evenly, but not as regularly as the spokes of a wheel.
      const direction = ((index + scatter(index)) / count) * Math.PI * 2;
      // Each picture flies between 30 % and 100 % of the reach.
      const maxDistance = reach * (0.3 + scatter(index + 7) * 0.7);
      const distance = maxDistance * slowedProgress;
      node.setPosition(Math.cos(direction) * distance, Math.sin(direction) * distance - fallenDistance);

      // Turns by up to half a turn in either direction.
      node.angle = (scatter(index + 3) - 0.5) * 360 * progress;

      // Fades out during the last 40 % of the time.
      node.opacity = 255 * Math.min(1, (1 - progress) * 2.5);
      node.active = progress < 1;
    }
  }

  /** Replaces the pictures with those of another cloud. */
  private fill({ picture, count, size, glow = false }: CloudRow): void {
    this.node.child(HOLDER_NAME)?.destroy();

    const holder = this.node.add(new Node(HOLDER_NAME), 0);
    this.flying = Array.from({ length: count }, () => {
      const node = holder.add(new Node());
      node.addComponent(Sprite, { picture: pictureAt(picture), glow });
      transformOf(node).setSize(size, size);
      return node;
    });
  }
}

/**
 * Returns a number from 0 to 1, always the same for the same seed, so that each picture of a cloud flies in the same
 * direction in every frame.
 */
function scatter(seed: number): number {
  const value = Math.sin(seed * 127.1 + 11.7) * 43758.5453;
  return value - Math.floor(value);
}
