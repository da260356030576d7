import type { TableRows } from '../resources.ts';

/** The rooms of the buy-tiles game. The last one is played for crystals, the second currency. */
// biome-ignore format: a table
export const Session = {
  id: 'id',
  rows: [
    { id: 4145001, Session: '新手场', level: 1, Base_score: 3500, Carve_up: 500, Prop_ID: 2, lead: 1000, initial: 200, Single_time: 50, ontinuous: 3 },
    { id: 4145002, Session: '高手场', level: 2, Base_score: 35000, Carve_up: 2550, Prop_ID: 2, lead: 10000, initial: 2000, Single_time: 500, ontinuous: 3 },
    { id: 4145003, Session: '穗贝场', level: 3, Base_score: 35, Carve_up: 500, Prop_ID: 16, lead: 10, initial: 2, Single_time: 1, ontinuous: 5 },
  ],
} satisfies TableRows<'Session'>;
