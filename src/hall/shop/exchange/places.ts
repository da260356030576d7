import { AreaLevel, type CityInfo } from './MapManager.ts';

/** Province, city and county; null for those not chosen yet. */
export type Choice = readonly (CityInfo | null)[];

export interface Selector {
  /** False if the chosen area has no such level: not every province has cities, and not every city has counties. */
  isShown: boolean;
  options: readonly CityInfo[];
}

const LEVEL_NAMES = ['省份', '城市', '县区'];
export const placeholderText = (level: number): string => LEVEL_NAMES[level - 1] ?? '';

const hiddenSelector: Selector = { isShown: false, options: [] };
const shownSelector = (options: readonly CityInfo[]): Selector => ({ isShown: true, options });
/** Shown as long as the level above hasn't been chosen. */
const emptySelector = shownSelector([]);
const selectorBelow = (area: CityInfo) => (area.districts.length ? shownSelector(area.districts) : hiddenSelector);

/** Returns the fields for province, city and county. Levels that the chosen area doesn't have are hidden. */
export function selectorsOf(provinces: readonly CityInfo[], [province, city]: Choice): Selector[] {
  const provinceSelector = shownSelector(provinces);
  if (!province) return [provinceSelector, emptySelector, emptySelector];

  const [firstDistrict] = province.districts;
  if (!firstDistrict) return [provinceSelector, hiddenSelector, hiddenSelector];

  // In municipalities such as Beijing, the counties follow directly.
  const hasCities = firstDistrict.level === AreaLevel.CITY;
  if (!hasCities) return [provinceSelector, hiddenSelector, selectorBelow(province)];

  const countySelector = city ? selectorBelow(city) : emptySelector;
  return [provinceSelector, selectorBelow(province), countySelector];
}

/** Returns the choice with `area` set. Levels below it are cleared, because they belonged to the previous area. */
export function withArea(choice: Choice, area: CityInfo): Choice {
  const areasAbove = choice.slice(0, area.level - 1);
  const clearedLevels = choice.slice(area.level).map(() => null);
  return [...areasAbove, area, ...clearedLevels];
}

export const isComplete = (provinces: readonly CityInfo[], choice: Choice): boolean =>
  selectorsOf(provinces, choice).every(({ isShown }, index) => !isShown || choice[index]);

export const codesOf = (choice: Choice): string => choice.map((area) => area?.adcode ?? -1).join(',');

/** Returns the areas of a saved address, as far as they still exist. `codes` is the result of `codesOf`. */
export function choiceOf(provinces: readonly CityInfo[], codes: string): Choice {
  let choice: Choice = [null, null, null];
  const savedCodes = codes.split(',').map(Number);
  if (savedCodes.length !== choice.length) return choice;

  // Choose the province first, then the city, then the county, because each choice determines the next options.
  for (const [level, code] of savedCodes.entries()) {
    const { options } = selectorsOf(provinces, choice)[level]!;
    const area = options.find(({ adcode }) => adcode === code);
    if (area) choice = withArea(choice, area);
  }

  return choice;
}
