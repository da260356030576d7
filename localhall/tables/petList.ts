import type { TableRows } from '../resources.ts';

const LEVELS = 10;

/** The levels of the pets. `exp` is 0 for the highest one, because there is no next level. */
export const petList: TableRows<'petList'> = {
  id: 'Id',
  rows: Array.from({ length: LEVELS }, (_, at) => ({
    Id: at + 1,
    exp: at + 1 < LEVELS ? 100 + 50 * at : 0,
    pet_skill1: 20 + 5 * at,
    pet_skill2: 20 + 5 * at,
    pet_skill3: 10 + 3 * at,
    star: at % 3 === 2 ? at + 1 : 0,
  })),
};
