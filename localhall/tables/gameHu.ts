import { maipai_hu_type as Hu } from '../../src/variants/buytiles/MaipaiHuCheck.ts';
import type { TableRows } from '../resources.ts';

/** The names and multipliers of the winning patterns in the buy-tiles game. */
// biome-ignore format: a table
export const gameHu: TableRows<'gameHu'> = {
  id: 'id',
  rows: [
    { id: Hu.GANGSHANG_KAIHUA, huDesc: '杠上开花', huType: 4 },
    { id: Hu.HAIDI_LAOYUE, huDesc: '海底捞月', huType: 4 },
    { id: Hu.TIANHU, huDesc: '天胡', huType: 32 },
    { id: Hu.QI_DUI, huDesc: '七对', huType: 4 },
    { id: Hu.HAOHUA_QIDUI, huDesc: '豪华七对', huType: 8 },
    { id: Hu.SHUANG_HAOHUA_QIDUI, huDesc: '双豪华七对', huType: 16 },
    { id: Hu.SAN_HAOHUAQIDUI, huDesc: '三豪华七对', huType: 32 },
    { id: Hu.DASIXI, huDesc: '大四喜', huType: 32 },
    { id: Hu.XIAOSIXI, huDesc: '小四喜', huType: 16 },
    { id: Hu.SHIBAI_LUOHAN, huDesc: '十八罗汉', huType: 64 },
    { id: Hu.GEN, huDesc: '根', huType: 2 },
    { id: Hu.YI_TIAO_LONG, huDesc: '一条龙', huType: 4 },
    { id: Hu.DUIDUI_HU, huDesc: '碰碰胡', huType: 3 },
    { id: Hu.QING_YI_SE, huDesc: '清一色', huType: 6 },
    { id: Hu.HUN_YISE, huDesc: '混一色', huType: 3 },
    { id: Hu.JI_HU, huDesc: '鸡胡', huType: 1 },
  ],
};
