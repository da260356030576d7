import { globalData } from '../../../core/state/GlobalData.ts';
import { storage } from '../../../engine/storage.ts';
import { hub } from '../../../hub.ts';
import { ask } from '../../../net/ask.ts';
import { C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import type { Game } from '../rules/Game.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';

/** A level that was paid for, as its tiles lay last. */
interface KeptLevel {
  uid: number;
  mode: number;
  game: Game;
}

const KEY = 'c10_level';

/** Outlasts a closed page. */
export function keepLevel(mode: number, game: Game): void {
  const level: KeptLevel = { uid: globalData.myUid, mode, game };
  storage.set(KEY, JSON.stringify(level));
}

export const forgetLevel = (): void => storage.remove(KEY);

/** Who was cut off in the middle of a level may go on. */
export function offerKeptLevel(desk: c10ttlGameDesk): void {
  const level: KeptLevel | null = JSON.parse(storage.get(KEY) ?? 'null');
  if (level?.uid !== globalData.myUid) return;
  const goOn = () => {
    Object.assign(desk.game_Data, { net_mode: C10TTL_NETWORK.SINGLE, game_mode: level.mode });
    desk.topLayer.init();
    desk.resume(level.game);
    hub.uiManager.HideFrm('c10ttlStart');
  };
  ask({ message: '上一局还没有结束，要继续吗？', ok: '继续', cancel: '放弃' }, goOn, forgetLevel);
}
