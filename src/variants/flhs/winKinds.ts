import { isWay, WIN_NAMES, type WinKinds } from '../../table/flow/winKinds.ts';

/** From here on a hand is great, and stands before everybody. */
const GREAT = WIN_NAMES.indexOf('绿一色');

/** How it was won is said in passing. */
const levelOf = (name: string, id: number) => (isWay(name) ? 1 : id >= GREAT ? 3 : 2);

export const flhsKinds: WinKinds = Object.fromEntries(
  WIN_NAMES.map((name, id) => [id, { name, level: levelOf(name, id), isWay: isWay(name) }]),
);

/** As other blood battles call them. */
export const OTHER_NAMES: Record<string, string | undefined> = { 对对胡: '碰碰胡', 豪华七对: '龙七对', 抢杠: '抢杠胡' };
