import type { TableRows } from '../resources.ts';

/** Levels from 0; `vipValue` in hundredths of a yuan. */
// biome-ignore format: a table
export const vipGrow: TableRows<'vipGrow'> = {
  id: 'vipLevel',
  rows: [
    { id: 1, ABgroup: 0, vipLevel: 0, vipValue: 0, bigIcon: 'art://vip-1', smallIcon: 'art://vip-1', vipPowerInfo: ['-', '1000', '-', '0%', '1次', '0%'], PowerMark: [0, 0, 0, 0, 0, 0], vipPower: [], freeReward: 201 },
    { id: 2, ABgroup: 0, vipLevel: 1, vipValue: 600, bigIcon: 'art://vip-2', smallIcon: 'art://vip-2', vipPowerInfo: ['-', '3000', '-', '5%', '1次', '2%'], PowerMark: [2, 0, 1, 1, 0, 0], vipPower: [], freeReward: 201, levelReward: 101 },
    { id: 3, ABgroup: 0, vipLevel: 2, vipValue: 3000, bigIcon: 'art://vip-3', smallIcon: 'art://vip-3', vipPowerInfo: ['-', '6000', '50', '10%', '2次', '4%', '2%'], PowerMark: [2, 1, 2, 2, 0, 1, 0], vipPower: [], freeReward: 202, levelReward: 102 },
    { id: 4, ABgroup: 0, vipLevel: 3, vipValue: 9800, bigIcon: 'art://vip-4', smallIcon: 'art://vip-4', vipPowerInfo: ['-', '1万', '100', '15%', '2次', '6%', '4%'], PowerMark: [2, 2, 2, 2, 0, 2, 0], vipPower: [], freeReward: 202, levelReward: 103 },
    { id: 5, ABgroup: 0, vipLevel: 4, vipValue: 32800, bigIcon: 'art://vip-5', smallIcon: 'art://vip-5', vipPowerInfo: ['-', '2万', '200', '20%', '3次', '8%', '6%'], PowerMark: [2, 2, 2, 2, 0, 2, 0], vipPower: [], freeReward: 202, levelReward: 104 },
  ],
};
