import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';

/** The plaque of somebody's VIP level; who has none shows nothing. */
export function showVip(plaque: Sprite, uid: number): void {
  const { vip_level: level } = hub.userManager.getLocalUserData(uid);
  plaque.node.active = level > 0;
  if (level > 0) plaque.picture = pictureAt(`vip_res://${level}`);
}
