import { AdSceneType } from '../../src/net/commercials/AdSceneType.ts';
import { PACKAGES } from '../packages.ts';
import type { TableRows } from '../resources.ts';

/** Every place in the game that can show an advertisement has one, in every app package. */
export const adConfig: TableRows<'adConfig'> = {
  id: 'id',
  rows: PACKAGES.flatMap((apk) =>
    Object.values(AdSceneType).map((scene_type) => ({
      id: 1000 * apk + scene_type,
      scene_type,
      ad_id: 'local',
      ad_scene: '1',
      minigameadv_off: 0,
    })),
  ),
};
