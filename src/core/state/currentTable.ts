import { log } from '../../engine/log.ts';
import { classByName } from '../../engine/registry.ts';
import { GAME_ID } from '../constants/GAME_ID.ts';
import { THINKING_TIMES } from '../constants/thinkingTimes.ts';
import { newProfit, state } from './state.ts';
import type { DeskPlayer, GameConfig } from './tableRecords.ts';

export function setGameJssk(object: unknown): void {
  state._gameJssk = object;
}

/** Selects a game without entering a room. */
export function init_game(gameId: number): void {
  state.gameID = gameId;
}

export function load_game(): unknown {
  return state.gameClient?.load_game();
}

export function unload_game(): unknown {
  return state.gameClient?.unload_game();
}

/**
 * Whether the hand is played in a friend room. In a replay, the room in which the hand was played counts, not the
 * player's current one.
 */
export const isAmongFriends = (): boolean => {
  const friendRoomId = state.IsReplaying ? state.entergame?.bfID : state.bfID;
  return (friendRoomId ?? 0) > 0;
};

/** Whether the hand is played for coins, and so neither in a friend room nor in a tournament. */
export const isForCoins = (): boolean => !isAmongFriends() && state.matchID <= 0;

export function getPlayerByUID(uid: number): DeskPlayer | undefined {
  return state.deskPlayers.find((player) => player.uid === uid);
}

/** Empties the record instead of replacing it, because other code may hold a reference to it. */
export function clearMixDeskPlayers(): void {
  for (const id in state.mixDeskPlayers) delete state.mixDeskPlayers[id];
}

/** How long a player has to think, in seconds. A table can set its own time. */
export function trusteeshipTime(): number {
  const tableTime = state.gameData?.currThinkTime ?? 0;
  if (tableTime > 0) return tableTime;

  const isInTournament = state.matchID > 0;
  return isInTournament ? THINKING_TIMES.tournamentMove : THINKING_TIMES.move;
}

/** Returns a game's configuration, which is created only once; undefined if the game has registered none. */
export function getMjconfig(gameId?: number): GameConfig | undefined {
  const id = gameId || state.gameID;
  const existingConfig = state.mjconfigall[id];
  if (existingConfig) return existingConfig;

  const className = (id === GAME_ID.c10ttl ? 'miniGame_Config_' : 'mjConfig_') + id;
  const configClass = classByName<GameConfig>(className);
  if (!configClass) {
    log.error(`未获取到mjconfig_${className}配置,返回默认sdk mjconfig`);
    return undefined;
  }

  const config = new configClass();
  state.mjconfigall[id] = config;
  return config;
}

/** Starts a new count of what the player earns in coin rooms. */
export function clearProfitData(): void {
  Object.assign(state, newProfit());
}
