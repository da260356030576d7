import { AppConfig } from '../../core/config/AppConfig.ts';
import { parseNumber } from '../../core/config/configLayers.ts';

/** What the operators' control file prescribes for an installed app package. */
interface UpdateRequirements {
  /** Number of the maintenance page; 0 if there is no maintenance. */
  maintenancePage: number;
  /** Lowest version code of an app package that is still accepted. */
  minVersionCode: number;
  /**
   * Version to which the module has to be updated. Null if the control file sets the module to null, which excludes it
   * from updates.
   */
  moduleVersion: number | null;
}

const toNumber = (value: unknown): number => Number(value) || 0;

/**
 * Returns the maintenance page and the versions that the operators' control file prescribes. For versions, a field for
 * the installed version code (`update_10`) overrides the general one (`update`), and a developer's switch overrides
 * both.
 */
export function requirementsOf(
  record: Record<string, unknown>,
  module: string,
  versionCode: number,
  switches: { update?: string; hot?: string } = {},
): UpdateRequirements {
  const requiredVersion = (field: string) => toNumber(record[`${field}_${versionCode}`]) || toNumber(record[field]);
  const isExcludedFromUpdates = record[module] === null;
  return {
    maintenancePage: toNumber(record.h5_ser_err),
    minVersionCode: parseNumber(switches.update) ?? requiredVersion('update'),
    moduleVersion: isExcludedFromUpdates ? null : (parseNumber(switches.hot) ?? requiredVersion(module)),
  };
}

export const maintenanceAddress = (page: number): string =>
  `${AppConfig.CDN_PROJ}/h5/zh-CN/settings/ser-error-${page}.html`;
