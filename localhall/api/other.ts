import { randomInt } from 'node:crypto';
import { type ApiCalls, deny, SHOW_TEXT } from '../apiCall.ts';
import type { HallServer } from '../HallServer.ts';
import { perHall } from '../perHall.ts';
import { sendCode } from '../phone.ts';

/** Replays of hands, by code. */
const replaysOf = perHall(() => new Map<string, string>());

/**
 * Returns an unused code with six digits. It is random because players keep codes from before a restart of the server,
 * which mustn't lead to other replays.
 */
function newReplayCode(hall: HallServer): string {
  for (;;) {
    const code = `${randomInt(100_000, 1_000_000)}`;
    if (!replaysOf(hall).has(code)) return code;
  }
}

export const calls: ApiCalls = {
  // The link that the client uses to share the game.
  getShareLink: ({ origin }) => ({
    data: { url: `${origin}/`, title: '来打牌吧', type2: 1, icon: '', content: '三缺一，就等你了！' },
  }),
  createReplayCode: ({ hall, fields }) => {
    const code = newReplayCode(hall);
    replaysOf(hall).set(code, String(fields.game_info));
    return { data: code };
  },
  getReplay: ({ hall, fields }) => {
    const playback_info = replaysOf(hall).get(String(fields.code));
    return playback_info ? { data: { playback_info } } : deny(SHOW_TEXT, '回放码不存在');
  },
  getIp: ({ address }) => ({ data: address }),
  // Accounts can't be canceled here, so no cancellation is ever pending.
  getCancellation: () => ({ data: { type: 0, time: 0 } }),
  // Creates the card with which players share a friend room in a chat. Because its id is empty, the card isn't updated
  // later.
  createInvitation: () => ({ data: { act_id: '' } }),
  // The next two calls report subscriptions and events in the game. They are accepted and ignored.
  reportSubscription: () => ({}),
  reportBehavior: () => ({}),
  sendTournamentCode: ({ hall, fields }) => (sendCode(hall, fields.tel) ? {} : deny(SHOW_TEXT, '手机号输入错误')),
  reportReferral: () => ({}),
};
