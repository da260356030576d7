import { type PartRow, registerAnimations } from '../../engine/animation/figures.ts';
import type { Motion, MotionName } from '../../engine/animation/motions.ts';
import { Particles, registerParticles } from '../../engine/animation/Particles.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { registerAssets } from '../../engine/assets/assets.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { element, group } from '../../ui/kit/elements/basic.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { fittedSize } from '../../ui/util/fitPicture.ts';

interface WinEffect {
  /** Color of the light in the effect for a win. */
  color: string;
  /** Picture that appears in the light of the effect for a win. */
  sign: string | null;
  /** Picture of the particles that fly out of the light; sparks by default. */
  flying?: string;
  /** Sound of the effect for a win, if it isn't the standard one. */
  sound?: string;
}

/** Effects that players can equip for wins, by their name in the configuration table `itemDress`. */
const WIN_EFFECTS: Record<string, WinEffect> = {
  lightningshort: { color: '#9CC4FF', sign: null },
  ParticleEffect1_fire: { color: '#FF7A2E', sign: 'art://element-fire', sound: AudioName.eff_fire_hupai },
  ParticleEffect1_water: { color: '#59B8FF', sign: 'art://scene-lotus', sound: AudioName.eff_water_hupai },
  ParticleEffect1_wind: {
    color: '#7FE6B4',
    sign: 'art://element-wind',
    flying: 'art://scene-petal',
    sound: AudioName.eff_feng_hupai,
  },
  ParticleEffect1_pantao: {
    color: '#FF9CB8',
    sign: 'art://scene-tree-blossom',
    flying: 'art://scene-petal',
    sound: AudioName.eff_pantao_hupai,
  },
  ParticleEffect1_dihuo: { color: '#FF4E3A', sign: 'art://flame-small' },
  ParticleEffect1_tianlei: { color: '#C9A6FF', sign: 'art://item-energy' },
  ParticleEffect1_wuyingjiao: { color: '#8FF0C8', sign: 'art://throw-slipper' },
  ParticleEffect1_xuanyuanjian: { color: '#8FD8FF', sign: 'art://win-sword' },
  ParticleEffect1_shenzhang: { color: '#FFD45C', sign: 'art://win-palm' },
  ParticleEffect1_jubian: { color: '#7FB8FF', sign: 'art://pet-robot' },
  ParticleEffect1_wanshengjie: { color: '#FF9A3C', sign: 'art://win-pumpkin' },
  ParticleEffect1_longnian: { color: '#5FE3D0', sign: 'art://beast-dragon' },
};

export const soundOfWin = (name: string): string => WIN_EFFECTS[name]?.sound ?? AudioName.audio_shandian;

/** How long the effect for a win lasts, in seconds. */
const EFFECT_SECONDS = 1.9;
/** Maximum size of the picture in the effect for a win. */
const MAX_SIGN_SIZE = [150, 150] as const;

/** Registers an effect, which consists of a light with a picture in it, and of particles that fly out of the light. */
function registerWinEffect(name: string, effect: WinEffect): void {
  const address = `ab_effect://hupai_particle/${name}`;
  registerLight(address, effect);
  registerFlyingParticles(address, effect);
  registerAssets('prefab', { [address]: element({}, (node) => buildEffect(node, address)) });
}

function registerLight(address: string, { color, sign }: WinEffect): void {
  const parts: Record<string, PartRow> = {
    light: { picture: 'art://light-glow', size: [460, 460], color, glow: true },
    rays: { picture: 'art://light-rays-white', size: [420, 420], color, glow: true },
  };
  const motions: Record<string, MotionName | Motion> = {
    light: 'flash',
    rays: { angle: { 0: 0, 1: 70 }, scale: { 0: 0.2, 0.2: 1 }, opacity: { 0: 0, 0.15: 230, 0.7: 230, 1: 0 } },
  };
  if (sign) {
    parts.sign = { picture: sign, size: fittedSize(pictureAt(sign)!, MAX_SIGN_SIZE) };
    motions.sign = 'slam';
  }
  registerAnimations({ [address]: { parts, animations: { animation: { seconds: EFFECT_SECONDS, parts: motions } } } });
}

/** Registers the particles of an effect. Sparks fly straight, while petals fall. */
function registerFlyingParticles(address: string, { flying = 'art://light-spark' }: WinEffect): void {
  const isLight = flying.includes('light');
  registerParticles({
    [address]: {
      picture: flying,
      count: 22,
      size: isLight ? 44 : 30,
      seconds: EFFECT_SECONDS,
      reach: 260,
      fall: isLight ? 0 : 120,
      glow: isLight,
    },
  });
}

for (const [name, effect] of Object.entries(WIN_EFFECTS)) registerWinEffect(name, effect);

function buildEffect(node: Node, address: string): void {
  buildNode(skeleton(address), 'light', node).component(Skeleton)!.play('animation');
  buildNode(group({}, {}), 'flying', node).addComponent(Particles).play(address);
}
