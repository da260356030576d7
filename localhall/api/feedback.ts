import { type ApiCall, type ApiCalls, deny, LOG_IN_AGAIN, SHOW_TEXT } from '../apiCall.ts';
import { type Player, playerData } from '../Players.ts';

/** Names of the pictures that the player has announced but not uploaded yet. */
const pendingPictures = (player: Player) => playerData<string[]>(player, 'feedbackPictures', () => []);

export const calls: ApiCalls = {
  '1050/7': ({ player, fields }: ApiCall) => {
    if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
    if (!fields.content) return deny(SHOW_TEXT, '反馈内容不能为空');
    const keys = JSON.parse(String(fields.img_keys || '[]')) as string[];
    pendingPictures(player).splice(
      0,
      Number.POSITIVE_INFINITY,
      ...keys.map((key) => key.slice(0, key.lastIndexOf('.'))),
    );
    return {};
  },
  '1050/8': ({ player, fields }: ApiCall) => {
    if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
    const names = pendingPictures(player);
    const index = names.indexOf(fields.img_name);
    if (index < 0 || !fields[fields.img_name]) return deny(SHOW_TEXT, '图片上传失败');
    names.splice(index, 1);
    return {};
  },
};
