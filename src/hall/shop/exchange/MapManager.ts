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
  const { province_list, city_list, county_list } = areaList;

  const provinces = areasWithPrefix(province_list, '', AreaLevel.PROVINCE);
  for (const province of provinces) {
    // The codes of cities begin with the first two digits of their province.
    const provinceDigits = `${province.adcode}`.slice(0, 2);
    const cities = areasWithPrefix(city_list, provinceDigits, AreaLevel.CITY);

    // The codes of counties begin with the first four digits of their city.
    for (const city of cities) {
      const cityDigits = `${city.adcode}`.slice(0, 4);
      city.districts = areasWithPrefix(county_list, cityDigits, AreaLevel.COUNTY);
    }

    // A municipality such as Beijing is both province and city, so its districts follow directly.
    const isMunicipality = cities[0]?.name === province.name;
    province.districts = isMunicipality ? cities.flatMap((city) => city.districts) : cities;
  }

  return provinces;
}

/** Returns the areas whose code begins with `prefix`, from a list of names by code. Their districts are still empty. */
const areasWithPrefix = (names: Record<string, string>, prefix: string, level: number): CityInfo[] =>
  Object.entries(names)
    .filter(([code]) => code.startsWith(prefix))
    .map(([code, name]) => ({ adcode: Number(code), name, level, districts: [] }));
