import { findAssetsBy } from '../assets/assets.ts';
import { noteMissing } from '../assets/missing.ts';
import { findPicture } from '../assets/pictures.ts';
import type { AnimationRow } from './Animated.ts';

/** One drawn piece of a figure. */
export interface PartRow {
  /** Address; a part without one only carries nodes of others. */
  picture?: string;
  /** Where its anchor stands in the figure; it turns and grows about it. */
  at?: readonly [x: number, y: number];
  anchor?: readonly [x: number, y: number];
  /** In place of the picture's own. */
  size?: readonly [width: number, height: number];
  color?: string;
  /** Added to what lies below, for light. */
  glow?: boolean;
}

export interface FigureRow {
  /** From back to front; without them the picture at the figure's own address. */
  parts?: Record<string, PartRow>;
  animations?: Record<string, AnimationRow>;
}

const rows = new Map<string, FigureRow>();
const figures = new Map<string, Figure>();
const LIGHT: PartRow = { picture: 'art://light-glow', color: '#ffd48a', glow: true };

/** Adds figures by address: `registerAnimations({ 'ab_effect://po': { animations: { animation: { seconds: 2 } } } })`. */
export function registerAnimations(figures: Record<string, FigureRow>): void {
  for (const [address, row] of Object.entries(figures)) rows.set(address, row);
}

/** What a `Skeleton` shows. One that nobody has drawn yet is a light that flashes up, or glows in a loop. */
export class Figure {
  constructor(readonly address: string) {}

  /** The last part of the address. */
  get name(): string {
    return this.address.slice(this.address.lastIndexOf('/') + 1);
  }

  get parts(): Record<string, PartRow> {
    return rows.get(this.address)?.parts ?? { all: this.isDrawn ? { picture: this.address } : LIGHT };
  }

  /** Names of its animations, as their table lists them. */
  get animations(): readonly string[] {
    return Object.keys(rows.get(this.address)?.animations ?? {});
  }

  animation(name: string, loop: boolean): AnimationRow {
    const row = rows.get(this.address)?.animations?.[name];
    if (!row) noteMissing('animation', `${this.address} ${name}`);
    if (row?.motion || row?.parts) return row;
    return { ...row, motion: loop ? 'breathe' : this.isDrawn ? 'pulse' : 'flash' };
  }

  private get isDrawn(): boolean {
    return !!rows.get(this.address)?.parts || !!findPicture(this.address);
  }
}

/** The figure at an address. There always is one, so that whatever waits for its end goes on. */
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
