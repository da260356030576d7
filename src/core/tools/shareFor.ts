import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { globalData } from '../state/GlobalData.ts';

/** Where an invitation can be sent from; each platform counts its own. */
export interface ShareWay {
  /** Of `SharePointType`, on the mini-game platform. */
  point?: number;
  /** Of `share_type`, on phones. */
  type?: number;
  /** The activity to which the invitation leads. */
  activity?: { act_id: number; act_type: number };
}

export const isPhone = (): boolean => env.native && ['ios', 'android'].includes(env.os);

/** Whether there is anything to share with here. */
export function canShare({ point, type }: ShareWay): boolean {
  return env.miniGame ? point !== undefined : isPhone() && type !== undefined;
}

/** Invites friends; who comes back from it has shared. Does nothing where that can't be. */
export function shareFor(owner: { isValid: boolean }, way: ShareWay, onShared: () => void): void {
  if (!canShare(way)) return;
  const then = () => {
    if (owner.isValid) onShared();
  };
  if (env.miniGame) {
    const { act_id, act_type } = way.activity ?? {};
    const query = { uid: globalData.myUid, act_type: act_type && String(act_type), act_id };
    hub.shareHelper.doShare(way.point!, query, then);
    return;
  }
  void hub.shareHelper.tryShare(way.type!, (result) => {
    if (result === 0) then();
    else hub.UiToast.showToast('分享失败');
  });
}
