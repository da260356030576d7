import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { Hunt } from './hunt.ts';

/**
 * Shown at the start of a hand: tells a player who hunts a streamer whether the streamer sits at this table, and warns a
 * player who is hunted by others.
 */
export function showHuntNotice(players: readonly DeskPlayer[]): void {
  const ownUid = globalData.myUid;

  const huntedUid = players.find(({ user_id }) => user_id === ownUid)?.target ?? 0;
  if (huntedUid > 0) {
    const isStreamerHere = players.some(({ user_id, is_anchor }) => is_anchor === 1 && user_id === huntedUid);
    hub.UiToast.showToast(isStreamerHere ? '太棒了，您和主播匹配到一起了，快去狙击他吧' : '太遗憾了，匹配主播失败');
    return;
  }

  const isHunted = players.some(({ target }) => target === ownUid);
  if (isHunted) showForm('SnipePopDialog', { type: Hunt.BEGUN, uidArr: [] });
}
