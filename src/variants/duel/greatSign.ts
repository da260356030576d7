import { winSignPicture } from '../../table/screens/winSigns.ts';

/** Patterns whose names are announced in special lettering in divine-beast rooms. */
const ANNOUNCED_PATTERNS =
  '大四喜 大三元 百万石 九莲宝灯 四杠子 连七对 八仙过海 字一色 四暗刻 一色双龙会 小四喜 小三元 清一色 混一色';

export const greatSign = (name: string): string | null =>
  ANNOUNCED_PATTERNS.split(' ').includes(name) ? winSignPicture(name) : null;
