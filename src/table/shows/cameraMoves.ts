import type { AnimationRow } from '../../engine/animation/Animated.ts';
import { registerClips } from '../../engine/animation/Clip.ts';

/** Point from which a camera move starts. All positions of the move are relative to it. */
export interface CameraStart {
  at: readonly [x: number, y: number, z: number];
  /** Rotation of the camera, in degrees; none if omitted. */
  turn?: readonly [x: number, y: number, z: number];
  /** Field of view on a 16:9 screen, in degrees; the camera keeps its current one if omitted. */
  fov?: number;
}

interface CameraMove extends AnimationRow {
  seconds: number;
  /** Where the camera starts, by the position of the filmed player on the screen. */
  starts: readonly CameraStart[];
}

/**
 * Moves the camera down towards a hand that is already revealed. It starts above the middle of the winner's side of the
 * table.
 */
const LOOK_DOWN: CameraMove = {
  seconds: 1.5,
  events: { playCameraSound: 0.1 },
  motion: {
    x: { 0: 0 },
    y: { 0: 2.7, 1: 2.1 },
    z: { 0: -1.9, 1: -1.65 },
    rotationX: { 0: -75 },
    rotationY: { 0: 180 },
  },
  starts: [],
};

/** Moves the camera along a hand, and then above it. */
const RISE_ABOVE = {
  seconds: 2,
  events: { playCameraSound: 0.1, playDaoOneAni: 0.5, playDaoAni: 1.25 },
  motion: {
    x: { 0: -1.35, 0.3: -1.2, 0.6: -0.95, 0.82: -0.5, 1: -0.13 },
    y: { 0: 0.26, 0.3: 0.32, 0.6: 1.2, 0.82: 1.9, 1: 2.1 },
    z: { 0: -0.72, 0.3: -0.72, 0.6: -1.12, 0.82: -1.47, 1: -1.57 },
    rotationX: { 0: -7, 0.3: -9, 0.6: -55, 0.82: -72, 1: -75 },
    rotationY: { 0: 286, 0.3: 281, 0.6: 262, 0.82: 219, 1: 180 },
    ease: 'linear',
  },
  starts: [
    { at: [0.15, 0, -0.43], fov: 33 },
    { at: [0, 0.05, -0.62], fov: 55 },
    { at: [-0.05, 0.1, -0.43], fov: 33 },
    { at: [0, 0.05, -0.62], fov: 55 },
  ],
} satisfies CameraMove;

/**
 * Camera moves over a winning hand. They end above it, with the tiles upright. Positions are for the player's own side
 * of the table, relative to the start.
 */
export const CAMERA_MOVES: Readonly<Record<string, CameraMove | undefined>> = {
  camera_move_on_lookRightRotateToTop: RISE_ABOVE,
  camera_move_on_lookCenterToTop: {
    seconds: 1.8,
    events: { playCameraSound: 0.1, playDaoAni: 1.1 },
    motion: {
      x: { 0: -0.13 },
      y: { 0: 0.3, 0.35: 0.5, 1: 2.1 },
      z: { 0: 0.7, 0.35: 0.2, 1: -1.57 },
      rotationX: { 0: -8, 0.35: -20, 0.7: -88, 1: -75 },
      rotationY: { 0: 0, 0.35: 0, 0.7: 150, 1: 180 },
    },
    starts: [
      { at: [0.16, 0.03, -0.43], fov: 29 },
      { at: [0, 0.26, -0.56], fov: 48 },
      { at: [-0.1, 0.25, -0.45] },
      { at: [0, 0.4, -0.55], fov: 44 },
    ],
  },
  camera_move_on_lookSequenceDropToTop: {
    seconds: 2,
    events: { onStart: 0, playDaoAni: 0.2, playCameraSound: 1.4, onDestroy: 2 },
    motion: {
      x: { 0: -1, 0.7: 0.5, 1: -0.13 },
      y: { 0: 0.9, 0.7: 1, 1: 2.1 },
      z: { 0: -1.2, 0.7: -1.2, 1: -1.57 },
      rotationX: { 0: -75 },
      rotationY: { 0: 180 },
    },
    starts: [
      { at: [0.2, 0, -0.62], fov: 29 },
      { at: [0.08, 0.5, -0.45], fov: 35 },
      { at: [0, -0.65, -0.13], turn: [35, 0, 0], fov: 29 },
      { at: [0.02, 0.5, -0.25], fov: 29 },
    ],
  },
  camera_move2: LOOK_DOWN,
  camera_move_cpg_have: LOOK_DOWN,
  camera_move_cpg_no: LOOK_DOWN,
  /**
   * For the player's own hand if it has melds. This move ends higher and further to the left, because the player's melds
   * begin further to the left than a hand without melds.
   */
  riseAboveOwnMelds: {
    ...RISE_ABOVE,
    motion: {
      ...RISE_ABOVE.motion,
      x: { 0: -1.35, 0.3: -1.2, 0.6: -0.95, 0.82: -0.5, 1: -0.06 },
      y: { 0: 0.26, 0.3: 0.32, 0.6: 1.2, 0.82: 2, 1: 2.4 },
      z: { 0: -0.72, 0.3: -0.72, 0.6: -1.12, 0.82: -1.5, 1: -1.65 },
    },
  },
  /**
   * For the player opposite. This move ends on the viewer's side of the hand, because the tiles there are turned so that
   * the viewer can read them.
   */
  riseAboveOpposite: {
    ...RISE_ABOVE,
    motion: {
      ...RISE_ABOVE.motion,
      x: { 0: -1.35, 0.3: -1.2, 0.6: -0.95, 0.82: -0.5, 1: 0.05 },
      z: { 0: -0.72, 0.3: -0.72, 0.6: -0.55, 0.82: -0.42, 1: -0.39 },
      rotationY: { 0: 286, 0.3: 281, 0.6: 300, 0.82: 335, 1: 360 },
    },
  },
};

registerClips(CAMERA_MOVES as Record<string, CameraMove>);
