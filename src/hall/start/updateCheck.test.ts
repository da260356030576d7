/*
 * Checks which versions and maintenance page `requirementsOf` derives from a control file and
 * developer switches. Each row holds the case name, the control file, the switches and the
 * expected result.
 */
import { expect, test } from 'vitest';
import { requirementsOf } from './updateCheck.ts';

test.each([
  ['an empty control file requires no update', {}, {}, { maintenancePage: 0, minVersionCode: 0, moduleVersion: 0 }],
  [
    'numbers in the control file can be given as text',
    { update: '12', h5_ser_err: '3', hall: '40' },
    {},
    { maintenancePage: 3, minVersionCode: 12, moduleVersion: 40 },
  ],
  [
    'a field of the control file for the installed version code overrides the field for all versions',
    { update: 12, update_10: 9, hall: 40, hall_10: 41 },
    {},
    { maintenancePage: 0, minVersionCode: 9, moduleVersion: 41 },
  ],
  [
    'a field of the control file for the installed version code is ignored if it is 0',
    { update: 12, update_10: 0, hall: 40, hall_10: 0 },
    {},
    { maintenancePage: 0, minVersionCode: 12, moduleVersion: 40 },
  ],
  [
    'developer switches override the control file',
    { update: 12, hall: 40 },
    { update: '5', hot: '60' },
    { maintenancePage: 0, minVersionCode: 5, moduleVersion: 60 },
  ],
  [
    'developer switches override the control file even if they are 0',
    { update: 12, hall: 40 },
    { update: '0', hot: '0' },
    { maintenancePage: 0, minVersionCode: 0, moduleVersion: 0 },
  ],
  [
    'a module that the control file sets to null is excluded from updates, whatever else is set for it',
    { hall: null, hall_10: 41 },
    { hot: '60' },
    { maintenancePage: 0, minVersionCode: 0, moduleVersion: null },
  ],
])('%s', (_name, record, switches, required) => {
  // Every row runs with module `hall` and version code 10, which is why `update_10` and `hall_10`
  // are the specific fields. A specific field of 0 falls through to the general one (`update_10:
  // 0` gives 12), whereas a switch of '0' counts as given and yields 0.
  expect(requirementsOf(record, 'hall', 10, switches)).toEqual(required);
});
