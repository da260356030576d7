import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';

/** Shows the badge of a player's VIP level, or nothing if they have none. */
export function showVip(vipBadge: Sprite, uid: number): void {
  const { vip_level: level } = hub.userManager.getLocalUserData(uid);
  vipBadge.node.active = level > 0;
  if (level > 0) vipBadge.picture = pictureAt(`vip_res://${level}`);
}
