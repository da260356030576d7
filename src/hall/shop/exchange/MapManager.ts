import { trackLoad } from '../../../engine/clock.ts';
import { log } from '../../../engine/log.ts';

declare module '../../../hub.ts' {
  interface Hub {
    mapManager: MapManager;
  }
}

export const AreaLevel = { PROVINCE: 1, CITY: 2, COUNTY: 3 } as const;

export interface CityInfo {
  adcode: number;
  name: string;
  /** One of `AreaLevel`. */
  level: number;
  districts: CityInfo[];
}

/** The country's provinces, cities and counties. The data is large, so it is loaded only on first use. */
export class MapManager {
  private provinces: CityInfo[] = [];
  private loading: Promise<void> | null = null;

  init(): Promise<void> {
    this.loading ??= trackLoad(loadAreas()).then(
      (provinces) => {
        this.provinces = provinces;
      },
      (error) => {
        this.loading = null;
        log.error('areas', error);
      },
    );

    return this.loading;
  }

  getProvinces(): readonly CityInfo[] {
    return this.provinces;
  }
}

async function loadAreas(): Promise<CityInfo[]> {
  const { areaList } = await import('@vant/area-data');
  const provinces = areasOf(areaList.province_list, AreaLevel.PROVINCE);
  // The codes of cities begin with the first two digits of their province, those of counties with the first four digits
  // of their city.
  const citiesByProvince = groupByPrefix(areasOf(areaList.city_list, AreaLevel.CITY), 2);
  const countiesByCity = groupByPrefix(areasOf(areaList.county_list, AreaLevel.COUNTY), 4);

  for (const province of provinces) {
    const cities = citiesByProvince.get(prefixOf(province, 2)) ?? [];
    for (const city of cities) city.districts = countiesByCity.get(prefixOf(city, 4)) ?? [];

    // A municipality such as Beijing is both province and city, so its districts follow directly.
    const isMunicipality = cities[0]?.name === province.name;
    province.districts = isMunicipality ? cities.flatMap((city) => city.districts) : cities;
  }

  return provinces;
}

/** Returns the areas in a list of names by code. Their districts are still empty. */
const areasOf = (names: Record<string, string>, level: number): CityInfo[] =>
  Object.entries(names).map(([code, name]) => ({ adcode: Number(code), name, level, districts: [] }));

const prefixOf = ({ adcode }: CityInfo, digits: number): string => `${adcode}`.slice(0, digits);

function groupByPrefix(areas: readonly CityInfo[], digits: number): Map<string, CityInfo[]> {
  const groups = new Map<string, CityInfo[]>();
  for (const area of areas) {
    const prefix = prefixOf(area, digits);
    const group = groups.get(prefix);
    if (group) group.push(area);
    else groups.set(prefix, [area]);
  }
  return groups;
}
