import { played, RIVALS } from '../elimination/floors.ts';
import type { Handlers } from '../handler.ts';

const BY_TIME = 2;
const WON = 1;

export const handlers: Handlers = {
  // A time counts only for who has won.
  155025: ({ hall, player, fields: { rank_type, score, settle_type } }) => {
    const { best } = played(hall, player);
    const before = best[rank_type];
    const isTime = rank_type === BY_TIME;
    const isNew =
      score > 0 && (!isTime || settle_type === WON) && (!before || (isTime ? score < before : score > before));
    if (isNew) best[rank_type] = score;
    return { is_new: isNew ? 2 : 1 };
  },

  155026: ({ hall, player, fields: { rank_type, rank_max } }) => {
    const own = { user_id: player.user_id, score: played(hall, player).best[rank_type] ?? 0 };
    const all = RIVALS.map(({ uid, best }) => ({ user_id: uid, score: best[rank_type] ?? 0 }));
    const placed = [...all, own].filter(({ score }) => score > 0);
    placed.sort((a, b) => (rank_type === BY_TIME ? a.score - b.score : b.score - a.score));
    const rank_list = placed.slice(0, rank_max).map((entry, at) => ({ ...entry, rank: at + 1 }));
    return { rank_list, user_rank: { ...own, rank: placed.indexOf(own) + 1 } };
  },
};
