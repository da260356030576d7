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
const shownSelector = (options: readonly CityInfo[] = []): Selector => ({ isShown: true, options });
const selectorBelow = (area: CityInfo) => (area.districts.length ? shownSelector(area.districts) : hiddenSelector);

/** The options for province, city and county. */
export function selectorsOf(provinces: readonly CityInfo[], [province, city]: Choice): Selector[] {
  const provinceSelector = shownSelector(provinces);
  if (!province) return [provinceSelector, shownSelector(), shownSelector()];

  const [firstDistrict] = province.districts;
  if (!firstDistrict) return [provinceSelector, hiddenSelector, hiddenSelector];

  // In municipalities such as Beijing, the counties follow directly.
  const hasCities = firstDistrict.level === AreaLevel.CITY;
  if (!hasCities) return [provinceSelector, hiddenSelector, selectorBelow(province)];

  const countySelector = city ? selectorBelow(city) : shownSelector();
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

/** The areas of a saved address, as far as they still exist. */
export function choiceOf(provinces: readonly CityInfo[], codes: string): Choice {
  let choice: Choice = [null, null, null];
  const savedCodes = codes.split(',').map(Number);
  if (savedCodes.length !== choice.length) return choice;

  // From province to county, because each choice determines the options of the next level.
  for (const [index, code] of savedCodes.entries()) {
    const { options } = selectorsOf(provinces, choice)[index]!;
    const area = options.find(({ adcode }) => adcode === code);
    if (area) choice = withArea(choice, area);
  }

  return choice;
}
