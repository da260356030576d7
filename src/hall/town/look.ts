import type { AnimationRow } from '../../engine/animation/Animated.ts';
import { registerAnimations } from '../../engine/animation/figures.ts';
import { registerParticles } from '../../engine/animation/Particles.ts';
import { findPicture, registerPictures } from '../../engine/assets/pictures.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { burstMotion } from '../widgets/lightBurst.ts';
import { MISSILE_FROM_LEFT, MISSILE_FROM_RIGHT } from './views/effects.ts';
import { cardOfStars } from './views/starCard.ts';

/** Shown for buildings of which this client has no picture. */
const OTHER_HOUSE = 'art://town-inn';

registerPictures({
  'townbuild://destroy': 'art://town-ruin',
  'townbuild://*': (name) => {
    const house = `art://town-${name.replace(/_\d+$/, '')}`;
    return findPicture(house) ? house : OTHER_HOUSE;
  },
  'town_card://*': (stars) => cardOfStars(Number(stars)),
});

registerSounds({
  'audio_town://town_sj': 'ui-level-up',
  'audio_town://town_openbox': 'ui-box-open',
  'audio_town://town_attbuild': 'ui-firework',
  'audio_town://town_def': 'mj-kong',
  'audio_town://town_chuizifly': 'coin-fly-short',
});

registerParticles({
  town_splinters: { picture: 'art://light-spark', count: 18, size: 44, seconds: 0.8, reach: 150, fall: 90, glow: true },
});

interface HeldItem {
  /** Where the middle of the item is in the figure. */
  center: readonly [x: number, y: number];
  /** How far the item flies off when the pet attacks. */
  flight: { x?: number; y?: number };
}

/**
 * A pet that holds an item. When it attacks, the item flies off at the event "fashe". In the lists below, the keys are
 * parts of the animation's time, from 0 to 1.
 */
function petFigure(name: string, item: string, { center, flight }: HeldItem) {
  const launch: AnimationRow = {
    seconds: 1,
    events: { fashe: 0.5 },
    parts: {
      body: { angle: { 0: 0, 0.3: -8, 0.5: 6, 1: 0 } },
      // The item fades out while it flies off, and returns to the pet before it is fully visible again.
      thing: {
        x: { 0: 0, 0.3: -6, 0.5: 0, 0.8: flight.x ?? 0, 1: 0 },
        y: { 0: 0, 0.3: -8, 0.5: 0, 0.8: flight.y ?? 0, 1: 0 },
        opacity: { 0: 255, 0.6: 255, 0.8: 0, 0.95: 0, 1: 255 },
        ease: 'quadIn',
      },
    },
  };

  return {
    parts: {
      body: { picture: `art://pet-${name}-bare`, anchor: [0.4, 0.06], at: [0, 0] },
      thing: { picture: `art://pet-${name}-${item}`, anchor: [0.4, 0.06], at: [0, 0] },
      // Has no picture, and only marks the point from which the item flies off.
      launchPoint: { at: center },
    },
    animations: {
      daiji: { seconds: 2.4, parts: { body: 'breathe', thing: { y: { 0: 0, 0.5: 5, 1: 0 } } } },
      gongji: launch,
    },
  } as const;
}

/** A rocket that falls to the center of its figure from the upper left or upper right. */
function missileFlight(from: 'left' | 'right'): AnimationRow {
  const isFromLeft = from === 'left';
  return {
    seconds: 0.7,
    parts: {
      rocket: {
        x: { 0: isFromLeft ? -330 : 330, 1: 0 },
        y: { 0: 430, 1: 0 },
        // The picture points to the upper right.
        angle: isFromLeft ? { 0: -80, 1: -95 } : { 0: -190, 1: -175 },
        opacity: { 0: 0, 0.1: 255, 1: 255 },
        ease: 'quadIn',
      },
    },
  };
}

const glow = { picture: 'art://light-glow', glow: true };

/** Effects that play once use the animation called "animation"; only "levelup" has "animation1" instead. */
registerAnimations({
  'effspine://chongwushengji': {
    parts: {
      rays: { picture: 'art://light-rays-white', size: [460, 460], glow: true },
      star: { picture: 'art://item-exp-star', size: [110, 110] },
    },
    animations: {
      animation: { seconds: 1.2, parts: { rays: { ...burstMotion, angle: { 0: 0, 1: 70 } }, star: 'rise' } },
    },
  },
  // Light that rises from the ground of an upgraded building.
  'effspine://levelup': {
    parts: {
      ring: { ...glow, size: [300, 130], color: '#ffe08a', at: [0, 0] },
      beam: { ...glow, size: [210, 460], color: '#ffd060', anchor: [0.5, 0.3] },
      rays: { picture: 'art://light-rays', size: [320, 320], at: [0, 90], glow: true },
    },
    animations: {
      animation1: {
        seconds: 1.6,
        parts: {
          ring: { scale: { 0: 0.3, 0.3: 1, 1: 1.2 }, opacity: { 0: 0, 0.15: 255, 0.7: 220, 1: 0 } },
          beam: { scaleY: { 0: 0.1, 0.4: 1, 1: 1.1 }, opacity: { 0: 0, 0.2: 255, 0.6: 200, 1: 0 } },
          rays: { angle: { 0: 0, 1: 60 }, opacity: { 0: 0, 0.4: 0, 0.55: 255, 1: 0 } },
        },
      },
    },
  },
  'effspine://zhadantuxi': {
    parts: {
      flash: { ...glow, size: [260, 260], color: '#ffb45a' },
      core: { ...glow, size: [130, 130], color: '#ffffff' },
    },
    animations: { animation: { seconds: 0.6, parts: { flash: burstMotion, core: 'flash' } } },
  },
  'effspine://baozha': {
    parts: {
      hit: { picture: 'art://throw-bomb-hit', size: [210, 210] },
      flash: { ...glow, size: [420, 420], color: '#ff9a4a' },
    },
    animations: { animation: { seconds: 0.8, parts: { hit: burstMotion, flash: 'flash' } } },
  },
  // A rocket that comes down on its target, in the center of the figure.
  'effspine://huojian': {
    parts: { rocket: { picture: 'art://item-missile', size: [104, 104] } },
    animations: { [MISSILE_FROM_LEFT]: missileFlight('left'), [MISSILE_FROM_RIGHT]: missileFlight('right') },
  },
  'effspine://hudun': {
    parts: {
      light: { ...glow, size: [300, 300], color: '#6ac4ff' },
      shield: { picture: 'art://item-shield', size: [150, 150] },
    },
    animations: { animation: { seconds: 0.9, parts: { light: 'flash', shield: 'pop' } } },
  },
  // The pets for raids, for attacks and for defense.
  'effspine://Cw_zhadanmao': petFigure('cat', 'bomb', { center: [126, 180], flight: { y: 160 } }),
  'effspine://Cw_huojiangou': petFigure('wolf', 'rocket', { center: [122, 122], flight: { x: 40, y: 200 } }),
  'effspine://Cw_jixiehu': petFigure('robot', 'shield', { center: [118, 64], flight: { x: 30 } }),
});
