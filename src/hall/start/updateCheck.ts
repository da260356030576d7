import { AppConfig } from '../../core/config/AppConfig.ts';
import { numberIn } from '../../core/config/configLayers.ts';

/** What the master-control record asks of an installed package. */
export interface Wanted {
  /** Number of the maintenance page, 0 for none. */
  maintenance: number;
  /** Lowest version code that may go on. */
  forced: number;
  /** Hot version of the module; null when the record has nothing to say about it. */
  hot: number | null;
}

const number = (value: unknown): number => Number(value) || 0;

/** A field for just this version code stands above the plain one; a developer's switch above both. */
export function wantedOf(
  record: Record<string, unknown>,
  module: string,
  versionCode: number,
  switches: { update?: string; hot?: string } = {},
): Wanted {
  const hot = record[module] === null ? null : number(record[`${module}_${versionCode}`]) || number(record[module]);
  return {
    maintenance: number(record.h5_ser_err),
    forced: numberIn(switches.update) ?? (number(record[`update_${versionCode}`]) || number(record.update)),
    hot: hot === null ? null : (numberIn(switches.hot) ?? hot),
  };
}

export const maintenancePage = (page: number): string =>
  `${AppConfig.CDN_PROJ}/h5/zh-CN/settings/ser-error-${page}.html`;
