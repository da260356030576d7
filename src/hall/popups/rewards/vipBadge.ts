import { figureAt, registerAnimations } from '../../../engine/animation/figures.ts';
import type { Skeleton } from '../../../engine/animation/Skeleton.ts';
import { registerPictures } from '../../../engine/assets/pictures.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';

/** Highest VIP level whose plaque is drawn with its number. For higher levels, the number is added as text. */
const MAX_DRAWN_LEVEL = 10;

/** Renders a drawing at the given size, because enlarging a small picture would blur it. */
const enlargedDrawing = (name: string, width: number, height: number) => ({
  width,
  height,
  source: `/art/${name}.svg`,
});
registerPictures({
  'vip_badge://crown': enlargedDrawing('menu-vip', 216, 216),
  'vip_badge://plaque-*': (level) => enlargedDrawing(`vip-${level}`, 320, 137),
});

/** Names of the animations of a VIP badge: appearing, waiting, and disappearing. */
export const BadgeAnimation = { APPEAR: 'ruchang', IDLE: 'daiji', DISAPPEAR: 'tuichang' } as const;

const appearMotion = { scale: { 0: 0, 0.6: 1 }, opacity: { 0: 0, 0.2: 255 }, ease: 'backOut' } as const;
const animations = {
  [BadgeAnimation.IDLE]: { seconds: 2, parts: { crown: 'float', light: 'pulse' } },
  [BadgeAnimation.APPEAR]: { seconds: 0.8, parts: { crown: appearMotion, plaque: appearMotion, light: 'flash' } },
  [BadgeAnimation.DISAPPEAR]: { seconds: 0.4, motion: 'leave' },
} as const;

/** Addresses of the badges that are already registered. */
const registeredBadges = new Set<string>();

function registerBadge(address: string, level: number): void {
  if (registeredBadges.has(address)) return;

  registeredBadges.add(address);
  registerAnimations({
    [address]: {
      parts: {
        light: { picture: 'art://light-glow', size: [620, 620], color: '#FFC766', glow: true },
        crown: { picture: 'vip_badge://crown', at: [0, 66] },
        plaque: { picture: `vip_badge://plaque-${level > MAX_DRAWN_LEVEL ? 'blank' : level}`, at: [0, -70] },
      },
      animations,
    },
  });
}

/** Shows the badge of a VIP level. `level` is the number that players see. */
export function showBadge(skeleton: Skeleton, level: number): void {
  const address = `ui_vip://spine/vip_${level}`;
  registerBadge(address, level);
  skeleton.figure = figureAt(address);

  const plaque = skeleton.part('plaque').node;
  if (level > MAX_DRAWN_LEVEL && !plaque.children.length) {
    const numberStyle = { fontSize: 72, weight: 900, color: '#ffffff', outline: '#8E3C06', outlineWidth: 14 } as const;
    buildNode(text(`${level}`, { ...numberStyle, at: [58, 0] }), 'number', plaque);
  }
}
