import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { defineSteps, type Steps } from '../../table/client/steps.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { animals, stars } from './messages.ts';
import { dataOf, EFFECT_SECONDS, hideAfterTimeout, zodiacSteps } from './steps.ts';

/** Stores a seat's stars. If the player has lit a new star, a light runs around the chart and stops at it. */
async function showNewStar(
  client: mjClientBase,
  { site, type, xzpArr, all_xingtu }: MessageOf<typeof animals.STARS>,
): Promise<void> {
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
function restore(client: mjClientBase, message: MessageOf<typeof animals.Reconect_SELF>): void {
  const data = dataOf(client);
  const maps = message.jiban_Arr ?? [];
  data.stars = message.playerData.map(({ xzData }, site) => ({
    stars: xzData.map(({ XingVal }) => XingVal),
    maps: maps[site]?.all_xingtu.map(({ tuid }) => tuid) ?? [],
  }));
  data.starWorth = message.playerData.map(({ Xingbeishu }) => Xingbeishu);
  zodiacSteps[stars.Reconect_SELF]!.play!(client, message);
}

/** Steps for the tables where tiles with signs light up stars. */
export const starSteps: Steps<mjClientBase> = defineSteps(animals, {
  Reconect_SELF: { ...zodiacSteps[stars.Reconect_SELF], play: restore },
  STARS: { play: showNewStar, holdSeconds: EFFECT_SECONDS.star },
  STAR_MULTIPLIERS: {
    play: (client, { xzArr }) => {
      const { starWorth } = dataOf(client);
      for (const { site, beishu } of xzArr) starWorth[site] = beishu;
    },
    holdSeconds: 0,
  },
});
