/*
 * Registers four particle effects and plays them together wherever a touch starts. `init` collects
 * the particle components once, and each touch then goes through `showClickAnim`, which moves
 * their common parent, shows it, starts the effects and schedules hiding it. The same components
 * serve every touch, so only the latest one has sparkles.
 */
import { Particles, registerParticles } from '../../engine/animation/Particles.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { element, group, screen } from '../kit/elements/basic.ts';

const DURATION = 0.4;

// The word after `tap ` must match the name of a node in `layout` without its `@`, because
// `showClickAnim` builds the effect's name from it.
registerParticles({
  'tap heart': { picture: 'art://scene-petal', count: 5, size: 20, seconds: DURATION, reach: 60, fall: 20 },
  'tap glow': { picture: 'art://light-glow', count: 1, size: 80, seconds: DURATION, reach: 0, glow: true },
  'tap lizi': { picture: 'art://light-spark', count: 8, size: 22, seconds: DURATION, reach: 56, glow: true },
  'tap coin': { picture: 'art://item-coin', count: 2, size: 16, seconds: DURATION, reach: 44, fall: 30 },
});

const cloud = element({}, (node) => void node.addComponent(Particles));
const layout = screen({
  'particle@': group({ hidden: true }, { 'glow@': cloud, 'lizi@': cloud, 'heart@': cloud, 'coin@': cloud }),
});

declare module '../forms/Forms.ts' {
  interface Forms {
    uiClickAnim: uiClickAnim;
  }
}

/** Shows sparkles wherever the player touches the screen. The touch is passed on to what is below. */
@window('ui_common://uiClickAnim', layout)
export class uiClickAnim extends formOf(layout) {
  private clouds: Particles[] = [];
  private readonly hideSparkles = () => {
    this.particle.active = false;
  };

  override init(node: Node): void {
    super.init(node);
    this.clouds = this.particle.componentsBelow(Particles);
    listenTouch(node, {
      start: (touch) => {
        touch.passOn();
        this.showClickAnim(touch.point);
      },
    });
  }

  /** Shows sparkles at a point of the screen. If others are still visible, they disappear. */
  showClickAnim(point: Vec2): void {
    const { x, y } = this.node.toLocal({ ...point, z: 0 });
    // Cancels the timer of the previous touch. Otherwise, with touches at 0 and 0.3 seconds, the
    // first timer would hide the second sparkles at 0.4, after only 0.1 seconds.
    this.unscheduleAll();
    this.particle.setPosition(x, y);
    this.particle.active = true;

    for (const cloud of this.clouds) {
      // The node "glow@" plays the effect "tap glow".
      const effect = cloud.node.name.slice(0, -1);
      cloud.play(`tap ${effect}`);
    }

    this.scheduleOnce(this.hideSparkles, DURATION);
  }
}
