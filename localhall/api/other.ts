import { type ApiCalls, deny, SHOW_TEXT } from '../apiCall.ts';
import { sendCode } from '../phone.ts';

/** Replays of hands, by code. */
const replays = new Map<string, string>();

export const calls: ApiCalls = {
  // The link that the client uses to share the game.
  '1001/10': ({ origin }) => ({
    data: { url: `${origin}/`, title: '来打牌吧', type2: 1, icon: '', content: '三缺一，就等你了！' },
  }),
  '1011/1': ({ fields }) => {
    const code = `${100001 + replays.size}`;
    replays.set(code, String(fields.game_info));
    return { data: code };
  },
  '1011/2': ({ fields }) => {
    const playback_info = replays.get(String(fields.code));
    return playback_info ? { data: { playback_info } } : deny(SHOW_TEXT, '回放码不存在');
  },
  '1011/3': () => ({ data: '127.0.0.1' }),
  // Accounts can't be canceled here, so no cancellation is ever pending.
  '1011/8': () => ({ data: { type: 0, time: 0 } }),
  // Creates the card with which players share a friend room in a chat. Because its id is empty, the card isn't updated
  // later.
  '1011/11': () => ({ data: { act_id: '' } }),
  // The next two calls report subscriptions and events in the game. They are accepted and ignored.
  '1011/10': () => ({}),
  '1011/12': () => ({}),
  '1011/14': ({ hall, fields }) => (sendCode(hall, fields.tel) ? {} : deny(SHOW_TEXT, '手机号输入错误')),
  '1050/5': () => ({}),
};
