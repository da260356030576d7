/*
 * Registers showers of particles as prefabs, one with sparks and one for each currency that has a
 * key, and provides the component that plays them. A call to play waits briefly, loads the prefab
 * by its address and builds it below the component's node. All paths share clear, which cancels
 * timers and removes the children, so the node should hold nothing else.
 */
import { CURRENCIES } from '../../../core/config/currencies.ts';
import { Particles, registerParticles } from '../../../engine/animation/Particles.ts';
import { registerAssets } from '../../../engine/assets/assets.ts';
import { registerPictures } from '../../../engine/assets/pictures.ts';
import { Component } from '../../../engine/Component.ts';
import { registerClass } from '../../../engine/registry.ts';
import { hub } from '../../../hub.ts';
import { drawDisc, radialGradient, withAlpha } from '../../../ui/kit/brush.ts';
import { element } from '../../../ui/kit/elements/basic.ts';
import { buildNode, type Element } from '../../../ui/kit/layout.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    RewardEffect: RewardEffect;
  }
}

registerPictures({
  'reward://spark': {
    width: 40,
    height: 40,
    source: (canvas) => {
      // A soft glow with a small bright core. The two flattened discs, 19 by 2.2 and 2.2 by 19,
      // cross to form a star with four points.
      drawDisc(canvas, 20, 20, 20, radialGradient([0.5, 0.5, 0.5], withAlpha('#FFD964', 0.7), withAlpha('#FFB92E', 0)));
      drawDisc(canvas, 20, 20, 5, '#FFF4C9');
      drawDisc(canvas, 20, 20, 19, '#FFF4C9', { ry: 2.2 });
      drawDisc(canvas, 20, 20, 2.2, '#FFF4C9', { ry: 19 });
    },
  },
});

const itemShower = { count: 30, size: 54, seconds: 1.8, reach: 620, fall: 620 };
// Values after the spread win, so the sparks keep the shower's duration and reach but are smaller,
// more numerous and fall by 60 instead of 620.
registerParticles({
  'reward/sparks': { ...itemShower, picture: 'reward://spark', count: 44, size: 30, fall: 60, glow: true },
});

const particlesPrefab = (name: string): Element<'UITransform'> =>
  element({}, (node) => void node.addComponent(Particles).play(name));
registerAssets('prefab', { 'ab_effect://effect_libao': particlesPrefab('reward/sparks') });
for (const { key, icon } of CURRENCIES) {
  // The key is part of the effect's address, so a currency without one gets no effect.
  if (!key) continue;
  registerParticles({ [`reward/${key}`]: { ...itemShower, picture: icon } });
  registerAssets('prefab', { [`ab_effect://effect_${key}`]: particlesPrefab(`reward/${key}`) });
}

/** Delay before the particles appear, and how long they are shown, in seconds. */
const START_DELAY = 0.2;
const EFFECT_TIME = 2.5;

/** Particles shown with a reward. They disappear when the window closes or the effect ends. */
@registerClass('RewardEffect')
export class RewardEffect extends Component {
  play(address: string): void {
    // Cancels a start that is still waiting, so two calls within the delay load only the second
    // effect.
    this.clear();
    this.scheduleOnce(() => void this.load(address), START_DELAY);
  }

  override onDisable(): void {
    this.clear();
  }

  private async load(address: string): Promise<void> {
    const effect = await hub.assetHelper.load_res(address, 'prefab');
    // The window may have closed during loading. Particles built now would miss the cleanup in
    // onDisable.
    if (!effect || !this.isRunning) return;
    // Another effect may have appeared while this one was loading, and the two must not overlap.
    this.clear();
    buildNode(effect, 'effect', this.node);
    this.scheduleOnce(() => this.clear(), EFFECT_TIME);
  }

  private clear(): void {
    this.unscheduleAll();
    this.node.removeChildren();
  }
}

export const rewardEffect = element<'RewardEffect'>({}, (node) => void node.addComponent(RewardEffect));
