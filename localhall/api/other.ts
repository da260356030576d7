import type { ApiCalls } from '../apiCall.ts';

export const calls: ApiCalls = {
  // The link under which the client shares the game.
  '1001/10': ({ origin }) => ({
    data: { url: `${origin}/`, title: '来打牌吧', type2: 1, icon: '', content: '三缺一，就等你了！' },
  }),
  '1011/3': () => ({ data: '127.0.0.1' }),
  // No account here is about to be cancelled.
  '1011/8': () => ({ data: { type: 0, time: 0 } }),
  // Reports: taken and forgotten.
  '1011/10': () => ({}),
  '1011/12': () => ({}),
  '1050/5': () => ({}),
};
