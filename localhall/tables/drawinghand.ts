import { maipai_hu_type as Hu } from '../../src/variants/buytiles/MaipaiHuCheck.ts';
import type { TableRows } from '../resources.ts';

/**
 * The winning patterns that opening hands are arranged for in the buy-tiles game. Without a pattern, the hand is
 * random.
 */
export const drawinghand = {
  id: 'id',
  rows: [
    { id: 1, Brand_type: [] as number[] },
    { id: 2, Brand_type: [Hu.HUN_YISE] },
    { id: 3, Brand_type: [Hu.QI_DUI] },
  ],
} satisfies TableRows<'drawinghand'>;
