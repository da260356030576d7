import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { globalData } from '../state/GlobalData.ts';

/** Where an invitation can be sent from; each platform counts its own. */
export interface ShareWay {
  /** Of `SharePointType`, on the mini-game platform. */
  point?: number;
  /** Of `share_type`, on phones. */
  type?: number;
  /** The activity to which the invitation leads; without one it doesn't name the player as `uid` either. */
  activity?: { act_id: number; act_type: number };
  /** What it says on the mini-game platform; otherwise one of the words for that point. */
  title?: string;
  /** Of `wxImgScene`, whose pictures it has there; otherwise one of those for that point. */
  imgScene?: number;
}

export const isPhone = (): boolean => env.native && ['ios', 'android'].includes(env.os);

/** Whether there is anything to share with here. */
export function canShare({ point, type }: ShareWay): boolean {
  return env.miniGame ? point !== undefined : isPhone() && type !== undefined;
}

/**
 * Invites friends; who comes back from it has shared. `onMissed` hears when nothing could be shared, or when the owner has
 * gone meanwhile.
 */
export function shareFor(
  owner: { isValid: boolean },
  way: ShareWay,
  onShared: () => void,
  onMissed: () => void = () => {},
): void {
  if (!canShare(way)) return void onMissed();
  const then = () => (owner.isValid ? onShared() : onMissed());
  if (env.miniGame) {
    const { activity } = way;
    const query = activity
      ? { uid: globalData.myUid, act_type: String(activity.act_type), act_id: activity.act_id }
      : {};
    if (!hub.shareHelper.doShare(way.point!, query, then, way.title, way.imgScene)) onMissed();
    return;
  }
  const end = (result: number) => {
    if (result === 0) return then();
    hub.UiToast.showToast('分享失败');
    onMissed();
  };
  void hub.shareHelper.tryShare(way.type!, end).then((isBegun) => isBegun || onMissed());
}
