import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { Steps } from '../../table/client/steps.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { animals } from './messages.ts';
import { dataOf, EFFECT_SECONDS, hideAfterTimeout, zodiacSteps } from './steps.ts';

type Message<Id> = MessageOf<typeof animals, Id>;

/** Stores a seat's stars. If the player has lit a new star, a light runs around the chart and stops at it. */
async function showNewStar(client: mjClientBase, { site, type, xzpArr, all_xingtu }: Message<320>): Promise<void> {
  // A message without stars doesn't change those that are already known.
  if (!xzpArr.length) return;
  const data = dataOf(client);
  const previous = data.stars[site]?.stars ?? [];
  const stars = xzpArr.map(({ XingVal }) => XingVal);
  data.stars[site] = { stars, maps: all_xingtu.map(({ tuid }) => tuid) };
  const [newStar] = stars.filter((star) => !previous.includes(star));
  hub.uiManager.get_loaded_ui('uigame12xzStarSign')?.refresh(site);
  if (type !== 1 || site !== globalData.mySite || !newStar) return;
  const form = await hub.uiManager.getUiFrmPromise('uigame12xzStarSign');
  form?.show(site);
  await hideAfterTimeout(EFFECT_SECONDS.star, form, form?.runTo(newStar));
}

/** A restored table contains all stars at once. */
function restore(client: mjClientBase, message: Message<300>): void {
  const data = dataOf(client);
  const maps = message.jiban_Arr ?? [];
  data.stars = message.playerData.map(({ xzData }, site) => ({
    stars: xzData.map(({ XingVal }) => XingVal),
    maps: maps[site]?.all_xingtu.map(({ tuid }) => tuid) ?? [],
  }));
  data.starWorth = message.playerData.map(({ Xingbeishu }) => Xingbeishu);
  zodiacSteps[300]!.play!(client, message);
}

/** Steps for the tables where tiles with signs light up stars. */
export const starSteps: Steps<mjClientBase> = {
  300: { ...zodiacSteps[300], play: restore },
  320: { play: showNewStar, holdSeconds: EFFECT_SECONDS.star },
  321: {
    play: (client, { xzArr }: Message<321>) => {
      const { starWorth } = dataOf(client);
      for (const { site, beishu } of xzArr) starWorth[site] = beishu;
    },
    holdSeconds: 0,
  },
};
