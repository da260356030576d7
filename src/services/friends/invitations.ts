import { D } from '../../core/config/D.ts';
import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { platform } from '../../net/miniGame/platform.ts';
import { SharePointType } from '../../net/share/SharePointType.ts';
import { getbfData } from './currentRoom.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    gameInfo: GameInfoRow;
  }
}

export interface GameInfoRow {
  gameid?: number;
  name: string;
}

const { type_3: INVITATION_POINT } = SharePointType;

/**
 * Returns the card that invites others to the player's friend room. Returns null if the player isn't in a room, or if
 * nothing is configured for sharing it.
 */
async function createInvitation() {
  const room = await getbfData();
  if (!room) return null;

  const { game_id, bf_pwd, user_num } = room;
  const seatedCount = globalData.deskPlayers.filter(({ uid }) => uid !== 0).length;
  const emptyCount = globalData.deskPlayers.length - seatedCount;
  const game = D.gameInfo[game_id]?.name ?? '天津麻将';
  const title = `《${game}》${user_num}人，${seatedCount}缺${emptyCount}`;
  const card = hub.shareHelper.getShareConfig(INVITATION_POINT, { bf_pwd: String(bf_pwd) }, title);

  return card && { card, seatedCount, seatCount: user_num };
}

/**
 * Returns the card that invites others to the friend room, with the player's ID on the platform. Returns null if the
 * room can't be shared.
 */
export async function getshareConfig() {
  const invitation = await createInvitation();
  return invitation && { ...invitation.card, openid: hub.loginService.getOpenId() };
}

/**
 * Shares an invitation to the friend room. If `activityId` is set, the platform keeps updating the number of seated
 * players on the card in the chat.
 */
export async function shareStateRoom(activityId = ''): Promise<void> {
  const invitation = await createInvitation();
  if (!invitation) return;

  const { card, seatedCount, seatCount } = invitation;
  const parameterList = [
    { name: 'member_count', value: String(seatedCount) },
    { name: 'room_limit', value: String(seatCount) },
  ];

  hub.miniGame.updateShareMenu({
    activityId,
    isUpdatableMessage: activityId !== '',
    templateInfo: { parameterList },
    complete: () => {
      report('minigame_share', { share_scene: INVITATION_POINT });
      hub.miniGame.share(card);
    },
  });
}

/** Makes the player appear in the platform's list of friends who play this game. */
export function initOpendata(): void {
  platform()?.setUserCloudStorage({ KVDataList: [{ key: 'qe_bf', value: 'v' }] });
}
