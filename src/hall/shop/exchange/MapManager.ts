import { inRealTime } from '../../../engine/clock.ts';
import { log } from '../../../engine/log.ts';

declare module '../../../hub.ts' {
  interface Hub {
    mapManager: MapManager;
  }
}

/** A province (level 1), a city (2) or a county (3). */
export interface CityInfo {
  adcode: number;
  name: string;
  level: number;
  districts: CityInfo[];
}

/** The country's provinces, cities and counties. The data is large, so it is loaded only on first use. */
export class MapManager {
  private provinces: CityInfo[] = [];
  private loading: Promise<void> | null = null;

  init(): Promise<void> {
    this.loading ??= inRealTime(loadAreas()).then(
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
  const areasOf = (
    list: Record<string, string>,
    level: number,
    prefix = '',
    districtsOf?: (code: string) => CityInfo[],
  ) =>
    Object.entries(list)
      .filter(([code]) => code.startsWith(prefix))
      .map(([code, name]) => ({ adcode: Number(code), name, level, districts: districtsOf?.(code) ?? [] }));
  return areasOf(province_list, 1, '', (province) => {
    const cities = areasOf(city_list, 2, province.slice(0, 2), (city) => areasOf(county_list, 3, city.slice(0, 4)));
    // A municipality such as Beijing is both province and city, so its districts follow directly.
    const isMunicipality = cities[0]?.name === province_list[province];
    return isMunicipality ? cities.flatMap(({ districts }) => districts) : cities;
  });
}
