import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { storage } from '../../../../engine/storage.ts';
import { type BoatPosition, LANES } from './race.ts';

/** The keys under which this device stores what the player saw at their last visit to the race. */
function storageKeys(actId: number) {
  const prefix = `${AppConfig.ENV}_${globalData.myUid}_ActBoat_`;
  return { distance: `${prefix}${actId}`, lane: `${prefix}${actId}_rank`, intro: `${prefix}finger_${actId}` };
}

/** Returns where the player's boat was at their last visit. Before the first one, it has no lane. */
export function loadLastPosition(actId: number): BoatPosition {
  const { distance, lane } = storageKeys(actId);
  return { dis: Number(storage.get(distance)), lane: Number(storage.get(lane) || LANES) };
}

export function storePosition(actId: number, { dis, lane }: BoatPosition): void {
  const keys = storageKeys(actId);
  storage.set(keys.distance, `${dis}`);
  storage.set(keys.lane, `${lane}`);
}

export const hasSeenIntro = (actId: number): boolean => !!storage.get(storageKeys(actId).intro);

export const markIntroSeen = (actId: number): void => storage.set(storageKeys(actId).intro, '1');
