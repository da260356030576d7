import { type ApiCall, type ApiCalls, deny, LOG_IN_AGAIN, SHOW_TEXT } from '../apiCall.ts';
import { type Player, playerData } from '../Players.ts';

/** Names of the pictures that the player has announced but not uploaded yet. */
const pendingPictures = (player: Player) => playerData<string[]>(player, 'feedbackPictures', () => []);

export const calls: ApiCalls = {
  // Receives the text of a player's feedback, and the names of the pictures that will follow.
  sendFeedback: ({ player, fields }: ApiCall) => {
    if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
    if (!fields.content) return deny(SHOW_TEXT, '反馈内容不能为空');

    const fileNames = JSON.parse(String(fields.img_keys || '[]')) as string[];
    const names = fileNames.map((fileName) => fileName.slice(0, fileName.lastIndexOf('.')));
    const pending = pendingPictures(player);
    pending.splice(0, pending.length, ...names);

    return {};
  },
  // Receives one of the pictures announced with the feedback text.
  sendFeedbackPicture: ({ player, fields }: ApiCall) => {
    if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
    const names = pendingPictures(player);
    const index = names.indexOf(fields.img_name);
    if (index < 0 || !fields[fields.img_name]) return deny(SHOW_TEXT, '图片上传失败');
    names.splice(index, 1);
    return {};
  },
};
