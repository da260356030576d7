import { isGreatPattern, isWayOfWinning, WIN_NAMES, type WinKinds } from '../../table/flow/winKinds.ts';

/** Returns how prominently a pattern is announced. Level 1 is only shown briefly. */
function levelOf(name: string, id: number): 1 | 2 | 3 {
  if (isWayOfWinning(name)) return 1;
  return isGreatPattern(id) ? 3 : 2;
}

export const flhsKinds: WinKinds = Object.fromEntries(
  WIN_NAMES.map((name, id) => [id, { name, level: levelOf(name, id), isWay: isWayOfWinning(name) }]),
);

/** Names of patterns in this game, by their names at other blood-battle tables. */
export const OTHER_NAMES: Record<string, string | undefined> = {
  对对胡: '碰碰胡',
  清对: '清碰碰胡',
  豪华七对: '龙七对',
  抢杠: '抢杠胡',
};
