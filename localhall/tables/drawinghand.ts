import { maipai_hu_type as Hu } from '../../src/variants/buytiles/MaipaiHuCheck.ts';
import type { TableRows } from '../resources.ts';

/** The wins towards which opening hands are dealt; a plain hand is dealt by chance. */
export const drawinghand = {
  id: 'id',
  rows: [
    { id: 1, Brand_type: [] as number[] },
    { id: 2, Brand_type: [Hu.HUN_YISE] },
    { id: 3, Brand_type: [Hu.QI_DUI] },
  ],
} satisfies TableRows<'drawinghand'>;
