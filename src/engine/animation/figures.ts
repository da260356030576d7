import { findAssetsBy } from '../assets/assets.ts';
import { noteMissing } from '../assets/missingAssets.ts';
import { findPicture } from '../assets/pictures.ts';
import { log } from '../log.ts';
import type { AnimationRow } from './Animated.ts';

/** A drawn part of a figure. */
export interface PartRow {
  /** Address of the picture. A part without a picture only carries other nodes. */
  picture?: string;
  /** Where the part's anchor is in the figure. The part rotates and scales around it. */
  at?: readonly [x: number, y: number];
  anchor?: readonly [x: number, y: number];
  /** Replaces the picture's own size. */
  size?: readonly [width: number, height: number];
  color?: string;
  /** Adds the picture's light to what is behind it. */
  glow?: boolean;
}

interface FigureRow {
  /** The parts from back to front. By default, a single part with the picture at the figure's own address. */
  parts?: Record<string, PartRow>;
  animations?: Record<string, AnimationRow>;
}

const rows = new Map<string, FigureRow>();
const figures = new Map<string, Figure>();
const PLACEHOLDER_PART: PartRow = { picture: 'art://light-glow', color: '#ffd48a', glow: true };

/**
 * Registers figures by address: `registerAnimations({ 'ab_effect://po': { animations: { animation: { seconds: 2 } } }
 * })`.
 */
export function registerAnimations(figures: Record<string, FigureRow>): void {
  for (const [address, row] of Object.entries(figures)) {
    if (rows.has(address)) log.warn('animation registered twice', address);
    rows.set(address, row);
  }
}

/**
 * An animated drawing, which a `Skeleton` shows. If a figure hasn't been drawn yet, a light appears in its place, which
 * flashes, or glows in a loop.
 */
export class Figure {
  constructor(readonly address: string) {}

  /** The last part of the address. */
  get name(): string {
    return this.address.slice(this.address.lastIndexOf('/') + 1);
  }

  /** The parts from back to front. A figure without registered parts consists of a single picture. */
  get parts(): Record<string, PartRow> {
    const registeredParts = rows.get(this.address)?.parts;
    if (registeredParts) return registeredParts;
    return { all: this.isDrawn ? { picture: this.address } : PLACEHOLDER_PART };
  }

  /** Names of the figure's animations, in the order in which they were registered. */
  get animations(): readonly string[] {
    return Object.keys(rows.get(this.address)?.animations ?? {});
  }

  /**
   * Returns an animation of the figure. If it defines no motion, the figure breathes in a loop, and otherwise pulses
   * once. The light that stands for a figure without pictures flashes instead of pulsing.
   */
  animation(name: string, loop: boolean): AnimationRow {
    const row = rows.get(this.address)?.animations?.[name];
    if (!row) noteMissing('animation', `${this.address} ${name}`);

    const hasMotion = row?.motion || row?.parts;
    if (hasMotion) return row;

    if (loop) return { ...row, motion: 'breathe' };
    return { ...row, motion: this.isDrawn ? 'pulse' : 'flash' };
  }

  /** Whether the figure has pictures of its own, instead of the light that stands for a missing one. */
  private get isDrawn(): boolean {
    return !!rows.get(this.address)?.parts || !!findPicture(this.address);
  }
}

/**
 * Returns the figure at an address, even if none was registered there. This way an animation can always be played, and
 * code that waits for its end can continue.
 */
export function figureAt(address: string): Figure {
  const figure = figures.get(address) ?? new Figure(address);
  figures.set(address, figure);
  return figure;
}

declare module '../assets/assets.ts' {
  interface AssetKinds {
    skeleton: Figure;
  }
}

findAssetsBy('skeleton', (address) => (rows.has(address) ? figureAt(address) : null), figureAt);
