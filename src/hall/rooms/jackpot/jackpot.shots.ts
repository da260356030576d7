/*
 * Sets up scenes of the jackpot windows with made-up data. The scenes with winners first enter the
 * hall, then replace the request for winners by a fixed list, and only then open a window. The
 * pools are shown over the lobby.
 */
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { setSession } from '../../../demo/setSession.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

/**
 * Newest first, 5000 seconds apart. Prize 4 gives 88,000 × 16 = 1,408,000, prize 1 gives 88,000.
 */
const winners = [4, 1, 2, 3, 1].map((reward_type, at) => ({
  time: 1_790_000_000 - 5000 * at,
  uid: 500001,
  gold: 88_000 * reward_type ** 2,
  reward_type,
}));

async function enterHallWithWinners(): Promise<void> {
  await enterHall();
  hub.deskManager.checkBlessingBigRewardRank = async () => ({ log_list: winners });
}

export const shots = {
  jackpotIntro: overHall('uijackpotrule'),
  jackpotRule: overHall('uijackpotrule', true, 1),
  jackpotWinners: async () => {
    await enterHallWithWinners();
    return openForm('uijackpotrule', true, 2);
  },
  jackpotPools: async () => {
    await enterHallWithWinners();
    setSession({ goldSiteID: 0 });

    const lobby = await hub.uiManager.getUiFrmPromise('UiGoldMain');
    lobby!.show({ rule_ids: [403, 401], left_active: true });

    const form = await hub.uiManager.getUiFrmPromise('uijackpot');
    form!.show();
    form!.setRootInfo(form!.node.worldPosition, {
      room_id: 1,
      reward_pool_gold: [1, 20000, 50000, 200000],
      complete_gold: 0,
      need_gold: 1,
    });
  },
};
