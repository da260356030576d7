import { settingHelper } from '../../../core/records/SettingHelper.ts';
import { friendsGames } from '../../../services/friends/games.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import { RULE_PANELS } from './panels.ts';

const DEFAULT_COUNT = 5;

/**
 * Returns the games for which the player wants to create rooms: their own selection, or else the first ones available.
 */
export function chosenGames(): number[] {
  const availableGames = friendsGames().filter((game) => RULE_PANELS[game]);
  const savedGames: number[] = readJsonText(settingHelper.bfGameList) ?? [];
  const usableGames = savedGames.filter((game) => availableGames.includes(game));
  return usableGames.length ? usableGames : availableGames.slice(0, DEFAULT_COUNT);
}
