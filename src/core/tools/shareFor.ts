import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { globalData } from '../state/GlobalData.ts';
import { whenSignedIn } from './whenSignedIn.ts';

/** How an invitation can be sent. Each platform has ids of its own. */
export interface ShareWay {
  /** A value of `SharePointType`, for the mini-game platform. */
  point?: number;
  /** A value of `share_type`, for phones. */
  type?: number;
  /** The activity to which the invitation leads. Only used on the mini-game platform. */
  activity?: { act_id: number; act_type: number };
  /**
   * Title of the invitation on the mini-game platform. If missing, a random title of the share point (`point`) is used.
   */
  title?: string;
  /**
   * Row of `wxImgScene` that lists pictures for the invitation on the mini-game platform. If missing, a random picture
   * of the share point (`point`) is used.
   */
  imgScene?: number;
}

export const isPhone = (): boolean => env.native && ['ios', 'android'].includes(env.os);

/** Whether players can share in this way on their platform. */
export function canShare({ point, type }: ShareWay): boolean {
  return env.miniGame ? point !== undefined : isPhone() && type !== undefined;
}

/**
 * Invites friends. On the mini-game platform, returning from the invitation counts as having shared. `onMissed` is
 * called if nothing could be shared, or if `owner`, the window that offers the invitation, no longer exists.
 */
export function shareFor(
  owner: { isValid: boolean },
  way: ShareWay,
  onShared: () => void,
  onMissed: () => void = () => {},
): void {
  if (!canShare(way)) {
    onMissed();
    return;
  }

  const reportShared = () => whenSignedIn(() => (owner.isValid ? onShared() : onMissed()));

  if (env.miniGame) {
    const parameters = linkParameters(way.activity);
    const isOpened = hub.shareHelper.doShare(way.point!, parameters, reportShared, way.title, way.imgScene);
    if (!isOpened) onMissed();
    return;
  }

  const handleResult = (result: number) => {
    const hasShared = result === 0;
    if (hasShared) return reportShared();

    hub.UiToast.showToast('分享失败');
    onMissed();
  };
  void hub.shareHelper.tryShare(way.type!, handleResult).then((hasBegun) => {
    if (!hasBegun) onMissed();
  });
}

/** Returns what the link of an invitation says about the player and the activity; nothing if there is no activity. */
function linkParameters(activity: ShareWay['activity']) {
  if (!activity) return {};
  return { uid: globalData.myUid, act_type: String(activity.act_type), act_id: activity.act_id };
}
