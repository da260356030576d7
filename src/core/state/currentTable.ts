import { log } from '../../engine/log.ts';
import { classByName } from '../../engine/registry.ts';
import { GAME_ID } from '../constants/GAME_ID.ts';
import { state } from './state.ts';
import type { DeskPlayer, GameConfig } from './tableRecords.ts';

export function setGameJssk(object: unknown): void {
  state._gameJssk = object;
}

export function init_game(gameId: number): void {
  state.gameID = gameId;
}

export function load_game(): unknown {
  return state.gameClient?.load_game();
}

export function unload_game(): unknown {
  return state.gameClient?.unload_game();
}

/** Also in a replay, when friends have played the hand: that room needn't be the player's own. */
export const isAmongFriends = (): boolean => ((state.IsReplaying ? state.entergame?.bfID : state.bfID) ?? 0) > 0;

/** Neither among friends nor in a tournament. */
export const isForCoins = (): boolean => !isAmongFriends() && state.matchID <= 0;

export function getPlayerByUID(uid: number): DeskPlayer | undefined {
  return state.deskPlayers.find((player) => player.uid === uid);
}

/** Others may hold the record, so it stays the same one. */
export function clearMixDeskPlayers(): void {
  for (const id in state.mixDeskPlayers) delete state.mixDeskPlayers[id];
}

/** Seconds that a player has to think. */
export function trusteeshipTime(): number {
  const own = state.gameData?.currThinkTime ?? 0;
  if (own > 0) return own;
  return state.matchID > 0 ? 8 : 12;
}

/** The game's configuration, one object for the whole process; nothing for a game that registered none. */
export function getMjconfig(gameId?: number): GameConfig | undefined {
  const id = gameId || state.gameID;
  const name = (id === GAME_ID.c10ttl ? 'miniGame_Config_' : 'mjConfig_') + id;
  if (!state.mjconfigall[id]) {
    const type = classByName<GameConfig>(name);
    if (type) state.mjconfigall[id] = new type();
    else log.error(`未获取到mjconfig_${name}配置,返回默认sdk mjconfig`);
  }
  return state.mjconfigall[id];
}

/** Begins a new account of what the player wins in coin rooms. */
export function clearProfitData(): void {
  state.gold_profit_initLevel = -1;
  state.gold_profit_initExp = -1;
  state.gold_profit_nowLevel = -1;
  state.gold_profit_nowExp = -1;
  state.gold_profit_recordList = [];
  state.gold_profit_propList = [];
}
