import type { TableRows } from '../resources.ts';

/** Number of the last street. */
export const MaxGrade = 6;

/**
 * Streets of the town, in the order in which they are built. The current street determines how many coins the town's
 * vault earns per minute without bonuses (`vaultProfit`), and how many it can contain (`vaultLmt`).
 */
export const cityList: TableRows<'cityList'> = {
  id: 'Id',
  rows: Array.from({ length: MaxGrade }, (_, at) => {
    const Id = at + 1;
    const [buildId_1, buildId_2, buildId_3, buildId_4, buildId_5] = [1, 2, 3, 4, 5].map((place) => 100 * Id + place);
    return {
      Id,
      buildId_1: buildId_1!,
      buildId_2: buildId_2!,
      buildId_3: buildId_3!,
      buildId_4: buildId_4!,
      buildId_5: buildId_5!,
      cityPre: `${Id}`,
      defLmt: Math.ceil(Id / 2),
      vaultLmt: 1500 * Id + 500,
      vaultProfit: 15 * Id + 5,
    };
  }),
};
