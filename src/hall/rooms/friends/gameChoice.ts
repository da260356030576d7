import { settingHelper } from '../../../core/records/SettingHelper.ts';
import { friendsGames } from '../../../services/friends/games.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import { PANELS } from './panels.ts';

const DEFAULT_COUNT = 5;

/**
 * Returns the games for which the player wants to create rooms: their own selection, or else the first ones available.
 */
export function chosenGames(): number[] {
  const known = friendsGames().filter((game) => PANELS[game]);
  const chosen: number[] = readJsonText(settingHelper.bfGameList) ?? [];
  const usable = chosen.filter((game) => known.includes(game));
  return usable.length ? usable : known.slice(0, DEFAULT_COUNT);
}
